/*
 * Tests the outer city through the scene itself: tell() and server.send() give it the server's
 * news, the pilot taps and waits, and the checks read the plots or the windows that opened. Each
 * test starts in the outer city. scene() looks the scene up at every call and needs it to be
 * shown, so the test that leaves it asks getResourceLayer() instead.
 */
#include "game/city/CityResource.h"

#include "game/city/testing/CityTest.h"
#include "ui/BaseWindow.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

class CityResourceTest : public CityTest {
protected:
    CityResourceTest() { Ui->toResource(); }
    CityResource& scene() { return *CityResource::getResourceLayer(); }
    // 153 while the field isn't built yet.
    int opacity(int plot) { return scene().plot(plot)->children().front()->opacity(); }
};

TEST_F(CityResourceTest, ShowsTheFieldsAsTheServerHasThem) {
    EXPECT_FALSE(scene().plot(201)) << "nothing is known yet";
    tell({{1, 31}, {102, 0}, {103, 1}, {105, 0}, {201, 0}}, {105});
    ASSERT_TRUE(scene().plot(201)) << "this castle is above the client's table";
    EXPECT_FALSE(scene().plot(231));
    // Only farm plots fade. 201 has level 0 and 202 wasn't told of at all, yet both are at 255,
    // while 101 is faded without any news of it.
    const std::map<int, int> opacities{{101, 153}, {102, 153}, {103, 255},
                                       {105, 153}, {201, 255}, {202, 255}};
    for (const auto& [plot, expected] : opacities) EXPECT_EQ(opacity(plot), expected) << plot;

    // Finished early, with gems.
    pb::SseCityUpdate done;
    done.set_buildnum(2);
    done.add_actiondelete(105);
    *done.add_constructionupdate() = construction(105, 1);
    server.send(done);
    EXPECT_EQ(opacity(105), 255);

    pb::SseCityUpdate torn;
    torn.set_buildnum(2);
    // Without its record the plot counts as empty again, and refresh() draws a faded farm there.
    torn.add_constructiondelete(105);
    server.send(torn);
    EXPECT_EQ(opacity(105), 153);
}

TEST_F(CityResourceTest, ATapOnTheSignOfAnEmptyPlotOpensIt) {
    struct Opened : BaseWindow {
        explicit Opened(const WindowTarget&) : BaseWindow(WindowTabs{}, "") {}
    };
    Windows->add<Opened>("ResourceListWindow");
    tell({{1, 30}});
    scene().lookAt(*scene().plot(204));
    pilot.wait(1);
    // Inside the part that takes taps, which goes from 53 to 173 across and from 35 to 135
    // upwards.
    constexpr engine::Vec2 sign{113, 118};
    pilot.tap(scene().plot(204)->toScreen(sign));
    // The window opens only after highlight() has gone through its tones.
    pilot.wait(0.5f);
    EXPECT_TRUE(DialogManager->find<Opened>());
}

// When everything is built, the nameplates cover parts of the fields in front of them.
TEST_F(CityResourceTest, ATapMeansTheFieldWhosePlateItMeets) {
    struct Opened : BaseWindow {
        explicit Opened(const WindowTarget& about)
            : BaseWindow(WindowTabs{}, std::to_string(about.building)) {}
    };
    Windows->add<Opened>("ResourceWindow");
    std::map<int, int> levels{{1, 30}};
    for (int id = 101; id <= 105; ++id) levels[id] = 1;
    for (int id = 201; id <= 230; ++id) levels[id] = 1;
    tell(levels);
    const auto opens = [&](const engine::Node& target, engine::Vec2 own) {
        const engine::Vec2 middle{320, 480};
        // Moves the board by what the point lacks to the middle: from {100, 700} it goes by {220,
        // -220}. The tap then falls on the same spot of the screen for every target.
        scene().setPlace(scene().place() + middle - target.toScreen(own));
        pilot.tap(middle);
        pilot.wait(0.2f);
        const auto* window = DialogManager->find<Opened>();
        const std::string title = window ? window->textOf("Label_name") : "";
        DialogManager->closeAll();
        return title;
    };
    // Still on the picture, which is 230 by 175, but outside the ground that area() gives.
    EXPECT_EQ(opens(*scene().plot(227), {204, 155}), "") << "beside the field";
    for (const auto& [id, level] : levels) {
        // The castle is in the list to open the plots and has no plot itself.
        if (id == 1) continue;
        const Widget& plate = scene().plot(id)->plate();
        EXPECT_EQ(opens(plate, {plate.size().width / 2, plate.size().height / 2}), std::to_string(id));
        pilot.wait(1);
    }
}

TEST_F(CityResourceTest, PointsAtFarmsThatCanBeBuilt) {
    tell({{1, 5}});
    EXPECT_FALSE(pilot.sees("can_grow"));
    tellStores(90'000);
    pilot.wait(0.5f);
    EXPECT_TRUE(pilot.sees("can_grow"));
}

TEST_F(CityResourceTest, DrawsOnlyWhatChanges) {
    tell({{1, 30}, {101, 3}, {201, 2}});
    View((*Layers)[Layer::Middle]).hide("Panel_huodong");  // its lights move all the time
    const auto draws = [&](int amount) {
        engine::stage().draw();
        tellStores(amount);
        pilot.wait(0.5f);
        return engine::stage().draw();
    };
    // Brings the stores to 1000 first, so that the next call tells the same amount again. That
    // still may lead to a refresh, but one that sets everything to what it was must not cause
    // drawing.
    draws(1000);
    EXPECT_FALSE(draws(1000));
    EXPECT_TRUE(draws(90'000)) << "now some fields can be upgraded";
}

TEST_F(CityResourceTest, LeadsBackInside) {
    tell({{1, 1}});
    pilot.tap("huichenganniu");
    pilot.wait(0.2f);
    EXPECT_FALSE(CityResource::getResourceLayer());
    EXPECT_EQ(Config->scene, SceneKind::City);
}

}  // namespace
}  // namespace korvalt
