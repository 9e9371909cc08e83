// Plays the guide against the real local server, as a newcomer who taps nothing but what it shows.
#include <gmock/gmock.h>

#include "app/testing/EachServer.h"
#include "app/testing/LocalGameTest.h"
#include "base/Language.h"
#include "engine/Label.h"
#include "game/army/CampWindow.h"
#include "game/challenge/CampaignData.h"
#include "game/guide/newHandWindow.h"
#include "game/lord/PrestigeUpgradePanel.h"
#include "game/main/MainScreen.h"
#include "game/world/CityWorld.h"
#include "net/Transport.h"
#include "server/Lists.h"
#include "state/CityData.h"
#include "ui/AlertMsg.h"
#include "ui/BaseWindow.h"

namespace korvalt {

// Follows the guide as pairs of chain and step, on several screens, with several servers and with
// something going wrong at each step. The fixture notes in seen what Config->guideStep shows,
// while followGuide calls a function of the test once for each step and remembers it in begun.
// Tests use that function to take pictures, tap a wrong button or cause trouble, and then compare
// seen with the expected steps. PrintTo makes failures readable as "chain,step" and stands outside
// the unnamed namespace, where the test library finds it by the namespace of GuideStep.
void PrintTo(const GuideStep& step, std::ostream* out) { *out << step.chain << ',' << step.step; }

namespace {

using testing::ElementsAre;
using testing::ElementsAreArray;
using testing::IsSupersetOf;

// Numbers the steps of each chain from 1 and keeps the order of the chains: {6, 4} and {7, 1}
// become 6,1 6,2 6,3 6,4 7,1.
std::vector<GuideStep> steps(const std::vector<std::pair<int, int>>& chains) {
    std::vector<GuideStep> steps;
    for (const auto& [chain, count] : chains)
        for (int step = 1; step <= count; ++step) steps.push_back({chain, step});
    return steps;
}

class GuideTest : public LocalGameTest {
public:
    // Public like its neighbours, because the troubles below are plain functions outside the
    // class. The flag deaf is copied after the change is made, so it matches what the server does
    // now.
    void misbehave(void (*how)(server::Mischief&)) {
        server->misbehave([&](server::Mischief& mischief) {
            how(mischief);
            deaf = mischief.deaf;
        });
    }
    void behave() {
        // An empty Mischief clears delay, refusals and deafness together, and the way through
        // misbehave() sets deaf back to false as well.
        misbehave([](server::Mischief& mischief) { mischief = {}; });
    }
    void logInAgain() {
        server.stop();
        server.start();
        EXPECT_TRUE(entersAgain());
    }

protected:
    explicit GuideTest(host::ScreenSize screen = {640, 960}) : LocalGameTest(screen, true) {
        timePasses();
        engine::stage().root().every(
            [this] {
                // Compared with the last entry alone: a step that stays is noted once, and one
                // that returns after another is noted again.
                if (Config->guideStep && (seen.empty() || seen.back() != *Config->guideStep))
                    seen.push_back(*Config->guideStep);
            },
            0, "steps");
    }

    // The function is called before the first tap of each step, once.
    void followGuide(const std::function<void()>& atEachStep) {
        ASSERT_TRUE(pilot.until([] { return Config->guideStep.has_value(); }));
        road.followGuide([&] {
            // The whole list is searched, not just its end. A step that comes back, as after a new
            // login, would otherwise meet its trouble again and might never be done.
            if (!Config->guideStep || std::ranges::count(begun, *Config->guideStep) > 0) return;
            // Noted before the call, because the function may change or clear guideStep.
            begun.push_back(*Config->guideStep);
            atEachStep();
        });
    }
    void leaveGuide() {
        ASSERT_TRUE(pilot.until([] { return Road::askedTap().has_value(); }));
        pilot.tap("UI_NewHandAdjustLayer/close");
        road.agree("leave_guide");
    }
    void takeGift() {
        constexpr int lesson = 20005;  // an item of the gift
        road.takeGift();
        // Waits for the server to mark the guide as complete, since the item is looked up and used
        // directly below. A gift given twice would leave more than 2.
        ASSERT_TRUE(pilot.until([&] { return server->player("Ada").init().guidecomplete(); }));
        EXPECT_EQ(server::find(server->player("Ada").prop().prop(), lesson)->num(), 2) << "it came once";
    }
    // Raises the player so far that both later guides can begin, one after the other.
    void grow() {
        server->change("Ada", [](server::Player& ada) {
            ada.mutable_user()->set_level(3);
            for (const auto& [building, level] : {std::pair(Building::Castle, 4), {Building::Academy, 1}})
                server::find(ada.mutable_city()->mutable_construction(), idOf(building))->set_level(level);
        });
        // The change was made on the server, and the later guides depend on what the client knows,
        // so its arrival is awaited.
        ASSERT_TRUE(pilot.until([] { return CityData->level(Building::Academy) == 1; }));
    }
    void touchCity() {
        DialogManager->closeAll(true);
        pilot.wait(1);
        // Makes sure that a guide seen afterwards was begun by the drag and wasn't left over.
        EXPECT_FALSE(Config->guideStep);
        pilot.drag("CityScene", {0, 20});
    }
    void look() {
        // Needs a step to be set, which followGuide ensures before it calls its function.
        const GuideStep step = *Config->guideStep;
        road.picture("guide_" + std::to_string(step.chain) + "_" + std::to_string(step.step));
        const GuideSight* sight = newHandWindow->sight();
        // A step may point at nothing or have nothing its words could hide. Then there is just the
        // picture.
        if (!sight || !sight->about) return;
        EXPECT_FALSE(sight->about->meets(pilot.get("PromptBg").screenFrame()))
            << "at " << step.chain << "," << step.step << " the words hide what they are about";
    }

