#pragma once

#include "engine/Sprite.h"

namespace korvalt {

// One cloud after the other drifts over the board of the city, which has that size, and takes no touches.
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
