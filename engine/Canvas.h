#pragma once

#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/Geometry.h"
#include "engine/Picture.h"

struct SDL_Renderer;
struct SDL_Surface;

namespace engine {

struct Vertex {
    Vec2 at;  // on the screen, in design units
    Color color;
    Vec2 texel;  // in the texture, 0 to 1
};

// What nodes draw on. Gathers quads of one texture and hands them to the device in one go.
class Canvas {
public:
    Canvas(SDL_Renderer* renderer, float pixelsPerUnit, Size units);
    ~Canvas();
    Canvas(const Canvas&) = delete;

    // Four corners a quad: lower left, lower right, upper right, upper left.
    void quads(const Texture& texture, std::span<const Vertex> vertices);
    // A plain rectangle, turned as the space is.
    void fill(const Affine& space, Rect rect, Color color);

    // Only what lies in the rectangle (of the screen, in design units) shows until the matching popClip().
    void pushClip(Rect rect);
    void popClip();
    const Rect& clip() const { return clips_.back(); }

    void begin();
    void end();

    float pixelsPerUnit() const { return pixelsPerUnit_; }
    std::shared_ptr<Texture> texture(SDL_Surface* pixels, bool smooth = true);
    SDL_Renderer* renderer() const { return renderer_; }

private:
    void flush();
    void applyClip();

    SDL_Renderer* renderer_;
    float pixelsPerUnit_;
    Size units_;
    std::vector<Rect> clips_;
    const Texture* texture_ = nullptr;
    std::shared_ptr<Texture> blank_;
    std::vector<Vertex> vertices_;
    std::vector<int> indices_;
};

}  // namespace engine
