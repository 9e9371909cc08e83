/*
 * Checks the decoding of films by itself, and then the widget that plays them, with and without a
 * window. Without one, the film opens within the next step, so short fixed waits are enough. With
 * a window it opens on another thread, so that test steps until the callback comes and only sets
 * lower bounds.
 */
#include "engine/Video.h"

#include <gtest/gtest.h>

#include <chrono>
#include <thread>
#include <utility>

#include "engine/Film.h"
#include "engine/Pilot.h"
#include "host/testing/LogCapture.h"
#include "host/testing/TestFolders.h"

namespace engine {
namespace {

// engine/testing/film.mp4 is red for half a second, then blue, with a tone of one second.
class VideoTest : public testing::Test {
protected:
    host::TestFolders folders_{"engine/testing"};
    Pilot pilot_;
    bool ended_ = false;

    VideoTest() { pilot_.watchesFilms = true; }

    void play(const char* file) {
        playVideo(file, [this] { ended_ = true; });
    }
};

TEST_F(VideoTest, PicturesComeOnTimeAndTheSoundWithThem) {
    const auto film = Film::open(*host::readFile("film.mp4"));
    ASSERT_TRUE(film);
    size_t samples = 0;
    int pictures = 0;
    for (int step = 0; !film->over(); ++step) {
        // Keeps a film that never ends from hanging the test; one second takes about 60 steps.
        ASSERT_LT(step, 70);
        const double seconds = step / 60.0;
        // advance() returns true only for a new picture, so this counts 10 pictures over some 60
        // calls.
        pictures += film->advance(seconds);
        samples += film->takeSound().size();
        // Samples of both channels are counted, hence the division by 2. The bound stops at 0.9
        // because the tone may be up to 0.1 seconds short.
        EXPECT_GE(static_cast<double>(samples) / 2 / Film::frequency, std::min(seconds, 0.9))
            << "sound is late";
        const uint8_t* middle = film->pixels().data() + film->pixels().size() / 2;
        // Byte 0 of a pixel is red and byte 2 blue. Step 30 is at 30 / 60 = 0.5 seconds, where the
        // colour changes.
        EXPECT_EQ(middle[0] > 200, step < 30) << step;
        EXPECT_EQ(middle[2] > 200, step >= 30) << step;
    }
    EXPECT_EQ(pictures, 10);
    EXPECT_NEAR(static_cast<double>(samples) / 2 / Film::frequency, 1, 0.1);
}

TEST_F(VideoTest, CoversTheScreenUntilItIsOver) {
    play("film.mp4");
    pilot_.tap("video");  // ignored in the first second, and the film isn't longer
    pilot_.wait(0.6f);
    EXPECT_FALSE(ended_);
    EXPECT_TRUE(pilot_.sees("video"));
    pilot_.picture("test/video");
    pilot_.wait(0.4f);
    EXPECT_TRUE(ended_);
    EXPECT_FALSE(pilot_.sees("video"));
}

TEST_F(VideoTest, WhatCannotBePlayedEndsAtOnce) {
    host::LogCapture log;
    ASSERT_TRUE(host::writeFile("broken.mp4", "not a film"));
    for (const char* file : {"gone.mp4", "broken.mp4"}) {
        ended_ = false;
        play(file);
        pilot_.wait(0.02f);
        EXPECT_TRUE(ended_) << file;
        EXPECT_FALSE(pilot_.sees("video"));
    }
}

TEST(VideoInAWindowTest, BeginsWhenItIsOpen) {
    const host::LogCapture log;
    const host::TestFolders folders{"engine/testing"};
    Stage stage({.title = "film"});
    for (const auto& [file, least] : {std::pair("film.mp4", 50), std::pair("gone.mp4", 1)}) {
        bool ended = false;
        playVideo(file, [&] { ended = true; });
        int steps = 0;
        // The pause gives the other thread time to open the film. The limit makes a missing
        // callback fail the test instead of hanging it.
        for (; !ended && steps < 10'000; ++steps) {
            stage.step();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        EXPECT_TRUE(ended) << file;
        EXPECT_GE(steps, least) << file;
    }
    // The stage goes while the film may still be opening, which the widget has to survive.
    playVideo("film.mp4");  // and the game ends meanwhile
}

TEST(OpeningFilmTest, IsWhole) {
    const host::TestFolders folders;
    const auto film = Film::open(host::readFile("video/overture.mp4").value_or(""));
    ASSERT_TRUE(film);
    size_t samples = 0;
    double seconds = 0;
    for (; !film->over(); seconds += 0.5) {
        ASSERT_LT(seconds, 30);
        // Each jump of half a second has to bring a new picture. The last jump may go past the end
        // by up to that much, which the tolerance of one second for the sound allows.
        EXPECT_TRUE(film->advance(seconds)) << "it stands still after " << seconds;
        samples += film->takeSound().size();
    }
    EXPECT_GT(seconds, 15);
    EXPECT_NEAR(static_cast<double>(samples) / 2 / Film::frequency, seconds, 1);
}

}  // namespace
}  // namespace engine
