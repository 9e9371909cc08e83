#pragma once

#include <span>
#include <string>
#include <vector>

#include "engine/Geometry.h"
#include "engine/Picture.h"

struct SDL_Renderer;

namespace engine {

struct Placement;

struct Vertex {
    Vec2 at;  // in pixels, from the upper left corner of the screen
    Color color;
    Vec2 texel;  // in the texture, 0 to 1
};

// What nodes draw on. Gathers quads of one texture and hands them to the device in one go.
class Canvas {
public:
    explicit Canvas(SDL_Renderer* renderer);
    ~Canvas();
    Canvas(const Canvas&) = delete;

    // Each quad has four corners: lower left, lower right, upper right, upper left.
    void quads(Texture& texture, std::span<const Vertex> vertices);
    // A plain rectangle of a node's space.
    void fill(const Placement& placement, Rect rect, Color color);

    // Only what lies in the rectangle (in pixels, from the upper left) shows until the matching popClip().
    void pushClip(Rect rect);
    void popClip();
    const Rect& clip() const { return clips_.back(); }

    // The screen is so many pixels large, and so many units wide.
    void resize(int width, int height, float units);
    float pixelsPerUnit() const { return pixelsPerUnit_; }
    // From places on the screen, in units from its lower left corner, to pixels.
    Affine screen() const;

    void begin();
    void end();

    SDL_Renderer* renderer() const { return renderer_; }

private:
    void add(SDL_Texture* texture, std::span<const Vertex> vertices);
    void addParts(SDL_Texture* texture, std::span<const Vertex> quad, int count);
    void flush();
    void applyClip();

    SDL_Renderer* renderer_;
    bool software_;  // this renderer drops fractions of pixels; unless they are rounded, neighbours have gaps
    float pixelsPerUnit_ = 1;
    float height_ = 0;
    std::vector<Rect> clips_;
    SDL_Texture* texture_ = nullptr;
    std::vector<Vertex> vertices_;
    std::vector<int> indices_;
};

}  // namespace engine
