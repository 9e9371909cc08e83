/*
 * Draws the colour first, unless it is fully transparent, and the skin over it; both setters have
 * the vertices made anew.
 */
#include "engine/Panel.h"

namespace engine {

void Panel::setSkin(std::string_view skin) {
    face_ = Face(skin);
    changed();
}

void Panel::setColor(Color color) {
    color_ = color;
    changed();
}

void Panel::draw(Canvas& canvas, const Placement& placement) {
    const Rect all{0, 0, size().width, size().height};
    if (color_.a > 0) canvas.fill(placement, all, color_);
    face_.draw(canvas, placement, all);
}

}  // namespace engine
