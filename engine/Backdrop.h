#pragma once

#include <array>
#include <string_view>

#include "engine/Canvas.h"
#include "engine/Label.h"
#include "engine/Picture.h"
#include "engine/Widget.h"

namespace engine {

// The largest part of a picture that has this shape, from its upper end, its middle or its lower end.
Picture partOf(const Picture& picture, Size shape, Align shown = Align::Middle);

// Scenery behind other things. However large the widget is, the picture covers all of it and keeps its shape;
// what is too much is cut off.
class Backdrop : public Widget {
public:
    Backdrop() { setAnchor({0, 0}); }

    const char* kind() const override { return "Backdrop"; }
    void setPicture(std::string_view name);
    // What is seen of a picture that is too high.
    void setShown(Align shown);

protected:
    void draw(Canvas& canvas, const Placement& placement) override;

private:
    Picture picture_;
    Align shown_ = Align::Middle;
    std::array<Vertex, 4> corners_;
};

}  // namespace engine
