/*
 * Draws many pictures as one node. setPieces drops pieces without a picture and works out the
 * rectangle around the rest; draw keeps their vertices, four for each piece in the same order,
 * until the placement changes.
 */
#include "engine/Mosaic.h"

#include <algorithm>

#include "engine/Sprite.h"

namespace engine {

void Mosaic::setPieces(std::vector<Piece> pieces) {
    std::erase_if(pieces, [](const Piece& piece) { return !piece.picture; });
    if (pieces == pieces_) return;
    pieces_ = std::move(pieces);
    reach_ = pieces_.empty() ? Rect{} : pieces_.front().rect;
    for (const auto& [picture, rect] : pieces_) {
        // Both are taken before x and y move, since right() and top() depend on them.
        const float right = std::max(reach_.right(), rect.right()), top = std::max(reach_.top(), rect.top());
        reach_.x = std::min(reach_.x, rect.x);
        reach_.y = std::min(reach_.y, rect.y);
        reach_.width = right - reach_.x;
        reach_.height = top - reach_.y;
    }
    changed();
}

void Mosaic::draw(Canvas& canvas, const Placement& placement) {
    if (placement.changed) {
        vertices_.clear();
        for (const auto& [picture, rect] : pieces_) {
            const auto quad = corners(picture, rect, placement);
            vertices_.insert(vertices_.end(), quad.begin(), quad.end());
        }
    }
    // Neighbours with the same texture go out in one call. The order is kept, so textures A A B A
    // take three calls, the second starting at vertex 8.
    for (size_t first = 0; first < pieces_.size();) {
        const auto& texture = pieces_[first].picture.texture;
        size_t end = first + 1;
        while (end < pieces_.size() && pieces_[end].picture.texture == texture) ++end;
        canvas.quads(*texture, std::span(vertices_).subspan(first * 4, (end - first) * 4));
        first = end;
    }
}

}  // namespace engine
