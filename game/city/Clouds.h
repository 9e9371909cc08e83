#pragma once

#include "engine/Sprite.h"

namespace korvalt {

// One cloud after the other drifts over the city, and takes no touches.
class Clouds : public engine::Node {
public:
    Clouds();

private:
    void drift();
    // Another one, that far into the screen.
    void come(float way);

    engine::Sprite& cloud_;
};

}  // namespace korvalt
