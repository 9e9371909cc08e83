/*
 * Plays effects on the mixer's channels and music from a file held in memory. Each entry of
 * channels_ describes the mixer channel with the same index, and music_ names the current piece.
 * Both are kept up without a device as well, so isPlaying() can answer either way. Settings are
 * stored first and handed over when device() opens the mixer.
 */
#include "engine/Audio.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <map>
#include <memory>

#include "host/Files.h"
#include "host/Log.h"

namespace engine {
namespace {

constexpr int frequency = 44100, stereo = 2;
constexpr int samplesAhead = 1024;  // a fortieth of a second between a tap and its sound

// Values out of range are clamped, and fractions are dropped: 0.5 gives 64 of 128.
int mixerVolume(float volume) { return static_cast<int>(std::clamp(volume, 0.f, 1.f) * MIX_MAX_VOLUME); }

// Nothing is copied, so the string must stay unchanged for as long as the result is read.
SDL_RWops* reader(const std::string& data) {
    return SDL_RWFromConstMem(data.data(), static_cast<int>(data.size()));
}

}  // namespace

struct Audio::Device {
    struct FreeChunk {
        void operator()(Mix_Chunk* chunk) const { Mix_FreeChunk(chunk); }
    };
    struct FreeMusic {
        void operator()(Mix_Music* music) const { Mix_FreeMusic(music); }
    };

    // Sounds have to be freed while the mixer is still open. The members' own destructors would
    // run only after this body, too late for that.
    ~Device() {
        music.reset();
        effects.clear();
        Mix_CloseAudio();
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }

    // Null when it can't be played.
    Mix_Chunk* effect(const std::string& file) {
        // A failed load leaves an empty entry, so the next call tries again. A loaded chunk has
        // its own samples and doesn't need the file's data any more.
        auto& chunk = effects[file];
        if (chunk) return chunk.get();
        if (const auto data = host::readFile(file)) {
            // The mixer wouldn't close a file that it can't read.
            SDL_RWops* source = reader(*data);
            chunk.reset(Mix_LoadWAV_RW(source, 0));
            SDL_RWclose(source);
        }
        return chunk.get();
    }

    std::map<std::string, std::unique_ptr<Mix_Chunk, FreeChunk>> effects;
    std::string musicData;  // read while it plays
    std::unique_ptr<Mix_Music, FreeMusic> music;
};

Audio::Audio(bool silent) : silent_(silent) {}
// Stands here because Device must be complete where it is destroyed.
Audio::~Audio() = default;

// The device is opened with the first sound, so that a client that plays none never has to wake up for it.
Audio::Device* Audio::device() {
    if (device_ || silent_) return device_.get();
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) {
        if (Mix_OpenAudio(frequency, MIX_DEFAULT_FORMAT, stereo, samplesAhead) == 0) {
            device_ = std::make_unique<Device>();
            // One mixer channel for each entry of channels_, or the indexes wouldn't match.
            Mix_AllocateChannels(static_cast<int>(channels_.size()));
            // Volume and rest may have been set before there was a device.
            setMusicVolume(musicVolume_);
            restMusic(musicRests_);
            return device_.get();
        }
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
    host::warn("No sound device, the game is silent: ", SDL_GetError());
    // Keeps later sounds from trying again.
    silent_ = true;
    return nullptr;
}

void Audio::complain(const std::string& file, const std::string& why) {
    // Only the file name counts: a second reason for the same file isn't logged.
    if (complained_.insert(file).second) host::warn("The sound ", file, " isn't played: ", why);
}

bool Audio::exists(const std::string& file) {
    if (host::fileExists(file)) return true;
    complain(file, "there is no such file");
    return false;
}

bool Audio::busy(size_t channel) const {
    // A paused channel counts as playing. Without a device nothing ends by itself, so even an
    // effect that isn't repeated stays busy until it is stopped or replaced.
    return channels_[channel].id != 0 && (!device_ || Mix_Playing(static_cast<int>(channel)));
}

int Audio::play(const std::string& file, bool loop) {
    if (!exists(file)) return 0;
    size_t channel = 0;
    for (size_t i = 0; i < channels_.size(); ++i) {
        // Clearing what has ended gives it the id 0, which is below all others. So the smallest id
        // finds a free channel first, and with none free the effect that began earliest: of 17, 2
        // and 3 it is 2.
        if (!busy(i)) channels_[i] = {};
        if (channels_[i].id < channels_[channel].id) channel = i;  // a free one, else the oldest
    }
    if (Device* device = this->device()) {
        Mix_Chunk* effect = device->effect(file);
        if (!effect) {
            complain(file, Mix_GetError());
            return 0;
        }
        // Cuts off what still plays on this channel. -1 repeats without end, 0 plays once.
        Mix_PlayChannel(static_cast<int>(channel), effect, loop ? -1 : 0);
    }
    channels_[channel] = {++lastId_, file};
    return lastId_;
}

void Audio::stop(int id) {
    for (size_t i = 0; i < channels_.size(); ++i) {
        // Free channels have the id 0, so without this check a 0 would match them.
        if (id == 0 || channels_[i].id != id) continue;
        channels_[i] = {};
        if (device_) Mix_HaltChannel(static_cast<int>(i));
    }
}

void Audio::stopEffects() {
    channels_ = {};
    if (device_) Mix_HaltChannel(-1);
}

void Audio::pauseEffects() {
    if (device_) Mix_Pause(-1);
}

void Audio::resumeEffects() {
    if (device_) Mix_Resume(-1);
}

void Audio::playMusic(const std::string& file, bool loop) {
    // Must come before musicData is replaced, because the old music still reads from it. If the
    // new file fails, no music is left.
    stopMusic();
    if (!exists(file)) return;
    if (Device* device = this->device()) {
        device->musicData = host::readFile(file).value_or("");
        // The 1 leaves closing the reader to the mixer.
        device->music.reset(Mix_LoadMUS_RW(reader(device->musicData), 1));
        if (!device->music || Mix_PlayMusic(device->music.get(), loop ? -1 : 0) != 0) {
            complain(file, Mix_GetError());
            return;
        }
    }
    music_ = file;
}

void Audio::stopMusic() {
    music_.clear();
    // Freeing the music also halts it.
    if (device_) device_->music.reset();
}

void Audio::pauseMusic() {
    if (device_) Mix_PauseMusic();
}

void Audio::resumeMusic() {
    if (device_) Mix_ResumeMusic();
}

void Audio::restMusic(bool resting) {
    // Remembered for a device that is opened later. Without a hook the mixer plays its own music
    // again.
    musicRests_ = resting;
    // Somebody who plays nothing takes the music's place, so that it stands still, paused or not.
    if (device_) Mix_HookMusic(resting ? +[](void*, Uint8*, int) {} : nullptr, nullptr);
}

void Audio::setMusicVolume(float volume) {
    musicVolume_ = volume;
    if (device_) Mix_VolumeMusic(mixerVolume(volume));
}

bool Audio::isPlaying(const std::string& file) const {
    // Paused music counts as playing, and without a device it lasts until it is stopped.
    if (music_ == file) return !device_ || Mix_PlayingMusic();
    for (size_t i = 0; i < channels_.size(); ++i)
        if (channels_[i].file == file && busy(i)) return true;
    return false;
}

}  // namespace engine
