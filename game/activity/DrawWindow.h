#pragma once

#include <functional>
#include <type_traits>
#include <utility>

#include "game/activity/ActivityWindow.h"

namespace korvalt {

// The window of an activity in which the player draws prizes. Each prize is shown by an animation, and until
// that has ended nothing more can be drawn:
//     onDrawn(TombolaModel->drawn, [this](const Prize& prize) { spin(prize, [this] { endShow(); }); });
//     …
//     enable("draw", canDraw());
class DrawWindow : public ActivityWindow {
protected:
    DrawWindow(TimedActivity& model, std::string_view title, std::string_view layout)
        : ActivityWindow(model, title, layout), model_(model) {}

    // Calls `show` for each prize. The model must emit `drawn` before it changes its state.
    template <class Prize>
    void onDrawn(Signal<const Prize&>& drawn, std::type_identity_t<std::function<void(const Prize&)>> show) {
        watch(drawn, [this, show = std::move(show)](const Prize& prize) {
            isShowing_ = true;
            show(prize);
        });
    }
    void endShow() {
        isShowing_ = false;
        refresh();
    }
    bool isShowing() const { return isShowing_; }
    bool canDraw() const { return !isShowing_ && model_.orders.free(); }

private:
    TimedActivity& model_;
    bool isShowing_ = false;
};

}  // namespace korvalt
