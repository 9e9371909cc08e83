#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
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

// Pictures by name, each loaded once. A name is a frame of a sheet that was added, else a file, which may
// share a texture with others of its kind (the sheets in atlas/).
class Pictures {
public:
    explicit Pictures(Canvas& canvas) : canvas_(canvas) {}

    // An empty picture, and one line in the log, when there is none of that name.
    Picture get(std::string_view name);
    bool has(std::string_view name) const;
    // Adds the frames of PATH.png as PATH.txt names them, one a line: name x y width height, in pixels.
    // False when it isn't there.
    bool addSheet(std::string_view path);
    void removeSheet(std::string_view path);
    // Forgets what nothing shows any more.
    void trim();

private:
    struct Frame {
        Rect pixels;
        std::string sheet;
    };
    using Frames = std::unordered_map<std::string, Frame>;

    std::shared_ptr<Texture> load(const std::string& path);
    static void readFrames(const std::string& sheet, std::string_view list, Frames& frames);
    const Frame* find(const std::string& name) const;

    Canvas& canvas_;
    Frames frames_;
    mutable std::optional<Frames> shared_;  // read when the first picture is asked for
    std::unordered_map<std::string, std::shared_ptr<Texture>> sheets_;
    std::unordered_map<std::string, Picture> files_;
};

}  // namespace engine
