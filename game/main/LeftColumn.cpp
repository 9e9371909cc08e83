/*
 * Shows a column of buttons whose badges, flashes and arrow follow the state of the game. Nearly
 * every event ends in refresh(), which writes all signs anew from the data modules and from the
 * few things remembered here: the number of finished tasks, unseen news and the arrow. refresh()
 * then calls arrange(), which moves buttons only when the set of open shortcuts has changed.
 * show() has to give a screen before anything can be seen, but events are counted before that too.
 */
#include "game/main/LeftColumn.h"

#include <algorithm>
#include <string>
#include <utility>

#include "base/Timers.h"
#include "engine/Action.h"
#include "engine/Button.h"
#include "game/activity/ActivitiesManager.h"
#include "game/task/TaskData.h"
#include "net/Events.h"
#include "state/BattleData.h"
#include "state/ChargeData.h"
#include "state/DailyData.h"
#include "state/SoilderData.h"
#include "state/UnionData.h"
#include "state/UnionHelpData.h"
#include "state/UserData.h"
#include "state/VipData.h"
#include "ui/EffectFactory.h"
#include "ui/Guide.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

constexpr const char *vipButton = "Button_vip", *giftButton = "Button_libao", *taskButton = "Button_task",
                     *reportButton = "Button_junqing", *enemyButton = "Button_junqing2",
                     *helpButton = "Button_huzhu", *noticeButton = "Button_huodong",
                     *quickButton = "Button_huodong_day";

// The shortcuts from top to bottom, with the lord's level that opens them. isOpen() knows the other
// conditions.
struct Shortcut {
    const char *button, *window;
    int level = 0;
};
// An empty window means that show() sets the click itself. The enemy button is not in the table
// because it has no place of its own: arrange() puts it where the reports are.
constexpr Shortcut shortcuts[] = {{giftButton, "LoginRewardWindow"},     {taskButton, "TaskWindow"},
                                  {reportButton, "OperationsWindow", 3}, {helpButton, ""},
                                  {noticeButton, "NoticeWindow"},        {quickButton, ""}};
constexpr float belowVip = 33, step = 74;

// Lords below this level are shown where the tasks are, this long after they took the last reward
// (milliseconds).
constexpr int knowsTasks = 6;
constexpr double beforePointing = 1000;

// Buttons are compared by address, not by text. This works because the table is made of the same
// pointers; the same name written out as a new literal might not match.
bool isOpen(const Shortcut& shortcut) {
    if (shortcut.button == giftButton || shortcut.button == noticeButton) return !Config->guideStep;
    if (shortcut.button == helpButton) return UnionData->isMember();
    if (shortcut.button == quickButton) return bool(ActivitiesManager->quick());
    return UserData->level() >= shortcut.level;
}

}  // namespace

LeftColumn::LeftColumn() {
    watch({UserData->changed, VipData->changed, SoilderData->changed, BattleData->changed},
          [this] { refresh(); });
    watch(BattleData->gatheringFinished, [this] { tellNews(reportButton); });
    watch(BattleData->incomingChanged, [this] { refresh(); });
    watch(BattleData->enemyComes, [this] { tellNews(enemyButton); });
    watch({DailyData->changed, ChargeData->changed, UnionData->changed, UnionHelpData->changed,
           ActivitiesManager->changed},
          [this] { refresh(); });
    watch(uiTaskShowNum, [this](int done) { countTasks(done); });
    watch(taskWinOpened, [this] {
        pointAtTasks(false);
        hasPointed_ = true;  // the player knows the way
    });
    watch(newplayerInit, [this] { refresh(); });
    // Counting the same number again updates what depends on the guide, and may start the wait for
    // the arrow.
    watch(intoGuide, [this] { countTasks(tasksDone_); });
    watch(loginServerBegin, [this] { pointAtTasks(false); });
}

void LeftColumn::show(View screen) {
    column_ = screen.view("Panel_huodong");
    const auto opens = [this](const char* button, const char* window) {
        column_.onSafeClick(button, [=, this] {
            // The news is struck off first. The handle stored afterwards tells tellNews() whether
            // the window is still open.
            news_.erase(button);
            refresh();
            if (const Dialog* opened = openWindow(window)) windows_[button] = opened->root();
        });
    };
    opens(vipButton, "VIPWindow");
    opens(enemyButton, "OperationsInComeWindow");
    for (const Shortcut& shortcut : shortcuts)
        if (*shortcut.window) opens(shortcut.button, shortcut.window);
    column_.onSafeClick(
        helpButton, [] { openWindow("UnionHelpWindow", {.tab = UnionHelpData->others().empty() ? 1 : 2}); });
    column_.onSafeClick(quickButton, [] { ActivitiesManager->openQuick(); });
    // The empty set tells arrange() that the widgets are new and must be placed without moving. A
    // player's own set is not empty, since the task button needs only level 0.
    shown_.clear();
    refresh();
}

