// Logs in to the real local server while something is wrong with the device or the server.
#include <gmock/gmock.h>

#include <filesystem>

#include "app/testing/LocalGameTest.h"
#include "host/testing/LogCapture.h"
#include "state/UserData.h"

namespace korvalt {
namespace {

class LoginTest : public LocalGameTest {
protected:
    // Getting into the game isn't enough, because a new guest would get in too; only the name
    // shows that it is the old city.
    bool entersAs(const std::string& lord) {
        road.waitFor("TextButton_jinru", 20);
        pilot.tap("TextButton_jinru");
        return entersAgain() && pilot.until([&] { return UserData->name() == lord; });
    }
};

TEST_F(LoginTest, AGuestFindsHisCityAgain) {
    road.enterAsNewPlayer("Ada");
    const std::string file = host::writableFolder() + "shareobjectdata.dat";
    const std::string sound = *host::readOwnFile(file);
    const auto write = [&](std::string_view content) { ASSERT_TRUE(host::writeFile(file, content)); };
    std::string otherName = sound;
    // Twelve bytes from the start of the key lie the six letters of "openid" and six more, so the
    // change hits what follows the key. Flipping the lowest bit always gives a different byte, and
    // the length stays the same.
    otherName[sound.find("openid") + 12] ^= 1;
    const std::pair<const char*, std::function<void()>> damages[] = {
        {"deleted", [&] { std::filesystem::remove(file); }},
        {"empty", [&] { write(""); }},
        {"cut off", [&] { write(sound.substr(0, sound.size() / 2)); }},
        {"one letter of who he is", [&] { write(otherName); }},
        {"unreadable",
         [&] {
             // A directory under the file's name can be neither read nor overwritten as a file.
             // The file has to go first, or the directory couldn't be made.
             std::filesystem::remove(file);
             std::filesystem::create_directory(file);
         }},
    };

    const host::LogCapture log;
    for (const auto& [name, damage] : damages) {
        SCOPED_TRACE(name);
        damage();
        startAgain();
        EXPECT_TRUE(entersAs("Ada"));
    }

    // The login server knows nobody for a while.
    server->misbehave([](server::Mischief& mischief) { mischief.refuse = 11; });
    startAgain();
    // The button must stay away for the whole time, so this wait is meant to run out.
    EXPECT_FALSE(pilot.until([&] { return pilot.sees("TextButton_jinru"); }, 8));
    road.picture("unknown");
    server->misbehave([](server::Mischief& mischief) { mischief = {}; });
    startAgain();
    EXPECT_TRUE(entersAs("Ada"));
}

}  // namespace
}  // namespace korvalt
