/*
 * Draws three layers over each other: the ground across the whole size, the subject fitted into
 * the room inside the borders, and the frame on top. setPicture() replaces only the subject.
 */
#include "engine/Painting.h"

#include <algorithm>

#include "engine/Backdrop.h"
#include "engine/Stage.h"

namespace engine {
namespace {

// The space around the subject.
constexpr float besides = 20, above = 12;

// Centres a picture in a rectangle, as large as fits.
Rect inMiddle(Size picture, Rect of) {
    // The smaller ratio lets both sides fit: 100 × 50 in 200 × 200 is doubled to 200 × 100 and
    // begins 50 above the lower edge, with nothing left at the sides.
    const float scale = std::min(of.width / picture.width, of.height / picture.height);
    const Size size{picture.width * scale, picture.height * scale};
    return {of.x + (of.width - size.width) / 2, of.y + (of.height - size.height) / 2, size.width,
            size.height};
}

}  // namespace

Painting::Painting() : ground_("ground"), frame_("picture") { setAnchor({0, 0}); }

void Painting::setPicture(std::string_view name) {
    subject_ = Face(Skin{.picture = stage().pictures().get(name)});
    changed();
}

void Painting::draw(Canvas& canvas, const Placement& placement) {
    const Rect all{0, 0, size().width, size().height};
    const Rect room{besides, above, all.width - 2 * besides, all.height - 2 * above};
    if (const Picture& ground = ground_.skin().picture)
        canvas.quads(*ground.texture, corners(partOf(ground, size()), all, placement));
    if (subject_) subject_.draw(canvas, placement, inMiddle(subject_.skin().picture.size, room));
    frame_.draw(canvas, placement, all);
}

}  // namespace engine
