/*
 * Tests how animations are read, timed and drawn, on a headless stage. Small models are written as
 * XML, steps() moves the time on, and frame() tells what is shown. The expected numbers rest on
 * two speeds: with a function waiting for the end, one frame passes at each step; without one, two
 * frames pass at every second step. Drawing is judged by what draw() returns and by saved
 * pictures.
 */
#include "ui/Animation.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <numeric>

#include "engine/Stage.h"
#include "host/Device.h"
#include "host/testing/LogCapture.h"
#include "host/testing/TestFolders.h"

namespace korvalt {
namespace {

using engine::Handle;
using engine::Vec2;
using testing::ElementsAre;

class AnimationTest : public testing::Test {
protected:
    // Each test gets a cache of its own, so a file name can stand for another model in the next
    // test. As the last member, modules_ is destroyed before the stage.
    AnimationTest() { modules_.make(Animations); }

    void steps(int count) {
        while (count-- > 0) stage_.step();
    }

    // Writes a model whose actions show a picture at these places, one in each frame.
    static void write(const std::string& path,
                      const std::vector<std::pair<std::string, std::vector<int>>>& actions) {
        std::string text = "<Resource><Model>";
        for (const auto& [name, places] : actions) {
            text += "<Action name='" + name + "' length='" + std::to_string(places.size()) + "'>";
            // timepos counts from 0 and frame() from 1, so the place at index i is shown as frame
            // i + 1.
            for (size_t i = 0; i < places.size(); ++i)
                text += "<Frame timepos='" + std::to_string(i) +
                        "'><Tile src='gem_stone.png' width='92' height='92' x='" + std::to_string(places[i]) +
                        "' scalex='1' scaley='1'/></Frame>";
            text += "</Action>";
        }
        // A failed ASSERT leaves only this function; the test that called it goes on.
        ASSERT_TRUE(host::writeFile(path, text + "</Model></Resource>"));
    }

