// Plays what a lord does at home, through the windows and with the taps of a player, while the server is
// slow, refuses, breaks off or falls silent: no button stays dead, nothing is done or paid twice, and in the
// end the client knows what the server knows. Pictures of it: build/pictures/road_*.png.
#include <numeric>

#include "app/testing/AgreementTest.h"
#include "base/Dates.h"
#include "base/GameData.h"
#include "base/ItemId.h"
#include "game/activity/GrowthPlan/NewPlayerGrowModel.h"
#include "game/army/SoldierWindow.h"
#include "game/challenge/CampaignWindow.h"
#include "game/challenge/Story.h"
#include "game/equipment/EquipWindow.h"
#include "game/friend/FriendData.h"
#include "game/main/MainScreen.h"
#include "game/march/Army2War.h"
#include "game/reward/TaskCompleteWindow.h"
#include "game/union/ContributeWindow.h"
#include "game/union/UnionMemberDialog.h"
#include "game/world/CityPopup.h"
#include "game/world/CityWorld.h"
#include "protocol/attack.pb.h"
#include "server/Land.h"
#include "server/Lists.h"
#include "server/World.h"
#include "server/rules/Alliances.h"
#include "server/rules/Equipment.h"
#include "server/rules/Friends.h"
#include "server/rules/Mail.h"
#include "server/rules/Marches.h"
#include "server/rules/WorldMap.h"
#include "server/testing/Client.h"
#include "server/testing/Riches.h"
#include "state/UnionData.h"
#include "state/UnionHelpData.h"
#include "ui/AlertMsg.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

using server::count;
using server::Player;

// Something that the player orders by a tap.
struct Order {
    const char* name;
    std::function<void()> way;  // from the city to the button
    const char* button;
    // Only the difference between two readings matters, so the value may be negative or start
    // anywhere, but one done order must raise it by exactly 1. Where an order removes something,
    // the number is therefore negated: going from one work to none is a step from -1 to 0.
    std::function<int(const Player&)> times;  // how often it has been done
    // With a question, the first button is tapped once beforehand, and the two quick taps go to
    // the "queding" that confirms it.
    bool asks = false;                        // "are you sure?"
};

