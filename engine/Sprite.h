#pragma once

#include <array>
#include <string_view>
#include <vector>

#include "engine/Canvas.h"
#include "engine/Node.h"
#include "engine/Picture.h"

namespace engine {

// Shows a picture. Its size is the picture's until it is set; the picture is stretched to the size.
class Sprite : public Node {
public:
    Sprite() = default;
    explicit Sprite(std::string_view picture) { setPicture(picture); }
    explicit Sprite(Picture picture) { setPicture(std::move(picture)); }

    const char* kind() const override { return "Sprite"; }
    void setPicture(std::string_view name);
    void setPicture(Picture picture);
    const Picture& picture() const { return picture_; }

protected:
    void draw(Canvas& canvas, const Placement& placement) override;

private:
    Picture picture_;
    std::array<Vertex, 4> corners_;
};

// A picture whose corners keep their size while its middle is stretched.
struct Skin {
    Picture picture;
    Insets insets;       // the corners, seen from the rectangle that the skin fills
    float pad = 0;       // how far the picture reaches past that rectangle: its shadow
    bool tiles = false;  // the picture repeats in its own size instead
    bool round = false;  // the picture is stretched as a whole, and only the disc in its middle shows

    bool operator==(const Skin&) const = default;
};

// The quads of a skin over a rectangle of the given size, from the node's lower left corner.
void stretch(const Skin& skin, Size size, const Placement& placement, std::vector<Vertex>& vertices);
// The four corners of a picture over a rectangle of a node's space.
std::array<Vertex, 4> corners(const Picture& picture, Rect rect, const Placement& placement);

}  // namespace engine
