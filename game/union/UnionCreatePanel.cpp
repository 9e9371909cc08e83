/*
 * Offers to found an alliance for gold. The constructor fills the page and ties refresh() to
 * changes in resources and orders, so that price colour and button follow both. A tap on the
 * button runs create(), which checks the typed name, asks for the payment and, once that is agreed
 * to, hands the name to UnionData.
 */
#include "game/union/UnionCreatePanel.h"

#include <string>

#include "base/Format.h"
#include "base/GameData.h"
#include "base/Strings.h"
#include "state/ResourceData.h"
#include "state/UnionData.h"
#include "ui/AlertMsg.h"
#include "ui/Player.h"

namespace korvalt {
namespace {

constexpr const char *nameField = "ImageView_shurukuang", *gold = "NowCoin", *createButton = "createBtn";

}  // namespace

UnionCreatePanel::UnionCreatePanel(const View& page) : View(page.fillWith("lianmengqian_chuanjian")) {
    text("Label_2", phrase("KV_UNION_CREATE_COST_PROMPT", shortNumber(GameDataUnion::createcost)));
    onClick(createButton, [this] { create(); });
    watch(ResourceData->grown, [this] { refresh(); });
    watch(UnionData->orders.changed, [this] { refresh(); });
    refresh();
}

void UnionCreatePanel::refresh() const {
    const auto owned = ResourceData->value(Resource::Gold);
    const bool suffices = owned >= GameDataUnion::createcost;
    text(gold, shortNumber(static_cast<double>(owned)));
    flow("gold", 10);
    textColor(gold, suffices ? "ink800" : "rose700");
    // Owning exactly the cost is enough. The button also waits for orders that are under way,
    // hence the watch on orders.changed.
    enable(createButton, suffices && UnionData->orders.free());
}

void UnionCreatePanel::create() const {
    const std::string name = textOf(nameField);
    if (!isShortName(name)) return void(AlertMsg->showDialog("KV_MAX_ROLE_NAME_LEN"));
    if (name.empty()) return void(AlertMsg->showDialog("KV_UNION_CREATE_NIL"));
    constexpr double cost = GameDataUnion::createcost;
    // The name is copied into the callback, so typing on while the question is open doesn't change
    // what is founded.
    askToPay(*this, {"KV_UNION_CREATE_ASK", name, shortNumber(cost)}, {Currency::Gold, cost},
             {.ok = [name] { UnionData->found(name); }});
}

}  // namespace korvalt
