#include "engine/Canvas.h"

#include <SDL.h>

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/Node.h"
#include "engine/Stage.h"

namespace engine {

static_assert(sizeof(Vertex) == sizeof(SDL_Vertex) && sizeof(Color) == sizeof(SDL_Color));

namespace {

// The same as std::round(), except for halves below zero, and much faster.
float whole(float pixels) {
    constexpr int beyond = 1 << 14;  // no screen is wider
    return static_cast<float>(static_cast<int>(pixels + beyond + 0.5f) - beyond);
}

}  // namespace

Canvas::Canvas(SDL_Renderer* renderer) : renderer_(renderer) {
    SDL_RendererInfo info;
    SDL_GetRendererInfo(renderer, &info);
    software_ = info.flags & SDL_RENDERER_SOFTWARE;
    SDL_SetRenderDrawBlendMode(renderer, SDL_BLENDMODE_BLEND);
}

Canvas::~Canvas() = default;

void Canvas::resize(int width, int height, float units) {
    pixelsPerUnit_ = static_cast<float>(width) / units;
    height_ = static_cast<float>(height);
    clips_ = {Rect{0, 0, static_cast<float>(width), height_}};
}

Affine Canvas::screen() const { return {pixelsPerUnit_, 0, 0, -pixelsPerUnit_, 0, height_}; }

void Canvas::begin() {
    SDL_SetRenderDrawColor(renderer_, 0, 0, 0, 255);
    SDL_RenderSetClipRect(renderer_, nullptr);
    SDL_RenderClear(renderer_);
}

void Canvas::end() { flush(); }

void Canvas::quads(Texture& texture, std::span<const Vertex> vertices) {
    if (!stage().pictures().use(texture)) return;
    if (!software_) return add(texture.handle(), vertices);
    // The software renderer multiplies pixels by texels in 32 bits. When that overflows, it reads outside the
    // texture, so quads that are too large are drawn in parts.
    const float most = (1 << 28) / static_cast<float>(std::max(texture.width(), texture.height()));
    size_t done = 0;
    for (size_t i = 0; i < vertices.size(); i += 4) {
        const Vec2 along = vertices[i + 1].at - vertices[i].at, up = vertices[i + 3].at - vertices[i].at;
        const float pixels = std::abs(along.x * up.y - along.y * up.x);
        if (pixels < most) continue;
        add(texture.handle(), vertices.subspan(done, i - done));
        done = i + 4;
        addParts(texture.handle(), vertices.subspan(i, 4), static_cast<int>(pixels / most) + 1);
    }
    add(texture.handle(), vertices.subspan(done));
}

// Draws a quad in at least `count` parts, as many across as up, since a part that is thinner than a texel
// would stay white.
void Canvas::addParts(SDL_Texture* texture, std::span<const Vertex> quad, int count) {
    const int side = static_cast<int>(std::ceil(std::sqrt(static_cast<float>(count))));
    const auto corner = [&](int across, int up) {
        const float right = static_cast<float>(across) / static_cast<float>(side),
                    high = static_cast<float>(up) / static_cast<float>(side);
        const auto between = [&](Vec2 Vertex::*place) {
            const Vec2 start = quad[0].*place;
            return start + (quad[1].*place - start) * right + (quad[3].*place - start) * high;
        };
        return Vertex{between(&Vertex::at), quad[0].color, between(&Vertex::texel)};
    };
    for (int up = 0; up < side; ++up)
        for (int across = 0; across < side; ++across)
            add(texture, std::array{corner(across, up), corner(across + 1, up), corner(across + 1, up + 1),
                                    corner(across, up + 1)});
}

void Canvas::fill(const Placement& placement, Rect rect, Color color) {
    const Affine& space = placement.world;
    const Color shade = color * placement.tint;
    const Vertex corners[] = {{space({rect.x, rect.y}), shade, {}},
                              {space({rect.right(), rect.y}), shade, {}},
                              {space({rect.right(), rect.top()}), shade, {}},
                              {space({rect.x, rect.top()}), shade, {}}};
    add(nullptr, corners);
}

void Canvas::add(SDL_Texture* texture, std::span<const Vertex> vertices) {
    if (texture != texture_) {
        flush();
        texture_ = texture;
    }
    vertices_.insert(vertices_.end(), vertices.begin(), vertices.end());
}

void Canvas::flush() {
    if (vertices_.empty()) return;
    if (software_) {
        for (Vertex& vertex : vertices_) vertex.at = {whole(vertex.at.x), whole(vertex.at.y)};
        // The software renderer would draw a picture that lies on its side upright, unless a corner is a
        // pixel off.
        for (size_t i = 0; i < vertices_.size(); i += 4)
            if (vertices_[i].at.x == vertices_[i + 1].at.x && vertices_[i].at.y == vertices_[i + 3].at.y)
                vertices_[i].at.x += 1;
    }
    const size_t needed = vertices_.size() / 4 * 6;
    // The software renderer recognises rectangles only by this order of corners, and draws them in half the
    // time.
    for (int corner = static_cast<int>(indices_.size()) / 6 * 4; indices_.size() < needed; corner += 4)
        indices_.insert(indices_.end(), {corner + 3, corner + 2, corner + 1, corner + 3, corner + 1, corner});
    const Vertex& first = vertices_.front();
    SDL_RenderGeometryRaw(renderer_, texture_, &first.at.x, sizeof(Vertex),
                          reinterpret_cast<const SDL_Color*>(&first.color), sizeof(Vertex), &first.texel.x,
                          sizeof(Vertex), static_cast<int>(vertices_.size()), indices_.data(),
                          static_cast<int>(needed), sizeof(int));
    vertices_.clear();
}

void Canvas::pushClip(Rect rect) {
    flush();
    clips_.push_back(clips_.back().cut(rect));
    applyClip();
}

void Canvas::popClip() {
    flush();
    clips_.pop_back();
    applyClip();
}

void Canvas::applyClip() {
    const Rect& clip = clips_.back();
    const int left = static_cast<int>(std::round(clip.x)), top = static_cast<int>(std::round(clip.y));
    const SDL_Rect pixels{left, top, static_cast<int>(std::round(clip.right())) - left,
                          static_cast<int>(std::round(clip.top())) - top};
    SDL_RenderSetClipRect(renderer_, clips_.size() > 1 ? &pixels : nullptr);
}

}  // namespace engine
