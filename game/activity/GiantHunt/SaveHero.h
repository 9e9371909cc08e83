#pragma once

#include "game/activity/ActivityWindow.h"

namespace korvalt {

// The evening of the stone giant: who is best, what that brings, and the way to him.
class SaveHero : public ActivityWindow {
public:
    SaveHero();

private:
    void refresh() override;
    void showOwn();
    void showBest();
};

}  // namespace korvalt
