// Goes through the calendar of activities with the real server, as a player does who follows the flashing
// button: into the list, into the activity, to what is to be had there. Pictures: build/pictures/road_*.png.
#include <functional>
#include <numeric>
#include <regex>
#include <string>
#include <vector>

#include "app/testing/EachServer.h"
#include "app/testing/LocalGameTest.h"
#include "base/DBCManager.h"
#include "base/Dates.h"
#include "base/Packages.h"
#include "base/testing/AtHour.h"
#include "engine/Label.h"
#include "game/activity/ActivityData.h"
#include "game/activity/ActivityWindow.h"
#include "game/activity/GemMarathon/ActGemRunData.h"
#include "game/activity/NoticeWindow.h"
#include "net/ConnectServerManager.h"
#include "net/Transport.h"
#include "protocol/session.pb.h"
#include "server/Lists.h"
#include "server/World.h"
#include "ui/Guide.h"
#include "ui/List.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

using server::Player;

constexpr int day = 86'400;

// Measures of what a player owns. They share one signature, so that a `Visit` can point to any of
// them as its reward; only the growth between two readings matters, not the amount.
std::int64_t gems(const Player& ada) { return ada.user().gem(); }
std::int64_t energy(const Player& ada) { return ada.energy().energy(); }
std::int64_t generals(const Player& ada) { return ada.general().general_size(); }
std::int64_t equipment(const Player& ada) { return ada.equipment().equipment_size(); }
std::int64_t letters(const Player& ada) { return ada.letter_size(); }  // with gifts
std::int64_t magic(const Player& ada) { return ada.magic_box().magic(); }
template <class List>
std::int64_t sum(const List& list) {
    // Adds up the amounts, not the entries: an entry of 3 and one of 2 make 5. The start value
    // makes the total 64 bits wide.
    return std::accumulate(list.begin(), list.end(), std::int64_t{},
                           [](auto sum, const auto& some) { return sum + some.num(); });
}
std::int64_t items(const Player& ada) { return sum(ada.prop().prop()); }
std::int64_t stores(const Player& ada) {
    std::int64_t all = 0;
    for (const auto& resource : ada.resource().res()) all += resource.base();
    return all;
}
// For rewards that may turn out to be of different kinds. The sum mixes units and means nothing by
// itself, but it grows whichever of them comes.
std::int64_t anything(const Player& ada) {
    return gems(ada) + equipment(ada) + items(ada) + stores(ada) + sum(ada.soilder().idle());
}

// An army that gets there within a minute.
pb::SseMarch::March& send(Player& ada, pb::SseMarch::State state, int x, int y, int soldiers) {
    constexpr int bowmen = 10001;
    auto& march = *ada.mutable_march()->add_march();
    march.set_id(server::newId(ada));
    march.set_state(state);
    march.set_start(ada.now());
    // Matches the 60 seconds that a `Visit` lets pass by default, so the army has arrived when the
    // reward is looked for.
    march.set_reach(ada.now() + 60);
    march.set_x(x);
    march.set_y(y);
    march.add_soilder()->set_index(bowmen);
    march.mutable_soilder(0)->set_num(soldiers);
    return march;
}
void attackGiant(Player& ada) {
    ada.mutable_user()->set_level(5);  // so that he knows the world map
    // The giant belongs to the world and not to the player, so this reference changes him for
    // everybody on the server.
    auto& giant = *server::world().changeEvents().mutable_boss(0);
    giant.clear_blow();  // nobody else comes
    send(ada, pb::SseMarch::AttackWorldBossForward, giant.x(), giant.y(), 50);
}
// Guards of resource points don't all carry something.
void attackGuards(Player& ada) {
    constexpr int armies = 30;
    const server::Land land(1);
    // The number of armies ends the loop, not `x`: it walks along the row y = 0 and sends an army
    // to each resource point, until thirty are on the march, counting those that were already.
    for (int x = 0; ada.march().march_size() < armies; ++x)
        if (const auto tile = land.at(x, 0); tile.type() == pb::SseBattleField::RESOURCE)
            send(ada, pb::SseMarch::AttackResourceForward, x, 0, 500).set_targetres(tile.res());
}

// An activity on a day on which it runs.
struct Visit {
    // The day is counted from the opening of the region, with 0 as the first.
    int activity, day;
    std::vector<const char*> taps;          // in its window, and what that opens
    std::int64_t (*reward)(const Player&);  // what he has more of afterwards
    // The reward has to grow by at least this much, which tells the expected gift from a smaller
    // one that comes by chance.
    int least = 1;
    void (*prepare)(Player&) = nullptr;  // what is done elsewhere, or on other days
    bool calls = true;                   // it flashes until it is rewarded or has been looked at
    int lasts = 60;                      // seconds until the reward comes
};

