// Nobody can bring the server down, neither by what he asks for nor by what he writes into its files.
#include <gtest/gtest.h>

#include <cctype>

#include "host/testing/Fuzz.h"
#include "host/testing/TestFolders.h"
#include "server/rules/Alliances.h"
#include "server/testing/Client.h"
#include "server/testing/Hostile.h"
#include "server/testing/LocalServer.h"
#include "server/testing/PlainSocket.h"
#include "server/testing/Riches.h"

namespace korvalt::server {
namespace {

// Both are in seconds.
constexpr int start = 1'700'000'000, day = 86'400;
constexpr const char* uids[] = {"1", "2", "3"};

// Three rich lords in one alliance.
void settle(World& world) {
    // All three must be admitted and enriched before the next step, which looks up their
    // alliances.
    for (const char* uid : uids) {
        world.admit(uid, 1, std::string("Lord") + uid);
        world.attempt([&] { enrich(*server::world().find(uid)); });
    }
    world.attempt([&] {
        auto& alliances = *server::world().changeAlliances().mutable_alliance();
        // Drops the last two alliances of the list, so that one can then take in lords 2 and 3
        // beside lord 1.
        for (int own = 2; own > 0; --own) alliances.RemoveLast();
        for (const char* uid : {"2", "3"}) letIn(changeAllianceOf(*server::world().find("1")), uid);
    });
}

// They ask for whatever comes to their minds, and now and then time passes.
void besiege(World& world, unsigned luck, int requests) {
    // The same luck is meant to bring the same requests again, so callers pass a number from their
    // own seeded generator or a fixed one.
    Hostile hostile(world, luck);
    for (int i = 0; i < requests; ++i) {
        Player& lord = world.admit(hostile.any(uids));
        world.answer(lord, *hostile.request(lord));
        if (hostile.below(20) == 0) world.pass(world.now() + hostile.below(1000));
    }
}

TEST(EnduranceTest, LordsAskForAnything) {
    const host::TestFolders folders;
    const host::FaultsAlone log;
    std::mt19937 random(1);
    const auto end = host::endOfFuzz(2);
    while (std::chrono::steady_clock::now() < end) {
        // The third argument lies 0 to 79 whole days before the start: for 79 it is 1,693,174,400.
        // The cast keeps the product signed. A new world in each round keeps what one siege did
        // out of the next.
        World world(start, "", start - static_cast<int>(random() % 80) * day);
        settle(world);
        besiege(world, random(), 200);
    }
}

TEST(EnduranceTest, AnythingComesDownTheLine) {
    const host::TestFolders folders;
    const host::FaultsAlone log;
    LocalServer server;
    Client client(server.address());
    client.enterGame("Ann");
    // `end` stops after the Host line, without the blank line that closes a request, so that
    // `call` can add further headers. The plain requests below add the blank line themselves.
    const std::string get = "GET /", end = " HTTP/1.1\r\nHost: localhost\r\n", nothing(4, '\0');
    const std::string call = get + end +
                             "Upgrade: websocket\r\nConnection: Upgrade\r\nSec-WebSocket-Version: 13\r\n"
                             "Sec-WebSocket-Key: dGhlIHNhbXBsZSBub25jZQ==\r\n\r\n";
    // Builds a WebSocket frame as a client sends it: the kind, the length with the mask bit 0x80,
    // four bytes of mask, and the payload. The length has only seven bits here, and 126 and 127
    // announce a longer form, so a payload must stay below 126 bytes.
    const auto frame = [&](char kind, const std::string& payload) {
        return std::string{kind, static_cast<char>(0x80 | payload.size())} + nothing + payload;
    };
    // The authentication, SceInit, an upgrade of the castle, and the end of the connection.
    const std::string said = frame('\x81', client.authentication) + frame('\x82', {"\x04\0", 2}) +
                             frame('\x82', "\x04\x04\x08\x01") + frame('\x88', "");
    // The whole conversation is listed twice, the eight plain requests below once each.
    std::vector<std::string> samples{call + said, call + said};
    for (const char* question :
         {"index.game?mac=1", "index.game?platform=KY&tokenkey=1&openid=2", "index.game?act=1&pwd=2",
          "login.game?openid=1&region=1&roleName=Bell", "GOOGLE/payCallback.game?purchaseData={}&signature=1",
          "TX/payOrder.game?uid=1&itemId=10002", "version.txt", "1.0.0.1/a%2fb.zip"})
        samples.push_back(get + question + end + "\r\n");
    host::fuzz(samples, [&](const std::string& bytes) {
        // Each sample gets a connection of its own, closed when the socket goes out of scope.
        PlainSocket somebody(std::stoi(server.port()));
        somebody.say(bytes);
    });
    // The real check: after all that, the same server must still let a new player in.
    Client next(server.address());
    next.enterGame("Cole");
}

// Remembers the files below a path as they were at construction, so that they can be damaged again
// and again. Files that appear later are neither damaged nor removed.
class Folder {
public:
    explicit Folder(const std::string& path) {
        // Empty files are left out because damage() divides by the size of the remembered content.
        // For the same reason at least one file must remain.
        for (const auto& entry : std::filesystem::recursive_directory_iterator(path))
            if (entry.is_regular_file() && entry.file_size() > 0)
                files_.emplace_back(entry.path(), *host::readFile(entry.path()));
    }

