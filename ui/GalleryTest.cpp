// Takes a picture of everything that windows are made of, on the smallest, the tallest and the widest screen:
// build/pictures/gallery_*.png. Look at them after a change to the framework or the look.
#include "base/DBCManager.h"
#include "base/IconsConfig.h"
#include "engine/ImageView.h"
#include "ui/AlertMsg.h"
#include "ui/NewhandGift.h"
#include "ui/Rewards.h"
#include "ui/testing/TestPlayer.h"
#include "ui/testing/UiTest.h"

namespace korvalt {
namespace {

class GalleryTest : public UiTest, public testing::WithParamInterface<engine::StageSettings> {
protected:
    GalleryTest() : UiTest(GetParam()) {
        DBCManager->loadAll();
        modules.make<TestPlayer>(Player);
        auto& scene = (*Layers)[Layer::Bottom].make<engine::ImageView>("map/cityScene.png");
        scene.setPosition(320, engine::stage().height() / 2);
    }

    // What is open now, half a second later; then all of it closes.
    void show(const std::string& name) {
        pilot.wait(0.5f);
        pilot.picture("gallery_" + name + "_" + std::to_string(GetParam().width));
        DialogManager->closeAllAndKillQueue(true);
        pilot.wait(0.5f);
    }
};

TEST_P(GalleryTest, Boxes) {
    AlertMsg->showDialog("Sir Aldous turns back and is home in four minutes. The rally goes on without him.",
                         {.title = "Recall the march?", .ok = [] {}});
    show("box_two_buttons");
    AlertMsg->showDialog("Your city is safe.");
    show("box_one_button");
    checkMoneyEnough(Currency::Gem, 1e9);
    show("box_gems");
    AlertMsg->showFloatMsg("Forge is now level 9");
    show("toast");
    AlertMsg->showFloatMsg(
        "The alliance has chosen another leader, and the old one keeps his seat in the council.");
    show("toast_long");
    showNewhandMsg();
    show("gift");
    loginRewardPrompt(Player->getRawItem(RewardType::Prop, "50001"), 3);
    show("item");
    std::string rules;
    for (int i = 1; i <= 30; ++i)
        rules +=
            std::to_string(i) + ". Each lord may send one general, who comes back when the boss is beaten.\n";
    AlertMsg->showUnionDialog(rules, "Rules");
    show("rules");
}

INSTANTIATE_TEST_SUITE_P(Screens, GalleryTest,
                         testing::Values(engine::StageSettings{.width = 640, .height = 960},
                                         engine::StageSettings{.width = 720, .height = 1600},
                                         engine::StageSettings{.width = 1536, .height = 2048}),
                         [](const auto& info) { return "Width" + std::to_string(info.param.width); });

}  // namespace
}  // namespace korvalt
