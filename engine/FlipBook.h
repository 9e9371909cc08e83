#pragma once

#include "engine/Widget.h"

namespace engine {

// A small animation whose pictures stand in a layout: shows its children one at a time, in their order, for
// as long as it can be seen itself. Times are in steps, sixty a second.
class FlipBook : public Widget {
public:
    FlipBook();

    const char* kind() const override { return "FlipBook"; }
    // How long each picture stays.
    void setHold(float steps);
    // After so many rounds, nothing is shown for as long as the rest takes.
    void setRounds(float rounds);
    void setRest(float steps);

protected:
    void childrenChanged() override { show(); }

private:
    void start();
    void show();

    float hold_ = 4, rest_ = 0;
    int rounds_ = 1;
    int turn_ = 0;  // counts the pictures of all rounds, and then the turns of the rest
};

}  // namespace engine
