// Lights a constellation with the taps of a player, and has a star give something else, while some answers
// never come. Pictures of it: build/pictures/road_*.png.
#include "app/testing/AgreementTest.h"
#include "game/star/StarDialog.h"
#include "game/star/Stars.h"
#include "server/Lists.h"
#include "server/rules/StarMap.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

constexpr const char *actButton = "TextButton_fanhui", *backButton = "TextButton_jihuo";

class StarMapTest : public AgreementTest {
protected:
    void SetUp() override {
        road.enterAsNewPlayer(lord);
        server->change(lord, [](server::Player& ada) {
            ada.mutable_user()->set_level(10);
            server::gainStarStones(ada, stones);
        });
        server.setManner({.terse = true});
        expectTheSame("the beginning");
        closeAll();
    }

    void closeAll() {
        DialogManager->closeAll(true);
        pilot.wait(0.6f);
    }
    void openMap() {
        openWindow("PlayerInfoWindow", {.tab = 3});
        road.waitFor("xing1/Button_1");
        pilot.wait(1.3f);
    }
    void openStar(int place) {
        pilot.wait(1.3f);  // until the last tap is forgotten
        pilot.tap("xing1/Button_" + std::to_string(place));
        road.waitFor(actButton);
    }
    void act(const char* button) {
        road.waitUntil("an answer", [&] { return pilot.get<Widget>(button).enabled(); });
        pilot.tap(button);
    }
    int held() { return server->player(lord).star_map().starstone(); }
    const server::Player::Star star(int place) {
        return *server::find(server->player(lord).star(), Star{1, place}.id());
    }
    // The connection breaks in the middle of the answer.
    void loseAnswerTo(const char* button) {
        road.waitUntil("an answer", [&] { return pilot.get<Widget>(button).enabled(); });
        server->misbehave([](server::Mischief& mischief) { mischief.cut = true; });
        pilot.tap(button);
        road.waitUntil("the game", [this] { return entersAgain(); });
        expectTheSame("after the answer was lost");
        closeAll();
        openMap();
    }

    static constexpr int stones = 50, light = 4, another = 2;  // what the first constellation costs
};

TEST_F(StarMapTest, AConstellationIsLitAndAStarGivesSomethingElse) {
    openMap();
    for (int place = 1; place <= Star::last; ++place) {
        SCOPED_TRACE(place);
        openStar(place);
        const auto isNext = [=] { return nextStar() == Star{1, place}; };
        if (place == 3) {
            loseAnswerTo(actButton);
            if (isNext()) openStar(place);  // the line broke before the request got through
        }
        if (isNext()) act(actButton);
        road.waitUntil("the next star", [=] { return nextStar() > Star{1, place}; });
        expectTheSame("after a star");
        pilot.wait(1);
        if (place == 1) road.picture("star");
    }
    EXPECT_EQ(held(), stones - Star::last * light);
    EXPECT_EQ(nextStar(), (Star{2, 1}));
    road.picture("constellation");

    // Less than can be drawn, so that the other value is higher.
    server->change(lord, [](server::Player& ada) { ada.mutable_star(0)->set_value(5'000); });
    closeAll();
    openMap();
    pilot.tap("Button_fanye_z");
    // The line may break before the request has got through.
    for (int tries = 0; !star(1).has_offered() && tries < 5; ++tries) {
        openStar(1);
        loseAnswerTo(actButton);
        pilot.tap("Button_fanye_z");
    }
    EXPECT_EQ(held(), stones - Star::last * light - another);
    openStar(1);
    road.waitFor("ImageView+");
    road.picture("choice");
    const int offered = star(1).offered();
    pilot.tap(actButton);
    road.waitUntil("the new value", [&] { return star(1).value() == offered; });
    EXPECT_FALSE(star(1).has_offered());
    EXPECT_EQ(held(), stones - Star::last * light - another) << "paid twice";
    expectTheSame("the end");
}

}  // namespace
}  // namespace korvalt
