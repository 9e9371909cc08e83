/*
 * Shows what each daily chest leaves and lists the offers that fragments buy. The constructor
 * fills in the parts that stay, while refresh() writes the fragment count and the offers. A tap on
 * an offer goes to ActivitiesLotteryData, and a chest opened elsewhere makes the data load again.
 */
#include <array>
#include <string>

#include "base/DBCManager.h"
#include "base/GameData.h"
#include "base/Table.h"
#include "game/activity/ActivityData.h"
#include "game/activity/ActivityWindow.h"
#include "game/activity/FragmentExchange/ActivitiesLotteryData.h"
#include "game/reward/LoginRewardWindow.h"
#include "ui/List.h"
#include "ui/Windows.h"

namespace korvalt {

// What the fragments of the daily chests buy, and the way to the chests.
class ActivitiesLotteryWindow : public ActivityWindow {
public:
    ActivitiesLotteryWindow();

private:
    void showChests() const;
    void refresh() override;

    List<Row> offers_;
};

ActivitiesLotteryWindow::ActivitiesLotteryWindow()
    : ActivityWindow(*ActivitiesLotteryData, phrase("KV_day_lottery_title"), "huodong_choujianghaoli"),
      offers_(view("ScrollView"), "huodong_choujianghaoli_0") {
    ActivitiesLotteryData->markSeen();
    showTimeLeft(view("topPanel"), "Label_Clone", ActivityData->endOf(ActivityId::FragmentExchange));
    flow("jiangli");
    showChests();
    onSafeClick("TextButton_Clone", [] { open<LoginRewardWindow>({.tab = LoginRewardWindow::Chests}); });
    watch(DailyData->opened, [] { ActivitiesLotteryData->load(); });  // a chest, which left some more
}

void ActivitiesLotteryWindow::showChests() const {
    using namespace GameDataLottery;
    constexpr std::array fragments = {freefragment, bigfragment, superfragment};
    // The views count from 1 and the arrays from 0, so dailyChests[0] and freefragment belong to
    // "chest1". Both arrays must keep the same order, and fragments needs an entry for each chest.
    for (size_t i = 0; i < dailyChests.size(); ++i) {
        const View chest = view("chest" + std::to_string(i + 1));
        chest.text("name", phrase(dailyChests[i].name));
        chest.text("number", phrase("KV_day_lottery7", fragments[i]));
    }
}

void ActivitiesLotteryWindow::refresh() {
    const int fragments = ActivitiesLotteryData->state().fragment();
    text("lblPrice_Clone", whole(fragments));
    offers_.show(DBCManager->getAll("DailylotteryBonus"), [fragments](ListRow row, const Row& offer) {
        const int price = offer.integer("FragmentPrice");
        // An offer needs at least one reward, as the first is the one shown. With 30 fragments a
        // price of 30 can be paid and 31 cannot, and nothing can be bought while an order is under
        // way.
        showOffer(row, rewardsOf(offer).front(), phrase("KV_day_lottery10", price),
                  price <= fragments && ActivitiesLotteryData->orders.free(),
                  [offer] { ActivitiesLotteryData->take(offer); });
    });
}

const NamedWindow named("ActivitiesLotteryWindow", opens<ActivitiesLotteryWindow>);

}  // namespace korvalt
