// Pulls the game's window larger and smaller while its windows are open.
#include <gmock/gmock.h>

#include <algorithm>
#include <cmath>
#include <iterator>
#include <map>
#include <set>

#include "app/Modules.h"
#include "app/testing/Buttons.h"
#include "app/testing/Enter.h"
#include "engine/CheckBox.h"
#include "engine/testing/TestWindow.h"
#include "host/testing/TestFolders.h"
#include "server/testing/Riches.h"
#include "ui/AlertMsg.h"
#include "ui/Animation.h"

namespace korvalt {
namespace {

// Checks that a window pulled to a height looks just as if it had been opened at it. look opens
// the window under test at one height, walks through its tabs and has add write down the visible
// nodes as lines of text, before and after pulling it to the other height. The test calls it once
// in each direction, and difference compares the records of equal height. If they differ,
// everything is repeated with more patience.
constexpr const char* longRules = "LongRules";  // more than any screen holds

class WindowSizesTest : public testing::TestWithParam<std::string> {
protected:
    // What can be seen, and where.
    using Places = std::multiset<std::string>;
    using Tabs = std::map<std::string, Places>;

    // The modules have to exist before the game is entered and before Windows can take another
    // entry.
    WindowSizesTest() {
        makeModules(modules);
        enter(pilot, server, server::enrich);
        Windows->add(longRules, [](auto&) -> Dialog& {
            std::string text;
            for (int rule = 1; rule <= 50; ++rule) text += "Rule " + std::to_string(rule) + "\n";
            AlertMsg->showExplanation(text, "Rules");
            return *AlertMsg->openExplanation();
        });
    }

    // Writes down a node and its children, with around as the vertical range that can be seen.
    // With a range from 0 to 900, a node from 880 to 950 counts and one from 900 to 950 does not,
    // nor do its children. Only heights matter, as the width stays 640.
    static void add(Places& places, const engine::Node& node, engine::Rect around, std::string path = {}) {
        const engine::Rect frame = node.screenFrame();
        // Animations are at another place each time.
        if (!node.visible() || dynamic_cast<const Animation*>(&node) || node.name().starts_with("effect_") ||
            frame.y >= around.top() || frame.top() <= around.y)
            return;
        if (node.clips()) around = frame;
        const std::string_view kind = node.kind();
        if (!node.name().empty()) path += "/" + node.name();
        // Plain Widgets without a name leave no line, but their children are still visited.
        // Rounding keeps fractions of a pixel from counting as a difference: 119.6 and 120.2 both
        // become 120.
        if (!node.name().empty() || kind != "Widget")
            places.insert(path + " (" + std::string(kind) + ") from " + std::to_string(std::lround(frame.y)) +
                          " to " + std::to_string(std::lround(frame.top())));
        for (const auto& child : node.children()) add(places, *child, around, path);
    }

    // Opens the window at one height, and pulls it to another under each of its tabs.
    void look(int height, Tabs& opened, int other, Tabs& pulled, float patience) {
        DialogManager->closeAll(true);
        window.resize(640, height);
        // A tap may close the dialog, so the handle is tested before each use.
        const engine::Handle<Dialog> dialog = openWindow(GetParam());
        const auto see = [&](Tabs& tabs, const std::string& tab) {
            (void)pilot.until([] { return false; }, patience);  // the server answers meanwhile
            if (dialog) add(tabs[tab] = {}, dialog->root(), engine::stage().root().screenFrame());
        };
        std::set<const engine::Node*> known;
        // Pulls the window back to its first height before looking for tabs, because the places to
        // tap are measured at that height. Each tab tapped is searched in turn for tabs of its
        // own.
        const std::function<void(const std::string&)> leaf = [&](const std::string& tab) {
            see(opened, tab);
            window.resize(640, other);
            see(pulled, tab);
            window.resize(640, height);
            std::vector<std::pair<std::string, engine::Vec2>> others;
            if (dialog)
                each(dialog->root(), [&](const engine::Node& node) {
                    const auto* box = dynamic_cast<const engine::CheckBox*>(&node);
                    // Boxes already selected become known too, and are not tapped later.
                    // CheckBox_2 gives the tab "_2", and CheckBox_1 found beneath it "_2_1".
                    // Tapping waits until the walk is over, since it may change the tree.
                    if (box && box->name().starts_with("CheckBox_") && known.insert(box).second &&
                        !box->selected())
                        others.emplace_back(tab + box->name().substr(8), box->screenFrame().centre());
                });
            for (const auto& [next, place] : others) {
                pilot.tap(place);
                leaf(next);
            }
        };
        leaf("");
    }

    static std::string difference(const Tabs& opened, const Tabs& pulled) {
        std::string all;
        for (const auto& [tab, places] : opened) {
            const auto found = pulled.find(tab);
            const Places other = found == pulled.end() ? Places() : found->second;
            Places gone, come;
            // Both sets are sorted, as set_difference requires, and duplicates count: two equal
            // lines against one leave one. A node that moved appears twice, under "not" with its
            // old place and under "but" with its new one.
            std::ranges::set_difference(places, other, std::inserter(gone, gone.end()));
            std::ranges::set_difference(other, places, std::inserter(come, come.end()));
            if (gone.empty() && come.empty()) continue;
            all += "\ntab " + tab;
            for (const std::string& place : gone) all += "\n  not " + place;
            for (const std::string& place : come) all += "\n  but " + place;
        }
        return all;
    }

    host::TestFolders folders;
    engine::TestWindow window;
    engine::Pilot pilot;
    server::LocalServer server;
    // Declared last and so destroyed first, while the window, the pilot and the server still
    // exist.
    Modules modules;
};

TEST_P(WindowSizesTest, LooksAsIfItHadBeenOpenedAtThatSize) {
    std::string differs;
    for (const float patience : {0.5f, 3.f}) {  // a busy server needs longer
        Tabs openedLow, openedHigh, pulledLow, pulledHigh;
        // The records cross over: what this call pulls to 1422 is compared with what the next one
        // opens there.
        look(900, openedLow, 1422, pulledHigh, patience);
        look(1422, openedHigh, 900, pulledLow, patience);
        differs = difference(openedLow, pulledLow) + difference(openedHigh, pulledHigh);
        if (differs.empty()) break;
    }
    EXPECT_EQ(differs, "");
}

std::vector<std::string> tried() {
    std::vector<std::string> names = allWindows();
    // Battles go on meanwhile, and the campaign stays where it was scrolled to.
    for (const char* other : {"SceneBattle", "SceneBattleRandom", "CampaignWindow"}) std::erase(names, other);
    // Added by hand, because the fixture registers it only when a test starts, long after these
    // names are needed.
    names.emplace_back(longRules);
    return names;
}

INSTANTIATE_TEST_SUITE_P(All, WindowSizesTest, testing::ValuesIn(tried()),
                         [](const auto& window) { return window.param; });

}  // namespace
}  // namespace korvalt
