/*
 * Fills a widget with a picture by cutting away what doesn't fit its shape. The corners are kept
 * between draws and worked out again only when the placement has changed, so the setters report a
 * change.
 */
#include "engine/Backdrop.h"

#include <algorithm>

#include "engine/Sprite.h"
#include "engine/Stage.h"

namespace engine {

Picture partOf(const Picture& picture, Size shape, Align shown) {
    const Rect& all = picture.pixels;
    // The smaller ratio keeps the part inside the picture: for 200 x 100 and a square of 50 it is
    // 2, which gives 100 x 100, starting 50 from the left.
    const float scale = std::min(all.width / shape.width, all.height / shape.height);
    const float width = shape.width * scale, height = shape.height * scale;
    return {picture.texture,
            {all.x + (all.width - width) / 2, all.y + (all.height - height) * share(shown), width, height},
            shape};
}

void Backdrop::setPicture(std::string_view name) {
    picture_ = stage().pictures().get(name);
    changed();
}

void Backdrop::setShown(Align shown) {
    shown_ = shown;
    changed();
}

void Backdrop::draw(Canvas& canvas, const Placement& placement) {
    const Size all = size();
    // An empty size would make partOf() divide by zero.
    if (!picture_ || all.width <= 0 || all.height <= 0) return;
    if (placement.changed)
        corners_ = corners(partOf(picture_, all, shown_), {0, 0, all.width, all.height}, placement);
    canvas.quads(*picture_.texture, corners_);
}

}  // namespace engine
