/*
 * Turns pictures into textured quads. corners() maps one rectangle of a node's space to four
 * vertices, and the rest builds on it: a Sprite keeps its single quad between frames, while
 * stretch() appends the quads of a skin to the caller's list, as a disc, as tiles or as nine cells
 * whose corners keep their size. Space is counted upwards but the pixels of a texture downwards,
 * so the code swaps top and bottom wherever it goes from one to the other.
 */
#include "engine/Sprite.h"

#include <cmath>
#include <numbers>

#include "engine/Stage.h"

namespace engine {

// The order is lower left, lower right, upper right, upper left; cutDisc() relies on it. Texels
// are parts of the whole texture, from 0 to 1.
std::array<Vertex, 4> corners(const Picture& picture, Rect rect, const Placement& placement) {
    const float width = static_cast<float>(picture.texture->width());
    const float height = static_cast<float>(picture.texture->height());
    const Rect& pixels = picture.pixels;
    const float left = pixels.x / width, right = pixels.right() / width;
    // Pixels count downwards, so the rectangle's top(), its larger y, is the lower edge of the
    // picture.
    const float top = pixels.y / height, bottom = pixels.top() / height;
    const Affine& space = placement.world;
    return {Vertex{space({rect.x, rect.y}), placement.tint, {left, bottom}},
            Vertex{space({rect.right(), rect.y}), placement.tint, {right, bottom}},
            Vertex{space({rect.right(), rect.top()}), placement.tint, {right, top}},
            Vertex{space({rect.x, rect.top()}), placement.tint, {left, top}}};
}

void Sprite::setPicture(std::string_view name) { setPicture(stage().pictures().get(name)); }

void Sprite::setPicture(Picture picture) {
    if (picture == picture_) return;
    // Must be asked before picture_ is replaced. A sprite that still has its old picture's size
    // takes the new one's; one that was set to another size keeps it. A size that was set but
    // happens to equal the picture's counts as the picture's own.
    const bool ownSize = size() == picture_.size;
    picture_ = std::move(picture);
    if (ownSize) setSize(picture_.size);
    // Also needed when the size stays the same, as corners_ still holds the texels of the old
    // picture.
    changed();
}

void Sprite::draw(Canvas& canvas, const Placement& placement) {
    if (!picture_) return;
    // The quad is kept in corners_ and worked out anew only when the placement has changed.
    if (placement.changed) corners_ = corners(picture_, {0, 0, size().width, size().height}, placement);
    canvas.quads(*picture_.texture, corners_);
}

static void tile(const Picture& picture, Size size, const Placement& placement,
                 std::vector<Vertex>& vertices) {
    const Size step = picture.size;
    // Tiles start at the upper left, so those at the right and lower edges are cut. With tiles of
    // 100, a width of 250 gives 100, 100 and 50.
    for (float top = size.height; top > 0; top -= step.height)
        for (float left = 0; left < size.width; left += step.width) {
            const float width = std::min(step.width, size.width - left), height = std::min(step.height, top);
            // A cut tile shows the same share of its pixels, counted from the picture's upper
            // left, so nothing is squeezed.
            const Rect pixels{picture.pixels.x, picture.pixels.y, picture.pixels.width * width / step.width,
                              picture.pixels.height * height / step.height};
            // corners() doesn't read the picture's size, so the part goes without one.
            const auto quad =
                corners({picture.texture, pixels, {}}, {left, top - height, width, height}, placement);
            vertices.insert(vertices.end(), quad.begin(), quad.end());
        }
}

// Nothing smooths the edges of what the device draws, so the disc fades out over its outermost pixels.
static void cutDisc(const Picture& picture, Size size, const Placement& placement,
                    std::vector<Vertex>& vertices) {
    const auto square = corners(picture, {0, 0, size.width, size.height}, placement);
    // The edges of the square after the node's transformation, so the fading keeps its width on a
    // scaled or turned node.
    const Vec2 across = square[1].at - square[0].at, up = square[3].at - square[0].at;
    const float pixels = std::min(std::hypot(across.x, across.y), std::hypot(up.x, up.y));
    constexpr float fading = 2;  // pixels
    // The radius up to which the disc is opaque, as a part of the square's side. With 100 pixels
    // it is 0.5 - 2 / 100 = 0.48; with 4 or fewer it is 0, and the whole disc fades.
    const float inner = std::max(0.f, 0.5f - fading / std::max(pixels, 1.f));
    constexpr int sides = 48;
    // A point of the disc, with x and y from 0 to 1 across the square. Place and texel are both
    // taken from there, so the picture isn't distorted. With radius 0 it is the centre, whatever
    // the side.
    const auto at = [&](int side, float radius, float opacity) {
        const float angle = 2 * std::numbers::pi_v<float> * (static_cast<float>(side) + 0.5f) / sides;
        const float x = 0.5f + radius * std::cos(angle), y = 0.5f + radius * std::sin(angle);
        Vertex vertex = square[0];
        vertex.at = vertex.at + across * x + up * y;
        vertex.texel = {std::lerp(square[0].texel.x, square[1].texel.x, x),
                        std::lerp(square[0].texel.y, square[3].texel.y, y)};
        vertex.color.a = static_cast<std::uint8_t>(static_cast<float>(vertex.color.a) * opacity);
        return vertex;
    };
    // The device cuts a quad into two triangles, from its second corner to its last one. In this order of the
    // corners none of them is very thin: the software renderer loses pixels in such triangles.
    for (int side = 0; side < sides; side += 2)
        vertices.insert(vertices.end(),
                        {at(side, inner, 1), at(side + 1, inner, 1), at(side + 2, inner, 1), at(0, 0, 1)});
    // The ring around it fades from the full tint inside to nothing at the rim. The last side ends
    // at angle 48, which is side 0 again, so the ring closes.
    for (int side = 0; side < sides; ++side)
        vertices.insert(vertices.end(), {at(side, 0.5f, 0), at(side + 1, 0.5f, 0), at(side + 1, inner, 1),
                                         at(side, inner, 1)});
}

void stretch(const Skin& skin, Size size, const Placement& placement, std::vector<Vertex>& vertices) {
    const Picture& picture = skin.picture;
    if (!picture) return;
    // Round goes before tiles, and neither uses the insets or the pad.
    if (skin.round) return cutDisc(picture, size, placement, vertices);
    if (skin.tiles) return tile(picture, size, placement, vertices);
    // The picture reaches past the rectangle by its pad; its insets count from the rectangle.
    const float width = size.width + 2 * skin.pad, height = size.height + 2 * skin.pad;
    float left = skin.insets.left + skin.pad, right = skin.insets.right + skin.pad;
    float top = skin.insets.top + skin.pad, bottom = skin.insets.bottom + skin.pad;
    // Pixels of the texture per unit of the picture's size, since insets and pad are given in
    // units.
    const float perX = picture.pixels.width / picture.size.width,
                perY = picture.pixels.height / picture.size.height;
    // A rectangle smaller than its corners squeezes them.
    const float squeezeX = std::min(1.f, width / std::max(1.f, left + right));
    // With corners of 20 and 20 in a height of 30 this is 0.75: each gets 15 and nothing is left
    // for the middle. The 1 keeps a skin without corners from dividing by zero.
    const float squeezeY = std::min(1.f, height / std::max(1.f, top + bottom));
    const float texels[2][4] = {
        {0, left * perX, picture.pixels.width - right * perX, picture.pixels.width},
        {0, bottom * perY, picture.pixels.height - top * perY, picture.pixels.height}};
    // Only after the texels have been worked out: a squeezed corner still shows its whole part of
    // the picture, just smaller.
    left *= squeezeX, right *= squeezeX, top *= squeezeY, bottom *= squeezeY;
    const float xs[] = {0, left, width - right, width}, ys[] = {0, bottom, height - top, height};
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            // The grid begins at the picture's edge, which lies outside the rectangle by the pad.
            const Rect cell{xs[column] - skin.pad, ys[row] - skin.pad, xs[column + 1] - xs[column],
                            ys[row + 1] - ys[row]};
            // Left out are the middle between squeezed corners and the sides that have no inset.
            if (cell.width <= 0 || cell.height <= 0) continue;
            // The rows count from below, but pixels from above. In a picture 64 pixels high with a
            // lower corner of 16, row 0 begins at 64 - 16 = 48.
            const Picture part{
                picture.texture,
                {picture.pixels.x + texels[0][column],
                 picture.pixels.y + picture.pixels.height - texels[1][row + 1],
                 texels[0][column + 1] - texels[0][column], texels[1][row + 1] - texels[1][row]},
                {}};
            const auto quad = corners(part, cell, placement);
            vertices.insert(vertices.end(), quad.begin(), quad.end());
        }
}

}  // namespace engine
