/*
 * Shows one army with its leader, its soldiers and a countdown. Both public constructors start
 * from the private one, which fills the page, and then draw leader and soldiers once. Order and
 * time are renewed by followOrder() until the army is no longer in BattleData, when endOrder()
 * puts a closing text there.
 */
#include "game/march/WarInfoWindow.h"

#include <algorithm>

#include "base/Config.h"
#include "base/DBCManager.h"
#include "base/Format.h"
#include "game/march/ArmyCard.h"
#include "game/march/ArmyRow.h"
#include "state/GeneralData.h"
#include "state/ToldGeneral.h"
#include "state/UserData.h"
#include "state/bloodWarData.h"

namespace korvalt {
namespace {

// The first switch takes the states whose text needs details of its own, such as the tower's level
// or the helped city. The others are worded by their errand, and an army that stays gets an empty
// text.
std::string orderOf(const March& march) {
    switch (march.state()) {
        case pb::SseMarch::AttackTower:
            return phrase("KV_TOWER_ARMY", bloodWarData->run().currentlevel());
        case pb::SseMarch::HelpDefendForward:
        case pb::SseMarch::HelpDefend:
        case pb::SseMarch::HelpDefendBack:
            return phrase("KV_ARMY_HELPS", march.targetname(), march.x(), march.y());
        default:
            break;
    }
    switch (errandOf(march.state())) {
        case Errand::Goes:
            return phrase("KV_March");
        case Errand::Gathers:
            return gathered(march);
        case Errand::Returns:
            return phrase("KV_Back_Tracking");
        case Errand::Stays:
            return {};
    }
    return {};
}

}  // namespace

WarInfoWindow::WarInfoWindow() : BaseWindow("biaoti_0", phrase("KV_ARMY_INFO")) {
    view("Panel_neirong").fillWith("junqing_dixi");
}

WarInfoWindow::WarInfoWindow(const March& march) : WarInfoWindow() {
    follow(march);
    const General general = toldGeneral(march);
    // A march without a sender counts as the player's own. An ally's march isn't watched for
    // changes, so its order stays as it was at opening while the time runs on.
    const bool own = march.srcuid().empty() || march.srcuid() == Config->uid();
    if (own)
        watch(BattleData->changed, [this, id = march.id()] {
            // The march is looked up again by id at each change, since it may have a new state or
            // be gone.
            const March* now = BattleData->march(id);
            now ? follow(*now) : endOrder();
        });
    // The player's own soldiers and level come from his current data, an ally's from what the
    // march tells.
    korvalt::showLeader(*this, general, own ? GeneralData->soldiers(general) : general.soldiers(),
                        own ? UserData->level() : march.srclevel());
    korvalt::showSoldiers(*this, march.soilder());
}

WarInfoWindow::WarInfoWindow(const IncomingMarch& march) : WarInfoWindow() {
    const auto follow = [this, key = keyOf(march)](const std::vector<IncomingMarch>& marches) {
        const auto now = std::ranges::find(marches, key, [](const auto& other) { return keyOf(other); });
        if (now == marches.end()) return endOrder();
        followOrder([] { return phrase("KV_March"); }, now->reach());
    };
    // A list of one lets the first drawing take the same path as later changes.
    follow({march});
    watch(BattleData->incomingChanged, [=] { follow(BattleData->incoming()); });
    const General general = toldGeneral(march);
    korvalt::showLeader(*this, general, general.soldiers(), march.level());
    korvalt::showSoldiers(*this, march.soilder());
}

void WarInfoWindow::follow(const March& march) const {
    followOrder([march] { return orderOf(march); }, march.reach());
    const bool hasEnd = march.state() != pb::SseMarch::AttackTower;
    View::show("clock", hasEnd);
    View::show("time", hasEnd);
}

void WarInfoWindow::followOrder(std::function<std::string()> order, std::int64_t reach) const {
    // The order and the arrival time are copied, since the repeated call outlives this method. The
    // order is a function so that its text is worked out anew each time.
    const auto show = [=, this] {
        text("battleInfoTxt", order());
        text("time", durationText(ServerTimeData->secondsUntil(reach)));
    };
    show();
    root().everySeen(show, 1);
}

void WarInfoWindow::endOrder() const {
    // The repetition has to end first, or its next turn would write over the closing text.
    root().endEvery();
    text("battleInfoTxt", phrase("KV_March_Over"));
    hide("clock");
    hide("time");
}

}  // namespace korvalt
