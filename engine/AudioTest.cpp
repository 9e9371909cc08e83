/*
 * Runs each test twice, with a device and silent, since the account of what plays should be the
 * same. The sounds are tiny files written into test folders beforehand.
 */
#include "engine/Audio.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include "host/testing/LogCapture.h"
#include "host/testing/TestFolders.h"

namespace engine {
namespace {

// A hundredth of a second of silence, mono, 8 bits.
std::string wave() {
    const auto number = [](uint32_t value) { return std::string(reinterpret_cast<const char*>(&value), 4); };
    // Two fields of 16 bits share one number: 1 | 1 << 16 is format 1 with one channel, 1 | 8 <<
    // 16 one byte for each sample of 8 bits. 36 + 80 counts all that follows the first eight
    // bytes, and 80 samples at 8000 a second last a hundredth of a second.
    return "RIFF" + number(36 + 80) + "WAVEfmt " + number(16) + number(1 | 1 << 16) + number(8000) +
           number(8000) + number(1 | 8 << 16) + "data" + number(80) + std::string(80, '\x80');
}

// With the device of the machine (a dummy one in tests) and without any.
class AudioTest : public testing::TestWithParam<bool> {
protected:
    AudioTest() {
        for (const char* file : {"click.wav", "city.wav", "world.wav"})
            EXPECT_TRUE(host::writeFile(file, wave()));
        EXPECT_TRUE(host::writeFile("broken.wav", "not a sound"));
    }
    host::TestFolders folders_;
    Audio audio_{GetParam()};
};

INSTANTIATE_TEST_SUITE_P(Devices, AudioTest, testing::Bool(),
                         [](const auto& info) { return info.param ? "Silent" : "Device"; });

TEST_P(AudioTest, EffectsStopByTheirIdAndAllTogether) {
    // Repeated, because a single run would be over before the checks.
    const int first = audio_.play("click.wav", true), second = audio_.play("city.wav", true);
    EXPECT_TRUE(0 < first && first < second);
    audio_.stop(first);
    audio_.stop(first);
    audio_.stop(0);
    EXPECT_FALSE(audio_.isPlaying("click.wav"));
    EXPECT_TRUE(audio_.isPlaying("city.wav"));
    audio_.pauseEffects();
    EXPECT_TRUE(audio_.isPlaying("city.wav"));
    audio_.resumeEffects();
    audio_.stopEffects();
    EXPECT_FALSE(audio_.isPlaying("city.wav"));

    // More than the 16 channels hold, so later calls must push out earlier effects and still
    // return an id.
    for (int i = 0; i < 40; ++i) EXPECT_GT(audio_.play("click.wav", true), 0);
    EXPECT_GT(audio_.play("world.wav", true), 0);
    EXPECT_TRUE(audio_.isPlaying("world.wav")) << "the newest takes the place of the oldest";
}

TEST_P(AudioTest, OneMusicTakesThePlaceOfTheOther) {
    audio_.playMusic("city.wav");
    audio_.play("click.wav", true);
    audio_.playMusic("world.wav");
    EXPECT_FALSE(audio_.isPlaying("city.wav"));
    EXPECT_TRUE(audio_.isPlaying("world.wav"));
    audio_.stopMusic();
    EXPECT_FALSE(audio_.isPlaying("world.wav"));
    EXPECT_TRUE(audio_.isPlaying("click.wav"));
}

TEST_P(AudioTest, WhatCannotBePlayedIsLoggedOnce) {
    host::LogCapture log;
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(audio_.play("gone.wav"), 0);
        audio_.playMusic("gone.wav");
    }
    // Four attempts, as effect and as music, share one line.
    EXPECT_EQ(log.lines.size(), 1u);
    // A silent one never reads the file, so it can't tell that it is broken.
    if (GetParam()) return;
    EXPECT_EQ(audio_.play("broken.wav"), 0);
    EXPECT_EQ(audio_.play("broken.wav"), 0);
    EXPECT_EQ(log.lines.size(), 2u);
}

}  // namespace
}  // namespace engine
