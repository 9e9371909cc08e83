#pragma once

#include <string_view>

#include "engine/Face.h"
#include "engine/Widget.h"

namespace engine {

// A picture of something on the painted ground of the look, in a frame. It fills whatever size it gets.
class Painting : public Widget {
public:
    Painting();

    const char* kind() const override { return "Painting"; }
    void setPicture(std::string_view name);

protected:
    void draw(Canvas& canvas, const Placement& placement) override;

private:
    Face ground_, subject_, frame_;
};

}  // namespace engine
