// From the first archers to a forged army under an equipped general, through the windows and with the taps of
// a player, while the server is slow, refuses, breaks off or falls silent.
// Pictures of it: build/pictures/road_*.png.
#include <numeric>

#include "app/testing/AgreementTest.h"
#include "game/army/SoldierWindow.h"
#include "server/Lists.h"
#include "server/rules/Equipment.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

// Drives one player through a chain of orders. `order` gives each of them under every trouble in
// its table and then undisturbed, counts on the server how often it was done, and uses `settle` to
// come back to a quiet city between the steps.
class ArmyRoadTest : public AgreementTest {
protected:
    // Something that the player orders by a tap.
    struct Order {
        const char* name;
        std::function<void()> way;  // from the city to the button
        const char* button;
        // Has to rise by exactly one with each order, whether that is still running or finished;
        // `order` compares nothing else.
        std::function<int(const server::Player&)> times;  // that it has been done
        bool asks = false;                                // "are you sure?"
    };

    void SetUp() override {
        road.enterAsNewPlayer(lord);
        change([](server::Player& ada) {
            for (auto& building : *ada.mutable_city()->mutable_construction())
                building.set_level(building.id() == idOf(Building::Castle) ? 12 : 5);
            for (auto& resource : *ada.mutable_resource()->mutable_res()) resource.set_base(90'000);
            ada.mutable_user()->set_gem(50'000);
            ada.mutable_user()->set_level(45);
        });
    }
    void TearDown() override {
        if (HasFailure()) road.picture("failed");
    }

    // What would take days.
    void change(const std::function<void(server::Player&)>& how) {
        // Settling afterwards lets the client catch up with the server and clears away windows
        // that the change has brought up.
        server->change(lord, how);
        settle();
    }

    // Orders it while the server has one trouble after the other, each time with two quick taps, and after
    // each trouble once more without.
    void order(const Order& order) {
        using server::Mischief;
        // Where `seen` is null, the order must succeed in spite of the trouble. Otherwise the
        // named node has to appear: a message to confirm after a refusal, the loading scene after
        // a lost or silent connection.
        const struct {
            const char* name;
            void (*misbehave)(Mischief&);
            const char* seen;  // in the end, where it isn't simply done
        } troubles[] = {
            {"slow", [](Mischief& m) { m.delay = 400; }, nullptr},
            {"refuses", [](Mischief& m) { m.refuse = 206; }, "queding"},
            {"breaks off", [](Mischief& m) { m.cut = true; }, "sceneloading"},
            {"silent", [](Mischief& m) { m.mute = true; }, "sceneloading"},
        };
        // Asks the server, since the client's own idea of what was done is what is on trial.
        const auto times = [&] { return order.times(server->player(lord)); };
        for (const auto& trouble : troubles) {
            SCOPED_TRACE(std::string(order.name) + ", " + trouble.name);
            order.way();
            // The first trouble only, or the same picture would be taken four times.
            if (&trouble == troubles) road.picture(order.name);
            // Read after `way`, which can change the count itself: `undress` takes all equipment
            // off, and `wound` makes new wounded.
            int before = times();
            server->misbehave(trouble.misbehave);
            tapTwice(order);
            road.waitUntil(
                "an answer", [&] { return trouble.seen ? pilot.sees(trouble.seen) : times() > before; }, 40);
            // The trouble has to end before `settle`, which waits for the loading scene to go and
            // compares client and server.
            server->misbehave([](Mischief& mischief) { mischief = {}; });
            settle();
            // An order may or may not have got through before the connection broke, so both none
            // and one are right, but two are not.
            EXPECT_LE(times(), before + 1) << "done twice";

            order.way();
            before = times();
            tapTwice(order);
            // Waits for the first success, then settles, so that a second one from the quick
            // second tap would have arrived before the exact comparison.
            road.waitUntil("what was ordered", [&] { return times() > before; });
            settle();
            EXPECT_EQ(times(), before + 1);
        }
    }

    void tapTwice(const Order& order) {
        // The place is taken before the first tap, as the button may be gone afterwards; the
        // second tap then hits whatever is there. When a question comes up, its confirmation is
        // the second tap.
        const engine::Vec2 place = pilot.get<Widget>(order.button).screenFrame().centre();
        pilot.tap(order.button);
        if (order.asks) {
            road.waitFor("queding");
            pilot.tap("queding");
        } else {
            pilot.tap(place);
        }
    }

    // Back to the city, whatever has come up.
    void settle() {
        (void)pilot.until([&] { return !pilot.sees("sceneloading"); }, 20);
        expectTheSame("in the end");
        DialogManager->closeAllAndKillQueue(true);
        pilot.wait(0.6f);
    }

    // In the barracks or the forge.
    void chooseFirst(const char* place, const char* number) {
        road.open(place, "toggleBtn");
        pilot.tap(DialogManager->find<SoldierWindow>()->getFristToggleBtn());
        road.waitFor("soilderNum");
        pilot.type("soilderNum", std::string(number) + "\n");
    }
};

constexpr int bowmen = 10001, longbowmen = 10002;

// The steps build on each other: the bowmen trained first are there to be forged into longbowmen.
// What would otherwise depend on luck or on fights, such as wounded soldiers and equipment, is put
// in place through `change`.
TEST_F(ArmyRoadTest, LeadsFromTheFirstArchersToAnEquippedGeneral) {
    using server::count;
    using server::Player;
    const auto trained = [](const Player& ada) { return count(ada.soilder().called(), bowmen); };

    const auto askForFive = [&] {
        pass(60);
        chooseFirst("Button_xunlian", "5");
    };
    // Finished fives plus orders in the barracks. With 10 trained and 5 in training that is 10 / 5
    // + 1 = 3, and it stays 3 when they are done: 15 / 5 + 0.
    order({"train", askForFive, "anniu2",
           [&](const Player& ada) { return trained(ada) / 5 + ada.soilder().barrack1().call_size(); }});

    // While the first barracks have no more room, the others are offered.
    for (const Building barracks : {Building::Barrack, Building::Barrack, Building::Barrack2}) {
        chooseFirst("Button_xunlian", "50");
        pilot.tap("anniu2");
        settle();
        EXPECT_FALSE(SoilderData->actions(barracks).empty());
    }
    // The first two orders fill the first barracks, and the third went to the second.
    EXPECT_EQ(SoilderData->actions(Building::Barrack).size(), 2u);
    pass(300);

    const auto anOrderOfFifty = [&] {
        // After a trouble the fifty may still be in training because the hurry never arrived. Then
        // they are looked up instead of ordered anew; both ways end at the same button.
        if (SoilderData->actions(Building::Barrack).empty()) {
            chooseFirst("Button_xunlian", "50");
            pilot.tap("anniu2");
        } else {
            road.open("Button_xunlian", "toggleBtn");
            pilot.tap("CheckBox_3");
        }
        road.waitFor("speedUpBtn");
    };
    pass(60);
    // Whole fifties only, so the fives from before don't disturb: 175 / 50 is 3, and 225 / 50 is
    // 4.
    order(
        {"hurry", anOrderOfFifty, "speedUpBtn", [&](const Player& ada) { return trained(ada) / 50; }, true});

    const auto forgeThree = [&] {
        pass(60);
        chooseFirst("Button_qianghua", "3");
    };
    order({"forge", forgeThree, "anniu2", [](const Player& ada) {
               return count(ada.soilder().idle(), longbowmen) / 3 + ada.soilder().upgrade_size();
           }});

    const auto wound = [&] {
        change([](Player& ada) {
            ada.mutable_soilder()->clear_hurt();
            server::add(ada.mutable_soilder()->mutable_hurt(), longbowmen, 2);
        });
        openWindow("ChurchWindow");
        road.waitFor("btnHeal");
    };
    // Negative, so that healing raises it: two wounded give -1, none give 0. `wound` sets it back
    // to -1 each time.
    order({"heal", wound, "btnHeal",
           [](const Player& ada) { return -count(ada.soilder().hurt(), longbowmen) / 2; }});

    const auto tavern = [&] { road.open("Button_zhengzhan", "btnZhaomu"); };
    order({"recruit", tavern, "item2/btnZhaomu", [](const Player& ada) {
               return std::accumulate(ada.recruits().begin(), ada.recruits().end(), 0);
           }});

    const auto undress = [&] {
        change([](Player& ada) {
            // Who wears what is noted both with the general and with the item, so both have to be
            // cleared.
            for (auto& general : *ada.mutable_general()->mutable_general()) general.clear_equipment();
            for (auto& item : *ada.mutable_equipment()->mutable_equipment()) item.set_generalid(0);
        });
        tavern();
        pilot.tap("CheckBox_2");
        road.open("toggleBtn", "maxBattle_btn");
    };
    change([](Player& ada) {
        for (const int kind : {10001, 10002, 20001}) server::giveEquipment(ada, kind);
    });
    // Counts generals who wear something, not items: one tap may put on all three pieces and still
    // counts once.
    order({"equip", undress, "maxBattle_btn", [](const Player& ada) {
               return std::ranges::count_if(ada.general().general(),
                                            [](const auto& general) { return !general.equipment().empty(); });
           }});
    undress();
    pilot.tap("maxBattle_btn");
    expectTheSame("an army and its general");
    road.picture("general");
}

}  // namespace
}  // namespace korvalt
