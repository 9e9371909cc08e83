#include "game/army/CampWindow.h"

#include "ui/Guide.h"

namespace korvalt {
namespace {

// The player's last choice, which the next one begins with.
int lastNumber = 1;

constexpr GuideStep firstTraining{1, 3};
constexpr int guidedNumber = 20;

}  // namespace

CampWindow::CampWindow(const WindowTarget& about)
    : SoldierWindow(about.building == idOf(Building::Barrack2) ? Building::Barrack2 : Building::Barrack,
                    {"KV_Train", "KV_Training", "KV_CAMP_EMPTY_TIP"},
                    Config->guideStep == firstTraining ? Make : Build) {
    watch(SoilderData->changed, [this] { tellOfOrders(); });
    Config->dispather.send(hideNewHandMark, GuideCover::CityWindowOpen);
}

void CampWindow::initPage(View page, int tab) {
    SoldierWindow::initPage(page, tab);
    if (tab == Make) tellGuide(GuideMoment::InitTab);
    if (tab == Orders) tellOfOrders();
}

void CampWindow::openedCallback() {
    SoldierWindow::openedCallback();
    if (!Config->guideStep) return;
    kinds_.setScrollEnabled(false);
    if (place_ == Building::Barrack) kinds_.open(1);
}

std::string CampWindow::closedBecause(const Row& soldier) const {
    const int opensAt = soldier.integer("BarrackLevel");
    return opensAt > construction().level ? text("KV_Barrack_needLevel", opensAt) : "";
}

std::vector<Requirement> CampWindow::needs(const Row& soldier, int number) const {
    return requirementsOf(soldier, "Train", number);
}

int CampWindow::seconds(const Row& soldier, int number) const {
    return SoilderData->trainingTime(soldier.integer("Id"), number, place_);
}

int CampWindow::usualNumber() const {
    if (!Config->guideStep) return lastNumber;
    tellGuide(GuideMoment::Special);
    return guidedNumber;
}

bool CampWindow::order(const Row& soldier, int number) {
    Config->dispather.send(hideNewHandMark, GuideCover::SpecialWindowInside);
    if (!SoilderData->train(soldier.integer("Id"), number, place_)) return false;
    lastNumber = number;
    return true;
}

void CampWindow::tellOfOrders() const {
    if (!SoilderData->actions(place_).empty()) tellGuide(GuideMoment::Other);
}

}  // namespace korvalt
