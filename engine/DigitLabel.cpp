/*
 * Turns text into a row of quads, one for each digit, all cut from one picture. Whatever affects
 * the size ends in renew(), which gives the widget its box or, where that has no extent, the size
 * of its digits; draw() then fits the row into that size. The quads are kept until the placement
 * is reported as changed.
 */
#include "engine/DigitLabel.h"

#include <algorithm>

#include "engine/Sprite.h"
#include "engine/Stage.h"
#include "engine/Text.h"

namespace engine {

void DigitLabel::setPicture(std::string_view name) {
    digits_ = stage().pictures().get(name);
    renew();
}

void DigitLabel::setText(std::string_view text) {
    if (text == text_) return;
    text_ = cleanText(text);
    shown_ = text_;
    std::erase_if(shown_, [](char c) { return c < '0' || c > '9'; });
    renew();
}

void DigitLabel::setAlign(Align across) {
    across_ = across;
    changed();
}

void DigitLabel::setSize(Size box) {
    box_ = box;
    renew();
}

Size DigitLabel::ownSize() const {
    return {digits_.size.width / 10 * static_cast<float>(shown_.size()), digits_.size.height};
}

void DigitLabel::renew() {
    changed();
    const Size own = ownSize();
    Widget::setSize({box_.width > 0 ? box_.width : own.width, box_.height > 0 ? box_.height : own.height});
}

void DigitLabel::draw(Canvas& canvas, const Placement& placement) {
    if (!digits_ || shown_.empty()) return;
    if (placement.changed) {
        vertices_.clear();
        const Size own = ownSize();
        // Never above 1: the digits shrink for a small box but don't grow for a large one.
        const float scale = std::min({1.f, size().width / own.width, size().height / own.height});
        Rect to{(size().width - own.width * scale) * share(across_), (size().height - own.height * scale) / 2,
                own.width * scale / static_cast<float>(shown_.size()), own.height * scale};
        Picture digit = digits_;
        digit.pixels.width /= 10;
        for (const char c : shown_) {
            // In a picture 100 wide a cell is 10 wide, so the 7 starts 70 to the right.
            digit.pixels.x = digits_.pixels.x + digit.pixels.width * static_cast<float>(c - '0');
            const auto quad = corners(digit, to, placement);
            vertices_.insert(vertices_.end(), quad.begin(), quad.end());
            to.x += to.width;
        }
    }
    canvas.quads(*digits_.texture, vertices_);
}

}  // namespace engine
