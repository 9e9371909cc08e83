/*
 * Checks the stage with its timers, nodes, pictures, touches and music by what they leave behind:
 * counters, log lines and single pixels. Tests on StageTest share a headless stage and temporary
 * folders, pass time with step() and look at the screen through middle(), which draws first. The
 * WindowedStageTest cases build a stage of their own without the fixture, since there is one stage
 * at a time. Removed nodes and pictures read in the background are dealt with in step(), so tests
 * call it before they look.
 */
#include "engine/Stage.h"

#include <SDL.h>
#include <SDL_image.h>
#include <gmock/gmock.h>

#include <chrono>
#include <cmath>
#include <functional>
#include <stdexcept>
#include <thread>

#include "engine/Action.h"
#include "engine/Audio.h"
#include "engine/Canvas.h"
#include "engine/CheckBox.h"
#include "engine/Layout.h"
#include "engine/Panel.h"
#include "engine/Sprite.h"
#include "engine/Touches.h"
#include "engine/testing/TestWindow.h"
#include "host/Files.h"
#include "host/testing/LogCapture.h"
#include "host/testing/TestFolders.h"
#include "host/testing/Wait.h"

namespace engine {
namespace {

class StageTest : public testing::Test {
protected:
    // A picture in one colour, as a file of the writable folder.
    void write(const std::string& name, Color color, int height = 2, int width = 0) {
        if (width == 0) width = height;
        SDL_Surface* pixels = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGBA32);
        SDL_FillRect(pixels, nullptr, SDL_MapRGB(pixels->format, color.r, color.g, color.b));
        EXPECT_EQ(IMG_SavePNG(pixels, (folders_.writable + "/" + name).c_str()), 0);
        SDL_FreeSurface(pixels);
    }
    // What the middle of the screen shows.
    Color middle() {
        stage_.draw();
        Color color;
        // The stage has its default 640 by 960 here, so this is the centre of a sprite placed at
        // (320, 480). Rows count from the top and node heights from the bottom, which makes no
        // difference halfway.
        const SDL_Rect pixel{320, 480, 1, 1};
        // The bytes go straight into the Color, which must therefore hold r, g, b and a in this
        // order; 4 is the length of a row.
        SDL_RenderReadPixels(stage_.canvas().renderer(), &pixel, SDL_PIXELFORMAT_RGBA32, &color, 4);
        return color;
    }

