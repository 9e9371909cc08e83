#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace engine {

// Decodes a film: its pictures when they are due, its sound a little earlier. The decoder is a module of its
// own (FilmModule.cpp), which is loaded with the first film, since its libraries would make each start of the
// game 30 milliseconds longer.
class Film {
public:
    static constexpr int frequency = 44100;  // of the sound, in stereo

    // Null when there is nothing to see in the file.
    static std::unique_ptr<Film> open(std::string file);
    virtual ~Film() = default;

    virtual int width() const = 0;
    virtual int height() const = 0;

    // Goes on to that second. True when there is a new picture.
    virtual bool advance(double seconds) = 0;
    virtual bool over() const = 0;
    // RGBA, row by row from the top.
    const std::vector<uint8_t>& pixels() const { return pixels_; }
    // What has been decoded since the last call.
    std::vector<int16_t> takeSound() { return std::exchange(sound_, {}); }

protected:
    std::vector<uint8_t> pixels_;
    std::vector<int16_t> sound_;
};

// The function that the module exports as "openFilm".
using FilmOpener = std::unique_ptr<Film>(std::string file);

}  // namespace engine
