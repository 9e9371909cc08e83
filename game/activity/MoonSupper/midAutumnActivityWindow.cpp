/*
 * Shows a row for each cake and lets the player eat the one that is ready. refresh() asks the
 * model for each cake's goal and derives the button, the mark and the effect from it. A click
 * leads to offer(), which first looks for a full store, then asks the player, and only then sends
 * the order through the model.
 */
#include "base/DBCManager.h"
#include "base/IconsConfig.h"
#include "base/Table.h"
#include "game/activity/ActivityWindow.h"
#include "game/activity/MoonSupper/midAutumnActivityData.h"
#include "state/CityRes.h"
#include "ui/AlertMsg.h"
#include "ui/EffectFactory.h"
#include "ui/List.h"
#include "ui/Rewards.h"
#include "ui/Windows.h"

namespace korvalt {

// The cakes of the moon supper, one an evening.
class midAutumnActivityWindow : public ActivityWindow {
public:
    midAutumnActivityWindow();

private:
    void refresh() override;
    void offer(const Row& cake) const;

    List<Row> cakes_;
};

midAutumnActivityWindow::midAutumnActivityWindow()
    : ActivityWindow(*midAutumnActivityData, "huodong_zhongqiushengyan"),
      cakes_(view("ScrollView"), "huodong_zhongqiushengyan_0") {
    text("Label_Clone", daysOf(ActivityId::MoonSupper));
}

void midAutumnActivityWindow::refresh() {
    // Tomorrow's cake is announced once today's is eaten.
    const int next = midAutumnActivityData->isEaten() ? midAutumnActivityData->state().day() + 1 : 0;
    // If the cake of day 2 is eaten, next is 3 and the third row carries the announcement. After
    // the last cake no row has that number, so none does.
    cakes_.show(DBCManager->getAll("Mooncake"), [this, next](ListRow row, const Row& cake) {
        const Goal goal = midAutumnActivityData->goal(cake);
        const bool ready = goal == Goal::Ready, taken = goal == Goal::Taken;
        // The item is put together from the cake's own texts, so that the prompt behind the icon
        // shows the same name and picture as the row.
        const RawItem item{.name = phrase(cake.text("MooncakeName")),
                           .icon = IconsConfig::resource(cake.text("MooncakeIcon")),
                           .explain = phrase(cake.text("MooncakeDes"))};
        row.text("Label", phrase("KV_mid_atm_item_1", row.number));
        row.text("Label_name", item.name);
        row.text("Label_Clone", item.explain);
        row.icon("icon", item.icon);
        row.onClick("icon", [item] { loginRewardPrompt(item, 1); });
        row.show("Button", ready);
        row.text("Button", phrase("KV_Goal_Take"));
        showCollected(row, "Button", taken);
        // Ready alone isn't enough: while an order for this cake is under way, the button stays
        // visible but can't be pressed.
        row.enable("Button", ready && midAutumnActivityData->orders.free(cake.integer("Id")));
        row.effect("Button", Effect::Reward, ready);
        // The cake is copied, because the click comes long after this callback has returned.
        row.onClick("Button", [this, cake] { offer(cake); });
        row.show("Label0", row.number == next);
    });
}

void midAutumnActivityWindow::offer(const Row& cake) const {
    // A cake that fills all stores is held back by one full store. The message names that store,
    // and no order is sent.
    if (const auto full = MoonSupper::fullStore(cake)) {
        AlertMsg->showDialog({"KV_mid_atm_sprompt2", phrase(cityResOf(static_cast<int>(*full))->name)});
        return;
    }
    // The day can end while the question is open, so the condition that the cake is still ready
    // goes along with it.
    ask({"KV_mid_atm_sprompt1", phrase(cake.text("MooncakeName")), MoonSupper::served(cake)},
        {.ok = [id = cake.integer("Id")] { midAutumnActivityData->take(id); },
         .stands = [cake] { return midAutumnActivityData->goal(cake) == Goal::Ready; }});
}

const NamedWindow named("midAutumnActivityWindow", opens<midAutumnActivityWindow>);

}  // namespace korvalt
