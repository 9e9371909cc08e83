#pragma once

#include <algorithm>
#include <concepts>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "base/Reward.h"
#include "game/activity/TimedActivity.h"
#include "ui/BaseWindow.h"
#include "ui/Countdown.h"
#include "ui/List.h"

namespace korvalt {

// The window of a timed activity, filled with a layout. Whenever its model has news, refresh() shows them:
//     SpendingWindow() : ActivityWindow(*KingGiftModel, phrase("KV_Spending"), "huodong_guowang") {}
//     void refresh() override { … }
class ActivityWindow : public BaseWindow {
protected:
    ActivityWindow(TimedActivity& model, std::string_view title, std::string_view layout);
    // A popup, with a layout of its own.
    ActivityWindow(TimedActivity& model, std::string_view layout);
    // With tabs, whose pages initPage() fills.
    ActivityWindow(TimedActivity& model, std::string_view title, WindowTabs tabs);

    // Called when the window opens, and whenever the model has changed, its orders are free again or a new
    // day begins.
    virtual void refresh() = 0;
    void postInit() override;

private:
    void update();

    TimedActivity& model_;
    std::optional<View> content_;  // hidden until the server has told what it shows
};

// The first and the last day of an activity that is celebrated on fixed days.
std::string daysOf(int activity);

// Shows on a row how far a goal is: "mingtian" says that it lies ahead, "btnGetReward" takes the reward,
// which is possible while `free`.
void showGoal(const View& row, Goal goal, bool free, std::function<void()> take);
// The same for a goal of a GoalActivity.
template <class Model>
void showGoal(const View& row, Model& model, const Row& goal) {
    const int id = goal.integer("Id");
    showGoal(row, model.goal(goal), model.orders.free(id), [&model, id] { model.take(id); });
}

// Scrolls a list to the first item that waits for the player, however far down that is.
template <class Item, std::predicate<const Item&> Waits>
void revealFirst(const List<Item>& list, const std::type_identity_t<std::vector<Item>>& items, Waits waits) {
    const auto first = std::ranges::find_if(items, waits);
    if (first != items.end()) list.reveal(static_cast<int>(first - items.begin()) + 1);
}

// Shows on a panel what can be bought for points: "icon", "name" and "txtNum" of the thing, its price on
// "Label". "duihuan" takes it while that is possible.
void showOffer(const View& panel, const Reward& thing, std::string_view price, bool possible,
               std::function<void()> take);

}  // namespace korvalt
