/*
 * Shows a row for each meal in "EveryFirstPay", with its price in gems and a button to take it.
 * The state of the button and the hint come from ActDayChargeData at each refresh(), and a tap
 * goes back to it as takeMeal().
 */
#include "base/DBCManager.h"
#include "base/IconsConfig.h"
#include "base/Table.h"
#include "game/activity/ActivityWindow.h"
#include "game/activity/DailyMeals/ActDayChargeData.h"
#include "ui/List.h"
#include "ui/Rewards.h"
#include "ui/Windows.h"

namespace korvalt {

// Three meals, one of which can be taken for the gems that are bought today.
class ActDayChargeWindow : public ActivityWindow {
public:
    ActDayChargeWindow();

private:
    void refresh() override;

    List<Row> meals_;
};

ActDayChargeWindow::ActDayChargeWindow()
    : ActivityWindow(*ActDayChargeData, phrase("KV_DAY_CHARGE_til"), "huodong_shouchongjiangli_xdl"),
      meals_(view("Root"), "huodong_shouchongjiangli_xdl_0") {}

void ActDayChargeWindow::refresh() {
    meals_.show(DBCManager->getAll("EveryFirstPay"), [](ListRow row, const Row& meal) {
        const int id = meal.integer("Id");
        // The meal is put into the form of an item, so that loginRewardPrompt() can explain it
        // when the icon is tapped.
        const RawItem food{.name = phrase(meal.text("FoodName")),
                           .icon = IconsConfig::resource(meal.text("FoodIcon")),
                           .explain = phrase("KV_DAY_CHARGE_5", meal.integer("FoodEnergy"))};
        row.text("rewardText", food.name);
        row.text("textField_baoshi", meal.text("BuyGemNum"));
        row.icon("icon1", food.icon);
        row.onClick("icon1", [food] { loginRewardPrompt(food, 1); });
        showGoal(row, ActDayChargeData->goal(meal), ActDayChargeData->orders.free(),
                 [id] { ActDayChargeData->takeMeal(id); });
        // Once a meal was taken, all rows get the same hint. Before that the offer decides: if
        // meal 2 is on offer, row 1 gets KV_DAY_CHARGE_8, and rows 2 and 3 get the last text.
        row.text("mingtian", phrase(ActDayChargeData->taken() > 0         ? "KV_DAY_CHARGE_7"
                                    : id < ActDayChargeData->state().id() ? "KV_DAY_CHARGE_8"
                                                                          : "KV_TEXTMARK_act_chargeLab5"));
    });
}

const NamedWindow named("ActDayChargeWindow", opens<ActDayChargeWindow>);

}  // namespace korvalt