    // Comes before the stage, so the folders exist when it is built and are given up after it has
    // ended.
    host::TestFolders folders_;
    Stage stage_{{.headless = true}};
};

// Calls a function when it is destroyed, as the end of a window may remove another one.
struct AtItsEnd {
    std::function<void()> call;
    ~AtItsEnd() { call(); }
};
// Bases end in reverse order, so the call is made while the Node part is still whole.
struct Last : Node, AtItsEnd {
    explicit Last(std::function<void()> call) : AtItsEnd{std::move(call)} {}
};

TEST_F(StageTest, WhatEndsMayEndOthers) {
    Scheduler& scheduler = stage_.scheduler();
    int calls = 0;
    std::vector<int> others;
    const auto addOther = [&] { others.push_back(scheduler.every(0, [&] { ++calls; })); };
    const auto cancelOthers = [&] {
        for (const int id : others) scheduler.cancel(id);
    };
    addOther();
    // The function may be copied, so the object is shared: its end comes once, with the last copy.
    const int holder = scheduler.every(0, [held = std::make_shared<AtItsEnd>(cancelOthers)] {});
    for (int i = 0; i < 5; ++i) addOther();
    scheduler.cancel(holder);
    stage_.step();
    EXPECT_EQ(calls, 0);

    Node& root = stage_.root();
    for (int round = 0; round < 2; ++round) {  // the second one ends with the stage
        Handle<Node> neighbour = root.make<Node>();
        for (int i = 0; i < 5; ++i)
            root.add(std::make_unique<Last>([neighbour] {
                // The handle is empty once the neighbour is gone, so the first of the five to end
                // removes it and the rest do nothing.
                if (neighbour) neighbour->remove();
            }));
        // The nodes stay in the tree here, so their calls come while the stage is being taken
        // down.
        if (round > 0) break;
        root.children().back()->remove();
        stage_.step();
        EXPECT_FALSE(neighbour);
        root.removeChildren();
        stage_.step();
    }
}

// A timer that falls between two steps would keep the loop awake until the later one.
TEST_F(StageTest, SleepsUntilSomethingIsDue) {
    int calls = 0;
    stage_.draw();
    // 0.11 seconds are 6.6 steps of a sixtieth. Rounded up to 7, eight calls fit before the end at
    // step 60, the last at step 56.
    stage_.scheduler().every(0.11f, [&] { ++calls; });
    stage_.scheduler().after(1, [&] { stage_.quit(); });
    const int before = stage_.turns();
    stage_.run();
    EXPECT_GE(calls, 8);
    // A loop that woke at each step would need about 60 turns. Four are allowed beyond the calls,
    // as for the timer that quits.
    EXPECT_LE(stage_.turns() - before, calls + 4);
}

// Such timers are called at the same steps, even after hours. One that came between the others would cost a
// frame of its own.
TEST_F(StageTest, WhatRepeatsInWholeBeatsFallsTogether) {
    Scheduler& scheduler = stage_.scheduler();
    constexpr float beat = Scheduler::beat;
    int calls = 0, between = 0;
    for (const float interval : {beat, 2 * beat, 0.1f, 1.f}) {
        // Shifts each start by a step, so the timers begin at odd and even steps alike and still
        // have to meet.
        stage_.step();
        scheduler.every(interval, [&] {
            ++calls;
            // A beat is two steps, so an odd step number lies between beats. Rounding takes away
            // the small error of the division.
            if (std::lround(scheduler.now() / Scheduler::step) % 2 != 0) ++between;
        });
    }
    constexpr int minutes = 60;
    for (int i = 0; i < minutes * 3600; ++i) scheduler.advance();
    // The intervals give 30, 15, 10 and 1 calls a second, 56 together and 201600 in the hour. The
    // tolerance leaves one call for each of the four timers.
    EXPECT_NEAR(calls, minutes * 60 * (30 + 15 + 10 + 1), 4);
    EXPECT_EQ(between, 0);
}

// A mistake in one window only costs what was being done there. The game goes on.
TEST_F(StageTest, GoesOnAfterAFailure) {
    const auto fails = [] { throw std::runtime_error("no such ship"); };
    auto& box = stage_.root().make<CheckBox>();
    box.setPosition(320, 480);
    box.setSize({100, 100});
    box.onChange([&](bool) { fails(); });
    const auto tap = [&] {
        stage_.touches().down(0, {320, 480});
        stage_.touches().up(0, {320, 480});
    };
    Signal<> signal;
    int heard = 0;
    const Subscription first = signal.subscribe([&] { ++heard; }), second = signal.subscribe(fails);
    const std::pair<const char*, std::function<void()>> deeds[] = {
        {"a widget's own answer to a touch", tap},
        {"a movement", [&] { box.run(tween(1, [&](Node&, float) { fails(); })), stage_.step(); }},
        {"a listener", [&] { signal.emit(); }},
    };
    for (const auto& [what, deed] : deeds) {
        host::LogCapture log;
        EXPECT_NO_THROW(deed()) << what;
        // A failed movement must not be tried again: in this further step it would write a second
        // line.
        stage_.step();
        EXPECT_EQ(log.lines.size(), 1u) << what;
    }
    EXPECT_EQ(heard, 1);
}

TEST_F(StageTest, ShowsItsPicturesAgainAfterTheDeviceHasLostThem) {
    constexpr Color red{200, 0, 0, 255}, blue{0, 0, 200, 255};
    write("ship.png", red);
    auto& ship = stage_.root().make<Sprite>("ship.png");
    ship.setPosition(320, 480);
    ship.setSize({100, 100});
    EXPECT_EQ(middle(), red);
    stage_.pictures().forget();
    write("ship.png", blue);
    EXPECT_EQ(middle(), red);
    SDL_Event lost{};
    // SDL sends this when textures are lost and must be made again. Blue afterwards proves that
    // the file was read once more.
    lost.type = SDL_RENDER_DEVICE_RESET;
    SDL_PushEvent(&lost);
    stage_.handleEvents();
    EXPECT_EQ(middle(), blue);
}

// The software renderer has a quicker way for upright pictures, and must not use it for the others.
TEST_F(StageTest, TurnsAndMirrorsPictures) {
    constexpr Color red{200, 0, 0, 255}, green{0, 200, 0, 255}, blue{0, 0, 200, 255};
    SDL_Surface* pixels = SDL_CreateRGBSurfaceWithFormat(0, 64, 64, 32, SDL_PIXELFORMAT_RGBA32);
    const std::pair<SDL_Rect, Color> quarters[] = {
        {{0, 0, 32, 32}, red}, {{32, 0, 32, 32}, green}, {{32, 32, 32, 32}, blue}, {{0, 32, 32, 32}, white}};
    for (const auto& [rect, color] : quarters)
        SDL_FillRect(pixels, &rect, SDL_MapRGB(pixels->format, color.r, color.g, color.b));
    ASSERT_EQ(IMG_SavePNG(pixels, (folders_.writable + "/flag.png").c_str()), 0);
    SDL_FreeSurface(pixels);
    auto& flag = stage_.root().make<Sprite>("flag.png");
    flag.setSize({100, 100});
    // Rotation is clockwise and comes after the scale. For {90, {-1, 1}}, mirroring gives green,
    // red, white, blue clockwise from the upper left; the turn then brings the blue of the lower
    // left to the upper left, followed by green and red.
    const struct {
        float rotation;
        Vec2 scale;
        Color upperLeft, upperRight, lowerRight;
    } cases[] = {
        {0, {1, 1}, red, green, blue},     {90, {1, 1}, white, red, green}, {180, {1, 1}, blue, white, red},
        {270, {1, 1}, green, blue, white}, {0, {-1, 1}, green, red, white}, {0, {1, -1}, white, blue, green},
        {90, {-1, 1}, blue, green, red},   {90, {1, -1}, red, white, blue},
    };
    for (const auto& [rotation, scale, upperLeft, upperRight, lowerRight] : cases) {
        SCOPED_TRACE(std::to_string(rotation) + " " + std::to_string(scale.x) + " " +
                     std::to_string(scale.y));
        flag.setRotation(rotation);
        flag.setScale(scale);
        // Each corner in turn is brought to the middle of the screen.
        const auto at = [&](float x, float y) {
            // For the upper left, (-25, 25), the sprite goes to (345, 455). A quarter is 50 units
            // wide, so the pixel read is the middle of one, away from blended edges.
            flag.setPosition(320 - x, 480 - y);
            return middle();
        };
        EXPECT_EQ(at(-25, 25), upperLeft);
        EXPECT_EQ(at(25, 25), upperRight);
        EXPECT_EQ(at(25, -25), lowerRight);
    }
}

// Large areas are drawn in parts. None of them may stay empty, though the picture is only four pixels high.
TEST_F(StageTest, StretchesAFewPixelsOfALargeTexture) {
    constexpr Color red{200, 0, 0, 255};
    write("ship.png", red, 4, 4096);
    auto& ship = stage_.root().make<Sprite>("ship.png");
    ship.setSize({640, 960});
    // The sprite reaches 480 units up and down from its centre. The row read lies just below
    // height 480: it is the sprite's top at 0 and near its bottom at 940, so all four pixels, each
    // 240 units high, are passed.
    for (float up = 0; up < 960; up += 20) {
        ship.setPosition(320, up);
        EXPECT_EQ(middle(), red) << up;
    }
}

// A file of a few bytes may claim to have so many pixels that they would take all memory.
TEST_F(StageTest, ReadsNoPictureOfEndlessSize) {
    write("ship.png", white);
    std::string file = *host::readFile("ship.png");
    constexpr size_t width = 16;
    // A PNG has its width in four bytes from byte 16 on, the highest first. A 1 in the second adds
    // 65536, so a picture 2 pixels wide claims 65538.
    file[width + 1] = 1;
    ASSERT_TRUE(host::writeFile("huge.png", file));
    host::LogCapture log;
    EXPECT_TRUE(stage_.pictures().get("ship.png"));
    EXPECT_FALSE(stage_.pictures().get("huge.png"));
    ASSERT_EQ(log.lines.size(), 1u);
    EXPECT_THAT(log.lines[0], testing::HasSubstr("4096"));
}

TEST_F(StageTest, OfPicturesThatNothingShowsThoseOfAMomentAgoStay) {
    write("0.png", white, 2048);
    const std::string file = *host::readFile("0.png");
    const auto show = [&](int number) {
        const std::string name = std::to_string(number) + ".png";
        EXPECT_TRUE(host::writeFile(name, file));
        Sprite& sprite = stage_.root().make<Sprite>(name);
        stage_.draw();
        // Weak, so the test itself keeps no texture alive once the sprite is gone.
        const std::weak_ptr<Texture> texture = sprite.picture().texture;
        sprite.remove();
        stage_.step();
        return texture;
    };
    const auto often = show(0), once = show(1);
    std::weak_ptr<Texture> last;
    for (int number = 2; number < 8; ++number) {
        last = show(number);
        // Picture 0 was loaded first but is shown again in each round, so its last use stays
        // recent. The same pointer means that it wasn't read again.
        EXPECT_EQ(show(0).lock(), often.lock());
    }
    EXPECT_FALSE(often.expired());
    EXPECT_FALSE(last.expired());
    EXPECT_TRUE(once.expired());
}

TEST(WindowedStageTest, DoesntPlayWhereNobodySeesIt) {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);  // as when no display answers
    EXPECT_THROW(Stage({.width = 640, .height = 960}), std::runtime_error);
    // The variable outlives this test. SDL looks at it when video starts, so SDL is shut down for
    // the next stage to get the dummy driver.
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    SDL_Quit();
}

