#pragma once

#include <functional>
#include <utility>

#include "game/activity/ActivityWindow.h"
#include "net/Transport.h"

namespace korvalt {

// The window of an activity that draws prizes. What came has a show, and until that has ended nothing more
// can be drawn:
//     onDrawn<pb::SseTombola>([this](const pb::SseTombola& answer) { spin(answer, [this] { endShow(); }); });
//     …
//     enable("draw", canDraw());
class DrawWindow : public ActivityWindow {
protected:
    DrawWindow(TimedActivity& model, std::string_view title, std::string_view layout)
        : ActivityWindow(model, title, layout), model_(model) {}

    template <class Answer>
    void onDrawn(std::function<void(const Answer&)> show) {
        hold(Transport->on<Answer>([this, show = std::move(show)](const Answer& answer) {
            if (answer.result() != 0) return;
            isShowing_ = true;
            show(answer);
        }));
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
