#pragma once

#include <vector>

#include "engine/Canvas.h"
#include "engine/Node.h"
#include "engine/Picture.h"

namespace engine {

// Many pictures in one node, such as the trees of a landscape, which are too many to have a node each. The
// first ones lie lowest. Neighbours in the list that share a texture are drawn in one go.
class Mosaic : public Node {
public:
    struct Piece {
        Picture picture;
        Rect rect;  // in the node's own space

        bool operator==(const Piece&) const = default;
    };

    const char* kind() const override { return "Mosaic"; }
    void setPieces(std::vector<Piece> pieces);
    const std::vector<Piece>& pieces() const { return pieces_; }

protected:
    void draw(Canvas& canvas, const Placement& placement) override;
    Rect reach() const override { return reach_; }

private:
    std::vector<Piece> pieces_;
    std::vector<Vertex> vertices_;
    Rect reach_;
};

}  // namespace engine
