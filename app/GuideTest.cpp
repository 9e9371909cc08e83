// Plays the guide against the real local server, as a newcomer who taps nothing but what it shows.
#include <gmock/gmock.h>

#include "app/testing/LocalGameTest.h"
#include "base/Language.h"
#include "game/guide/newHandWindow.h"
#include "net/ConnectServerManager.h"
#include "ui/DialogManager.h"

namespace korvalt {

void PrintTo(const GuideStep& step, std::ostream* out) { *out << step.chain << ',' << step.step; }

namespace {

using testing::ElementsAreArray;

std::vector<GuideStep> steps(const std::vector<std::pair<int, int>>& chains) {
    std::vector<GuideStep> steps;
    for (const auto& [chain, count] : chains)
        for (int step = 1; step <= count; ++step) steps.push_back({chain, step});
    return steps;
}

class GuideTest : public LocalGameTest {
protected:
    explicit GuideTest(host::ScreenSize screen = {640, 960}) : LocalGameTest(screen, true) {
        timePasses();
        engine::stage().root().every([this] {
            if (Config->guideStep && (seen.empty() || seen.back() != *Config->guideStep))
                seen.push_back(*Config->guideStep);
        }, 0, "steps");
    }
    void TearDown() override {
        if (HasFailure()) road.picture("guide_failed");
    }

    // Before the first tap of each step.
    void playGuide(const std::function<void()>& atEachStep) {
        road.playGuide([&, known = std::vector<GuideStep>()]() mutable {
            if (!Config->guideStep || std::ranges::count(known, *Config->guideStep) > 0) return;
            known.push_back(*Config->guideStep);
            atEachStep();
        });
        ASSERT_TRUE(pilot.until([&] { return server->player("Ada").init().guidecomplete(); }));
        EXPECT_EQ(server->player("Ada").user().gem(), 99) << "one was paid, and the gift came once";
    }
    void picture() {
        const GuideStep step = *Config->guideStep;
        road.picture("guide_" + std::to_string(step.chain) + "_" + std::to_string(step.step));
    }

    std::vector<GuideStep> seen;
};

struct GuideOnScreens : GuideTest, testing::WithParamInterface<host::ScreenSize> {
    GuideOnScreens() : GuideTest(GetParam()) {}
};

TEST_P(GuideOnScreens, LeadsThroughAllSteps) {
    road.enterAsNewPlayer("Ada");
    playGuide([this] { picture(); });
    EXPECT_THAT(seen, ElementsAreArray(steps({{1, 7}, {2, 10}, {3, 5}, {5, 8}, {6, 4}, {7, 1}})));
}

INSTANTIATE_TEST_SUITE_P(Guide, GuideOnScreens,
                         testing::Values(host::ScreenSize{640, 960}, host::ScreenSize{720, 1600},
                                         host::ScreenSize{1536, 2048}),
                         [](const auto& screen) { return "Wide" + std::to_string(screen.param.width); });

}  // namespace
}  // namespace korvalt