// On the main thread, large pictures would hold up a frame.
TEST(WindowedStageTest, ReadsPicturesBesideTheMainThread) {
    host::TestFolders folders;
    host::LogCapture log;
    // The first 1000 bytes still hold the header with the size, so the width is known though the
    // pixels can't be read in full.
    ASSERT_TRUE(host::writeFile("broken.png", host::readFile("map/battlebg.png").value().substr(0, 1000)));
    for (const std::string name : {"map/battlebg.png", "broken.png"}) {
        SCOPED_TRACE(name);
        Stage stage({.width = 640, .height = 960});
        const Picture picture = stage.root().make<Sprite>(name).picture();
        EXPECT_EQ(picture.size.width, 640);
        EXPECT_FALSE(picture.texture->handle()) << "until something shows it";
        stage.draw();
        // The pixels are handed over in step(), so the handle is still empty here, however fast
        // the reading was.
        EXPECT_FALSE(picture.texture->handle());
        EXPECT_FALSE(stage.dirty());
        EXPECT_TRUE(host::waitUntil([&] {
            stage.step();
            return picture.texture->handle() != nullptr;
        }));
        EXPECT_TRUE(stage.dirty());
        // The next one is still being read when the game ends.
        stage.pictures().prepare("map/cityScene.png");
    }
    EXPECT_THAT(log.lines, testing::ElementsAre(testing::HasSubstr("broken.png can't be read")));
}

