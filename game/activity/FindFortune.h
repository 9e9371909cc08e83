#pragma once

#include <optional>

#include "game/activity/DrawWindow.h"
#include "state/FindFortuneModel.h"

namespace korvalt {

// What can be dug up, and three ways to dig.
class FindFortune : public DrawWindow {
public:
    FindFortune();

private:
    using Kind = TreasureDig::Kind;

    void refresh() override;
    void showTimeToWait();
    void dig(Kind kind);
    void reveal(const pb::SseActivityFindFortuneDig& found);
    // Tells first when it costs more than the last time.
    void digAgain(Kind kind);

    int paid_ = 0;  // for the last dig
    engine::Handle<Dialog> show_;
    std::optional<Kind> next_;  // follows the show
};

}  // namespace korvalt
