#pragma once

#include <vector>

#include "game/activity/DrawWindow.h"
#include "game/activity/SlotReel.h"
#include "protocol/activity.pb.h"
#include "ui/Animation.h"

namespace korvalt {

// The slot machine: a lever, a reel for each of three days, and the gems that they are worth.
class Yoyo : public DrawWindow {
public:
    Yoyo();

private:
    void refresh() override;
    void pull();
    void take();

    std::vector<SlotReel> reels_;
    engine::Handle<Animation> lever_;
};

}  // namespace korvalt
