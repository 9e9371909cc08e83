// A game that runs for hours needs no more memory, nodes and files than at first. Neither does the server,
// which runs in the same program.
#include <malloc.h>

#include <algorithm>
#include <filesystem>
#include <functional>
#include <limits>

#include "app/testing/LocalGameTest.h"
#include "net/Transport.h"
#include "protocol/session.pb.h"
#include "server/rules/Chat.h"
#include "server/testing/Riches.h"
#include "ui/Dialog.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

class EnduranceTest : public LocalGameTest {
protected:
    struct Size {
        std::size_t memory, nodes, files;
    };
    Size size() const {
        const std::function<std::size_t(const engine::Node&)> count = [&](const engine::Node& node) {
            std::size_t nodes = 1;
            for (const auto& child : node.children()) nodes += count(*child);
            return nodes;
        };
        std::size_t files = 0;
        for (const auto& file : std::filesystem::recursive_directory_iterator(folders_.writable))
            if (file.is_regular_file()) files += file.file_size();
        return {mallinfo2().uordblks, count(engine::stage().root()), files};
    }
    // The least of three rounds, since now and then a message is still there.
    Size sizeAfter(const std::function<void()>& round) const {
        constexpr auto most = std::numeric_limits<std::size_t>::max();
        Size least{most, most, most};
        for (int i = 0; i < 3; ++i) {
            round();
            const Size now = size();
            least = {std::min(least.memory, now.memory), std::min(least.nodes, now.nodes),
                     std::min(least.files, now.files)};
        }
        return least;
    }
};

TEST_F(EnduranceTest, NothingGrows) {
    road.enterAsNewPlayer("Ada");
    server->change("Ada", server::enrich);
    bool heard = false;
    const auto listening = Transport->on<pb::SseHeartBeat>([&] { heard = true; });
    const auto openAll = [&] {
        for (const auto& [name, open] : Windows->all()) {
            // On a busy machine, the player's time may run far ahead of the server's answers, and the server
            // would count as lost.
            heard = false;
            Transport->Send(pb::SceHeartBeat());
            EXPECT_TRUE(pilot.until([&] { return heard; }));
            openWindow(name);
            pilot.wait(0.2f);
            DialogManager->closeAll(true);
            pilot.wait(0.2f);
        }
    };
    const auto hear = [&] {
        for (int i = 0; i < 50; ++i) {
            Transport->Send(pb::SceHeartBeat());
            server->change("Ada", [i](server::Player& ada) {
                ada.mutable_user()->set_gem(1000 + i);
                server::say(ada, pb::SseChat::World).mutable_line()->set_text("Hello");
            });
            pilot.wait(0.05f);
        }
    };
    const auto enterAgain = [&] {
        server.stop();
        pilot.wait(1);
        server.start();
        EXPECT_TRUE(entersAgain());
    };
    const struct {
        const char* what;
        std::function<void()> round;
    } cases[] = {{"windows", openAll}, {"what the server tells", hear}, {"logins", enterAgain}};
    for (const auto& [what, round] : cases) {
        SCOPED_TRACE(what);
        sizeAfter(round);  // what is loaded once, and lists that fill up
        const Size before = sizeAfter(round), after = sizeAfter(round);
        constexpr std::size_t little = 100'000, digits = 500;
        EXPECT_LE(after.memory, before.memory + little);
        EXPECT_LE(after.nodes, before.nodes);
        EXPECT_LE(after.files, before.files + digits);
    }
}

}  // namespace
}  // namespace korvalt