class OrdersTest : public AgreementTest {
protected:
    // Levels and means are ample, so that the orders aren't refused for want of them. Tests whose
    // count depends on an exact amount set it themselves.
    void SetUp() override {
        road.enterAsNewPlayer(lord);
        change([](Player& ada) {
            for (auto& building : *ada.mutable_city()->mutable_construction())
                building.set_level(building.id() == idOf(Building::Castle) ? 12 : 5);
            for (auto& resource : *ada.mutable_resource()->mutable_res()) resource.set_base(90'000);
            ada.mutable_user()->set_gem(50'000);
            ada.mutable_user()->set_level(45);
        });
    }

    // Changes the lord's state on the server, where playing would take days.
    void change(const std::function<void(Player&)>& how) {
        server->change(lord, how);
        settle();
    }

    // Gives an order by two quick taps while the server has one trouble after the other, and once more after
    // each trouble. The server is terse meanwhile, and sends changes now before and now after its answers.
    void order(const Order& order) {
        using server::Mischief;
        // `seen` decides what counts as the outcome: without it the deed itself has to be done,
        // otherwise this widget has to show up. Each trouble is followed by an order without one,
        // so a single call of order can do the deed up to seven times, as the refused try does
        // nothing. The way must be repeatable that often.
        const struct {
            const char* name;
            void (*misbehave)(Mischief&);
            const char* seen;  // what comes up if the order isn't simply done
        } troubles[] = {
            {"slow", [](Mischief& m) { m.delay = 150; }, nullptr},
            {"refuses", [](Mischief& m) { m.refuse = 206; }, "queding"},
            {"breaks off", [](Mischief& m) { m.cut = true; }, "sceneloading"},
            {"silent", [](Mischief& m) { m.mute = true; }, "sceneloading"},
        };
        const auto times = [&] { return order.times(server->player(lord)); };
        for (const auto& trouble : troubles) {
            SCOPED_TRACE(std::string(order.name) + ", " + trouble.name);
            order.way();
            if (&trouble == troubles) road.picture(order.name);
            openQuestion(order);
            // Read after the way and the question, because the way often resets the very thing
            // that is counted.
            int before = times();
            // Remembered so that a reconnection which is over before anyone looks, and whose
            // loading screen has gone, is still noticed.
            const int entered = entries;
            server->misbehave(trouble.misbehave);
            // Only the first trouble has the changes sent after the answer; from the second on
            // they come before it.
            server.setManner({.terse = true, .stateFirst = &trouble != troubles});
            // For the silent server the loop after this runs up to 3600 steps of 1/60 second, a
            // minute of the game's time, and stops as soon as the loading screen appears.
            tapTwice(order);
            // A silent server never answers, so there is no need to wait in real time.
            for (int i = 0; i < 3600 && &trouble == std::end(troubles) - 1 && !pilot.sees(trouble.seen); ++i)
                pilot.wait(1 / 60.f);
            // The client may have entered the game again before this looks.
            const auto answered = [&] {
                return entries > entered || (trouble.seen ? pilot.sees(trouble.seen) : times() > before);
            };
            // Thrown rather than expected, since the steps after it make no sense while the order
            // is still open.
            if (!pilot.until(answered))
                throw std::runtime_error(std::string("no answer: ") + order.name + ", " + trouble.name);
            // The trouble has to end before the game is entered again, or the login would suffer
            // from it too.
            server->misbehave([](Mischief& mischief) { mischief = {}; });
            server.setManner({.terse = true, .stateFirst = true});
            if (pilot.sees("sceneloading") || entries > entered)
                road.waitUntil("the game", [&] { return entersAgain(); });
            settle();
            // At most one more: a refused order leaves the count as it was, while one whose answer
            // was cut off or kept back may have been carried out.
            EXPECT_LE(times(), before + 1) << "done twice";

            // The button must work again after the trouble, and now the deed has to be done once
            // and no more. The count is compared after settle, so that a second deed which comes a
            // little later is caught as well.
            order.way();
            openQuestion(order);
            before = times();
            tapTwice(order);
            road.waitUntil("what was ordered", [&] { return times() > before; });
            settle();
            EXPECT_EQ(times(), before + 1);
        }
    }

    // Opens the question before the trouble begins, which is meant for the order itself.
    void openQuestion(const Order& order) {
        if (order.asks) road.open(order.button, "queding");
    }
    void tapTwice(const Order& order) {
        const auto twice = [&](const char* button) {
            // The place is kept before the first tap, because the button may be gone or disabled
            // afterwards. The second tap goes to the bare place, as a finger would, whatever lies
            // there by then.
            const engine::Vec2 place = pilot.get<Widget>(button).screenFrame().centre();
            try {
                pilot.tap(button);
            } catch (const std::runtime_error&) {
                // A missing button is excused only by the loading screen; any other failure is
                // passed on.
                if (!pilot.sees("sceneloading")) throw;  // else the line has broken before the tap
            }
            pilot.tap(place);
        };
        if (!order.asks) return twice(order.button);
        twice("queding");
        pilot.wait(0.3f);  // until the question has gone
    }

    void show(const char* window, const char* awaited, int tab = 1) {
        openWindow(window, {.tab = tab});
        road.waitFor(awaited);
    }
    // Back to the city, whatever has come up.
    void settle() {
        // The comparison comes before the closing, so that both sides have come to rest while the
        // windows that show their state are still open.
        expectTheSame("in the end");
        DialogManager->closeAll(true);
        pilot.wait(0.6f);
    }

    // In the barracks or the forge.
    void chooseFirst(const char* place, const char* number) {
        // Opens the first kind in the list and types the number; the newline stands for the enter
        // key. The order itself isn't given yet, so a caller can tap the button or leave it to
        // order.
        road.open(place, "toggleBtn");
        pilot.tap(DialogManager->find<SoldierWindow>()->getFirstToggleBtn());
        road.waitFor("soilderNum");
        pilot.type("soilderNum", std::string(number) + "\n");
    }
};

// Adds up the counters of all ways to recruit, so it serves both the tavern and the exchange of
// souls.
int recruits(const Player& ada) { return std::accumulate(ada.recruits().begin(), ada.recruits().end(), 0); }
// Clears all other items first, which makes the number exact: of 50 held, 49 remain after one use,
// and 50 - 49 counts as one.
void hold(Player& ada, int item, int number) {
    ada.mutable_prop()->clear_prop();
    server::add(ada.mutable_prop()->mutable_prop(), item, number);
}

constexpr int bowmen = 10001, longbowmen = 10002;

TEST_F(OrdersTest, FromTheFirstArchersToAForgedArmyUnderAnEquippedGeneral) {
    const auto trained = [](const Player& ada) { return count(ada.soilder().called(), bowmen); };

    // The time passes first, so that the soldiers ordered in earlier rounds are finished and leave
    // room for new ones.
    const auto askForFive = [&] {
        pass(60);
        chooseFirst("Button_xunlian", "5");
    };
    // Finished and running orders are added up, so the end of a training doesn't change the sum:
    // one running order is 0 + 1, and after its end five trained archers give 1 + 0.
    order({"train", askForFive, "anniu2",
           [&](const Player& ada) { return trained(ada) / 5 + ada.soilder().barrack1().call_size(); }});

    // While the first barracks have no more room, the others are offered.
    for (const Building barracks : {Building::Barrack, Building::Barrack, Building::Barrack2}) {
        // Three orders of 50: the first two fill the first barracks, and the third has to land in
        // the second without anyone choosing it.
        chooseFirst("Button_xunlian", "50");
        pilot.tap("anniu2");
        // Free means that no request for these barracks is waiting for its answer. Only then may
        // the windows be closed and the next order be given.
        road.waitUntil("an order", [=] { return SoilderData->orders.free(idOf(barracks)); });
        settle();
        EXPECT_FALSE(SoilderData->actions(barracks).empty());
    }
    EXPECT_EQ(SoilderData->actions(Building::Barrack).size(), 2u);
    pass(300);

    // A refused hurry leaves the order running, so the next round has to find it again instead of
    // giving a second one. The waits at the end make sure that the order is known and answered
    // before it is hurried.
    const auto anOrderOfFifty = [&] {
        if (SoilderData->actions(Building::Barrack).empty()) {
            chooseFirst("Button_xunlian", "50");
            pilot.tap("anniu2");
        } else {
            road.open("Button_xunlian", "toggleBtn");
            pilot.tap("CheckBox_3");
        }
        road.waitFor("speedUpBtn");
        road.waitUntil("an order", [] { return SoilderData->orders.free(idOf(Building::Barrack)); });
    };
    pass(60);
    // Each finished order adds 50, so the quotient rises by one whatever was trained before: 35 /
    // 50 is 0 and 85 / 50 is 1.
    order(
        {"hurry", anOrderOfFifty, "speedUpBtn", [&](const Player& ada) { return trained(ada) / 50; }, true});

    const auto forgeThree = [&] {
        pass(60);
        chooseFirst("Button_qianghua", "3");
    };
    // Counts as for training: a running upgrade is one, and when it ends, three more longbowmen
    // take its place in the sum.
    order({"forge", forgeThree, "anniu2", [](const Player& ada) {
               return count(ada.soilder().idle(), longbowmen) / 3 + ada.soilder().upgrade_size();
           }});

    const auto wound = [&] {
        change([](Player& ada) {
            // Clearing first keeps the number at two in each round. The count is then -2 / 2 = -1,
            // and 0 after the healing.
            ada.mutable_soilder()->clear_hurt();
            server::add(ada.mutable_soilder()->mutable_hurt(), longbowmen, 2);
        });
        show("ChurchWindow", "btnHeal");
    };
    order({"heal", wound, "btnHeal",
           [](const Player& ada) { return -count(ada.soilder().hurt(), longbowmen) / 2; }});

    const auto tavern = [&] {
        constexpr int card = 50003;
        // Five cards are put back before each round, so earlier recruits don't use them up.
        change([](Player& ada) { hold(ada, card, 5); });
        road.open("Button_zhengzhan", "btnZhaomu");
    };
    order({"recruit", tavern, "item3/btnZhaomu", recruits, true});

    const auto undress = [&] {
        // The server keeps the link on both sides, in the general's list and in each piece, so
        // both have to be cleared to match each other.
        change([](Player& ada) {
            for (auto& general : *ada.mutable_general()->mutable_general()) general.clear_equipment();
            for (auto& item : *ada.mutable_equipment()->mutable_equipment()) item.set_generalid(0);
        });
        show("AlehouseWindow", "toggleBtn", 2);
        road.open("toggleBtn", "maxBattle_btn");
    };
    change([](Player& ada) {
        for (const int kind : {10001, 10002, 20001}) server::giveEquipment(ada, kind);
    });
    // Counts generals who wear something, not pieces: the whole set put on by one tap is a single
    // step from 0 to 1.
    order({"equip", undress, "maxBattle_btn", [](const Player& ada) {
               return std::ranges::count_if(ada.general().general(),
                                            [](const auto& general) { return !general.equipment().empty(); });
           }});
    // Once more without any trouble, for the picture of a general with his equipment.
    undress();
    pilot.tap("maxBattle_btn");
    road.waitUntil("his equipment", [] {
        return std::ranges::any_of(GeneralData->all(), [](const General& one) { return !one.worn.empty(); });
    });
    road.picture("general");
}

TEST_F(OrdersTest, WhatElseThereIsToDoAtHome) {
    constexpr int food = 11012, lesson = 20007;
    // Joins a change of the lord and the way to a window. Both are copied into the function that
    // is returned, as it runs long after this call has ended. The parameter `show` hides the
    // method of that name here.
    const auto with = [this](auto how, auto show) {
        return [=, this] {
            change(how);
            show();
        };
    };

    // Lets running research end now, so that a new one can be started.
    const auto readyToLearn = [](Player& ada) {
        for (auto& work : *ada.mutable_technology()->mutable_action()) work.set_time(ada.now());
    };
    const auto academy = [&] {
        show("CollegeWindow", "toggleBtn", 2);
        road.open("toggleBtn", "anniu2");
    };
    // Research under way counts like a finished level. With one running and two levels known the
    // sum is 3, and it stays 3 when the third level is reached.
    order({"research", with(readyToLearn, academy), "anniu2", [](const Player& ada) {
               int times = ada.technology().action_size();
               for (const auto& known : ada.technology().tech()) times += known.level();
               return times;
           }});

    const auto hasFood = [=](Player& ada) { hold(ada, food, 50); };
    // The same button buys on the first tab and uses on the second, so buying is counted by the
    // sum of all items and using by what is missing from the 50.
    order({"buy", with(hasFood, [&] { show("ItemWindow", "btnOpt"); }), "btnOpt",
           [](const Player& ada) {
               int items = 0;
               for (const auto& item : ada.prop().prop()) items += item.num();
               return items;
           },
           true});
    order({"use", with(hasFood, [&] { show("ItemWindow", "btnOpt", 2); }), "btnOpt",
           [=](const Player& ada) { return 50 - count(ada.prop().prop(), food); }});

    // Energy is empty, so there is something to fill, and the number of fillings starts at 0
    // again, so earlier rounds don't count towards it.
    const auto tired = [](Player& ada) {
        ada.mutable_vip()->set_level(10);
        ada.mutable_energy()->set_energy(0);
        ada.mutable_energy()->set_fillnum(0);
    };
    const auto lordsPage = [&] { show("PlayerInfoWindow", "ButtonJuewei"); };
    order({"rest", with(tired, lordsPage), "addEngery",
           [](const Player& ada) { return ada.energy().fillnum(); }, true});
    // The title goes back to 1 each time, and the resources are raised above what SetUp gives.
    const auto untitled = [](Player& ada) {
        ada.mutable_user()->set_title(1);
        for (auto& resource : *ada.mutable_resource()->mutable_res()) resource.set_base(300'000);
    };
    order({"title", with(untitled, lordsPage), "ButtonJuewei",
           [](const Player& ada) { return ada.user().title(); }, true});
    const auto ungifted = [](Player& ada) { ada.mutable_user()->set_lastaward(0); };
    order({"gift", with(ungifted, [&] { show("JiaJiangWindow", "btnReward"); }), "btnReward",
           [](const Player& ada) { return ada.user().lastaward() > 0 ? 1 : 0; }, true});
    const auto medals = [](Player& ada) { hold(ada, ItemId::SkillMedal, 90); };
    order({"skill", with(medals, [&] { show("PlayerInfoWindow", "getBtn", 2); }), "getBtn",
           [](const Player& ada) {
               // The skills aren't reset between rounds, so the sum of all levels is compared; it
               // grows by one with each upgrade, whichever skill the button belongs to.
               int levels = 0;
               for (const auto& skill : ada.skill().skill()) levels += skill.level();
               return levels;
           }});

    // No star is lit and 50 stones are there. Lighting the first one takes 4 of them: (50 - 46) /
    // 4 is 1.
    const auto underFirstStar = [](Player& ada) {
        ada.clear_star();
        ada.mutable_star_map()->set_currentid(10001);
        ada.mutable_star_map()->set_starstone(50);
    };
    const auto tapStar = [&] {
        show("PlayerInfoWindow", "xing1/Button_1", 3);
        pilot.wait(1.3f);  // until the last tap is forgotten
        road.open("xing1/Button_1", "TextButton_fanhui");
        // The button is shown before it can be used, and a tap in between would be lost.
        road.waitUntil("the star's value", [&] { return pilot.get<Widget>("TextButton_fanhui").enabled(); });
    };
    order({"star", with(underFirstStar, tapStar), "TextButton_fanhui",
           [](const Player& ada) { return (50 - ada.star_map().starstone()) / 4; }});
    const auto firstStarLit = [](Player& ada) {
        // The comma makes the clearing happen before the adding, so the reference is to the only
        // star in the list.
        auto& star = *(ada.clear_star(), ada.add_star());
        star.set_id(10001);
        star.set_value(10'000);
        ada.mutable_star_map()->set_currentid(10002);
        ada.mutable_star_map()->set_starstone(50);
    };
    // The same tap on a lit star changes its value instead and takes 2 stones: (50 - 48) / 2 is 1.
    order({"star's value", with(firstStarLit, tapStar), "TextButton_fanhui",
           [](const Player& ada) { return (50 - ada.star_map().starstone()) / 2; }});

    // Enough souls for an exchange are given anew each time; its success shows in the same
    // counters as a recruit in the tavern.
    const auto soulful = [](Player& ada) { ada.mutable_general()->mutable_refresh()->set_sprite(5000); };
    const auto exchange = [&] {
        show("AlehouseWindow", "btnExchange");
        road.open("btnExchange", "jianzhu_jgduihuan");
    };
    order({"souls", with(soulful, exchange), "jianzhu_jgduihuan/btnExchange", recruits});
    const auto learned = [=](Player& ada) { hold(ada, lesson, 50); };
    const auto lessons = [&] {
        show("AlehouseWindow", "toggleBtn", 2);
        road.open("toggleBtn", "zhaomu");
        road.open("zhaomu", "btnBuyUse");
    };
    order({"lesson", with(learned, lessons), "itemsPanel/btnBuyUse",
           [=](const Player& ada) { return 50 - count(ada.prop().prop(), lesson); }});
    // Nobody replaces the general who goes, so each round takes another one from those the lord
    // has gathered, among them the ones the souls brought.
    const auto farewell = [&] {
        show("AlehouseWindow", "toggleBtn", 2);
        road.open("toggleBtn", "btnLayoff");
    };
    order({"dismiss", farewell, "btnLayoff", [](const Player& ada) { return -ada.general().general_size(); },
           true});

    // The count is in steps of 6: a capacity of 36 gives 6, and 42 after the extension gives 7.
    const auto cramped = [](Player& ada) { ada.mutable_equipment()->set_capacity(36); };
    order({"room", with(cramped, [&] { show("EquipWindow", "kuochong"); }), "kuochong",
           [](const Player& ada) { return ada.equipment().capacity() / 6; }, true});
    // Four equal pieces: one to be improved and three to be used up. The count is -4 / 3, which
    // C++ rounds towards zero to -1, and -1 / 3 = 0 once a single piece is left.
    const auto spare = [](Player& ada) {
        ada.mutable_equipment()->clear_equipment();
        for (int i = 0; i < 4; ++i) server::giveEquipment(ada, 10001);
    };
    const auto anvil = [&] {
        open<EquipWindow>(WindowTarget()).enhance(EquipData->shown().front().id);
        road.waitFor("select_btn");
        pilot.tap("select_btn");
    };
    order({"enhance", with(spare, anvil), "enhance_btn",
           [](const Player& ada) { return -ada.equipment().equipment_size() / 3; }});

    const auto gifted = [](Player& ada) {
        // A new letter with an untaken gift for each round. The way below opens the front one, so
        // the newest has to stand first.
        auto& gift = *server::write(ada, pb::PB_Mail::SystemText).mutable_systemtext();
        gift.add_item()->set_type(pb::PB_Item::Gem);
        gift.set_take(false);
    };
    const auto letter = [&] {
        openWindow("SingleMailwindow", {.letter = MailData->mails(Mailbox::Letters).front()->id()});
        road.waitFor("fujian/shanchuyoujian");
    };
    // A letter without a gift leaves this list of the server.
    order({"take", with(gifted, letter), "fujian/shanchuyoujian",
           [](const Player& ada) { return -ada.letter_size(); }});

    const auto store = [&] {
        show("ChargeWindow", "btnBuy");
        pilot.wait(1.3f);  // until the last tap is forgotten
    };
    // The sum of all purchases only grows, and one of them adds 50, so a total of 150 would count
    // as three.
    order({"gems", store, "btnBuy", [](const Player& ada) { return ada.vip().totalbuy() / 50; }});
}

TEST_F(OrdersTest, WhatIsBegunStoppedAndTornDown) {
    // Ten hours, long enough for no work to end by itself while an order is being tested.
    constexpr int depot = idOf(Building::Depot), farm = 101, long_ = 36'000;
    // The building must exist, since the result of find is used without a check. The reference
    // leads into the player's own list, so it is meant for use at once.
    const auto building = [](Player& ada, int id) -> pb::SseCity::Construction& {
        return *server::find(ada.mutable_city()->mutable_construction(), id);
    };
    const auto depotLevel = [=](const Player& ada) {
        return server::find(ada.city().construction(), depot)->level();
    };
    // The common starting point: no work going on, the depot at level 5 and enough resources.
    // Setting the level back each time keeps the upgrades from adding up.
    const auto rest = [=](Player& ada) {
        ada.mutable_city()->clear_action();
        building(ada, depot).set_level(5);
        for (auto& resource : *ada.mutable_resource()->mutable_res()) resource.set_base(300'000);
    };
    const auto rests = [=, this] { change(rest); };
    // Begins from the same rest, so that exactly one work is going on, and that on the given
    // building.
    const auto works = [=, this](int id) {
        change([=](Player& ada) {
            rest(ada);
            auto& work = *ada.mutable_city()->add_action();
            work.set_id(id);
            work.set_time(ada.now() + long_);
        });
    };
    const auto actions = [](const Player& ada) { return ada.city().action_size(); };

    // A new work makes the count go from 0 to 1.
    order({"upgrade", [&] { rests(), show("WarehouseWindow", "anniu2"); }, "anniu2", actions});
    // Stopping removes the only work, so the negated count goes from -1 to 0.
    order({"stop upgrade", [&] { works(depot), show("WarehouseWindow", "anniu1"); }, "anniu1",
           [&](const Player& ada) { return -actions(ada); }, true});
    // Hurrying also removes the work, but here the level is compared, from 5 to 6, which tells a
    // finished upgrade from a stopped one.
    order({"hurry upgrade", [&] { works(depot), show("WarehouseWindow", "btnSpeedUp"); }, "btnSpeedUp",
           depotLevel, true});
    change([](Player& ada) { ada.mutable_vip()->set_level(15); });
    // Two builders and two works leave nobody free, so the usual button for an upgrade leads to
    // the question whether to take on another builder. The second work is a copy of the first
    // under another building's id; buildnum goes from 2 to 3.
    order({"builder",
           [&] {
               works(idOf(Building::Castle));
               change([](Player& ada) {
                   auto& another = *ada.mutable_city()->add_action();
                   another = ada.city().action(0);
                   another.set_id(idOf(Building::Academy));
                   ada.mutable_city()->set_buildnum(2);
               });
               show("WarehouseWindow", "anniu2");
           },
           "anniu2", [](const Player& ada) { return ada.city().buildnum(); }, true});

    const auto stands = [](const Player& ada) {
        return server::find(ada.city().construction(), farm) != nullptr;
    };
    // The farm of the round before is taken away, so that the plot is empty again and `stands`
    // goes from false to true, which count as 0 and 1.
    const auto wild = [&] {
        rests();
        change([](Player& ada) { server::remove(ada.mutable_city()->mutable_construction(), farm); });
        openWindow("ResourceListWindow", {.building = farm});
        road.waitFor("anniu2");
    };
    order({"field", wild, "anniu2", stands});
    // Demolishing removes the farm, so it is added again if it is missing. Type and level are set
    // in either case, as a new entry has only its id.
    const auto tilled = [&] {
        rests();
        change([&](Player& ada) {
            if (!stands(ada)) ada.mutable_city()->add_construction()->set_id(farm);
            building(ada, farm).set_type(pb::SseCity::Farm);
            building(ada, farm).set_level(2);
        });
        if (!Ui->isInResource()) Ui->toResource();
        openWindow("ResourceWindow", {.building = farm});
        road.waitFor("anniu3");
    };
    order({"demolish", tilled, "anniu3", [&](const Player& ada) { return !stands(ada); }, true});

    // One long research as the only one. Stopping and hurrying both take it off the list, so the
    // same way and the same count serve both orders.
    const auto learns = [&] {
        change([](Player& ada) {
            ada.mutable_technology()->clear_action();
            auto& work = *ada.mutable_technology()->add_action();
            work.set_type(pb::SseTechnology::Architecture);
            work.set_time(ada.now() + long_);
        });
        show("CollegeWindow", "cancelBtn", 2);
    };
    const auto learnt = [](const Player& ada) { return -ada.technology().action_size(); };
    order({"stop research", learns, "cancelBtn", learnt, true});
    order({"hurry research", learns, "speedUpBtn", learnt, true});
    // Replaces whatever is being trained by a single order of ten archers. It gets a new id from
    // the server's own counter, by which client and server can tell it from the earlier ones.
    const auto drills = [&] {
        change([](Player& ada) {
            auto& calls = *ada.mutable_soilder()->mutable_barrack1()->mutable_call();
            calls.Clear();
            auto& call = *calls.Add();
            call.set_id(server::newId(ada));
            call.set_time(ada.now() + long_);
            call.mutable_soilder()->set_index(bowmen);
            call.mutable_soilder()->set_num(10);
        });
        show("CampWindow", "cancelBtn", 3);
    };
    order({"stop training", drills, "cancelBtn",
           [](const Player& ada) { return -ada.soilder().barrack1().call_size(); }, true});
    // Level 3 gives -3 / 3 = -1, and the reset to nothing gives 0.
    const auto skilled = [&] {
        change([](Player& ada) { ada.mutable_skill()->mutable_skill(0)->set_level(3); });
        show("PlayerInfoWindow", "Button_chongzhi", 2);
    };
    order({"reset skills", skilled, "Button_chongzhi",
           [](const Player& ada) { return -ada.skill().skill(0).level() / 3; }, true});
}

TEST_F(OrdersTest, GiftsForANewLord) {
    // The plan goes back to its first step each time, and taking the reward moves levelid from 1
    // to 2.
    const auto grown = [&] {
        change([](Player& ada) { ada.mutable_growth_plan()->set_levelid(1); });
        show("NewPlayerGrow", "btnGetReward");
        // Until then the button stands at the step that was open before.
        road.waitUntil("the first step",
                       [] { return NewPlayerGrowModel->openStep(GrowthPlan::Level).integer("Id") == 1; });
    };
    order({"growth", grown, "btnGetReward", [](const Player& ada) { return ada.growth_plan().levelid(); }});
    // With the list of what was awarded emptied, taking one reward makes its size go from 0 to 1.
    const auto unpaid = [&] {
        change([](Player& ada) { ada.mutable_first_deeds()->clear_awarded(); });
        show("ActivityLimitWarWindow", "btnGetReward");
    };
    order(
        {"deed", unpaid, "btnGetReward", [](const Player& ada) { return ada.first_deeds().awarded_size(); }});
}

TEST_F(OrdersTest, WhatActivitiesGiveAndDraw) {
    // Sets the opening of the server's world so many days back, since these activities belong to
    // certain days after it: with 17 the world opened 17 days before the lord's present time. The
    // button becomes usable only when the server's word has come, so the wait for it keeps the
    // taps from being lost.
    const auto onDay = [this](int days, auto how, const char* window, const char* button) {
        return [=, this] {
            change([=](Player& ada) {
                server::world().open(daysLater(ada.now(), -days));
                how(ada);
            });
            show(window, button);
            road.waitUntil("what the server tells",
                           [=, this] { return pilot.get<Widget>(button).enabled(); });
        };
    };
    // The condition for the gift is met but the gift isn't taken, so the flag goes from false to
    // true.
    const auto earned = [](Player& ada) {
        ada.mutable_first_general()->set_firstrecruitflag(true);
        ada.mutable_first_general()->set_takeflag(false);
    };
    order({"general", onDay(0, earned, "GiveGeneral", "TextButton"), "TextButton",
           [](const Player& ada) { return ada.first_general().takeflag(); }});

    const auto ungifted = [](Player& ada) { ada.mutable_fair_days()->set_gift(0); };
    order({"fair", onDay(44, ungifted, "Guoqing", "rewardButton"), "rewardButton",
           [](const Player& ada) { return ada.fair_days().gift() > 0; }});

    constexpr int digs = 50;
    const auto unopened = [](Player& ada) { ada.mutable_magic_box()->set_buycount(0); };
    // The date must be today's, so that the 50 discounts count as those of this day. Each dig
    // takes one: with 49 left, 50 - 49 is 1.
    const auto cheap = [](Player& ada) {
        ada.mutable_digs()->set_updatedate(dateNumber(ada.now()));
        ada.mutable_digs()->set_discountnum(digs);
    };
    // -1 marks a machine that hasn't been used today; any result of a draw is different from it.
    const auto unspun = [](Player& ada) {
        auto& machine = *ada.mutable_slot_machine();
        machine.set_startdate(dateNumber(ada.now()));
        machine.set_first(-1);
    };
    // For the box only the number bought is reset. What it brings keeps growing by 10, so 20 / 10
    // becomes 30 / 10.
    const Order draws[] = {
        {"box", onDay(17, unopened, "MagicTreasureWindow", "bottomPanel/TextButton"),
         "bottomPanel/TextButton", [](const Player& ada) { return ada.magic_box().magic() / 10; }, true},
        {"dig", onDay(7, cheap, "FindFortune", "oneButton"), "oneButton",
         [](const Player& ada) { return digs - ada.digs().discountnum(); }, true},
        {"reel", onDay(28, unspun, "Yoyo", "Panel_yangan/Button"), "Panel_yangan/Button",
         [](const Player& ada) { return ada.slot_machine().first() != -1; }}};
    for (const Order& draw : draws) {
        order(draw);
        // The connection breaks while the player is shown what came.
        for (int time = 0; time < 2; ++time) {
            draw.way();
            const int before = draw.times(server->player(lord));
            openQuestion(draw);
            pilot.tap(draw.asks ? "queding" : draw.button);
            road.waitUntil("a prize", [&] { return draw.times(server->player(lord)) > before; });
            server->misbehave([](server::Mischief& mischief) { mischief.cut = true; });
            // The change of a single gem gives the server something to send, and it is this
            // message that is cut. The line thus breaks without any request of the player, while
            // the prize is on the screen.
            server->change(lord, [](Player& ada) { ada.mutable_user()->set_gem(ada.user().gem() + 1); });
            road.waitUntil("the game", [&] { return entersAgain(); });
            // Entering the game again must neither undo the draw nor repeat it.
            EXPECT_EQ(draw.times(server->player(lord)), before + 1) << draw.name;
        }
    }
}

TEST_F(OrdersTest, FoundingAnAllianceAndApplyingToOne) {
    constexpr int rich = 3'000'000, price = GameDataUnion::createcost;
    const auto found = [&] {
        // A lord who already has an alliance can't found one, so he leaves that of the round
        // before and the way waits until the client knows it.
        if (UnionData->isMember()) {
            UnionData->leave();
            road.waitUntil("the end of his alliance", [] { return !UnionData->isMember(); });
        }
        change([](Player& ada) { ada.mutable_resource()->mutable_res(4)->set_base(rich); });
        show("UnionManager", "createBtn", 3);
        pilot.type("ImageView_shurukuang", "Oak");
    };
    // The fourth index of the resources pays the price. It is filled up to the same sum each time,
    // so what is missing, divided by the price, is the number of foundings.
    order({"found", found, "createBtn",
           [](const Player& ada) { return static_cast<int>(rich - ada.resource().res(4).base()) / price; },
           true});
    // He has to be without an alliance again before he can apply to another one.
    UnionData->leave();

    server::Client bell(server.address());
    bell.enter("Bell");
    server->change("Bell", [](Player& bell) { server::found(bell, "Elm"); });
    // Captured by reference in `look`, so that the same way first leads to an alliance he hasn't
    // applied to and later to one that he has.
    bool hasApplied = false;
    const auto look = [&] {
        change([&](Player& ada) {
            for (auto& alliance : *server::world().changeAlliances().mutable_alliance()) {
                // Old applications are removed everywhere first, so that there is at most one, the
                // one to "Elm".
                server::turnAway(alliance, ada.uid());
                if (hasApplied && alliance.name() == "Elm") alliance.add_applicant(ada.uid());
            }
        });
        show("UnionManager", "searchButton", 2);
        // Written in small letters on purpose or not, the search has to find "Elm" by it.
        pilot.type("shurukuang", "elm");
        road.open("searchButton", "anniu");
        road.open("anniu", "apply");
    };
    order({"apply", look, "apply", [](const Player& ada) { return ada.alliance().applyunion_size(); }});
    hasApplied = true;
    // The same button takes the application back, so the negated count goes from -1 to 0.
    order({"withdraw", look, "apply", [](const Player& ada) { return -ada.alliance().applyunion_size(); }});
}

// So far away that nobody arrives meanwhile.
WorldTarget aResourcePoint() {
    // Goes along the row y = 0 from its left end to the first resource, so that row must have one.
    // The same point comes out each time.
    const server::Land land(1);
    int x = 0;
    const int y = 0;
    while (land.at(x, y).type() != pb::SseBattleField::RESOURCE) ++x;
    return {.tile = {x, y}, .res = land.at(x, y).res()};
}

TEST_F(OrdersTest, AnArmyAndADefence) {
    change(server::enrich);
    // Each call has to take the first army off the list, or the loop wouldn't end. Soldiers and
    // general are at home again afterwards for the next order.
    const auto disband = [](Player& ada) {
        while (!ada.march().march().empty()) server::disband(ada, ada.march().march(0).id());
    };
    const auto armies = [](const Player& ada) { return ada.march().march_size(); };

    const auto prepare = [&] {
        change(disband);
        const auto* window = Army2War::create({.place = aResourcePoint()});
        // The label shows "…" until the server has told how long the march takes.
        road.waitUntil("the time of the march", [&] { return window->textOf("Label3") != "…"; });
        pilot.tap("TextButton_zuidazhanli");
    };
    order({"army", prepare, "TextButton_jingong", armies});

    // An order that nobody answers. The next army can't be put together before it counts as lost.
    prepare();
    server->misbehave([](server::Mischief& mischief) { mischief.deaf = true; });
    pilot.tap("TextButton_jingong");
    pilot.wait(1);
    Army2War::create({.place = aResourcePoint()});
    road.waitFor("TextButton_zuidazhanli");
    const auto mayFill = [&] { return pilot.get<Widget>("TextButton_zuidazhanli").enabled(); };
    // While the fate of the first army is open, its soldiers may already be gone, so the button
    // for filling the next one stays disabled.
    EXPECT_FALSE(mayFill());
    road.picture("army_awaited");
    road.waitUntil("the next army", mayFill, 40);
    server->misbehave([](server::Mischief& mischief) { mischief = {}; });
    pilot.tap("TextButton_zuidazhanli");
    pilot.tap("TextButton_jingong");
    // Exactly one army: the order that wasn't heard must not turn up later beside the new one.
    road.waitUntil("the army", [&] { return armies(server->player(lord)) == 1; });
    settle();

    const auto plan = [&] {
        change(disband);
        show("TownWindow", "TextButton_xuanze", 2);
        road.open("TextButton_xuanze", "btnLayoff");
        pilot.tap("btnLayoff");
        road.waitFor("TextButton_zuidazhanli");
        pilot.wait(0.5f);
        pilot.tap("TextButton_zuidazhanli");
    };
    // The server keeps a defence in the same list as the marches, so the same count serves for
    // both.
    order({"defence", plan, "TextButton_baocunbianzhi", armies});

    const auto stand = [&] {
        change([&](Player& ada) {
            disband(ada);
            pb::SceMarchDefend soldiers;
            // All six places are sent: the first with 50 archers, the other five with index 0 and
            // number 0 for nobody.
            for (int place = 1; place <= 6; ++place) {
                soldiers.add_soilder()->set_index(place == 1 ? bowmen : 0);
                soldiers.mutable_soilder()->rbegin()->set_num(place == 1 ? 50 : 0);
            }
            server::setDefence(ada, ada.general().general(0).id(), soldiers.soilder());
        });
        show("TownWindow", "TextButton_chechu", 2);
    };
    order({"withdraw", stand, "TextButton_chechu", [&](const Player& ada) { return -armies(ada); }, true});
}

TEST_F(OrdersTest, AFightOfTheCampaignAndTheRewardOfAChapter) {
    constexpr int energy = 1000, priceOfFight = 2;
    change(server::enrich);
    // Set once and not in the way, so the loss adds up over the rounds: 1000 - 998 is one fight
    // and 1000 - 996 are two.
    change([](Player& ada) { ada.mutable_energy()->set_energy(energy); });
    const auto prepare = [&] {
        Army2War::create({.kind = WarTarget::Campaign, .fightPoint = 110000});
        road.waitFor("TextButton_zuidazhanli");
        pilot.wait(0.5f);
        pilot.tap("TextButton_zuidazhanli");
    };
    order({"fight", prepare, "TextButton_jingong",
           [](const Player& ada) { return (energy - ada.energy().energy()) / priceOfFight; }});

    // Read anew by each way and captured by reference in the count, as the gems grow from round to
    // round. One reward is 20 gems.
    int gems = 0;
    const auto conquered = [&] {
        change([](Player& ada) { ada.mutable_drama()->mutable_chapter(0)->set_reward(0); });
        open<CampaignWindow>().turnToChapter(1100);
        road.waitFor("lingqujiangli");
        pilot.wait(0.5f);
        // The story is closed before the tap on the button, so that it can't lie over it.
        DialogManager->close<Story>();
        gems = server->player(lord).user().gem();
    };
    order({"chapter", conquered, "lingqujiangli",
           [&](const Player& ada) { return (ada.user().gem() - gems) / 20; }});
}

TEST_F(OrdersTest, ArenaAndTower) {
    change(server::enrich);
    // Builds a way from a button and a change to the lord's day in the arena. The change gets the
    // server's present time as well, for the moments that must lie ahead of it.
    const auto arena = [&](const char* button, auto prepare) {
        return [=, this] {
            change([prepare](Player& ada) {
                ada.mutable_vip()->set_level(12);
                prepare(*ada.mutable_arena(), ada.now());
            });
            show("PvpWindow", button);
            pilot.wait(0.5f);
            road.waitUntil("what he may do there",
                           [this, button] { return pilot.get<Widget>(button).enabled(); });
        };
    };
    using Day = Player::ArenaDay;
    const auto day = arena("btn_buy", [](Day& today, int) { today.set_bought(0); });
    order({"challenge", day, "btn_buy", [](const Player& ada) { return ada.arena().bought(); }, true});
    // He has to wait for another 3000 seconds. Paying ends this, so that wait_end no longer lies
    // ahead and the count goes from 0 to 1.
    const auto tired = arena("btn_add", [](Day& today, int now) {
        today.set_must_wait(true);
        today.set_wait_end(now + 3000);
    });
    order({"wait", tired, "btn_add",
           [](const Player& ada) { return ada.arena().wait_end() <= ada.now() ? 1 : 0; }, true});
    // 0 lies long in the past, so the present rivals have run out; new ones bring an end that is
    // still to come.
    const auto bored = arena("btn_refresh", [](Day& today, int) { today.set_rivals_end(0); });
    order({"rivals", bored, "btn_refresh",
           [](const Player& ada) { return ada.arena().rivals_end() > ada.now() ? 1 : 0; }});

    // The tower is over for him, and leaving it puts the status back to its beginning.
    const auto beaten = [&] {
        change([](Player& ada) {
            auto& tower = *ada.mutable_tower();
            tower.set_status(pb::SseTower::Finish);
            tower.set_currentlevel(3);
        });
        openWindow("bloodWarManager");
        road.waitFor("exit");
    };
    order({"leave", beaten, "exit",
           [](const Player& ada) { return ada.tower().status() == pb::SseTower::Init ? 1 : 0; }});
    // One run is used up today and no other has been bought. The date is set as well, so that the
    // run isn't taken for one of an earlier day.
    const auto once = [&] {
        change([](Player& ada) {
            auto& tower = *ada.mutable_tower();
            tower.set_status(pb::SseTower::Init);
            tower.set_date(dateNumber(ada.now()));
            tower.set_attacknum(1);
            tower.set_reset(false);
        });
        openWindow("bloodWarManager");
        pilot.wait(0.5f);
        road.open("enter", "Button_baoshi");
        pilot.wait(0.5f);
    };
    order(
        {"run", once, "Button_baoshi", [](const Player& ada) { return ada.tower().reset() ? 1 : 0; }, true});
}

TEST_F(OrdersTest, GiftsOfTheDayAndForWhatIsBought) {
    // Without a date the gift of the day is still to be had, and taking it sets one.
    const auto day = [&] {
        change([](Player& ada) { ada.mutable_lottery()->clear_lastdailyrewarddate(); });
        show("LoginRewardWindow", "haoli_denglu_0/btnGetReward", 2);
    };
    order({"day", day, "haoli_denglu_0/btnGetReward",
           [](const Player& ada) { return ada.lottery().lastdailyrewarddate() > 0 ? 1 : 0; }});
    const auto chest = [&] {
        change([](Player& ada) { ada.mutable_lottery()->clear_superlotterycount(); });
        show("LoginRewardWindow", "btnDraw");
    };
    order({"chest", chest, "btnDraw", [](const Player& ada) { return ada.lottery().superlotterycount(); },
           true});

    // A status of 1 means that the reward is waiting; when it is taken the status becomes 2, and
    // the count goes from 0 to 1.
    const auto paid = [&] {
        change([](Player& ada) { ada.mutable_first_pay()->set_status(1); });
        show("LoginRewardWindow", "topPanel/btnGetReward", 2);
    };
    order({"payment", paid, "topPanel/btnGetReward",
           [](const Player& ada) { return ada.first_pay().status() - 1; }});
    const auto risen = [&] { show("LoginRewardWindow", "topPanel/btnGetReward", 2); };
    // Given once for all rounds: each reward taken moves rewardid on to the next, and level 15
    // leaves enough of them. The number subtracted only shifts the count.
    change([](Player& ada) { ada.mutable_vip()->set_level(15); });
    order({"vip", risen, "topPanel/btnGetReward",
           [](const Player& ada) { return ada.first_pay().rewardid() - 20001; }});
}

TEST_F(OrdersTest, AMissionAndDailyAffairs) {
    constexpr int barracks = 209001, training = 303, gems = 1000;
    constexpr int others = GameDataMission::refreshcost, price = 10;
    const auto isOpen = [](const Player& ada, int mission) {
        return std::ranges::count(ada.mission().mission(), mission) > 0;
    };
    const auto mission = [&] {
        change([](Player& ada) {
            ada.mutable_mission()->clear_mission();
            ada.mutable_mission()->add_mission(barracks);
        });
        show("TaskWindow", "getBtn");
    };
    // The mission leaves the list of open ones when its reward is taken, so it has to be put there
    // again for each round.
    order({"mission", mission, "getBtn", [&](const Player& ada) { return !isOpen(ada, barracks); }});

    // The player has accepted this affair and done so much of it, and has had so many rewards today.
    const auto affairs = [&](const char* button, int accepted, int progress = 0, int rewarded = 0) {
        return [=, this] {
            change([=](Player& ada) {
                auto& tasks = *ada.mutable_mission();
                // With today's date the values set here hold; an older one could make the server
                // begin a new day and drop them.
                tasks.set_refreshdate(dateNumber(ada.now()));
                tasks.set_curaffairid(accepted);
                tasks.set_curaffairprogress(progress);
                tasks.set_rewardcount(rewarded);
                tasks.set_resetcount(0);
                tasks.clear_affair();
                // An affair is offered only when none has been accepted, so that the window shows
                // the button which the order needs.
                if (!accepted) tasks.add_affair()->set_affairid(training);
                ada.mutable_user()->set_gem(gems);
                ada.mutable_vip()->set_level(3);
            });
            show("TaskWindow", button, 2);
        };
    };
    // The way sets the gems to 1000 each time, so with a price of 10 the 990 that remain count as
    // one.
    const auto paid = [](int each) {
        return [=](const Player& ada) { return (gems - ada.user().gem()) / each; };
    };
    order({"affair", affairs("acceptBtn", 0), "acceptBtn",
           [](const Player& ada) { return ada.mission().curaffairid() != 0; }});
    order({"give up", affairs("btnRenounce", training), "btnRenounce",
           [](const Player& ada) { return ada.mission().curaffairid() == 0; }});
    order({"finish", affairs("speedUpBtn", training), "speedUpBtn", paid(price), true});
    order({"collect", affairs("getBtn", training, 60), "getBtn",
           [](const Player& ada) { return ada.mission().rewardcount(); }});
    // After four rewards the button fetches other affairs for their price; after five it begins a
    // new round, which is seen in resetcount.
    order({"others", affairs("btnRefresh", 0, 0, 4), "btnRefresh", paid(others), true});
    order({"round", affairs("btnRefresh", 0, 0, 5), "btnRefresh",
           [](const Player& ada) { return ada.mission().resetcount(); }, true});

    // Now he works for it.
    affairs("acceptBtn", 0)();
    pilot.tap("acceptBtn");
    road.waitUntil("the affair", [] { return TaskData->hasAcceptedAffair(); });
    settle();
    // 60 soldiers are just as many as the progress with which "collect" above was ready for its
    // reward.
    chooseFirst("Button_xunlian", "60");
    pilot.tap("anniu2");
    road.waitUntil("an order", [] { return !SoilderData->actions(Building::Barrack).empty(); });
    settle();
    pass(300);
    EXPECT_TRUE(TaskData->isAffairDone());
    show("TaskWindow", "getBtn", 2);
    pilot.tap("getBtn");
    road.waitFor("renwujiangli");
    road.picture("rewarded");
    settle();
    // The way had set the gems to 1000, and the affair itself brings 3. Training is paid in other
    // things.
    EXPECT_EQ(UserData->gems(), gems + 3);
}

TEST_F(OrdersTest, WhoBelongsToTheAlliance) {
    change(server::enrich);
    const auto members = [](const Player& ada) { return ada.alliance().selfunion().membernum(); };
    std::string uid;  // of one who is let in each time, or turned away
    const auto applicant = [&] {
        change([&](Player& ada) {
            server::Alliance& alliance = server::changeAllianceOf(ada);
            // In the first round, and whenever he has been let in, this player is the last member
            // and is taken out to apply again. After a refusal he isn't a member, the last one is
            // somebody else, and nobody is removed. The uid is copied before RemoveLast, as `last`
            // refers into the member that goes.
            if (const std::string& last = alliance.member().rbegin()->uid(); uid.empty() || uid == last) {
                uid = last;
                alliance.mutable_member()->RemoveLast();
            }
            alliance.clear_applicant();
            alliance.add_applicant(uid);
        });
        show("UnionManager", "opBtn", 2);
        pilot.tap("page_2/CheckBox_2");
        road.waitFor("acceptBtn");
    };
    order({"turn away", applicant, "rejectBtn",
           [](const Player& ada) { return -server::allianceOf(ada.uid())->applicant_size(); }});
    order({"accept", applicant, "acceptBtn", members});

    const auto member = [&] {
        show("UnionManager", "opBtn", 2);
        road.waitUntil("the members", [] { return UnionData->knowsMembers(); });
        open<UnionMemberDialog>(UnionData->members().back());
        road.waitFor("KaiChu");
    };
    // After the change the client might still hold the old list of members. It therefore waits for
    // the answer under way, forgets that it has asked, asks again and waits until the last member
    // has the lowest job, and only then opens his card.
    const auto humble = [&] {
        change([](Player& ada) {
            server::changeAllianceOf(ada).mutable_member()->rbegin()->set_job(pb::SseUnion::Member);
        });
        road.waitUntil("the last answer", [] { return UnionData->orders.rests(); });
        UnionData->membersAsked.forget();  // what was asked before the change
        UnionData->askForMembers();
        road.waitUntil("his job", [] { return UnionData->members().back().job() == pb::SseUnion::Member; });
        member();
    };
    // One promotion raises one job's number by one, and with it the sum over all members.
    order({"promote", humble, "ShengZhi", [](const Player& ada) {
               int jobs = 0;
               for (const auto& member : server::allianceOf(ada.uid())->member()) jobs += member.job();
               return jobs;
           }});
    // Nobody is put back, so each round expels another member, the one who is last by then.
    order({"expel", member, "KaiChu", [&](const Player& ada) { return -members(ada); }, true});

    // An empty notice first, or the text of the round before would already count as done.
    const auto silent = [&] {
        change([](Player& ada) { server::changeAllianceOf(ada).set_notice(""); });
        show("UnionManager", "shurukuang");
        pilot.type("shurukuang", "Bring bread");
    };
    order({"notice", silent, "CheckBox_1",
           [](const Player& ada) { return ada.alliance().selfunion().notice() == "Bring bread"; }});
}

TEST_F(OrdersTest, WhatAlliesAndFriendsDoForEachOther) {
    change(server::enrich);
    // The list of contributions is emptied, so that giving once makes its size go from 0 to 1.
    const auto give = [&] {
        change([](Player& ada) { ada.mutable_alliance()->clear_contributenum(); });
        show("UnionManager", "toggleBtn", 3);
        open<ContributeWindow>(pb::SceUnionContribute::Food, UnionModel::hall);
        road.waitFor("Panel_1/TextButton_juanxian");
    };
    order({"give", give, "Panel_1/TextButton_juanxian",
           [](const Player& ada) { return ada.alliance().contributenum_size(); }});

    // Two changes and not one: the client first sees that the old research and the old request are
    // gone, and then a new research for which no help has been asked.
    const auto unhelped = [&] {
        change([](Player& ada) {
            ada.clear_help_asked();
            server::changeAllianceOf(ada).clear_request();
            ada.mutable_technology()->clear_action();
        });
        change([](Player& ada) {
            auto& work = *ada.mutable_technology()->add_action();
            work.set_type(pb::SseTechnology::Type(1));
            work.set_time(ada.now() + 90'000);
        });
        show("UnionHelpWindow", "QiuZhuBtn");
    };
    order({"ask", unhelped, "AN_QiuZhu", [](const Player& ada) { return ada.help_asked() > 0; }});

    // The request comes from the last member, not from the lord himself, and is the only one, so
    // the list must be empty once he has helped.
    const auto asked = [&] {
        change([](Player& ada) {
            server::Alliance& alliance = server::changeAllianceOf(ada);
            alliance.clear_request();
            auto& request = *alliance.add_request();
            request.set_end(ada.now() + 90'000);
            request.mutable_help()->set_uid(alliance.member().rbegin()->uid());
            request.mutable_help()->set_name("Bell");
            request.mutable_help()->set_type(pb::SceUnionHelpRequest::Technology);
            request.mutable_help()->set_actionid(1);
            request.mutable_help()->set_level(3);
        });
        show("UnionHelpWindow", "BangZhuBtn", 2);
    };
    // A refusal has no place in its answer.
    for (const bool stateFirst : {false, true}) {
        // Tried with the changes after the answer and before it, since the client has to show the
        // success and empty the list in either order.
        server.setManner({.terse = true, .stateFirst = stateFirst});
        asked();
        pilot.tap("BangZhuBtn");
        road.waitFor("queding");
        EXPECT_TRUE(AlertMsg->openBox("help_succes"));
        EXPECT_TRUE(UnionHelpData->others().empty());
        settle();
    }

    server::Client bell(server.address());
    bell.enter("Bell");
    const std::string code = server::inviteCodeOf(server->player("Bell").uid());
    const auto invited = [&] {
        // The server forgets that a code was used, and FriendData on the client is put back as
        // well, so that the code can be entered again.
        change([](Player& ada) { ada.clear_used_invite_code(); });
        FriendData->restoreOriginal();
        show("FriendWindow", "page_2/TextButton", 2);
        pilot.type("page_2/shurukuang", code);
    };
    order({"invited", invited, "page_2/TextButton",
           [](const Player& ada) { return !ada.used_invite_code().empty(); }});
    // One guest whose reward 10002 is still to be taken; afterwards the number is higher.
    const auto host = [&] {
        change([&](Player& ada) {
            auto& guest = *(ada.clear_guest(), ada.add_guest());
            guest.set_uid(server::allianceOf(ada.uid())->member().rbegin()->uid());
            guest.set_reward(10002);
        });
        show("FriendWindow", "bottomPanel/TextButton", 1);
        // The window with the last reward must have gone, or it would catch the tap meant for the
        // button under it.
        road.waitUntil("a friend", [&] {
            return pilot.get<Widget>("bottomPanel/TextButton").enabled() &&
                   !DialogManager->find<TaskCompleteWindow>();
        });
    };
    order({"friend", host, "bottomPanel/TextButton",
           [](const Player& ada) { return ada.guest(0).reward() > 10002; }});
}

// The first tile of this type to the right of 100, 100.
Tile tileWith(pb::SseBattleField::Type type) {
    // Searches only to the right, so there must be such a tile in this row.
    const server::Land land(1);
    Tile tile{100, 100};
    while (land.at(tile.x, tile.y).type() != type) ++tile.x;
    return tile;
}

// A neighbour whom no army reaches meanwhile.
Player& farNeighbour() {
    const server::Land land(1);
    int x = 0;
    while (land.at(x, 0).type() != pb::SseBattleField::CITY) ++x;
    // The land knows just the uid of the city's owner, and the world must have a player for it.
    return *server::world().find(land.at(x, 0).uid());
}
TEST_F(OrdersTest, WhatIsDoneOnTheWorldMap) {
    change(server::enrich);
    server::Client bell(server.address());
    bell.enter("Bell");
    // Chosen once, before anything moves, so all rounds use the same two tiles.
    const Tile neighbour = tileWith(pb::SseBattleField::CITY), free = tileWith(pb::SseBattleField::SPACE);
    // The land must have been loaded and the view must rest before the tile's place on the screen
    // is asked for; otherwise the tap would land somewhere else.
    const auto tapTile = [&](Tile tile, const char* awaited) {
        if (!Ui->isInWorld()) Ui->toWorld();
        CityWorld::getWorld()->centreOn(tile, true);
        road.waitUntil("the land", [] { return !WorldData->waits(); });
        pilot.wait(0.5f);
        pilot.tap(CityWorld::getWorld()->frameOf(tile).centre());
        road.waitFor(awaited);
    };
    // The report comes as a letter, so the number of the last letter tells whether a scout was
    // sent. The way also waits until the card shows the neighbour's power, which arrives after the
    // card has opened.
    order({"scout",
           [&] {
               tapTile(neighbour, "TextButton_zhencha");
               const View lord = *DialogManager->find<CityPopup>();
               road.waitUntil("his power", [&] { return !lord.textOf("Label_mengzhu_Clone_Clone").empty(); });
           },
           "TextButton_zhencha", [](const Player& ada) { return ada.last_letter(); }, true});

    // An own army, which is called home from the card of the place where it gathers.
    const WorldTarget farm = aResourcePoint();
    // The army is sent out in the usual manner and then rewritten to one that already gathers at
    // the farm and has ten hours left. Without this the test would have to wait for its arrival.
    const auto gather = [&] {
        change([&](Player& ada) {
            while (!ada.march().march().empty()) server::disband(ada, ada.march().march(0).id());
            pb::SceMarchDefend army;
            army.add_soilder()->set_index(ada.soilder().idle(0).index());
            army.mutable_soilder(0)->set_num(10);
            auto& march = server::sendArmy(ada, pb::SseMarch::AttackResourceForward, farNeighbour(),
                                           ada.general().general(0).id(), army.soilder());
            march.set_x(farm.tile.x);
            march.set_y(farm.tile.y);
            march.set_targetres(farm.res);
            march.set_state(pb::SseMarch::AttackResourceDig);
            march.set_start(ada.now());
            march.set_reach(ada.now() + 36000);
        });
        tapTile(farm.tile, "callBack");
    };
    // Only armies that gather are counted. One that has been called home is still on its way and
    // stays in the list, but in another state.
    order({"home", gather, "callBack",
           [](const Player& ada) {
               return -std::ranges::count_if(ada.march().march(), [](const auto& march) {
                   return march.state() == pb::SseMarch::AttackResourceDig;
               });
           },
           true});

    // settle gives him another place, so that the free tile, on which the last round put his city,
    // is free again.
    const auto move = [&] {
        change([](Player& ada) {
            hold(ada, ItemId::TrueMap, 50);
            while (!ada.march().march().empty()) server::disband(ada, ada.march().march(0).id());
            server::settle(ada);
        });
        tapTile(free, "TextButton_gongji");
    };
    order({"move", move, "TextButton_gongji",
           [](const Player& ada) { return 50 - count(ada.prop().prop(), ItemId::TrueMap); }, true});

    const std::string uid = server->player("Bell").uid();
    const auto write = [&] {
        openWindow("SendMailWindow", {.player = uid, .name = "Bell"});
        road.waitFor("sendBtn");
        pilot.type("biaotikuang", "Peace?");
        pilot.type("wenbenkuang", "Or war?");
    };
    // The letter is counted at its receiver, so it must really have arrived there and not merely
    // be shown as sent.
    order({"write", write, "sendBtn", [&](const Player&) { return server->player("Bell").last_letter(); }});
}

// Sends ten soldiers, after all other armies have been called off.
void send(Player& from, const Player& to, pb::SseMarch::State state) {
    while (!from.march().march().empty()) server::disband(from, from.march().march(0).id());
    // The earlier armies are disbanded first because the first general and the soldiers must be at
    // home to be sent again.
    pb::SceMarchDefend army;
    army.add_soilder()->set_index(from.soilder().idle(0).index());
    army.mutable_soilder(0)->set_num(10);
    server::sendArmy(from, state, to, from.general().general(0).id(), army.soilder());
}

TEST_F(OrdersTest, ArmiesThatAreOut) {
    change(server::enrich);
    const auto armies = [&] {
        change([](Player& ada) { send(ada, farNeighbour(), pb::SseMarch::HelpDefendForward); });
        show("OperationsWindow", "callBackBtn");
    };
    // Counts by state and not by the number of armies: one that turns back stays in the list but
    // no longer marches forward, and one that is hastened arrives. Both take the count from -1 to
    // 0.
    const auto ended = [](const Player& ada) {
        return -std::ranges::count_if(ada.march().march(), [](const auto& march) {
            return march.state() == pb::SseMarch::HelpDefendForward;
        });
    };
    order({"call back", armies, "callBackBtn", ended});
    order({"hasten", armies, "speedUpBtn", ended, true});

    // The change is made while the lord's state is open, but it sends the neighbour's army. It
    // replaces his former attack, so one enemy that hasn't been spied on is on the way.
    const auto enemies = [&] {
        change([](Player& ada) { send(farNeighbour(), ada, pb::SseMarch::AttackCityForward); });
        show("OperationsInComeWindow", "toutBtn");
    };
    order({"spy", enemies, "toutBtn",
           [](const Player& ada) {
               return std::ranges::count_if(ada.march_income().marchincome(),
                                            [](const auto& march) { return march.detected() == 1; });
           },
           true});
}

}  // namespace
}  // namespace korvalt
