/*
 * Draws a kind of soldier and an order for it in the same way wherever they appear: in list rows,
 * in the opened choice and in the details. Barracks and forge share the row of an order, and the
 * place decides its texts, its time and which orders its buttons act on. A row's detail button
 * opens the dialog, which shows strength as the windows do.
 */
#include "game/army/Soldiers.h"

#include <cmath>
#include <string>
#include <vector>

#include "base/DBCManager.h"
#include "base/IconsConfig.h"
#include "game/building/Work.h"
#include "ui/DialogManager.h"

namespace korvalt {
namespace {

// The value is shown whole; a bonus under 10 keeps one decimal. So 2.44 gives +2.4 and 12.5 gives
// +13, while 0.04 rounds to 0 and leaves the text empty, as a negative bonus does.
void showValue(const View& panel, double value, double bonus) {
    panel.text("textField", whole(std::lround(value)));
    const double added = bonus < 10 ? std::round(bonus * 10) / 10 : std::round(bonus);
    panel.text("addTextField", added > 0 ? substitute("+{1}", added) : "");
    panel.placeBehind("textField", "addTextField", 6);
}

}  // namespace

void showSoldier(const View& row, const Row& soldier) {
    row.icon("icon", IconsConfig::soldier(soldier.text("Icon")));
    row.text("name", phrase(soldier.text("Name")));
    // The handler keeps its own copy of the soldier, as it runs after this call has ended.
    row.onClick("btnDetail", [soldier] { SoldierDetail::viewDetail(soldier); });
}

void showWorth(const View& panel, const Row& soldier) {
    const SoldierBonus bonus = SoilderData->bonus(soldier.integer("Id"));
    showValue(panel.view("attack"), soldier.number("Attack"), bonus.attack);
    showValue(panel.view("hp"), soldier.number("HP"), bonus.hp);
    panel.icon("skill/icon", IconsConfig::soldierSkill(soldier.text("SkillName")));
    panel.text("skill/name", phrase(soldier.text("SkillName")));
}

void showOrder(const View& row, const SoldierAction& order, Building place) {
    const bool forge = place == Building::Forge;
    // The order names the kind that goes into the forge, so 10001 is shown as 10002.
    showSoldier(row, DBCManager->get("Soilder", order.soldier + (forge ? 1 : 0)));  // what they become
    row.text("count", phrase(forge ? "KV_UPGRADE_COUNT" : "KV_TRAINING_COUNT") + std::to_string(order.num));
    row.placeBehind("name", "count");
    // The handlers keep the id and find looks the order up anew, since the list of actions can
    // change while the row is shown.
    showWork(row, {.find = [=, id = order.id] { return SoilderData->actions(place).find(id); },
                   .seconds = static_cast<double>(SoilderData->timeOf(order, place)),
                   .secondsPerGem = GameDataSpeed::soildercost,
                   .speedUpQuestion = forge ? "KV_Forge_Upgrade_SPEED" : "KV_Barrack_TRAIN_SPEED",
                   .cancelQuestion = forge ? "smithy_cancel_upgrade" : "queue_cancel_train",
                   .speedUp = [=, id = order.id] { SoilderData->speedUp(id, place); },
                   .cancel = [=, id = order.id] { SoilderData->cancel(id, place); },
                   .free = SoilderData->orders.free(idOf(place))});
}

SoldierDetail::SoldierDetail(const Row& soldier) : Dialog("sec_bingzhong_xiangqing", {.tapCloses = true}) {
    closeWith("closeBtn");
    icon("icon", IconsConfig::soldier(soldier.text("Icon")));
    text("title", phrase(soldier.text("Name")));
    text("desc", phrase(soldier.text("Desc")));
    showWorth(*this, soldier);
    text("skillDesc", phrase(soldier.text("SkillDesc")));

    std::vector<std::string> features{phrase("KV_RES_TAKE", soldier.integer("Capacity"))};
    for (const std::string& special : SoldierModel::specials(soldier.integer("Id")))
        features.push_back(phrase(special));
    // Goes through f1, f2 and so on as far as the layout has them, at most 11. With 3 features, f1
    // to f3 are filled and the rest removed.
    for (size_t i = 0; i < 11; ++i) {
        const std::string line = "f" + std::to_string(i + 1);
        if (!find(line)) break;
        if (i < features.size())
            text(line, features[i]);
        else
            get(line).remove();  // a hidden line would still take up room
    }
    fitHeight("fuban_di", "features");
}

void SoldierDetail::viewDetail(const Row& soldier) {
    // Closes the details that are already open, so that they do not pile up.
    DialogManager->close<SoldierDetail>();
    open<SoldierDetail>(soldier);
}

}  // namespace korvalt
