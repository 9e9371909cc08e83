#pragma once

#include <array>
#include <functional>
#include <optional>

#include "engine/ImageView.h"
#include "ui/View.h"

namespace korvalt {

// A reel of the slot machine: a strip of digits that runs down behind a window.
class SlotReel {
public:
    SlotReel(const View& view, int day);

    // Shows the reel at rest: with its digit, with a question mark, or with nothing if its day has gone by.
    void show(std::optional<int> digit, int today);
    // Spins until it stops at the digit, with a star around that.
    void spin(int digit, std::function<void()> stopped);

private:
    void roll();
    void place();
    void stop();
    // How far the middle of that tile of the strip is above the middle of the window. Tiles count from 0.
    float height(int tile) const;

    View view_;
    int day_;
    std::array<engine::Handle<engine::ImageView>, 3> tiles_;  // more are never seen
    std::string face_;                                        // of the first tile

    bool isSpinning_ = false;
    int goal_ = 0;
    std::function<void()> stopped_;
    float way_ = 0, speed_ = 0, runUp_ = 0;  // speeds in a step; runUp_ is what it still gains
    int fullSteps_ = 0;                      // at full speed
    int last_ = 0;                           // the tile on which it ends, once that is known
};

}  // namespace korvalt