    host::TestFolders folders_;
    engine::Stage stage_{{.headless = true}};
    Modules modules_;
};

TEST_F(AnimationTest, ReadsTilesInBothForms) {
    struct Row {
        const char* what;
        std::vector<std::pair<std::string, std::string>> attributes;
        Vec2 lowerLeft, upperRight;
        int opacity;
    };
    // All pictures are 40 by 60. The first hangs by its middle at (10, -5), as y is turned round,
    // so its lower left corner lies at (10 - 20, -5 - 30) = (-10, -35). The one turned by 90 hangs
    // by its upper left corner, and its lower left one moves from (0, -60) to (-60, 0).
    const Row rows[] = {
        {"hung by its middle",
         {{"bx", "-20"}, {"by", "-30"}, {"x", "10"}, {"y", "5"}},
         {-10, -35},
         {30, 25},
         255},
        {"hung by its corner", {{"coloralpha", "50"}}, {0, -60}, {40, 0}, 127},
        {"mirrored and flat",
         {{"scalex", "-1"}, {"scaley", "0.5"}, {"coloralpha", "100"}},
         {0, -30},
         {-40, 0},
         255},
        {"turned clockwise", {{"rotate", "90"}, {"coloralpha", "undefined"}}, {-60, 0}, {0, -40}, 255},
        {"with holes", {{"rotate", "NaN"}, {"x", "NaN"}, {"coloralpha", "0"}}, {0, -60}, {40, 0}, 0},
    };
    for (const Row& row : rows) {
        // A row replaces or adds to these. Both scales are needed, since a missing one is read as
        // 0 and would flatten the tile.
        std::map<std::string, std::string> all{
            {"src", "a.png"}, {"width", "40"}, {"height", "60"}, {"scalex", "1"}, {"scaley", "1"}};
        for (const auto& [name, value] : row.attributes) all[name] = value;
        std::string xml, table;
        for (const auto& [name, value] : all) {
            xml += name + "=\"" + value + "\" ";
            table += "[\"" + name + "\"]=\"" + value + "\",";
        }
        // Only the first of three frames belongs to the action.
        xml = "<Resource><Model><Action name=\"normal\" length=\"1\"><Frame timepos=\"0\"><Tile " + xml +
              "/></Frame><Frame/><Frame/></Action></Model></Resource>";
        table =
            "{[\"Resource\"]={[1]={[\"Model\"]={[1]={[\"Action\"]={[1]={[\"Attributes\"]={[\"name\"]="
            "\"normal\","
            "[\"length\"]=\"1\"},[\"Frame\"]={[1]={[\"Attributes\"]={[\"timepos\"]=\"0\"},[\"Tile\"]={[1]={"
            "[\"Attributes\"]={" +
            table + "}}}},[2]={},[3]={}}}}}}}}}";
        for (const std::string& text : {xml, table}) {
            SCOPED_TRACE(row.what + (": " + text));
            const AnimationModel model = readAnimationModel(text);
            const auto& action = model.action("");
            EXPECT_EQ(action.name, "normal");
            ASSERT_EQ(action.frames.size(), 1);
            ASSERT_EQ(action.frames[0].tiles->size(), 1);
            const AnimationModel::Tile& tile = action.frames[0].tiles->front();
            EXPECT_EQ(model.pictures.at(tile.picture), "a.png");
            // Two opposite corners reveal a wrong shift, turn or mirroring alike. The tolerance is
            // for the rounding of floats.
            EXPECT_LT((tile.space({0, 0}) - row.lowerLeft).length(), 0.001);
            EXPECT_LT((tile.space({40, 60}) - row.upperRight).length(), 0.001);
            EXPECT_EQ(tile.opacity, row.opacity);
        }
    }
}

TEST_F(AnimationTest, EndsEachRoundWhereItIsTold) {
    write("five.xml", {{"normal", {1, 2, 3, 4, 5}}});
    auto& animation = stage_.root().make<Animation>("five.xml");
    struct Row {
        int endFrame;
        std::vector<int> shown;  // at each step; the round ends with the last
    };
    // With 3 the round ends once next_ is 2. An end frame of 1 can't match after a frame was
    // shown, and 9 lies beyond the last one, so both play all five.
    const Row rows[] = {{0, {1, 2, 3, 4, 5}}, {3, {1, 2}}, {1, {1, 2, 3, 4, 5}}, {9, {1, 2, 3, 4, 5}}};
    for (const Row& row : rows) {
        SCOPED_TRACE(row.endFrame);
        int rounds = 0;
        animation.play(
            "normal", [&] { ++rounds; }, row.endFrame);
        for (int round = 0; round < 2; ++round)
            for (const int frame : row.shown) {
                // This is checked before the step, so the function must be called in the very step
                // that shows the last frame.
                EXPECT_EQ(rounds, round);
                steps(1);
                EXPECT_EQ(animation.frame(), frame);
            }
        EXPECT_EQ(rounds, 2);
    }
}

TEST_F(AnimationTest, TakesEveryOtherStepOnAndroid) {
    const std::string system = std::exchange(host::device().systemName, "Android OS");
    write("five.xml", {{"normal", {1, 2, 3, 4, 5}}});
    auto& animation = stage_.root().make<Animation>("five.xml");
    steps(8);
    // Eight steps bring four turns of the timer, with one frame in each.
    EXPECT_EQ(animation.frame(), 4);
    // The device outlasts this test, so its name must be put back. The EXPECT above doesn't return
    // on failure, as an ASSERT would, and so can't skip this.
    host::device().systemName = system;
}

TEST_F(AnimationTest, HoldsAFrame) {
    write("bar.xml", {{"normal", {1, 2, 3}}, {"other", {1, 2}}});
    auto& animation = stage_.root().make<Animation>("bar.xml", "other");
    steps(2);
    animation.stop();
    steps(5);
    EXPECT_EQ(animation.frame(), 2);
    for (const auto& [wanted, shown] : {std::pair(3, 3), {4, 0}, {1, 1}}) {
        animation.gotoAndStop("normal", wanted);
        steps(5);
        EXPECT_EQ(animation.frame(), shown);
    }
    animation.play("normal");
    steps(2);
    EXPECT_EQ(animation.frame(), 2);
    // Two frames pass after each resume(): 1 goes on to 2 and 3; 3 is the last, so 1 and 2 follow;
    // 4 doesn't exist, so the round begins anew with 1 and 2.
    for (const auto& [held, next] : {std::pair(1, 3), {3, 2}, {4, 2}}) {
        animation.gotoAndStop("normal", held);
        animation.resume();
        steps(2);
        EXPECT_EQ(animation.frame(), next) << "goes on from there";
    }
}

TEST_F(AnimationTest, LetsTheEndOfARoundDoAnything) {
    write("a.xml", {{"normal", {1, 2}}, {"hurt", {1, 2, 3}}});
    Handle<Animation> first = stage_.root().make<Animation>("a.xml"), second;
    first->playOnce([&] {
        // playOnce() removes the animation before it calls the function, so the handle is already
        // empty.
        EXPECT_FALSE(first);
        second = stage_.root().make<Animation>("a.xml", "hurt");
        second->play("hurt", [&, text = std::string("what the function holds outlives its replacement")] {
            // This replaces the function that is just running. The copy in advance() keeps it and
            // its text alive until it returns.
            second->play("normal");
            EXPECT_EQ(text.size(), 48);
        });
    });
    steps(2);
    ASSERT_TRUE(second);
    // The two steps played the first animation out; the second stands at the frame that play() put
    // up.
    EXPECT_EQ(second->frame(), 1);
    steps(2);
    EXPECT_EQ(second->frame(), 2);
    // The first of these steps shows the third frame of "hurt" and starts "normal", which reaches
    // its second frame in the other two.
    steps(3);
    EXPECT_EQ(second->frame(), 2);
    EXPECT_EQ(stage_.root().children().size(), 1);
}

TEST_F(AnimationTest, EndsWhatItCannotShow) {
    write("a.xml", {{"normal", {1, 2}}});
    host::LogCapture log;
    int ended = 0;
    // One file lacks the action, the other doesn't exist. Either way the waiting function must be
    // called, and just once in five steps.
    for (const char* path : {"a.xml", "nowhere.xml"}) {
        auto& animation = stage_.root().make<Animation>(path);
        animation.play("power", [&] { ++ended; });
        steps(5);
        EXPECT_EQ(animation.frame(), 0);
    }
    EXPECT_EQ(ended, 2);
    // There is one line for each file: begin() stays silent about a model without actions, since
    // load() has reported it.
    EXPECT_THAT(log.lines, ElementsAre(testing::HasSubstr("power"), testing::HasSubstr("nowhere.xml")));
}

// Many animations stand still or are out of sight. The device should sleep then.
TEST_F(AnimationTest, CostsNothingWhileNobodySeesIt) {
    const auto drawnOften = [&](int count) {
        int drawn = 0;
        while (count-- > 0) {
            steps(1);
            drawn += stage_.draw();
        }
        return drawn;
    };
    const auto asleep = [&] { return stage_.scheduler().idle(9) == 9; };

    // Sixty different places make sure that the picture changes at each turn of the timer.
    std::vector<int> places(60);
    std::iota(places.begin(), places.end(), 0);
    write("moving.xml", {{"normal", places}, {"held", {1, 1, 1, 1, 2}}, {"still", {1}}});
    auto& holder = stage_.root().make<engine::Node>();
    auto& animation = holder.make<Animation>("moving.xml");
    animation.setPosition(100, 100);
    drawnOften(2);
    EXPECT_EQ(drawnOften(60), 30) << "one frame in two is enough for what goes on by itself";

    const std::pair<std::function<void()>, std::function<void()>> ways[] = {
        {[&] { holder.setVisible(false); }, [&] { holder.setVisible(true); }},
        {[&] { holder.setOpacity(0); }, [&] { holder.setOpacity(255); }},
        {[&] { holder.setPosition(2000, 0); }, [&] { holder.setPosition(0, 0); }},
    };
    for (const auto& [hide, show] : ways) {
        hide();
        // Hiding may itself cost a drawing or two.
        EXPECT_LE(drawnOften(60), 2);
        EXPECT_TRUE(asleep());
        show();
        EXPECT_GE(drawnOften(60), 29);
    }

    animation.play("held");
    drawnOften(5);
    // Fifty steps bring 25 turns, and the frames pass as 1 2, 3 4, 5 1, 2 3, 4 5. The tiles change
    // only on the way to 5 and back to 1, so in 3 turns of 5, or 15 in all.
    EXPECT_LE(drawnOften(50), 20);
    animation.play("still");
    drawnOften(2);
    // With a single frame resume() sets no timer at all.
    EXPECT_TRUE(asleep());
}

TEST_F(AnimationTest, ShowsTheFrameThatCameWhileItWasCovered) {
    const auto picture = [&] {
        const std::string file = folders_.writable + "/shown.png";
        EXPECT_TRUE(stage_.savePicture(file));
        return host::readFile(file);
    };
    write("a.xml", {{"normal", {0, 200}}});
    auto& animation = stage_.root().make<Animation>("a.xml");
    animation.setPosition(100, 100);
    animation.gotoAndStop("normal", 2);
    const auto second = picture();
    animation.play("normal", [] {});  // goes on unseen, since somebody waits for its end
    // The comparison is made outside the macro's own, so a failure doesn't print the bytes of both
    // files.
    EXPECT_EQ(picture() == second, false);
    auto& cover = stage_.root().make<engine::Node>();
    stage_.root().coverWith(&cover);
    // This draws once under the cover, so that the second frame comes while the animation is out
    // of sight.
    picture();
    steps(2);
    ASSERT_EQ(animation.frame(), 2);
    stage_.root().coverWith(nullptr);
    // This fails if draw() still uses the corners it kept from the first frame.
    EXPECT_EQ(picture() == second, true);
}

TEST_F(AnimationTest, IsReadBeforehandOneAStep) {
    const std::vector<std::string> paths{"first.xml", "second.xml", "third.xml"};
    for (const std::string& path : paths) {
        write(path, {{"early", {0}}});
        Animations->prepare(path);
    }
    // Two steps read two files, and the third is still queued when all are written anew. The first
    // two must then come from the cache.
    steps(2);
    for (const std::string& path : paths) write(path, {{"late", {0}}});
    steps(2);
    std::vector<std::string> read;
    for (const std::string& path : paths) read.push_back(Animations->load(path)->actions.front().name);
    EXPECT_THAT(read, ElementsAre("early", "early", "late"));
}

TEST_F(AnimationTest, FindsThePicturesOfAllShippedModels) {
    int models = 0;
    // The test must run in the folder that holds build/assets; the iterator throws if there is
    // none.
    for (const auto& file : std::filesystem::recursive_directory_iterator("build/assets")) {
        if (file.path().extension() != ".xml") continue;
        const std::string path = file.path().lexically_relative("build/assets");
        SCOPED_TRACE(path);
        ++models;
        const auto model = Animations->load(path);
        ASSERT_FALSE(model->actions.empty());
        for (const auto& action : model->actions) EXPECT_FALSE(action.frames.empty()) << action.name;
        for (const std::string& picture : model->pictures)
            EXPECT_TRUE(stage_.pictures().get(picture)) << picture;
    }
    // Without a lower bound the test would pass on an empty folder.
    EXPECT_GE(models, 60);
}

}  // namespace
}  // namespace korvalt
