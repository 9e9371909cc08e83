/*
 * Lists the rows of "Prop" that are gifts, and buys one after the player has agreed to its price.
 * Each change of UserData fills the list again, so the buttons follow the day's award and the
 * orders without further care.
 */
#include "game/lord/JiaJiangWindow.h"

#include <vector>

#include "base/DBCManager.h"
#include "base/Format.h"
#include "base/IconsConfig.h"
#include "base/ItemId.h"
#include "state/UserData.h"
#include "ui/AlertMsg.h"
#include "ui/Price.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

std::vector<Row> awards() {
    std::vector<Row> awards;
    // The last id belongs to the range. An id that has no row in the table is left out, so gaps
    // between the ids do no harm.
    for (int item = ItemId::FirstTreat; item <= ItemId::LastTreat; ++item)
        if (const Row row = DBCManager->get("Prop", item)) awards.push_back(row);
    return awards;
}

}  // namespace

JiaJiangWindow::JiaJiangWindow() : BaseWindow(WindowTabs{}, phrase("KV_JiaJiang")) {
    watch(*UserData, [this] { refresh(); });
}

void JiaJiangWindow::initPage(View page, int) {
    awards_ = {page.fillWith("jiajiang").view("list"), "d_jiajiang"};
    refresh();
}

void JiaJiangWindow::refresh() {
    awards_.show(awards(), [this](ListRow row, const Row& award) {
        row.icon("icon", IconsConfig::prop(award.text("Icon")));
        row.text("name", phrase(award.text("Name")));
        row.text("txtDesc", phrase(award.text("Desc")));
        showPrice(row.view("btnReward"), priceOf(award));
        row.enable("btnReward", !UserData->hasTodaysAward() && UserData->orders.free());
        // The row is copied into the handler, as the reference is good only during this call.
        row.onClick("btnReward", [this, award] { give(award); });
    });
}

void JiaJiangWindow::give(const Row& award) {
    const Price price = priceOf(award);
    askToPay(*this, {"KV_JiaJiang_Confirm", price.amount, someOf(price.currency), phrase(award.text("Name"))},
             price,
             {.ok =
                  [this, item = award.integer("Id")] {
                      // The window closes when buyAward returns true, before the server has
                      // answered.
                      if (UserData->buyAward(item)) close();
                  },
              .stands = [] { return !UserData->hasTodaysAward(); }});
}

const NamedWindow named("JiaJiangWindow", opens<JiaJiangWindow>);

}  // namespace korvalt
