#pragma once

#include "engine/Sprite.h"

namespace korvalt {

// Clouds that drift over the board of the city, one after the other. They have the size of the board, and
// take no touches.
class Clouds : public engine::Node {
public:
    explicit Clouds(engine::Size board);

private:
    void drift();
    // Brings another cloud, at this distance from the left edge of the board.
    void come(float way);

    engine::Sprite& cloud_;
};

}  // namespace korvalt
