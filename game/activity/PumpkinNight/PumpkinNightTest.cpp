/*
 * Plays through the night as a player would, on each of the screens: fighting, being reminded of
 * the bag, and making and activating the pieces. The tests change the data of `lord` and tell it
 * to the game, or tell a server message written as text, and then look at the windows that follow.
 * Order matters within a test, because later steps build on the counts, orders and windows that
 * earlier ones left behind.
 */
#include "base/Dates.h"
#include "game/activity/PumpkinNight/ActHalloweenData.h"
#include "game/activity/PumpkinNight/PumpkinPieces.h"
#include "game/battle/BattleAccountWindow.h"
#include "game/battle/SceneBattle.h"
#include "game/battle/testing/TestBattle.h"
#include "game/equipment/EquipInfoWindow.h"
#include "game/equipment/EquipWindow.h"
#include "game/march/Army2War.h"
#include "game/shop/ItemWindow.h"
#include "game/testing/ActivityTest.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

constexpr int small = 60002, great = 60003, lantern = 50004, helmet = 50010;

class PumpkinNightTest : public OnAllScreens<ActivityTest> {
protected:
    PumpkinNightTest() : OnAllScreens("pumpkins") { beOnDay(72); }

    using GameTest::tell;
    using LordTest::tell;

    // Changes the numbers of the two pumpkins in the lord's storage and tells it, so that the
    // watchers of StorageData run. It changes entries that are already there and adds none.
    void hold(int smallOnes, int greatOnes) {
        for (auto& item : *lord.mutable_prop()->mutable_prop()) {
            if (item.index() == small) item.set_num(smallOnes);
            if (item.index() == great) item.set_num(greatOnes);
        }
        tell(lord.prop());
    }
    // Gives a reference into the lord's own data, so a change to the piece reaches the game when
    // lord.equipment() is told next. It throws if there is no such piece, as a reference can't be
    // empty.
    pb::PB_Equipment& pieceOf(int kind) {
        for (auto& piece : *lord.mutable_equipment()->mutable_equipment())
            if (piece.cfgid() == kind) return piece;
        throw std::runtime_error("the lord has none");
    }
    static std::string nameOf(int kind) { return phrase(DBCManager->get("Equipment", kind).text("Name")); }
};

INSTANTIATE_TEST_SUITE_P(Screens, PumpkinNightTest, allScreens(), screenName);

TEST_P(PumpkinNightTest, FightGhosts) {
    EXPECT_TRUE(ActHalloweenData->isFlash());
    hold(2, 0);
    auto& night = *openWindow("ActHalloweenWindow");
    // Opening the window marks the activity as seen, which ends the flashing.
    EXPECT_FALSE(ActHalloweenData->isFlash()) << "seen today";
    EXPECT_FALSE(night.get("Panel1/fight").enabled()) << "nothing told yet";
    EXPECT_FALSE(night.get("Panel2/fight").enabled());
    tell<pb::SseActivityHalloweenLoad>("ghostCnt: 2 evilCnt: 10");
    picture("night",
            "item_60002 Small pumpkins Fights today: 2/3 Fight item_60003 Great pumpkins From VIP 2 Price "
            "doubles every 5 Fight gem_small 200 chaojinanguatoukui0 Pumpkin Helmet … item_60003 0/5 … "
            "item_60002 2/3");
    pilot.tap("Panel1/fight");
    ASSERT_TRUE(DialogManager->find<Army2War>());
    pilot.wait(0.5f);
    picture("army");
    DialogManager->find<Army2War>()->close();
    pilot.wait(1);

    // With 3 of 3 free fights used, the free button goes off. The price stays at 200, because it
    // depends on evilCnt alone.
    tell<pb::SseActivityHalloweenLoad>("ghostCnt: 3 evilCnt: 10");
    EXPECT_FALSE(night.get("Panel1/fight").enabled());
    EXPECT_EQ(night.textOf("Panel2/fight/price"), "200");
    // Tries a paid fight with so many gems and such a VIP level, and says whether the army window
    // came. The level counts from one above what the player sees: 3 is shown as VIP 2, which the
    // fight asks for.
    const auto fightForGems = [&](int gems, int vip) {
        lord.mutable_user()->set_gem(gems);
        lord.mutable_vip()->set_level(vip);
        tell(lord.user());
        tell(lord.vip());
        pilot.wait(1.3f);
        pilot.tap("Panel2/fight");
        // The question about the price is expected just when both conditions hold, so there is
        // nothing to agree to otherwise.
        if (gems >= 200 && vip > 2) agree();
        const bool fights = DialogManager->find<Army2War>();
        // Closes whatever came up, be it the army or a refusal, so that the next call starts from
        // the night's window.
        DialogManager->topDialog()->close();
        pilot.wait(0.5f);
        return fights;
    };
    // 199 is one gem short of the price, and 200 is exactly enough.
    EXPECT_FALSE(fightForGems(199, 3));
    EXPECT_TRUE(fightForGems(200, 3));
    EXPECT_FALSE(fightForGems(200, 2)) << "he sees VIP 1";
}