    void restore() const {
        for (const auto& [name, content] : files_) ASSERT_TRUE(host::writeFile(name, content));
    }
    // Deletes a file, cuts it off, or changes a number in it.
    void damage(std::mt19937& random) const {
        // `sound` is the remembered content, while the file itself may have been damaged since the
        // last restore().
        const auto& [name, sound] = files_[random() % files_.size()];
        // A file that an earlier call deleted reads as empty, and is written back empty unless it
        // is deleted again.
        std::string content = host::readFile(name).value_or("");
        // Looks for the next digit from a random place. If the file has become shorter than that,
        // nothing is found and no number changes.
        const std::size_t number = content.find_first_of("0123456789", random() % sound.size());
        const unsigned kind = random() % 20;
        // One call in twenty deletes the file, one in twenty halves it, and the others go for a
        // number.
        if (kind == 0) {
            std::filesystem::remove(name);
            return;
        }
        if (kind == 1) {
            content.resize(content.size() / 2);
        } else if (number < content.size()) {
            constexpr const char* others[] = {"-2147483648", "-1",  "0",     "1",
                                              "7",           "100", "30000", "2147483647"};
            // Digits may run up to the end of the file, where the search finds nothing. If the
            // place lies inside a number, only its tail is replaced: 5000 hit at its second digit
            // can become 5100.
            const std::size_t end = std::min(content.find_first_not_of("0123456789", number), content.size());
            content.replace(number, end - number, others[random() % std::size(others)]);
        }
        ASSERT_TRUE(host::writeFile(name, content));
    }

private:
    std::vector<std::pair<std::string, std::string>> files_;
};

TEST(EnduranceTest, FilesSayAnything) {
    const host::TestFolders folders;
    const host::FaultsAlone log;
    const std::string path = folders.writable + "/";
    {
        // The inner scope ends this world before its files are read below.
        World world(start, path);
        settle(world);
        besiege(world, 1, 1000);
    }
    const Folder files(path);
    std::mt19937 random(1);
    const auto end = host::endOfFuzz(2);
    while (std::chrono::steady_clock::now() < end) {
        // Without this, damage would pile up from round to round until little was left to read.
        files.restore();
        // The ten hits may fall on the same file.
        for (int i = 0; i < 10; ++i) files.damage(random);
        World world(start, path);
        besiege(world, random(), 50);
    }
}

}  // namespace
}  // namespace korvalt::server
