/*
 * Checks how events and signals reach their listeners, and in which order a set of modules ends.
 * The fixture makes a new Config for each test, and its observer carries the events. Listeners
 * write into one list of calls, so comparing that list shows both who was called and in which
 * order.
 */
#include "base/Observer.h"

#include <gmock/gmock.h>

#include <stdexcept>
#include <string>

#include "base/Config.h"
#include "base/Watcher.h"
#include "host/testing/LogCapture.h"

namespace korvalt {
namespace {

using testing::ElementsAre;

inline constexpr Event<const std::string&, int> sold{"sold"};
inline constexpr Event<> closed{"closed"};

class ObserverTest : public testing::Test {
protected:
    ObserverTest() { modules.make(Config); }

    Modules modules;
    std::vector<std::string> calls;
};

TEST_F(ObserverTest, CallsFromTheNewestToTheOldest) {
    Observer& bus = Config->dispather;
    // Kept outside the listeners, because the third one resets two of these and fills late while
    // the event is being sent.
    Subscription first = bus.watch(closed, [&] { calls.push_back("first"); }), late;
    const Subscription second = bus.watch(closed, [&] { calls.push_back("second"); });
    // As the newest it runs first. It drops first before its turn comes, so first is skipped in
    // this same send, while late has to wait for the next one.
    Subscription third = bus.watch(closed, [&] {
        calls.push_back("third");
        third.reset();
        first.reset();
        late = bus.watch(closed, [&] { calls.push_back("late"); });
    });
    bus.send(closed);
    EXPECT_THAT(calls, ElementsAre("third", "second"));
    bus.send(closed);
    EXPECT_THAT(calls, ElementsAre("third", "second", "late", "second"));
}

TEST_F(ObserverTest, ListenersStayForTheNextLogin) {
    const Subscription older = Config->dispather.watch(closed, [&] { calls.push_back("older"); });
    const Subscription newer = Config->dispather.watch(closed, [&] {
        calls.push_back("newer");
        // Resets Config, which holds the observer, in the middle of a send. The older listener
        // must still get this event, and both must get the next.
        modules.restoreOriginal();
    });
    Config->mx = 7;
    Config->dispather.send(closed);
    // Shows that the reset did take place, so the calls below aren't kept merely because nothing
    // happened.
    EXPECT_EQ(Config->mx, 0);
    Config->dispather.send(closed);
    EXPECT_THAT(calls, ElementsAre("newer", "older", "newer", "older"));
}

TEST_F(ObserverTest, AFailingListenerCostsOnlyItself) {
    host::LogCapture log;
    const Subscription sound = Config->dispather.watch(
        sold, [&](const std::string& what, int number) { calls.push_back(what + std::to_string(number)); });
    // Subscribed last and so called first: its exception comes before sound has had its turn.
    const Subscription broken =
        Config->dispather.watch(sold, [](const std::string&, int) { throw std::runtime_error("no row"); });
    Config->dispather.send(sold, "ship", 3);
    EXPECT_THAT(calls, ElementsAre("ship3"));
    EXPECT_THAT(log.lines, ElementsAre("A listener of sold failed: no row"));
}

// Two windows of one class are told apart, and one that is gone is not called.
TEST_F(ObserverTest, AWatcherHearsForAsLongAsItLives) {
    struct Window : Watcher {
        Window(Signal<int>& changed, std::vector<std::string>& calls) {
            watch(changed, [&calls] { calls.push_back("changed"); });
            watch(sold, [&calls](const std::string& what, int) { calls.push_back(what); });
        }
        using Watcher::stopWatching;
    };
    Signal<int> changed;
    Window first(changed, calls);
    {
        const Window second(changed, calls);
        changed.emit(1);
        EXPECT_THAT(calls, ElementsAre("changed", "changed"));
    }
    // The second window ended with its block, so "ship" is added once, by first.
    Config->dispather.send(sold, "ship", 1);
    EXPECT_THAT(calls, ElementsAre("changed", "changed", "ship"));
    first.stopWatching();
    changed.emit(2);
    EXPECT_EQ(calls.size(), 3u);
}

// Each module is made after those it stands on, and ends before them.
TEST(Modules, EndInTheOppositeOrder) {
    // Static because a local class such as Part can't use the automatic variables of the function
    // around it.
    static std::string order;
    struct Part {
        explicit Part(char n) : name(n) { order += name; }
        ~Part() { order += name; }
        char name;
    };
    // They must outlive the set below, whose holders write null into them when they end.
    static Module<Part> a, b;
    order.clear();
    {
        Modules modules;
        modules.make(a, 'a');
        modules.make(b, 'b');
        EXPECT_EQ(b->name, 'b');
    }
    EXPECT_EQ(order, "abba");
    EXPECT_FALSE(a);
}

}  // namespace
}  // namespace korvalt