// Worked through from top to bottom with one and the same player, so what a visit leaves behind is
// still there in the next. Each activity of the "Activity" table must be in here exactly once, or
// the test fails.
const Visit visits[] = {
    {.activity = ActivityId::GiantHunt,
     .day = 1,
     .taps = {"zhaodao"},
     .reward = letters,
     .prepare = attackGiant,
     .lasts = 2 * 3600},  // until the evening ends
    {.activity = ActivityId::GrowthPlan,
     .day = 0,
     .taps = {"btnGetReward"},
     .reward = items,
     .prepare = [](Player& ada) { ada.mutable_user()->set_level(5); }},
    {.activity = ActivityId::MonthCard,
     .day = 0,
     .taps = {"btnTake"},
     .reward = gems,
     .least = monthCardGems,
     .prepare = [](Player& ada) { ada.mutable_month_card()->set_endtime(ada.now() + day); }},
    {.activity = ActivityId::VipPacks,
     .day = 0,
     .taps = {"TextButton"},
     .reward = items,
     .prepare = [](Player& ada) { ada.mutable_vip()->set_level(2); },
     .calls = false},
    {.activity = ActivityId::FirstGeneral,
     .day = 0,
     .taps = {"TextButton"},
     .reward = generals,
     .prepare = [](Player& ada) { ada.mutable_first_general()->set_firstrecruitflag(true); }},
    {.activity = ActivityId::FirstDeeds,
     .day = 0,
     .taps = {"btnGetReward"},
     .reward = gems,
     .prepare = [](Player& ada) { ada.mutable_tower()->set_toplevel(10); }},
    {.activity = ActivityId::RecruitTasks,
     .day = 2,
     .taps = {"btnGetReward"},
     .reward = items,
     .prepare =
         [](Player& ada) {
             // Dated by the player's own clock. `prepare` runs after the region has been set to
             // the day of the visit, so this is the date on which the activity is looked at.
             ada.mutable_recruit_tasks()->set_date(dateNumber(ada.now()));
             ada.mutable_recruit_tasks()->mutable_task(0)->set_progress(1);
         }},
    {.activity = ActivityId::DailyMeals,
     .day = 3,
     .taps = {"btnGetReward"},
     .reward = energy,
     .least = 5,
     .prepare =
         [](Player& ada) {
             ada.mutable_recharged_today()->set_date(dateNumber(ada.now()));
             ada.mutable_recharged_today()->set_gems(50);
         }},
    {.activity = ActivityId::FragmentExchange,
     .day = 5,
     .taps = {"duihuan"},
     .reward = anything,
     .prepare = [](Player& ada) { ada.mutable_chest_fragments()->set_fragment(5000); }},
    {.activity = ActivityId::TreasureDig,
     .day = 7,
     .taps = {"freeButton", "queding"},
     .reward = anything,
     .calls = false},
    {.activity = ActivityId::GenerousWeek,
     .day = 10,
     .taps = {"btnGetReward"},
     .reward = items,
     .prepare = [](Player& ada) { ada.mutable_generous_week()->set_totalpay(300); }},
    {.activity = ActivityId::BundleSale,
     .day = 12,
     .taps = {"btnDraw", "btnGetReward"},
     .reward = items,
     .prepare =
         [](Player& ada) {
             // Starts at 1 and so leaves out the first bundle, which is the one left to tap. With
             // a `bundleCount` of 4, the cart would get `firstBundle` + 1 to + 3.
             for (int bundle = 1; bundle < bundleCount; ++bundle)
                 ada.mutable_bundles()->add_shoppingcar(firstBundle + bundle);
         },
     .calls = false},
    {.activity = ActivityId::MagicBoxes,
     .day = 17,
     .taps = {"bottomPanel/TextButton", "queding", "queding"},
     .reward = magic,
     .prepare = [](Player& ada) { ada.mutable_user()->set_gem(1000); },
     .calls = false},
    {.activity = ActivityId::GatheringContest,
     .day = 19,
     .taps = {"CheckBox_2", "huodong_yewaicaiji_3_0", "btnGetReward"},
     .reward = items,
     .least = 5,
     .prepare = [](Player& ada) { ada.mutable_gathered()->mutable_res(4)->set_total(50'000); }},
    {.activity = ActivityId::KingsThanks,
     .day = 24,
     .taps = {"btnGetReward"},
     .reward = items,
     .prepare = [](Player& ada) { ada.mutable_spending()->set_todayuse(100); }},
    {.activity = ActivityId::SlotMachine,
     .day = 30,
     .taps = {"Panel_yangan/Button", "TextButton"},
     .reward = gems,
     .least = 740,
     .prepare =
         [](Player& ada) {
             auto& machine = *ada.mutable_slot_machine();
             // Begun two days ago, with the digits 7 and 4 drawn and the third, at -1, still to
             // come. Even a 0 then makes 740, which is why the visit expects at least that many
             // gems.
             machine.set_startdate(dateNumber(ada.now() - 2 * day));
             machine.set_first(7);
             machine.set_second(4);
             machine.set_third(-1);
         }},
    {.activity = ActivityId::GemMarathon, .day = 33, .taps = {"btnDraw", "btnBuy"}, .reward = gems},
    {.activity = ActivityId::HarvestFair, .day = 44, .taps = {"rewardButton"}, .reward = gems, .least = 10},
    {.activity = ActivityId::MoonSupper,
     .day = 58,
     .taps = {"Button", "queding"},
     .reward = stores,
     .prepare = [](Player& ada) { ada.mutable_resource()->mutable_res(1)->set_base(0); }},
    {.activity = ActivityId::PumpkinNight,
     .day = 72,
     .taps = {"Panel1/fight", "TextButton_zuidazhanli", "TextButton_jingong", "skipBtn", "qudingButton"},
     .reward = items,
     .prepare = [](Player& ada) { server::add(ada.mutable_soilder()->mutable_idle(), 40006, 5000); }},
    {.activity = ActivityId::WorldTreasures,
     .day = 1,
     .taps = {"TextButton"},
     .reward = equipment,
     .prepare = attackGuards,
     .calls = false},  // the last, for his armies bring home more than that
};

// Takes one player through the days of the calendar. `beOnDay` prepares the server and logs in
// again, `enter` goes from the city into the activity, and `expectToKnowAll` checks that the
// client had nothing wrong or missing.
class CalendarTest : public EachServer<LocalGameTest> {
protected:
    void logInAgain() {
        bool isTold = false;
        // The watch has to stand before the connection comes back, or the event could pass
        // unnoticed. It is kept in a variable for as long as the wait lasts, and it ends with the
        // function, as does the flag that it sets.
        const auto last = Config->dispather.watch(newplayerInit, [&] { isTold = true; });
        ConnectServerManager->comeBack();
        road.waitUntil("the game", [&] { return isTold; });
        DialogManager->closeAll(true);
        pilot.wait(0.6f);
    }
    // So many days after the region has opened.
    void beOnDay(int days, void (*prepare)(Player&)) {
        // The order matters: first the day, then the limits of the gifts for new lords, then what
        // the visit needs, which may rely on the date. The login comes last, so that the client
        // learns all of it at once.
        openRegion("Ada", days);
        server->change("Ada", [&](Player& ada) {
            // After the first day, the gifts for new lords are over, or else what he gets could earn him
            // another one.
            const int newUntil = ada.now() + (days == 0 ? day : 0);
            ada.mutable_growth_plan()->set_expire(newUntil);
            ada.mutable_first_deeds()->set_expiretime(newUntil);
        });
        if (prepare) server->change("Ada", prepare);
        logInAgain();
    }

    const AtHour evening_{20, std::time(nullptr)};  // when the giant comes

    bool flashes() const { return pilot.sees("Button_huodong/flash_effect"); }

    // Buttons rest while something is shown or ordered.
    void tapWhenPossible(const char* button) {
        // The tap itself is the condition. It throws while the button can't be tapped, which
        // counts as "not yet", and the first tap that succeeds ends the waiting, so the button is
        // tapped just once.
        road.waitUntil(button, [&] {
            try {
                pilot.tap(button);
                return true;
            } catch (const std::runtime_error&) {
                return false;
            }
        });
    }

    // All texts of the activity's window, without the times that run down.
    static std::string words() {
        std::string words;
        // A `std::function`, because the lambda has to call itself by name.
        std::function<void(const engine::Node&)> read = [&](const engine::Node& node) {
            const auto* label = dynamic_cast<const engine::Label*>(&node);
            if (label && node.visible()) words += label->text() + "\n";
            // Children of a hidden node are passed over, even if they count as visible themselves.
            for (const auto& child : node.children())
                if (node.visible()) read(*child);
        };
        if (const auto* window = DialogManager->find<ActivityWindow>()) read(window->root());
        // Cuts a running time off the end of a line: "Ends in 2d 5h 30m" becomes "Ends in ", and a
        // line with just "05:09" becomes empty. Without this, two readings some seconds apart
        // would differ. Other numbers stay, so a wrong amount is still noticed.
        return std::regex_replace(words, std::regex("([0-9]+d )?([0-9]+h )?[0-9]+(m|:[0-9]+)\n"), "\n");
    }

    template <class Answer>
    void ask(const google::protobuf::Message& request) {
        bool isTold = false;
        // Listens before it sends, so that even a quick answer is caught. What the answer says
        // doesn't matter here, only that it has come and been handed out.
        const auto answer = Transport->on<Answer>([&] { isTold = true; });
        Transport->Send(request);
        road.waitUntil("the answer", [&] { return isTold; });
    }
    // The window must stay the same when the server sends the whole state again.
    void expectToKnowAll() {
        // What has come may make the client ask for more.
        for (int answers = 0; answers < 3; ++answers) ask<pb::SseHeartBeat>(pb::SceHeartBeat());
        pilot.wait(3);
        // The words as the client has worked them out step by step. The whole state from the
        // server then overwrites that, and a line that changes shows something that the client had
        // missed or got wrong.
        const std::string before = words();
        ask<pb::SseInit>(pb::SceInit());
        pilot.wait(0.5f);
        EXPECT_EQ(before, words());
    }

    // From the city through the list.
    void enter(const Row& activity, bool waits) {
        road.open("Button_huodong", "btnReward");
        const std::vector<Row> running = ActivityData->running();
        const auto place = std::ranges::find(running, activity.integer("Id"),
                                             [](const Row& row) { return row.integer("Id"); });
        // Ends only this function, not the test, but it keeps a missing activity from being used
        // to work out a row.
        ASSERT_NE(place, running.end());
        // Rows are numbered from 1, so the first running activity, at index 0, is in row 1.
        const int number = static_cast<int>(place - running.begin()) + 1;
        const List<Row> list(DialogManager->find<NoticeWindow>()->view("ScrollView_xunlian"),
                             "d_huodonggonggao");
        if (!waits) list.reveal(number);  // else it is there already
        pilot.wait(0.1f);
        const ListRow row = list.row(number);
        EXPECT_EQ(row.textOf("name"), phrase(activity.text("Name")));
        // The row has to carry its effect exactly when the button in the city flashes for this
        // activity.
        EXPECT_EQ(row.find("btnReward/effect_2") != nullptr, waits);
        // Tapped through the row itself, since the name alone wouldn't tell which row's button is
        // meant.
        pilot.tap(&row.get("btnReward"));
        pilot.wait(0.6f);
    }
};

INSTANTIATE_TEST_SUITE_P(Servers, CalendarTest, eachServer, testing::PrintToStringParamName());

// For each visit, the server is prepared, the reward is fetched by taps, and then the client must
// stop flashing, agree with the server and still do so after a new login, without being rewarded a
// second time.
TEST_P(CalendarTest, LeadsIntoEachActivityAndToItsReward) {
    road.enterAsNewPlayer("Ada");
    for (const Row activity : DBCManager->getAll("Activity"))
        EXPECT_EQ(std::ranges::count(visits, activity.integer("Id"), &Visit::activity), 1)
            << activity.text("Class") << " is never visited";
    for (const Visit& visit : visits) {
        const Row activity = DBCManager->get("Activity", visit.activity);
        SCOPED_TRACE(activity.text("Class"));
        const auto reward = [&] { return visit.reward(server->player("Ada")); };
        beOnDay(visit.day, visit.prepare);
        EXPECT_EQ(flashes(), visit.calls);
        // Measured after the preparation, which can change the same amount, as when it sets the
        // gems to 1000.
        const std::int64_t before = reward();
        enter(activity, visit.calls);
        road.picture(activity.text("Class"));
        for (const char* button : visit.taps) tapWhenPossible(button);
        pilot.wait(0.5f);
        // Lets the server's clock run on, for the armies to arrive or the giant's evening to end,
        // without the test having to wait that long.
        server->pass(visit.lasts);
        road.waitUntil("the reward", [&] { return reward() >= before + visit.least; });
        road.picture(activity.text("Class") + "_done");
        const std::int64_t after = reward();
        EXPECT_TRUE(pilot.until([&] { return !flashes(); }));
        expectToKnowAll();
        logInAgain();
        EXPECT_FALSE(flashes());
        // The same amount as before the login: coming back must not hand out the reward once more,
        // nor take it away.
        EXPECT_EQ(reward(), after);
    }
}

TEST_P(CalendarTest, AsksForNoMoneyOnceADayOfTheMarathonWasMissed) {
    road.enterAsNewPlayer("Ada");
    beOnDay(33, nullptr);
    openWindow("ActGemRunWindow");
    road.waitFor("btnDraw");
    // A whole day goes by on which he has bought nothing. The client's clock is then set to the
    // server's by hand, as its window has to notice the end by the time alone.
    server->pass(day);
    ServerTimeData->reset(server->player("Ada").now());
    road.waitUntil("the end", [] { return ActGemRunData->isOver(); });
    pilot.wait(0.5f);
    // A tap throws when the button can't be used, the same signal on which `tapWhenPossible` tries
    // again. Here it is what is wanted: no purchase can be started any more.
    EXPECT_ANY_THROW(pilot.tap("btnDraw"));
    road.picture("marathon_missed");
}

}  // namespace
}  // namespace korvalt
