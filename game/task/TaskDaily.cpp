/*
 * Fills the page of daily affairs and turns its buttons into orders to TaskData. refresh() redraws
 * everything from TaskData, and the handlers change nothing on the page themselves, so a refused
 * order leaves no false picture. While an order is under way the buttons are disabled. Once the
 * day's rewards are used up, accepting an affair and asking for others both lead to
 * askForNewRound(). Questions to the player carry a stands condition, which tells whether they
 * still apply.
 */
#include "game/task/TaskDaily.h"

#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "base/Format.h"
#include "base/GameData.h"
#include "base/IconsConfig.h"
#include "base/Reward.h"
#include "base/ServerTimeData.h"
#include "base/Sound.h"
#include "game/task/TaskData.h"
#include "game/task/TaskDetail.h"
#include "state/VipData.h"
#include "ui/AlertMsg.h"
#include "ui/EffectFactory.h"
#include "ui/Player.h"
#include "ui/Price.h"

namespace korvalt {
namespace {

constexpr const char *acceptButton = "acceptBtn", *speedUpButton = "speedUpBtn", *collectButton = "getBtn";
constexpr const char *giveUpButton = "btnRenounce", *othersButton = "btnRefresh";
constexpr const char* taskSound = "sound/5.mp3";
constexpr int stars = 5;
constexpr double generous = 5;  // from this number on, the extra reward is highlighted

// The progress is that of the accepted affair, so the text has a meaning just for that one: 40 of
// 60 gives "40/60".
std::string progressOf(int needed) {
    return std::to_string(TaskData->affairProgress()) + "/" + std::to_string(needed);
}

// Asks first whether there is an accepted affair at all, so that the ids of an empty row are never
// compared.
bool isAccepted(const Row& affair) {
    return TaskData->hasAcceptedAffair() && TaskData->acceptedAffair().integer("Id") == affair.integer("Id");
}

// The free offer is due as long as the last refresh wasn't today, so a refused order doesn't use
// it up.
bool hasFreeOffer() { return !ServerTimeData->isToday(TaskData->refreshDate()); }

// With 2 resets allowed and 1 used, 1 is left. The result can be below zero, so callers test for
// more than 0.
int roundsLeft() { return VipData->row().integer("ResetDailyTimes") - TaskData->resetCount(); }

// Shows the second reward, since that is what makes the affairs different.
void showExtra(const View& panel, const Row& affair) {
    const std::string item = affair.text("ItemIndex1");
    // Both an empty index and "0" stand for no second reward, and rewards of another type than
    // Prop aren't shown either.
    const bool hasOne =
        !item.empty() && item != "0" && rewardType(affair.text("ItemType1")) == RewardType::Prop;
    // The accepted affair hides the panel, since the extra reward matters while choosing.
    panel.show("", hasOne && !isAccepted(affair));
    if (!hasOne) return;
    const double number = affair.number("ItemNum1");
    panel.text("txtText", phrase("KV_Task_Extra_Reward", Player->getRawItem(RewardType::Prop, item).name));
    panel.text("txtNum", "x" + shortNumber(number));
    // A number of 5 is already highlighted, while 4 keeps the plain colour.
    panel.textColor("txtNum", number >= generous ? "brass300" : "paper50");
    panel.placeBehind("txtText", "txtNum", 10);
}

}  // namespace

TaskDaily::TaskDaily(const View& page)
    : page_(page.fillWith("renwu_richang")),
      list_(page_.view("ScrollView_xunlian"), "d_richang_renwu", {.moves = true}) {
    list_.whenEmpty(phrase("KV_DAILY_EMPTY"), phrase("KV_DAILY_EMPTY_MORE"));
    page_.onClick(giveUpButton, [this] {
        const auto giveUp = [] {
            // The sound plays when giveUp() reports success, so a refused call stays silent.
            if (TaskData->giveUp()) playEffect(taskSound);
        };
        // Without progress there is nothing to lose, so the affair is given up without a question.
        if (TaskData->affairProgress() == 0) return giveUp();
        page_.ask({"KV_DailyTask_GiveUp", progressOf(TaskData->acceptedAffair().integer("Num"))},
                  {.ok = giveUp, .stands = [] { return TaskData->hasAcceptedAffair(); }});
    });
    page_.onClick(othersButton, [this] {
        playEffect(taskSound);
        askForOthers();
    });
}

// Asks for the day's free offer if it is due, then redraws the list, the progress and the buttons.
void TaskDaily::refresh() {
    const int today = ServerTimeData->dateNow();
    // asked_ is set to today in the same step that compares it, so repeated refreshes on one day
    // send one order, even if it is refused. On a new day the comparison differs and the order
    // goes out again.
    if (hasFreeOffer() && std::exchange(asked_, today) != today) TaskData->refreshAffairs(false);
    // Read after the call above, so that an order which has just been sent counts as under way.
    const bool free = TaskData->orders.free(), waits = hasFreeOffer() && !free;

    std::vector<Row> affairs = TaskData->dailyTasks();
    // The accepted affair isn't expected among those on offer, so it is put in front of them as
    // row 1.
    if (const Row accepted = TaskData->acceptedAffair()) affairs.insert(affairs.begin(), accepted);
    // While the new offer is on its way, the affairs of the day before are not filled in. If the
    // order is refused, free becomes true and they are shown again.
    if (waits)
        list_.refresh();
    else
        list_.show(affairs, [this](ListRow row, const Row& affair) { fill(row, affair); });
    // An accepted affair moves to the top of the list, so the list scrolls there.
    const int accepted = TaskData->acceptedAffair().integer("Id");
    // accepted_ is updated at each refresh, but the list scrolls just when another affair is
    // accepted: 0 to 403 scrolls, 403 to 403 and 403 to 0 don't.
    if (accepted != std::exchange(accepted_, accepted) && accepted) list_.reveal(1, 0.3f);

    // The count can exceed the day's limit; with a limit of 5, a count of 7 is shown as 5/5.
    const int rewarded = std::min(TaskData->rewardCount(), GameDataMission::dayreward);
    page_.text("lblCompleteProgress",
               phrase("KV_Daily_Complete_Progress",
                      std::to_string(rewarded) + "/" + std::to_string(GameDataMission::dayreward)));
    page_.enable(giveUpButton, TaskData->hasAcceptedAffair() && free);
    page_.enable(othersButton, free);
    // Follows the same condition as askForOthers(), so the label says what a tap will offer.
    page_.text(othersButton, phrase(TaskData->canBeRewarded() ? "KV_Refresh" : "KV_New_Round"));
}

// Shows one affair in one of three states: on offer, accepted or done. The handlers copy what they
// need, because the locals are gone when a button is tapped.
void TaskDaily::fill(const ListRow& row, const Row& affair) const {
    const int id = affair.integer("Id"), needed = affair.integer("Num"),
              level = affair.integer("AffairsLevel");
    const std::string name = phrase(affair.text("MissionName"), needed);
    // isAffairDone() speaks of the accepted affair, so without the first test each row would look
    // done.
    const bool accepted = isAccepted(affair), done = accepted && TaskData->isAffairDone();
    const bool free = TaskData->orders.free();
    row.show("accepted", accepted);
    row.icon("icon", IconsConfig::task(affair.text("MissionPicture")));
    row.text("nameText", name);
    row.text("TextArea", phrase(affair.text("MissionDescribe"), needed));
    // Level 2 shows the stars 1 and 2 and hides 3 to 5, which matters when a row is filled again
    // with another affair.
    for (int star = 1; star <= stars; ++star) row.show("xingji/" + std::to_string(star), star <= level);
    showExtra(row.view("extraPanel"), affair);

    row.show("jinduText", accepted);
    row.text("ProtextField", progressOf(needed));
    row.placeBehind("jinduText/label", "ProtextField", 6);
    // Just one affair can be accepted at a time, so accepting one takes this button from all rows.
    row.show(acceptButton, !TaskData->hasAcceptedAffair());
    row.show(speedUpButton, accepted && !done);
    row.show(collectButton, done);
    for (const char* button : {acceptButton, speedUpButton, collectButton}) row.enable(button, free);
    showPrice(row.view(speedUpButton), Price{Currency::Gem, affair.number("Price")});
    // The effect stops while an order is under way, when the button can't be used.
    row.effect(collectButton, Effect::Reward, done && free);
    row.onClick(acceptButton, [=, this] { accept(id); });
    row.onClick(speedUpButton, [this] { speedUp(); });
    row.onClick(collectButton, [] {
        if (TaskData->collectAffair()) playEffect(taskSound);
    });
    row.onClick("chakan_xinxi", [=] {
        TaskDetail::viewDetail({.name = name,
                                .done = done,
                                .progress = accepted ? progressOf(needed) : phrase("KV_UNACCEPT"),
                                .task = affair});
    });
}

void TaskDaily::accept(int affair) const {
    // At the day's limit the tap offers a new round, and the affair isn't accepted along with it.
    if (!TaskData->canBeRewarded()) return askForNewRound();
    TaskData->accept(affair);
}

void TaskDaily::speedUp() const {
    const Row affair = TaskData->acceptedAffair();
    const double price = affair.number("Price");
    askToPay(page_, {"KV_DailyTask_SpeedUp", price}, {Currency::Gem, price},
             {.ok = [] { TaskData->speedUp(); },
              .stands = [=] { return isAccepted(affair) && !TaskData->isAffairDone(); }});
}

// The order of the tests matters: a used-up round comes first, then the free offer, and gems are
// asked for last.
void TaskDaily::askForOthers() const {
    if (!TaskData->canBeRewarded()) return askForNewRound();
    if (hasFreeOffer()) {
        TaskData->refreshAffairs(false);
        return;
    }
    constexpr int price = GameDataMission::refreshcost;
    askToPay(
        page_, {"KV_DailyTask_Refresh", price}, {Currency::Gem, price},
        {.ok = [] { TaskData->refreshAffairs(true); }, .stands = [] { return TaskData->canBeRewarded(); }});
}

void TaskDaily::askForNewRound() const {
    // With resets left the player is asked to start a round. Without them, the top VIP level gets
    // a message, and lower levels are told which level would allow one reset more: after 2 resets,
    // the level that allows 3.
    if (const int left = roundsLeft(); left > 0)
        page_.ask({"KV_DailyTask_Reset", left},
                  {.ok = [] { TaskData->resetAffairs(); },
                   .stands = [] { return !TaskData->canBeRewarded() && roundsLeft() > 0; }});
    else if (VipData->isTopLevel())
        AlertMsg->showDialog("KV_DailyTask_Reset_Vip");
    else
        offerGems(
            {"KV_DailyTask_Reset_Max", VipData->levelWith("ResetDailyTimes", TaskData->resetCount() + 1)});
}

}  // namespace korvalt