// On a desktop the player may pull the window larger at any time.
TEST(WindowedStageTest, WhatIsOpenFollowsTheWindow) {
    TestWindow shown;
    Stage& stage = shown.stage;
    auto& layer = stage.root().make<Widget>();
    const auto fit = [&] { layer.setSize(stage.size()); };
    const Subscription resized = stage.resized().subscribe(fit);
    fit();
    layer.setAnchor({0, 0});
    const Layout layout("panel window 0 0 640 960\n  panel page 0 158 640 792 stretch=height", "window");
    const Node& window = layer.add(layout.build());
    for (const int height : {1400, 900}) {
        shown.resize(640, height);
        const float top = static_cast<float>(height);
        EXPECT_EQ(window.screenFrame(), (Rect{0, 0, 640, top}));
        // The page begins 158 below the top and ends at 158 + 792 = 950 of 960, so 10 stay free
        // beneath. Stretching keeps both margins: its height is 1400 - 168 = 1232, then 732.
        EXPECT_EQ(window.find("page")->screenFrame(), (Rect{0, 10, 640, top - 168}));
    }
}

TEST(WindowedStageTest, MusicRestsWhileItIsMinimised) {
    constexpr const char* music = "sound/4.mp3";
    constexpr std::chrono::milliseconds longerThanIt(400);
    host::TestFolders folders;
    Stage stage({.width = 640, .height = 960});
    Audio& audio = stage.audio();
    const auto becomes = [&](SDL_WindowEventID state) {
        SDL_Event event{};
        event.type = SDL_WINDOWEVENT;
        event.window.event = state;
        SDL_PushEvent(&event);
        stage.handleEvents();
    };
    becomes(SDL_WINDOWEVENT_MINIMIZED);
    audio.playMusic(music, false);
    std::this_thread::sleep_for(longerThanIt);
    EXPECT_TRUE(audio.isPlaying(music)) << "has gone on";
    // Now there are two reasons to rest. Restoring the window takes away its own alone, and the
    // music waits for resumeMusic().
    audio.pauseMusic();
    becomes(SDL_WINDOWEVENT_RESTORED);
    std::this_thread::sleep_for(longerThanIt);
    EXPECT_TRUE(audio.isPlaying(music)) << "has forgotten the pause";
    audio.resumeMusic();
    EXPECT_TRUE(host::waitUntil([&] { return !audio.isPlaying(music); }));
}

