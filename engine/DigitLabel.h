#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/Label.h"
#include "engine/Picture.h"

namespace engine {

// Shows a number with the digits of a picture, which holds 0 to 9 side by side in cells of equal width.
class DigitLabel : public Widget {
public:
    const char* kind() const override { return "LabelAtlas"; }
    void setPicture(std::string_view name);
    const std::string& text() const { return text_; }
    // Characters that have no picture are left out of what is shown.
    void setText(std::string_view text);
    void setAlign(Align across);
    // The digits stand in the middle of the box, smaller if it is too narrow or too low. Without a box (the
    // default) the label is as large as its digits.
    void setSize(Size box) override;

protected:
    void draw(Canvas& canvas, const Placement& placement) override;

private:
    Size ownSize() const;
    void renew();

    Picture digits_;
    std::string text_, shown_;
    Align across_ = Align::Middle;
    Size box_;
    std::vector<Vertex> vertices_;
};

}  // namespace engine