    std::vector<GuideStep> seen, begun;
    bool deaf = false;  // whether the server ignores requests
};

// Each screen size is tried with another kind of server.
struct Device {
    host::ScreenSize screen;
    ServerKind server;
};

struct GuideOnScreens : GuideTest, testing::WithParamInterface<Device> {
    // GetParam is static, so it can be used before the base that offers it is constructed. The
    // server gets its manner here, before the player enters.
    GuideOnScreens() : GuideTest(GetParam().screen) { server.setManner(GetParam().server.manner); }
};

TEST_P(GuideOnScreens, LeadsThroughAllSteps) {
    road.enterAsNewPlayer("Ada");
    // At this width the guide is read in another language, so look() also checks that those words
    // hide nothing.
    if (GetParam().screen.width == 720) LanguageManager->changeLang("zh-CN");
    followGuide([this] { look(); });
    // There is no chain 4 in the list, and the six others make 35 steps.
    EXPECT_THAT(seen, ElementsAreArray(steps({{1, 7}, {2, 10}, {3, 5}, {5, 8}, {6, 4}, {7, 1}})));
    takeGift();
    EXPECT_EQ(CampaignData->allStars(), 3) << "the first fight is a triumph";

    grow();
    for (const auto& chain : {std::pair(11, 4), {10, 7}}) {
        // The check below wants this chain alone, so the steps of earlier ones are dropped.
        seen.clear();
        touchCity();
        followGuide([this] { look(); });
        EXPECT_THAT(seen, ElementsAreArray(steps({chain})));
    }
    pilot.drag("CityScene", {0, 20});
    EXPECT_FALSE(Config->guideStep) << "each comes once";
}

INSTANTIATE_TEST_SUITE_P(Guide, GuideOnScreens,
                         testing::Values(Device{{640, 960}, terseServer},
                                         Device{{720, 1600}, terseServerStateFirst},
                                         Device{{1536, 2048}, kindServer}),
                         [](const auto& device) {
                             return "Wide" + std::to_string(device.param.screen.width);
                         });

TEST_F(GuideTest, ExplainsTheWorldToWhoeverGoesThereByHimself) {
    road.enterAsNewPlayer("Ada");
    leaveGuide();
    takeGift();
    server->change("Ada", [](server::Player& ada) { ada.mutable_user()->set_level(3); });
    // The new level opens this panel. It is awaited and then closed, or it could come up later and
    // catch the taps.
    ASSERT_TRUE(pilot.until([] { return DialogManager->find<PrestigeUpgradePanel>(); }));
    DialogManager->closeAll(true);
    seen.clear();
    for (int scene = 0; scene < 2; ++scene) {
        pilot.wait(1);
        pilot.tap("Button_qiehuan");
    }
    ASSERT_TRUE(pilot.until([] { return Config->guideStep.has_value(); }));
    followGuide([this] { look(); });
    // The same chain has seven steps when it begins with a touch of the city. Here it starts at
    // the third and ends with the sixth, as the player has already found the way to the world.
    EXPECT_THAT(seen, ElementsAre(GuideStep{10, 3}, GuideStep{10, 4}, GuideStep{10, 5}, GuideStep{10, 6}));
    ASSERT_TRUE(Ui->isInWorld());
    EXPECT_FALSE(CityWorld::getWorld()->getDrawing()) << "that is the real land";
    road.picture("world_after_guide");
}

TEST_F(GuideTest, SaysWhyAButtonDoesNotAnswer) {
    road.enterAsNewPlayer("Ada");
    followGuide([this] {
        // May be null at other steps and is used just at 1,4, where the camp is open.
        const auto* camp = DialogManager->find<CampWindow>();
        if (*Config->guideStep == GuideStep{1, 2}) {
            pilot.tap("Button_guanbi");
            EXPECT_EQ(pilot.get<engine::Label>("sec_goumaichenggong/message").text(),
                      phrase("KV_GUIDE_FIRST"));
            pilot.wait(0.5f);
            road.picture("guide_first");
        }
        if (*Config->guideStep != GuideStep{1, 4}) return;
        // Goes 200 to the left of the toggle, beside the button the guide shows. If that closed
        // the row, its upgrade button would be missing.
        pilot.tap(camp->getFirstToggleBtn()->screenFrame().centre() - engine::Vec2{200, 0});
        pilot.wait(0.5f);
        EXPECT_TRUE(camp->getFirstUpgradeBtn()) << "the row with the button stays open";
        newHandWindow->restoreOriginal();
        // Without a step there is nothing left to follow, so the test ends here and not after the
        // whole guide.
        Config->guideStep.reset();
    });
}

TEST_F(GuideTest, CanBeLeftForTheGift) {
    road.enterAsNewPlayer("Ada");
    leaveGuide();
    EXPECT_FALSE(Config->guideStep);

    road.waitFor("libao_xinshou");
    // The server is stopped before the gift's window is closed, so what the closing sends can't
    // arrive. The gift must still come after the new login, and the login after that mustn't bring
    // it again.
    server.stop();
    pilot.tap("btnClose");
    server.start();
    EXPECT_TRUE(entersAgain());
    takeGift();
    logInAgain();
    pilot.wait(1);
    EXPECT_FALSE(pilot.sees("libao_xinshou")) << "it has come";
    EXPECT_FALSE(Config->guideStep);
}

// What goes wrong once at each step, before it is done.
struct Trouble {
    const char* name;
    void (*begin)(GuideTest& test);
};

class GuideInTrouble : public GuideTest, public testing::WithParamInterface<Trouble> {
protected:
    // Closes each box that comes up, and lets the server behave again.
    void readBoxes() {
        Dialog* box = AlertMsg->openBox();
        // Boxes that are still opening are left for a later call. The one named here is left open
        // too.
        if (!box || !box->isFullOpened() || AlertMsg->openBox("KV_Barrack_TRAIN_SPEED")) return;
        // Comes before the closing, so that whatever the box sends when it closes meets a server
        // that answers.
        behave();
        box->close();
    }
};

TEST_P(GuideInTrouble, EndsWithTheGift) {
    engine::stage().root().every([this] { readBoxes(); }, 0.5f, "boxes");
    const auto sending = Transport->sent.subscribe([this](MessageId id) {
        // A deaf server sends nothing that could end the trouble, so it hears again 0.3 after a
        // request was lost. Heartbeats don't count, since they go out without a tap and could end
        // the deafness before a request was lost.
        if (deaf && id != ID_SceHeartBeat) engine::stage().root().after(0.3f, [this] { behave(); });
    });
    road.enterAsNewPlayer("Ada");
    const auto trouble = [this] { GetParam().begin(*this); };
    followGuide(trouble);
    // Trouble begun at the last step may still be going on, and the gift needs a server that
    // answers.
    behave();
    takeGift();

    // The later guides begin when the city is touched, the one for research each time until something is
    // researched.
    grow();
    // The limit of 15 touches ends a guide that keeps coming back. Steps already in begun bring no
    // trouble the second time.
    for (int touches = 0; touches < 15; ++touches) {
        touchCity();
        if (!Config->guideStep) break;
        followGuide(trouble);
        behave();
    }
    EXPECT_FALSE(Config->guideStep);
    // Trouble can make steps repeat or drop out, so just the first step of both later guides is
    // required, not an exact list.
    EXPECT_THAT(seen, IsSupersetOf({GuideStep{11, 1}, GuideStep{10, 1}}));
}

const Trouble troubles[] = {
    {"ANewLogin", [](GuideTest& test) { test.logInAgain(); }},
    {"SlowAnswers", [](GuideTest& test) { test.misbehave([](server::Mischief& m) { m.delay = 250; }); }},
    {"Refusals", [](GuideTest& test) { test.misbehave([](server::Mischief& m) { m.refuse = 200; }); }},
    {"LostRequests", [](GuideTest& test) { test.misbehave([](server::Mischief& m) { m.deaf = true; }); }},
    {"WindowsThatClose", [](GuideTest&) { DialogManager->close<BaseWindow>(); }},
};
// The names become part of the test names, so they must differ and consist of letters and digits.
INSTANTIATE_TEST_SUITE_P(Guide, GuideInTrouble, testing::ValuesIn(troubles),
                         [](const auto& trouble) { return trouble.param.name; });

}  // namespace
}  // namespace korvalt
