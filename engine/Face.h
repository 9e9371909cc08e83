#pragma once

#include <string_view>
#include <vector>

#include "engine/Sprite.h"

namespace engine {

// One of the pictures that a widget is made of: a skin over a part of its rectangle. Keeps the quads while
// nothing changes.
class Face {
public:
    Face() = default;
    explicit Face(Skin skin) : skin_(std::move(skin)) {}
    // A skin of the look; none for an empty name.
    explicit Face(std::string_view skin);

    explicit operator bool() const { return static_cast<bool>(skin_.picture); }
    const Skin& skin() const { return skin_; }
    void draw(Canvas& canvas, const Placement& placement, Rect where, Color shade = white);

    // Shows only what lies left of this, as the fill of a bar does; a negative number shows all.
    float cutAt = -1;

private:
    void place(const Placement& placement, Rect where, Color shade);

    Skin skin_;
    Rect where_;
    Color shade_;
    float wasCutAt_ = -1;
    bool placed_ = false;
    std::vector<Vertex> quads_;
};

}  // namespace engine
