// A lord fights a ghost for his last pumpkin, makes a lantern and a helmet, and begins to use that one, with
// the real server. Pictures: build/pictures/road_*.png.
#include "app/testing/EachServer.h"
#include "app/testing/LocalGameTest.h"
#include "game/activity/PumpkinNight/ActHalloweenData.h"
#include "game/activity/PumpkinNight/PumpkinPieces.h"
#include "game/equipment/EquipInfoWindow.h"
#include "server/Lists.h"
#include "server/World.h"
#include "server/rules/Items.h"
#include "state/EquipData.h"
#include "state/UserData.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

// The whole story runs once for each server in eachServer; the manner of that server decides how
// the last order is answered.
class PumpkinNightTest : public EachServer<LocalGameTest> {
protected:
    void SetUp() override {
        road.enterAsNewPlayer("Ann");
        server->change("Ann", [](server::Player& player) {
            server::world().open(daysLater(player.now(), -72));
            // The bag is emptied first, so that the numbers given here are exact, whatever a new
            // lord starts with.
            player.mutable_prop()->clear_prop();
            server::giveItem(player, GameDataHalloween::recipes[0].item, 2);
            server::giveItem(player, GameDataHalloween::recipes[1].item, 5);
            // Ten gems more than the activation costs: paying once leaves 10, which the end of the
            // test checks.
            player.mutable_user()->set_gem(GameDataHalloween::activecost + 10);
            server::add(player.mutable_soilder()->mutable_idle(), 40006, 5000);
        });
        // The change is made on the server, so the client has to hear of the night before a window
        // about it is opened.
        road.waitUntil("the night", [] { return ActHalloweenData->isTold(); });
    }

    // Of the last pumpkins in the bag.
    void make(const char* what) {
        // The wait looks for a PumpkinMade window and can't tell an old one from a new one.
        // Whoever calls this twice must close the first window in between, or the second call ends
        // at once.
        pilot.wait(0.5f);
        pilot.tap("d_wupin/btnOpt");
        road.waitUntil(what, [] { return DialogManager->find<PumpkinMade>(); });
        pilot.wait(0.5f);
        road.picture(what);
    }
};

INSTANTIATE_TEST_SUITE_P(Servers, PumpkinNightTest, eachServer, testing::PrintToStringParamName());

TEST_P(PumpkinNightTest, LeadFromAFightToTheHelmet) {
    openWindow("ActHalloweenWindow");
    pilot.wait(0.5f);
    road.open("Panel1/fight", "TextButton_zuidazhanli");
    pilot.wait(0.5f);
    pilot.tap("TextButton_zuidazhanli");
    pilot.tap("TextButton_jingong");
    // The fight gets 20 seconds instead of the usual 10.
    road.waitFor("skipBtn", 20);
    road.picture("ghosts");
    pilot.tap("skipBtn");
    road.waitUntil("the hint", [] { return DialogManager->find<PumpkinHint>(); });
    pilot.wait(0.5f);
    road.picture("enough pumpkins");
    EXPECT_EQ(ActHalloweenData->state().ghostcnt(), 1);
    pilot.tap("bag");
    make("helmet");
    DialogManager->find<PumpkinMade>()->close();
    make("lantern");
    pilot.tap("equipment");
    pilot.wait(0.5f);
    pilot.tap("equip_item");
    road.waitUntil("the helmet", [] { return DialogManager->find<PumpkinPiece>(); });

    road.open("activate", "queding");
    pilot.wait(0.5f);
    // A terse server leaves it at the answer, so that one isn't lost.
    const bool isLost = !GetParam().manner.terse;
    // Set just before the order that costs gems, so that the fight and both recipes have gone
    // undisturbed.
    server->misbehave([=](server::Mischief& mischief) { mischief.cut = isLost; });
    pilot.tap("queding");
    if (isLost) {
        // Entering again has to succeed before the pieces are asked for, as the answer to the
        // order went down with the connection.
        ASSERT_TRUE(entersAgain());
    }
    // The size is asked first because all_of is true for an empty list. A single confirmation has
    // to make both pieces active.
    road.waitUntil("both pieces", [] {
        const auto pieces = EquipData->shown();
        return pieces.size() == 2 && std::ranges::all_of(pieces, &Equipment::active);
    });
    // From activecost + 10 one payment leaves 10. An order that was lost without effect, or paid
    // for twice after the new entry, would leave another number.
    EXPECT_EQ(UserData->gems(), 10);
}

}  // namespace
}  // namespace korvalt
