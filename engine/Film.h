#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace engine {

// Decodes a film: its pictures when they are due, its sound a little earlier.
class Film {
public:
    static constexpr int frequency = 44100;  // of the sound, in stereo

    // Null when there is nothing to see in the file.
    static std::unique_ptr<Film> open(std::string file);
    ~Film();
    Film(const Film&) = delete;

    int width() const;
    int height() const;

    // Goes on to that second. True when the picture is another one.
    bool advance(double seconds);
    bool over() const;
    // RGBA, row by row from the top.
    const std::vector<uint8_t>& pixels() const { return pixels_; }
    // What has been decoded since the last call.
    std::vector<int16_t> takeSound() { return std::exchange(sound_, {}); }

private:
    struct Decoder;
    Film();
    void decodeSound();

    std::unique_ptr<Decoder> decoder_;
    std::vector<uint8_t> pixels_;
    std::vector<int16_t> sound_;
};

}  // namespace engine
