/*
 * Shows an army on its way as a row with a time bar, reckons what a gathering army has collected
 * so far, and calls armies home. The times are server seconds, compared with the clock of
 * ServerTimeData.
 */
#include "game/march/ArmyRow.h"

#include <algorithm>
#include <cmath>

#include "base/DBCManager.h"
#include "base/Format.h"
#include "base/Language.h"
#include "base/ServerTimeData.h"
#include "engine/ProgressBar.h"
#include "engine/Stage.h"
#include "engine/Theme.h"
#include "game/general/GeneralCard.h"
#include "state/CityRes.h"
#include "state/ToldGeneral.h"
#include "ui/AlertMsg.h"
#include "ui/Countdown.h"

namespace korvalt {

void showArmy(const View& row, const ArmyOnWay& army) {
    showGeneral(row, army.general);
    row.text("wenzi", army.target);
    row.text("resTxt", army.order);
    row.get<engine::ProgressBar>("LoadingBar").setFillColor(engine::stage().theme().colors[army.color]);
    const View bar = row.view("jindutiao");
    countDown(bar, army.reach, static_cast<double>(army.reach - army.start));
    // The time is compared only when the row is shown, so the words in `done` need another call
    // once the army has arrived.
    if (army.done.empty() || army.reach > ServerTimeData->serverNowTimeS()) return;
    endCountDown(bar);
    bar.show("");
    bar.text("Label", army.done);
}

std::string gathered(const March& march) {
    const Row point = DBCManager->get("Resource", march.targetres());
    // Worn equipment adds up before it multiplies. With a speed of 2, two items of 0.25 and 100
    // seconds, 2 * 1.5 * 100 gives 300, but an army that can carry 250 shows 250. A start that
    // still lies ahead gives 0.
    double faster = 1;
    for (const WornEquipment& worn : toldGeneral(march).worn) faster += worn.item.gathering();
    const auto until = std::min<std::int64_t>(ServerTimeData->serverNowTimeS(), march.reach());
    const auto seconds = static_cast<double>(until - march.start());
    const double amount = std::clamp(std::floor(point.number("Speed") * faster * seconds), 0.,
                                     loadOf(*DBCManager, march.soilder()));
    const ResourceRow* resource = cityResOf(point.integer("Type"));
    return resource ? phrase("KV_ResourceYet", shortNumber(amount), phrase(resource->name)) : "";
}

void callBack(const March& march) {
    const auto send = [id = march.id()] { BattleData->callBack(id); };
    if (errandOf(march.state()) != Errand::Gathers) return send();
    // The army may arrive or vanish while the dialog is open. So both functions keep its id
    // instead of the march, and `stands` looks it up anew.
    AlertMsg->showDialog("KV_CALL_BACK_ASK", {.ok = send, .stands = [id = march.id()] {
                                                  const March* army = BattleData->march(id);
                                                  return army && errandOf(army->state()) == Errand::Gathers;
                                              }});
}

}  // namespace korvalt