void LeftColumn::refresh() {
    if (!column_) return;
    column_.text("Button_vip/Label", "VIP " + std::to_string(VipData->level()));
    const auto showCount = [this](const std::string& badge, const char* label, int count) {
        column_.show(badge, count > 0);
        column_.text(badge + "/" + label, std::to_string(count));
    };
    showCount("Button_task/ImageView_renwu", "renwuCount", tasksDone_);
    // incoming() holds friends and enemies. Of 13 marches with 12 enemies, 1 is added to the hurt
    // soldiers here, and the 12 go to the enemy button.
    const auto allies = static_cast<int>(BattleData->incoming().size()) - BattleData->enemies();
    showCount("Button_junqing/ImageView", "Label", static_cast<int>(SoilderData->hurt().size()) + allies);
    showCount("Button_junqing/ImageViewBlue", "Label", BattleData->gathered());
    showCount("Button_junqing2", "Label", BattleData->enemies());
    const bool giftWaits =
        DailyData->canGetLoginReward() || DailyData->hasFreeChest() || ChargeData->canTakeReward();
    column_.effect(giftButton, Effect::Flash, giftWaits && !Config->guideStep);
    column_.effect(taskButton, Effect::Flash, tasksDone_ > 0 && !Config->guideStep);
    column_.effect(taskButton, Effect::Arrow, points_ && !Config->guideStep);
    column_.effect(helpButton, Effect::Flash, !UnionHelpData->others().empty());
    column_.effect(noticeButton, Effect::Flash, ActivitiesManager->isFlash());
    column_.effect(quickButton, Effect::Flash, ActivitiesManager->isQuickNew());
    if (const Row& quick = ActivitiesManager->quick())
        column_.get<engine::Button>(quickButton).setPictures("ui/image/zhuUI/" + quick.text("Picture"));
    for (const char* button : {reportButton, enemyButton})
        column_.effect(button, Effect::Flash, news_.contains(button));
    arrange();
}

void LeftColumn::arrange() {
    std::set<std::string_view> open;
    for (const Shortcut& shortcut : shortcuts)
        if (isOpen(shortcut)) open.insert(shortcut.button);
    if (open == shown_) return;
    const bool isNew = shown_.empty();
    shown_ = std::move(open);
    // Places are counted downwards from the VIP button. With only gifts, tasks and notices open,
    // they lie 33, 107 and 181 below its frame's y, and the movements take 0.2, 0.21 and 0.22
    // seconds.
    float place = column_.get(vipButton).frame().y - belowVip;
    float seconds = 0.2f;
    for (const Shortcut& shortcut : shortcuts) {
        Widget& button = column_.get(shortcut.button);
        button.setVisible(shown_.contains(shortcut.button));
        if (!button.visible()) continue;
        const engine::Vec2 to{button.position().x, place};
        // An earlier movement that is still under way would go on pulling the button to its former
        // place.
        button.stopActions();
        if (isNew)
            button.setPosition(to);
        else
            button.run(engine::moveTo(seconds, to));
        if (shortcut.button == reportButton) {
            Widget& enemies = column_.get(enemyButton);
            enemies.setPosition(enemies.position().x, place);
        }
        place -= step;
        seconds += 0.01f;
    }
}

void LeftColumn::countTasks(int done) {
    tasksDone_ = done;
    if (done > 0) return pointAtTasks(false);
    refresh();
    if (hasPointed_ || pointing_) return;
    // Level and guide are read when the time is up, not now. At level 5 the arrow appears. At
    // level 6 it doesn't, and hasPointed_ stays false, so a later count of 0 starts the wait
    // again.
    pointing_ = setTimeout([this] { pointAtTasks(UserData->level() < knowsTasks && !Config->guideStep); },
                           beforePointing);
}

void LeftColumn::pointAtTasks(bool points) {
    pointing_.reset();
    points_ = points;
    hasPointed_ |= points;
    refresh();
}

void LeftColumn::tellNews(std::string_view button) {
    // The handle is empty if this button has opened no window yet, or if that window is gone.
    if (windows_[button]) return;  // the player is looking at it
    news_.insert(button);
    refresh();
}

Widget& LeftColumn::getTaskButton() const { return column_.get(taskButton); }

void LeftColumn::restoreOriginal() {
    tasksDone_ = 0;
    news_.clear();
    pointing_.reset();
    points_ = hasPointed_ = false;
}

}  // namespace korvalt
