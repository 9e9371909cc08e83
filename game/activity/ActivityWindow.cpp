/*
 * The common frame of the activity windows, with helpers for their rows and offers. On opening,
 * postInit() watches the model, asks it to load and calls update(), which decides whether the
 * derived window's refresh() may run. Later news of the model, the platform's checks and a new day
 * take the same path through update().
 */
#include "game/activity/ActivityWindow.h"

#include <algorithm>
#include <string>
#include <utility>

#include "base/DBCManager.h"
#include "base/Dates.h"
#include "base/Format.h"
#include "base/Language.h"
#include "game/activity/ActivityData.h"
#include "net/PlatformManager.h"
#include "state/Midnight.h"
#include "ui/Rewards.h"

namespace korvalt {

ActivityWindow::ActivityWindow(TimedActivity& model, std::string_view title, WindowTabs tabs)
    : BaseWindow(std::move(tabs), title), model_(model) {}

// Like the one with tabs, this leaves content_ empty, so update() calls refresh() without waiting
// for an answer.
ActivityWindow::ActivityWindow(TimedActivity& model, std::string_view layout)
    : BaseWindow(layout, {}, DialogStyle{.messagesAt = aboveBoxes}), model_(model) {}

ActivityWindow::ActivityWindow(TimedActivity& model, std::string_view title, std::string_view layout)
    : ActivityWindow(model, title, WindowTabs{}) {
    // From here on update() shows the content only when the model has its answer.
    content_ = page(1).fillWith(layout);
}

void ActivityWindow::postInit() {
    BaseWindow::postInit();
    watch({model_, PlatformManager->checks}, [this] { update(); });  // some sell something for money
    model_.load();
    // Shows at once what is known already. This can't happen in the constructor, where the derived
    // window's refresh() isn't available yet.
    update();
    watch(newDay, [this] { update(); });
}

void ActivityWindow::update() {
    // The function handed over loads the model again; as long as showAnswer() returns false,
    // refresh() is left out.
    if (!content_ || showAnswer(*content_, model_.answer(), [this] { model_.load(); })) refresh();
}

std::string daysOf(int activity) {
    const Span span = ActivityData->spanOf(DBCManager->get("Activity", activity));
    // The first ten characters are the date without the time.
    const auto date = [](std::int64_t time) { return dateAndMinute(time).substr(0, 10); };
    // The end no longer belongs to the activity: if it falls on midnight, one second less names
    // the last full day.
    return phrase("KV_mid_atm_time", date(span.start), date(span.end - 1));
}

// The state of the goal decides what is visible, and `free` only whether the button works: a ready
// goal whose order is under way keeps its button, but disabled.
void showGoal(const View& row, Goal goal, bool free, std::function<void()> take) {
    constexpr const char *button = "btnGetReward", *ahead = "mingtian";
    row.show(ahead, goal == Goal::Ahead);
    row.show(button, goal == Goal::Ready);
    row.text(button, phrase("KV_Goal_Take"));
    showCollected(row, button, goal == Goal::Taken);
    row.enable(button, goal == Goal::Ready && free);
    row.onClick(button, std::move(take));
}

void showOffer(const View& panel, const Reward& thing, std::string_view price, bool possible,
               std::function<void()> take) {
    // showReward() sets the icon and also returns the name for the label.
    panel.text("name", showReward(panel, "icon", thing).name);
    panel.text("txtNum", "x" + shortNumber(thing.count));
    panel.text("Label", price);
    panel.enable("duihuan", possible);
    panel.onClick("duihuan", std::move(take));
}

}  // namespace korvalt
