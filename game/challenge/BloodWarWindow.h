#pragma once

#include <optional>

#include "game/challenge/BloodWarAnimation.h"
#include "ui/BaseWindow.h"

namespace korvalt {

// The endless tower, in which the player sees his army climb, and from which he sends another one.
class BloodWarWindow : public BaseWindow {
public:
    BloodWarWindow();

private:
    void refresh();
    void showSurePrize() const;
    void showPrizes() const;
    void showButtons() const;
    void start() const;
    void buy() const;
    // The summary of a run that is over, unless the player has left it already.
    void showEnd();

    void openedCallback() override { showEnd(); }
    // Closes the windows that this one has opened.
    void preCloseCallback() override;

    const View page_;
    std::optional<BloodWarAnimation> animation_;
};

}  // namespace korvalt
