#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/Geometry.h"

struct SDL_Texture;

namespace engine {

class Canvas;

// Pixels that the graphics device can draw. One texture serves many pictures.
class Texture {
public:
    Texture(SDL_Texture* handle, int width, int height) : handle_(handle), width_(width), height_(height) {}
    ~Texture();
    Texture(const Texture&) = delete;

    SDL_Texture* handle() const { return handle_; }
    int width() const { return width_; }
    int height() const { return height_; }
    void swap(Texture& other);

private:
    SDL_Texture* handle_;
    int width_, height_;
};

// What a sprite shows: a whole texture, or a frame of a sheet. Cheap to copy.
struct Picture {
    std::shared_ptr<Texture> texture;
    Rect pixels;  // in the texture, from its upper left corner
    Size size;    // in design units

    explicit operator bool() const { return texture != nullptr; }
    bool operator==(const Picture&) const = default;
};

// Pictures by name, each loaded when it is first needed. A name is a frame of a sheet, else a file. What
// nothing shows any more is kept for a while, but only so much of it.
//
// A sheet is PATH.png, and PATH.txt with a line for each frame: name x y width height, in pixels. sheets.txt
// has the paths of all sheets.
class Pictures {
public:
    explicit Pictures(Canvas& canvas) : canvas_(canvas) {}

    // An empty picture, and one line in the log, when there is none of that name.
    Picture get(std::string_view name);
    // Reads the files anew from now on, as after a pack was mounted. What is shown stays.
    void forget();
    // The graphics device has lost all textures: loads those anew that are still in use.
    void restore();

private:
    struct Sheet {
        std::string path;
        std::shared_ptr<Texture> texture;  // null until it is needed
        bool broken = false;
    };
    struct Frame {
        size_t sheet;
        Rect pixels;
    };

    void findSheets();
    void readFrames(size_t sheet);
    const std::shared_ptr<Texture>& textureOf(Sheet& sheet);
    std::shared_ptr<Texture> load(const std::string& path);
    std::shared_ptr<Texture> read(const std::string& path);
    void trim();

    Canvas& canvas_;
    std::vector<Sheet> sheets_;
    std::unordered_map<std::string, Frame> frames_;
    std::unordered_map<std::string, Picture> files_;
    std::vector<std::pair<std::string, std::weak_ptr<Texture>>> loaded_;  // by path
    bool sheetsFound_ = false;
};

}  // namespace engine