TEST(WindowedStageTest, AWideOneHasBarsBesideTheScreen) {
    Stage stage({.width = 960, .height = 640});
    // 853.3 units must fit into 640 pixels, so a unit is 0.75 pixels. The screen is then 480
    // pixels wide and leaves bars of 240 on both sides; its edges are at 240 and 720.
    EXPECT_NEAR(stage.height(), 853.3, 0.1);
    stage.root().make<Panel>().setColor(white);
    stage.root().children()[0]->setSize(stage.size());
    stage.draw();
    const auto shade = [&](int x) {
        Color color;
        const SDL_Rect pixel{x, 320, 1, 1};
        // While a viewport is set, SDL reads nothing outside it, and the bars would be out of
        // reach.
        SDL_RenderSetViewport(stage.canvas().renderer(), nullptr);
        SDL_RenderReadPixels(stage.canvas().renderer(), &pixel, SDL_PIXELFORMAT_RGBA32, &color, 4);
        return color.r;
    };
    EXPECT_EQ(shade(238), 0);
    EXPECT_EQ(shade(242), 255);
    EXPECT_EQ(shade(718), 255);
    EXPECT_EQ(shade(722), 0);
    const Vec2 middle = stage.fromWindow({0.5f, 0.5f}), corner = stage.fromWindow({0.25f, 1});
    EXPECT_NEAR((middle - Vec2{320, 426.7f}).length(), 0, 0.1);
    EXPECT_NEAR(corner.length(), 0, 0.1);
    EXPECT_NEAR((stage.toWindow(middle) - Vec2{0.5f, 0.5f}).length(), 0, 0.001);
}

}  // namespace
}  // namespace engine
