// A lord buys what activities sell, and collects all that comes with it. Pictures: build/pictures/road_*.png.
#include "app/testing/LocalGameTest.h"
#include "base/GameData.h"
#include "base/ItemId.h"
#include "base/Packages.h"
#include "base/ServerTimeData.h"
#include "game/activity/BundleSale/GrouponModel.h"
#include "game/activity/DailyMeals/ActDayChargeData.h"
#include "game/activity/MonthCard/MonthCardModel.h"
#include "game/activity/VipPacks/ActivityVipBuyData.h"
#include "game/reward/TaskCompleteWindow.h"
#include "server/Lists.h"
#include "server/World.h"
#include "ui/DialogManager.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

// The activities live in a dated world, so a fresh lord alone isn't enough: SetUp also moves the
// day on which the world opened.
class PackagesTest : public LocalGameTest {
protected:
    // Entering comes first, because change needs a lord whom the server already knows. The opening
    // of the world is then put twelve days before his own present, counted from the server's time
    // for him and not from the host's.
    void SetUp() override {
        road.enterAsNewPlayer(lord);
        server->change(lord, [](server::Player& player) {
            constexpr int marketDay = 12;
            server::world().open(daysLater(player.now(), -marketDay));
        });
    }

    // Closing comes before opening because widgets are looked for by name: btnGetReward stands in
    // two of the windows below, and one left open would end the wait too early.
    void visit(const std::string& window, const std::string& widget) {
        DialogManager->closeAll(true);  // also the window about his new level
        pilot.wait(0.6f);
        openWindow(window);
        road.waitFor(widget);
    }

    const std::string lord = "Ann";
};

TEST_F(PackagesTest, BringWhatTheyPromise) {
    visit("MonthCard", "btnBuy");
    pilot.tap("btnBuy");
    road.agree("month_card");
    // One flag shows both steps: the purchase turns canTake on, and taking the gems turns it off
    // again.
    road.waitUntil("the card", [] { return MonthCardModel->canTake(); });
    EXPECT_TRUE(DialogManager->find<TaskCompleteWindow>()) << "he reads what has come";
    road.picture("card_bought");
    visit("MonthCard", "btnTake");
    pilot.tap("btnTake");
    road.waitUntil("the gems", [] { return !MonthCardModel->canTake(); });

    visit("ActDayChargeWindow", "btnGetReward");
    pilot.tap("btnGetReward");
    road.waitUntil("the meal", [] { return ActDayChargeData->taken() > 0 && !ActDayChargeData->isFlash(); });
    road.picture("meal");

    visit("ActivityVipBuyWindow", "TextButton");
    pilot.tap("TextButton");
    // One purchase moves the offer on to Id vipPacks + 2. The client's own data is asked, so the
    // answer has arrived by then.
    road.waitUntil("the next pack", [] { return ActivityVipBuyData->next().integer("Id") == vipPacks + 2; });
    road.picture("vip_pack");

    visit("Groupon", "btnDraw");
    for (int bought = 1; bought <= bundleCount; ++bought) {
        pilot.tap("btnDraw");
        // The progress must equal the count of purchases, so a tap that is lost or counts twice
        // lets the wait run out.
        road.waitUntil("a bundle", [=] { return GrouponModel->buyProgress() == bought; });
        DialogManager->close<TaskCompleteWindow>();
        pilot.wait(1.3f);  // until the last tap is forgotten
    }
    pilot.tap("btnGetReward");
    road.agree("gift");
    road.waitUntil("the gift", [] { return GrouponModel->gift() == Goal::Taken; });
    // A copy of what the server holds, taken after the gift has gone through; the horn is counted
    // there and not in the client's bag.
    const server::Player player = server->player(lord);
    EXPECT_EQ(server::count(player.prop().prop(), ItemId::WarHorn), 1);

    passDay(lord);
    // The client's clock is set to the lord's new time, so that both checks are made on the new
    // day: the card, already taken once, can be taken again.
    ServerTimeData->reset(server->player(lord).now());
    EXPECT_TRUE(MonthCardModel->canTake());
    EXPECT_FALSE(ActDayChargeData->isFlash());
}

}  // namespace
}  // namespace korvalt
