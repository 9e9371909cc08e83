/*
 * Draws a skin over a rectangle and keeps the finished quads. draw() compares the rectangle, the
 * shade and the cut with those of the last time and calls place() if one differs or the placement
 * has changed; place() stretches the skin, cuts it at cutAt and puts it on the screen.
 */
#include "engine/Face.h"

#include "engine/Stage.h"
#include "engine/Theme.h"

namespace engine {

Face::Face(std::string_view skin) {
    if (!skin.empty()) skin_ = stage().theme().skins[skin].load();
}

void Face::draw(Canvas& canvas, const Placement& placement, Rect where, Color shade) {
    if (!skin_.picture || where.width <= 0 || where.height <= 0) return;
    if (!placed_ || placement.changed || where != where_ || shade != shade_ || cutAt != wasCutAt_)
        place(placement, where, shade);
    canvas.quads(*skin_.picture.texture, quads_);
}

void Face::place(const Placement& placement, Rect where, Color shade) {
    placed_ = true;
    where_ = where;
    shade_ = shade;
    wasCutAt_ = cutAt;
    quads_.clear();
    const Affine space = placement.world * Affine{1, 0, 0, 1, where.x, where.y};
    const Color tint = placement.tint * shade;
    if (cutAt < 0) return stretch(skin_, {where.width, where.height}, {space, tint}, quads_);

    // Cuts the quads before they are placed on the screen, where they may be turned.
    stretch(skin_, {where.width, where.height}, {{}, tint}, quads_);
    // cutAt counts from the same origin as the rectangle, the quads from the rectangle's own edge.
    const float edge = cutAt - where.x;
    size_t kept = 0;
    for (size_t i = 0; i < quads_.size(); i += 4) {
        Vertex* quad = &quads_[i];
        const float left = quad[0].at.x, right = quad[1].at.x;
        if (left >= edge) continue;
        if (right > edge) {
            // Cuts the texture in proportion: a quad from 10 to 30 with the edge at 15 keeps a
            // quarter of its texels.
            const float texel =
                quad[0].texel.x + (quad[1].texel.x - quad[0].texel.x) * (edge - left) / (right - left);
            quad[1].at.x = quad[2].at.x = edge;
            quad[1].texel.x = quad[2].texel.x = texel;
        }
        for (int corner = 0; corner < 4; ++corner) {
            // kept never overtakes i, so no quad is overwritten before it is read.
            quads_[kept] = quad[corner];
            quads_[kept].at = space(quad[corner].at);
            ++kept;
        }
    }
    quads_.resize(kept);
}

}  // namespace engine
