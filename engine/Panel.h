#pragma once

#include <string_view>

#include "engine/Face.h"
#include "engine/Widget.h"

namespace engine {

// Holds other widgets. It is transparent, or has a colour or a skin of the look.
class Panel : public Widget {
public:
    Panel() { setAnchor({0, 0}); }

    const char* kind() const override { return "Panel"; }
    void setSkin(std::string_view skin);
    bool hasSkin() const { return bool(face_); }
    void setColor(Color color);

protected:
    void draw(Canvas& canvas, const Placement& placement) override;

private:
    Face face_;
    Color color_{0, 0, 0, 0};
};

}  // namespace engine
