/*
 * Fits SoldierWindow to training in either barracks: which kinds are open, what they cost, how
 * long they take and how the order is sent. The base class draws the pages and asks for these
 * answers as the player chooses. While the guide runs, the starting page, the open row and the
 * number can differ from the usual ones.
 */
#include "game/army/CampWindow.h"

#include <algorithm>
#include <cstdlib>

#include "base/LocalStore.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

// The local store keeps the number that the player chose last; the next choice begins with it.
constexpr const char* lastNumber = "addNum";

constexpr GuideStep firstTraining{1, 3};
constexpr int guidedNumber = 20;

}  // namespace

// Any building but Barrack2 counts as Barrack, so place_ is one of these two.
CampWindow::CampWindow(const WindowTarget& about)
    : SoldierWindow(about.building == idOf(Building::Barrack2) ? Building::Barrack2 : Building::Barrack,
                    {"KV_Train", "KV_Training", "KV_CAMP_EMPTY_TIP"},
                    Config->guideStep == firstTraining ? Make : Build) {}

void CampWindow::openedCallback() {
    if (!Config->guideStep) return;
    kinds_.setScrollEnabled(false);
    if (place_ == Building::Barrack) kinds_.open(1);
}

std::string CampWindow::closedBecause(const Row& soldier) const {
    const int opensAt = soldier.integer("BarrackLevel");
    return opensAt > construction().level ? phrase("KV_Barrack_needLevel.here", opensAt) : "";
}

std::vector<Requirement> CampWindow::needs(const Row& soldier, int number) const {
    return requirementsOf(soldier, "Train", number);
}

int CampWindow::seconds(const Row& soldier, int number) const {
    return SoilderData->trainingTime(soldier.integer("Id"), number, place_);
}

// atoi gives 0 for text without a number, and max turns that into 1.
int CampWindow::usualNumber() const {
    return Config->guideStep ? guidedNumber
                             : std::max(1, std::atoi(LocalStore->getString(ownKey(lastNumber)).c_str()));
}

bool CampWindow::order(const Row& soldier, int number) {
    if (!SoilderData->train(soldier.integer("Id"), number, place_)) return false;
    // Stored only after train has accepted, so a refused order leaves the old number.
    LocalStore->put(ownKey(lastNumber), std::to_string(number));
    return true;
}

const NamedWindow first("CampWindow", opens<CampWindow, idOf(Building::Barrack)>);
const NamedWindow second("Camp2Window", opens<CampWindow, idOf(Building::Barrack2)>);

}  // namespace korvalt
