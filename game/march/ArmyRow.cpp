#include "game/march/ArmyRow.h"

#include "base/ServerTimeData.h"
#include "engine/ProgressBar.h"
#include "engine/Stage.h"
#include "engine/Theme.h"
#include "game/general/GeneralCard.h"
#include "ui/Countdown.h"

namespace korvalt {

void showArmy(const View& row, const ArmyOnWay& army) {
    showGeneral(row, army.general);
    row.text("wenzi", army.target);
    row.text("resTxt", army.order);
    row.get<engine::ProgressBar>("LoadingBar").setFillColor(engine::stage().theme().colors[army.color]);
    const View bar = row.view("jindutiao");
    countDown(bar, army.reach, static_cast<double>(army.reach - army.start));
    if (army.done.empty() || army.reach > ServerTimeData->serverNowTimeS()) return;
    endCountDown(bar);
    bar.show("");
    bar.text("Label", army.done);
}

}  // namespace korvalt
