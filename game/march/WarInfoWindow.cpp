#include "game/march/WarInfoWindow.h"

#include <algorithm>
#include <cmath>

#include "base/Config.h"
#include "base/DBCManager.h"
#include "base/Format.h"
#include "game/march/ArmyCard.h"
#include "state/CityRes.h"
#include "state/GeneralData.h"
#include "state/ToldGeneral.h"
#include "state/UserData.h"
#include "state/bloodWarData.h"

namespace korvalt {
namespace {

// What an army has gathered so far: until it is done, and as far as it can carry that.
std::string gathered(const March& march) {
    const Row point = DBCManager->get("Resource", march.targetres());
    double load = 0;
    for (const auto& troop : march.soilder())
        load += DBCManager->get("Soilder", troop.index()).number("Capacity") * troop.num();
    double faster = 1;
    for (const WornEquipment& worn : toldGeneral(march).worn) faster += worn.item.gathering();
    const auto until = std::min<std::int64_t>(ServerTimeData->serverNowTimeS(), march.reach());
    const auto seconds = static_cast<double>(until - march.start());
    const double amount = std::clamp(std::floor(point.number("Speed") * faster * seconds), 0., load);
    const ResourceRow* resource = cityResOf(point.integer("Type"));
    return resource ? text("KV_ResourceYet", rnum(amount), text(resource->name)) : "";
}

std::string orderOf(const March& march) {
    switch (march.state()) {
        case pb::SseMarch::AttackTower:
            return text("KV_TOWER_ARMY", bloodWarData->run().currentlevel());
        case pb::SseMarch::HelpDefendForward:
        case pb::SseMarch::HelpDefend:
        case pb::SseMarch::HelpDefendBack:
            return text("KV_ARMY_HELPS", march.targetname(), march.x(), march.y());
        default:
            break;
    }
    switch (errandOf(march.state())) {
        case Errand::Goes:
            return text("KV_March");
        case Errand::Gathers:
            return gathered(march);
        case Errand::Returns:
            return text("KV_Back_Tracking");
        case Errand::Stays:
            return {};
    }
    return {};
}

}  // namespace

WarInfoWindow::WarInfoWindow() : BaseWindow("biaoti_0", text("KV_ARMY_INFO")) {
    view("Panel_neirong").fillWith("junqing_dixi");
}

WarInfoWindow::WarInfoWindow(const March& march) : WarInfoWindow() {
    showOrder(orderOf(march), march.reach());
    const General general = toldGeneral(march);
    if (march.state() == pb::SseMarch::AttackTower) {  // it has no end yet
        hide("clock");
        hide("time");
    }
    const bool own = march.srcuid().empty() || march.srcuid() == Config->uid();
    korvalt::showLeader(*this, general, own ? GeneralData->soldiers(general) : general.soldiers(),
                        own ? UserData->level() : march.srclevel());
    korvalt::showSoldiers(*this, march.soilder());
}

WarInfoWindow::WarInfoWindow(const IncomingMarch& march) : WarInfoWindow() {
    showOrder(text("KV_March"), march.reach());
    const General general = toldGeneral(march);
    korvalt::showLeader(*this, general, general.soldiers(), march.level());
    korvalt::showSoldiers(*this, march.soilder());
}

void WarInfoWindow::showOrder(const std::string& order, std::int64_t reach) const {
    text("battleInfoTxt", order);
    const std::int64_t left = reach - ServerTimeData->serverNowTimeS();
    text("time", converttimetostr(static_cast<double>(std::max<std::int64_t>(0, left))));
}

}  // namespace korvalt
