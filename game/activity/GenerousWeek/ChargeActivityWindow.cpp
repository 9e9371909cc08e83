/*
 * Lists the rewards for gems bought today and in the whole week, with a heading above either
 * group. lines() builds one flat list from the model's goals, and fill() shows a line as a heading
 * or as a reward. An empty Row marks a heading; the choice of layout, the search for a ready
 * reward and fill() all rest on that.
 */
#include "game/activity/GenerousWeek/ChargeActivityWindow.h"

#include <string>
#include <utility>
#include <vector>

#include "game/activity/GenerousWeek/ActivityChargeData.h"
#include "ui/Rewards.h"
#include "ui/Windows.h"

namespace korvalt {

ChargeActivityWindow::ChargeActivityWindow()
    : ActivityWindow(*ActivityChargeData, phrase("KV_Activity_ChargeLimit_Title"), "huodong_xianshicz"),
      lines_(view("ScrollView"),
             [](const Line& line) { return line.reward ? "huodong_xianshicz_0" : "huodong_title"; }) {
    lines_.leadsBy("btnGetReward");
    ActivityChargeData->look();
}

void ChargeActivityWindow::postInit() {
    ActivityWindow::postInit();
    // Headings are passed over first, since goal() is meant for a real row.
    revealFirst(lines_, lines(), [](const Line& line) {
        return line.reward && ActivityChargeData->goal(line.reward) == Goal::Ready;
    });
}

void ChargeActivityWindow::refresh() {
    const auto& week = ActivityChargeData->state();
    showTimeLeft(view("Panel_time"), "Label_Clone", week.endtime());
    text("Panel_jinri/Label_Clone", whole(ActivityChargeData->gemsToday()));
    text("Panel_leiji/Label_Clone", whole(week.totalpay()));
    lines_.show(lines(), fill);
}

std::vector<ChargeActivityWindow::Line> ChargeActivityWindow::lines() {
    std::vector<Line> lines;
    for (const int type : {GenerousWeek::Daily, GenerousWeek::OfTheWeek}) {
        // The heading comes even if no goal of its type follows.
        lines.push_back({type, {}});
        for (const Row reward : ActivityChargeData->goals())
            if (reward.integer("Type") == type) lines.push_back({type, reward});
    }
    return lines;
}

void ChargeActivityWindow::fill(const ListRow& row, const Line& line) {
    if (!line.reward) {
        row.text("leijicz", phrase(line.type == GenerousWeek::Daily ? "KV_Activity_ChargeLimit_dayCharge"
                                                                    : "KV_Activity_ChargeLimit_allCharge"));
        return;
    }
    row.text("Label", whole(line.reward.integer("GemNum")));
    showRewards(row, rewardsOf(line.reward));
    showGoal(row, *ActivityChargeData, line.reward);
}

const NamedWindow named("ChargeActivityWindow", [](const WindowTarget& target) -> Dialog& {
    // After the end time the caller gets the alert as its Dialog, and the window isn't built.
    if (!ActivityChargeData->isOpen()) return AlertMsg->showDialog("ERROR_16001");
    return open<ChargeActivityWindow>(target);
});

}  // namespace korvalt
