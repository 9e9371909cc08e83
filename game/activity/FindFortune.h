#pragma once

#include <optional>

#include "game/activity/DrawWindow.h"
#include "game/activity/FindFortuneModel.h"

namespace korvalt {

// What can be dug up, and three ways to dig.
class FindFortune : public DrawWindow {
public:
    FindFortune();

private:
    using Kind = TreasureDig::Kind;

    void refresh() override;
    void askToDig(Kind kind, std::function<void()> agreed);
    void reveal(const TreasureDig::Found& found);
    void digAgain(Kind kind);

    engine::Handle<Dialog> show_;
    std::optional<Kind> next_;  // follows the show
};

}  // namespace korvalt
