#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/Geometry.h"

struct SDL_Texture;

namespace host {
class Worker;
}

namespace engine {

class Canvas;

// Pixels that the graphics device can draw. One texture serves many pictures.
class Texture : public std::enable_shared_from_this<Texture> {
public:
    Texture(SDL_Texture* handle, int width, int height) : handle_(handle), width_(width), height_(height) {}
    // The pixels of a file are read when something shows them.
    Texture(std::string path, int width, int height)
        : path_(std::move(path)), width_(width), height_(height), complete_(false) {}
    ~Texture();
    Texture(const Texture&) = delete;

    // Null until all pixels are there.
    SDL_Texture* handle() const { return complete_ ? handle_ : nullptr; }
    int width() const { return width_; }
    int height() const { return height_; }

private:
    friend class Pictures;

    SDL_Texture* handle_ = nullptr;
    std::string path_;
    int width_, height_;
    bool asked_ = false;  // for its pixels
    int rows_ = 0;        // that it has so far
    bool complete_ = true;
    int used_ = 0;  // the last frame that needed it
};

// What a sprite shows: a whole texture, or a frame of a sheet. Cheap to copy.
struct Picture {
    std::shared_ptr<Texture> texture;
    Rect pixels;  // in the texture, from its upper left corner
    Size size;    // in design units

    explicit operator bool() const { return texture != nullptr; }
    bool operator==(const Picture&) const = default;
};

// Pictures by name: frames of sheets, and files, which may also be whole sheets. The size of a picture is
// known at once. Its pixels are read by another thread when it is first drawn, and appear a moment later;
// prepare() has them read earlier. Pictures that nothing shows any more are kept until there are too many.
//
// A sheet is PATH.png, and PATH.txt with a line for each frame: name x y width height, in pixels. sheets.txt
// has the paths of all sheets.
class Pictures {
public:
    // `beside`: another thread reads the pixels. Without it, each picture is complete when it is first drawn.
    Pictures(Canvas& canvas, bool beside);
    ~Pictures();

    // An empty picture, and one line in the log, when there is none of that name.
    Picture get(std::string_view name);
    // The name by which get() returns this picture, for tests that say what is seen.
    std::string nameOf(const Picture& picture) const;
    // To be called when something will soon show it. Whoever keeps the picture finds it ready at any time.
    Picture prepare(std::string_view name);
    // To be called when something shows it. False while there is nothing to draw.
    bool use(Texture& texture);
    // Reads the files anew from now on, as after a pack was mounted. What is shown stays.
    void forget();
    // To be called when the graphics device has lost all textures.
    void restore();

private:
    struct File {
        std::string path;
        std::shared_ptr<Texture> texture;  // null until it is needed
        bool broken = false;
    };
    struct Frame {
        size_t file;
        Rect pixels;  // empty for the whole file
    };
    struct Pixels;

    void findSheets();
    void open(File& file);
    void read(Texture& texture);
    void handOver(const std::weak_ptr<Texture>& wanted, const std::shared_ptr<Pixels>& pixels);
    // Gives the device at most so many pixels. True when nothing is left.
    bool takePart(Texture& texture, const Pixels& pixels, int most);
    void trim();

    Canvas& canvas_;
    std::unique_ptr<host::Worker> worker_;  // ends after the textures, so that it reads no more for them
    std::vector<File> files_;
    std::unordered_map<std::string, Frame> frames_;
    std::vector<std::weak_ptr<Texture>> opened_;
    bool sheetsFound_ = false;
};

}  // namespace engine
