/*
 * Checks how Settings takes values from a real file and from options, and what it tells the user
 * about wrong ones. The helper read() writes the lines to a file in a test folder and passes the
 * options on as main() would get them.
 */
#include "host/Settings.h"

#include <gmock/gmock.h>

#include <fstream>

#include "host/testing/TestFolders.h"

namespace host {

using testing::HasSubstr;
using testing::internal::CaptureStderr;
using testing::internal::GetCapturedStderr;

class SettingsTest : public testing::Test {
protected:
    // Each call replaces the file, but settings keeps its values between the calls of one test.
    std::optional<int> read(std::vector<const char*> options, const std::string& lines = "") {
        std::ofstream(file) << lines;
        // The first argument is the program's path; messages show only its last part.
        options.insert(options.begin(), "./korvalt");
        return settings.read(file, options.size(), options.data());
    }

    TestFolders folders{"."};
    const std::string file = folders.writable + "/settings";
    // An object of its own for each test, instead of the shared settings(), keeps values from
    // passing between tests.
    Settings settings;
};

// The size stands in both places and the option's must remain, while debug comes from the file
// alone. The "\r" and the spaces in the lines test the trimming, and the address gains its "/".
TEST_F(SettingsTest, OptionsWinOverTheFile) {
    EXPECT_EQ(read({"--size", "720x1600", "--headless", "--store=TX"},
                   "# a comment\n\nsize = 1x1\r\n login-url=https://login.example \ndebug = true\n"),
              std::nullopt);
    EXPECT_EQ(settings.size->width, 720);
    EXPECT_EQ(settings.size->height, 1600);
    EXPECT_TRUE(settings.headless);
    EXPECT_TRUE(settings.debug);
    EXPECT_EQ(settings.store, "TX");
    EXPECT_EQ(settings.loginUrl, "https://login.example/");
    EXPECT_EQ(settings.data, "assets");
}

TEST_F(SettingsTest, AWrongValueGetsOneLineAndStatus2) {
    const struct {
        std::vector<const char*> options;
        std::string lines, told;
    } cases[] = {
        {{"--size", "640"}, "", "korvalt: --size can't be \"640\", expected WIDTHxHEIGHT"},
        {{"--size", "0x960"}, "", "can't be"},
        {{"--size", "640x960x2"}, "", "can't be"},
        {{"--size"}, "", "--size needs a value: WIDTHxHEIGHT"},
        {{"--login-url", "localhost"}, "", "expected http://HOST:PORT/"},
        {{"--data", "/missing"}, "", "expected FOLDER"},
        {{"--home", "/proc/korvalt"}, "", "expected WRITABLE-FOLDER"},
        {{"--headless=maybe"}, "", "expected true or false"},
        {{"--colour", "red"}, "", "there is no option --colour"},
        {{"size"}, "", "there is no option size"},
        {{}, "debug = true\ncolour = red\n", "settings, line 2: there is no setting colour"},
        {{}, "debug", "line 1: expected NAME = VALUE"},
    };
    for (const auto& [options, lines, told] : cases) {
        CaptureStderr();
        EXPECT_EQ(read(options, lines), 2) << told;
        const std::string output = GetCapturedStderr();
        EXPECT_THAT(output, HasSubstr(told));
        // Exactly one line end shows that reading stops at the first mistake.
        EXPECT_EQ(std::ranges::count(output, '\n'), 1);
    }
    testing::internal::CaptureStdout();
    // The wrong size would give 2 if --help weren't looked for first.
    EXPECT_EQ(read({"--size", "wrong", "--help"}), 0);
    EXPECT_THAT(testing::internal::GetCapturedStdout(), HasSubstr("--login-url http://HOST:PORT/"));
}

TEST_F(SettingsTest, FoldersMayBeginAtTheUsersHome) {
    // Copied before setenv() replaces it, and put back at the end, since the environment is shared
    // by the tests of this process.
    const std::string home = getenv("HOME") ? getenv("HOME") : ".";
    setenv("HOME", folders.writable.c_str(), 1);
    // The second path has its "~" in the middle, where it is an ordinary folder name and must
    // stay.
    const std::string games = folders.writable + "/games", tilde = folders.writable + "/~/games";
    EXPECT_EQ(read({}, "home = ~/games"), std::nullopt);
    EXPECT_EQ(settings.home, games);
    EXPECT_EQ(read({"--data=~", ("--home=" + tilde).c_str()}), std::nullopt);
    EXPECT_EQ(settings.data, folders.writable);
    EXPECT_EQ(settings.home, tilde);
    setenv("HOME", home.c_str(), 1);
}

}  // namespace host
