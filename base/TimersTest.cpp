/*
 * Runs timers and sounds on a headless stage whose time moves only through steps(). The callbacks
 * add letters to one string, which shows who was called and in what order.
 */
#include "base/Timers.h"

#include <gmock/gmock.h>

#include <stdexcept>
#include <string>

#include "base/Config.h"
#include "base/LocalStore.h"
#include "base/Sound.h"
#include "base/testing/BaseTest.h"
#include "engine/Audio.h"
#include "engine/Stage.h"
#include "host/testing/LogCapture.h"

namespace korvalt {
namespace {

class TimersTest : public BaseTest {
protected:
    void steps(int count) {
        while (count-- > 0) stage.step();
    }

    engine::Stage stage{{.headless = true}};
    std::string calls;
};

TEST_F(TimersTest, FunctionsStartWithTheNextFrameAndSurviveAFailure) {
    host::LogCapture log;
    Subscription second;
    Subscription first = addEnterFrame([&] {
        calls += 'a';
        // Added during step 1, the second function first runs in step 2: "a", then "ab". The
        // exception costs one log line a step and doesn't end the timer.
        if (!second) second = addEnterFrame([&] { calls += 'b'; });
        throw std::runtime_error("no tree");
    });
    steps(2);
    EXPECT_EQ(calls, "aab");
    EXPECT_EQ(log.lines.size(), 2u);
    first.reset();
    steps(1);
    EXPECT_EQ(calls, "aabb");
}

TEST_F(TimersTest, TimeoutsCallOnce) {
    const Subscription soon = setTimeout([&] { calls += 'a'; }, 0),
                       later = setTimeout([&] { calls += 'b'; }, 1000);
    Subscription never = setTimeout([&] { calls += 'c'; }, 500);
    steps(1);
    EXPECT_EQ(calls, "a");
    never.reset();
    // 59 steps in all are still short of 1000 ms; the next 100 pass it, and 'c' stays away because
    // its subscription was reset.
    steps(58);
    EXPECT_EQ(calls, "a");
    steps(100);
    EXPECT_EQ(calls, "ab");
}

TEST_F(TimersTest, SoundsFollowTheSettings) {
    const engine::Audio& audio = stage.audio();
    playEffect();
    playEffect("sound/close.wav");
    EXPECT_FALSE(audio.isPlaying("sound/open.wav"));
    // With effects off, the next call leaves close.wav playing.
    LocalStore->put("gameMusicEffect", "0");
    playEffect();
    EXPECT_TRUE(audio.isPlaying("sound/close.wav"));

    LocalStore->put("gameMusic", "0");
    playGameBackMusic();
    EXPECT_FALSE(audio.isPlaying("sound/cityGround.mp3"));
    LocalStore->put("gameMusic", "1");
    playGameBackMusic();
    EXPECT_TRUE(audio.isPlaying("sound/cityGround.mp3"));
    // The scene picks the music, so the same call now starts another piece.
    Config->scene = SceneKind::World;
    playGameBackMusic();
    EXPECT_TRUE(audio.isPlaying("sound/worldGround.mp3"));
}

}  // namespace
}  // namespace korvalt
