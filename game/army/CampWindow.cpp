#include "game/army/CampWindow.h"

#include <algorithm>
#include <string>

#include "base/Format.h"
#include "base/Language.h"
#include "game/army/Soldiers.h"
#include "game/building/RequirementList.h"
#include "state/ResourceData.h"
#include "state/VipData.h"
#include "ui/Guide.h"
#include "ui/HowMany.h"

namespace korvalt {
namespace {

constexpr const char *trainButton = "anniu2", *toggle = "toggleBtn";

constexpr int mostAtOnce = 100;
// The player's last choice, which the next row begins with.
int lastNumber = 1;

constexpr GuideStep firstTraining{1, 3};
constexpr int guidedNumber = 20;

Building campOf(const WindowTarget& about) {
    return about.building == idOf(Building::Barrack2) ? Building::Barrack2 : Building::Barrack;
}

}  // namespace

CampWindow::CampWindow(const WindowTarget& about)
    : BuildingWindow(about, {text("KV_Train"), text("KV_Training")},
                     Config->guideStep == firstTraining ? Train : Build),
      camp_(campOf(about)) {
    watch(SoilderData->changed, [this] { refresh(); });
    watch(SoilderData->orders.changed, [this] { refresh(); });
    watch(CityData->changed, [this] { kinds_.refresh(); });
    watch(ResourceData->grown, [this] { kinds_.refresh(); });
    Config->dispather.send(hideNewHandMark, GuideCover::CityWindowOpen);
}

void CampWindow::initPage(View page, int tab) {
    switch (tab) {
        case Train:
            return initTraining(page);
        case Queue:
            orders_ = {addItemsPanel(page), "d_xunlian_duilie"};
            orders_.whenEmpty(text("KV_CAMP_EMPTY_TIP"));
            return refresh();
        default:
            BuildingWindow::initPage(page, tab);
    }
}

void CampWindow::initTraining(View page) {
    kinds_ = {addItemsPanel(page), "d_xunlian_bingying"};
    kinds_.opens(toggle, "x_bingyingtiejiangpu", [this](ListRow part, const Row& soldier) {
        showWorth(part, soldier);
        const RequirementList costs(part, RequirementRows::Lines);
        const auto news = [this, part, costs, soldier](int number) {
            part.text("time",
                      converttimetostr(SoilderData->trainingTime(soldier.integer("Id"), number, camp_)));
            const bool met = costs.show(requirementsOf(soldier, "Train", number));
            part.enable(trainButton, met && SoilderData->orders.free(idOf(camp_)));
        };
        const HowMany howMany(part, mostAtOnce, news);
        howMany.choose(Config->guideStep ? guidedNumber : lastNumber);
        if (Config->guideStep) tellGuide(GuideMoment::Special);
        part.onClick(trainButton, [=, this] { train(soldier, howMany.number()); });
        return [=] { news(howMany.number()); };
    });
    kinds_.show(SoldierModel::kinds(), [this](ListRow row, const Row& soldier) {
        const int id = soldier.integer("Id"), opensAt = soldier.integer("BarrackLevel");
        const bool locked = opensAt > construction().level;
        showSoldier(row, soldier);
        row.text("count", text("KV_CurrentCount") + std::to_string(SoilderData->idle(id)));
        row.text("info", korvalt::text("KV_Barrack_needLevel", opensAt));
        row.text("time", converttimetostr(SoilderData->trainingTime(id, 1, camp_)));
        row.show("locked", locked);
        row.show("open", !locked);
        row.enable(toggle, !locked);
    });
    tellGuide(GuideMoment::InitTab);
}

void CampWindow::refresh() {
    kinds_.refresh();
    const auto& actions = SoilderData->actions(camp_);
    orders_.show({actions.begin(), actions.end()},
                 [this](ListRow row, const SoldierAction& order) { showOrder(row, order, camp_); });
    if (!actions.empty()) tellGuide(GuideMoment::Other);
}

void CampWindow::openedCallback() {
    BuildingWindow::openedCallback();
    if (!Config->guideStep) return;
    kinds_.setScrollEnabled(false);
    if (camp_ == Building::Barrack) kinds_.open(1);
}

void CampWindow::train(const Row& soldier, int number) {
    if (!VipData->canDoAction(camp_ == Building::Barrack2 ? korvalt::Queue::Barrack2
                                                          : korvalt::Queue::Barrack))
        return;
    Config->dispather.send(hideNewHandMark, GuideCover::SpecialWindowInside);
    if (!SoilderData->train(soldier.integer("Id"), number, camp_)) return;
    lastNumber = number;
    kinds_.close();
    changeTabWithIndex(Queue);
}

}  // namespace korvalt
