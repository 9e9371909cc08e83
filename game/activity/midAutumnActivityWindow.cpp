/*
 * Lists the meals of the festival, one row of "Mooncake" for each day, and lets the player take
 * the one that is ready. The model decides what is ready or taken; offer() checks the stores and
 * asks for consent before the model sends the request. The constructor has the model load the
 * state.
 */
#include "game/activity/midAutumnActivityWindow.h"

#include "base/DBCManager.h"
#include "base/IconsConfig.h"
#include "state/CityRes.h"
#include "state/midAutumnActivityData.h"
#include "ui/AlertMsg.h"
#include "ui/EffectFactory.h"
#include "ui/Rewards.h"

namespace korvalt {

midAutumnActivityWindow::midAutumnActivityWindow()
    : ActivityWindow(*midAutumnActivityData, "huodong_zhongqiushengyan"),
      cakes_(view("ScrollView"), "huodong_zhongqiushengyan_0") {
    text("Label_Clone", daysOf(MoonSupper::id));
    midAutumnActivityData->load();
}

void midAutumnActivityWindow::refresh() {
    cakes_.show(DBCManager->getAll("Mooncake").rows(), [this](ListRow row, const Row& cake) {
        // The place in the table is the day, so the order of the rows matters. Requests use the
        // "Id" of the row instead.
        const int day = row.number, today = midAutumnActivityData->state().day();
        const bool ready = midAutumnActivityData->isReady(day), taken = midAutumnActivityData->isTaken(day);
        const RawItem item{.name = korvalt::text(cake.text("MooncakeName")),
                           .icon = IconsConfig::resource(cake.text("MooncakeIcon")),
                           .explain = korvalt::text(cake.text("MooncakeDes"))};
        row.text("Label", korvalt::text("KV_mid_atm_item_1", day));
        row.text("Label_name", item.name);
        row.text("Label_Clone", item.explain);
        row.icon("icon", item.icon);
        // Holds a copy of the item, since the local one ends with this call.
        row.onClick("icon", [item] { loginRewardPrompt(item, 1); });
        // No button on days that are neither ready nor taken. A taken one keeps its button,
        // disabled and with other words.
        row.show("Button", ready || taken);
        row.text("Button", korvalt::text(taken ? "KV_Goal_Taken" : "KV_Goal_Take"));
        row.enable("Button", ready && midAutumnActivityData->orders.free(cake.integer("Id")));
        row.effect("Button", Effect::Reward, ready);
        row.onClick("Button", [this, cake, day] { offer(cake, day); });
        // Marks the next day's row once today's meal is taken: on day 3, row 4 gets the label
        // after meal 3 is taken, and no other row does.
        row.show("Label0", day == today + 1 && midAutumnActivityData->isTaken(today));
    });
}

void midAutumnActivityWindow::offer(const Row& cake, int day) const {
    // Checked before the question, so the player isn't asked about a meal that one of his stores
    // has no room for; the message names that store.
    if (const auto full = MoonSupper::fullStore(cake)) {
        AlertMsg->showDialog({"KV_mid_atm_sprompt2", text(cityResOf(static_cast<int>(*full))->name)});
        return;
    }
    ask({"KV_mid_atm_sprompt1", text(cake.text("MooncakeName")), MoonSupper::served(cake)},
        {.ok = [id = cake.integer("Id")] { midAutumnActivityData->take(id); },
         .stands = [day] { return midAutumnActivityData->isReady(day); }});
}

}  // namespace korvalt
