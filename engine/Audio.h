#pragma once

#include <array>
#include <memory>
#include <set>
#include <string>

namespace engine {

// Plays sound effects side by side, and one piece of music under them. Without a sound device it keeps
// account of what would be heard, and is silent. A missing file is logged once.
class Audio {
public:
    // A silent one doesn't look for a device.
    explicit Audio(bool silent);
    ~Audio();
    Audio(const Audio&) = delete;

    bool silent() const { return silent_; }

    // The id is positive, or 0 when there is nothing to play.
    int play(const std::string& file, bool loop = false);
    // Ids of effects that have ended are ignored.
    void stop(int id);
    void stopEffects();
    void pauseEffects();
    void resumeEffects();

    // Takes the place of the music that plays.
    void playMusic(const std::string& file, bool loop = true);
    void stopMusic();
    void pauseMusic();
    void resumeMusic();
    // While the game rests, no music goes on, whatever begins, pauses or ends meanwhile.
    void restMusic(bool resting);

    // From 0 to 1.
    void setMusicVolume(float volume);

    // Whether the file is heard just now (or held by a pause), as an effect or as the music.
    bool isPlaying(const std::string& file) const;

private:
    struct Device;
    struct Channel {
        int id = 0;
        std::string file;
    };

    Device* device();
    bool busy(size_t channel) const;
    bool exists(const std::string& file);
    void complain(const std::string& file, const std::string& why);

    bool silent_;
    std::unique_ptr<Device> device_;
    std::array<Channel, 16> channels_;
    std::string music_;
    int lastId_ = 0;
    float musicVolume_ = 1;
    bool musicRests_ = false;
    std::set<std::string> complained_;
};

}  // namespace engine