TEST_P(PumpkinNightTest, RemindOfEnoughPumpkinsAfterAnyBattle) {
    // Ends a battle with these pumpkins in the bag and returns the name of the piece in the hint,
    // or an empty string if none came. The name is read before the hint is closed.
    const auto hintAfterBattle = [&](int smallOnes, int greatOnes) -> std::string {
        hold(smallOnes, greatOnes);
        open<BattleAccountWindow>(ToldBattle(TestBattle().record));
        pilot.wait(0.5f);
        auto* hint = DialogManager->find<PumpkinHint>();
        const std::string piece = hint ? hint->textOf("name") : "";
        if (hint) hint->close();
        DialogManager->find<BattleAccountWindow>()->close();
        pilot.wait(0.1f);
        return piece;
    };
    EXPECT_EQ(hintAfterBattle(3, 0), "") << "the window of the night isn't open";
    // The handle can be asked at the end whether the window still exists.
    const engine::Handle<Widget> night(openWindow("ActHalloweenWindow")->root());
    EXPECT_EQ(hintAfterBattle(3, 0), nameOf(lantern));
    // Both recipes match exactly here, 3 small and 5 great, and the later one in the list is
    // shown.
    EXPECT_EQ(hintAfterBattle(3, 5), nameOf(helmet));
    EXPECT_EQ(hintAfterBattle(4, 6), "") << "not again when he has more";

    // 2 small ones are too few for the lantern, so the hint after the won battle can only be about
    // the helmet.
    hold(2, 5);
    pb::SseActivityHalloweenAttack won;
    won.set_fightpoint(10012);
    *won.mutable_battle() = TestBattle().record;
    // The result isn't set and so reads as 0, which lets the battle be played.
    tell(won);
    pilot.wait(5);
    ASSERT_TRUE(pilot.until([] { return DialogManager->find<PumpkinHint>(); }));
    pilot.wait(0.5f);
    picture("hint");
    pilot.tap("bag");
    pilot.wait(0.5f);
    picture("bag",
            "Great Pumpkin Five make a helmet. You have: 5 Use item_60002 Small Pumpkin Three make a "
            "lantern. You have: 2");
    EXPECT_TRUE(DialogManager->find<ItemWindow>());
    EXPECT_TRUE(night) << "below the bag";
    EXPECT_FALSE(DialogManager->find<BattleAccountWindow>());
    EXPECT_FALSE(DialogManager->find<SceneBattle>());
}

TEST_P(PumpkinNightTest, MakeSomethingThatLastsForAWhile) {
    EXPECT_TRUE(StorageData->make(small));
    // The first order still waits for its answer, so a second one is refused.
    EXPECT_FALSE(StorageData->make(small)) << "twice";
    // A result other than 0 is a failure: nothing is announced, but the order is over and the next
    // make() is accepted.
    tell<pb::SseActivityHalloweenMake>("index: 60002 result: 200");
    EXPECT_FALSE(DialogManager->find<PumpkinMade>());
    EXPECT_TRUE(StorageData->make(small));
    // An empty message has the default result 0, which means success.
    tell<pb::SseActivityHalloweenMake>("");
    pilot.wait(0.5f);
    picture("lantern_made", "Pumpkin Lantern Experience from battles +0.5% Lasts 15 days");
    DialogManager->find<PumpkinMade>()->close();
    EXPECT_TRUE(StorageData->make(great));
    tell<pb::SseActivityHalloweenMake>("");
    pilot.wait(0.5f);
    picture("helmet_made", "Pumpkin Helmet Chance of a second blow +0.5% Lasts 30 days, activated or not");
    pilot.tap("equipment");
    EXPECT_TRUE(DialogManager->find<EquipWindow>());
    DialogManager->closeAll(true);

    open<PumpkinPiece>(*EquipData->find(pieceOf(lantern).uniqid()));
    pilot.wait(0.5f);
    picture("lantern", "nanguadeng +1 … Time left: 15d");
    // The lantern is active from the start, so it has no button.
    EXPECT_FALSE(pilot.sees("activate"));
    DialogManager->find<PumpkinPiece>()->close();
    pb::PB_Equipment& piece = pieceOf(helmet);
    open<PumpkinPiece>(*EquipData->find(piece.uniqid()));
    pilot.wait(0.5f);
    picture("helmet", "chaojinanguatoukui0 +1 … Activate gem_small 200");
    pilot.tap("activate");
    agree();
    // The order sent by the tap is still unanswered, so this one isn't sent.
    EXPECT_FALSE(ActHalloweenData->activate(piece.uniqid())) << "it is paid once";
    tell<pb::SseEquipmentActive>("");
    // The answer carries no equipment, so the lord's data is brought up to date by hand and told
    // as well.
    piece.set_active(true);
    tell(lord.equipment());
    pilot.wait(0.3f);
    picture("activated", "chaojinanguatoukui +1 … Power 40");
    EXPECT_FALSE(DialogManager->find<PumpkinPiece>());
    // The helmet's details open when the animation has ended, so this waits for them instead of
    // looking at once.
    ASSERT_TRUE(pilot.until([] { return DialogManager->find<EquipInfoWindow>(); }));
    pilot.wait(1);
    picture("shining");
}

}  // namespace
}  // namespace korvalt
