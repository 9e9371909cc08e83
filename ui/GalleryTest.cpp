// Takes a picture of everything that windows are made of, on the smallest, the tallest and the widest screen:
// build/pictures/gallery_*.png. Look at them after a change to the framework or the look.
#include "base/DBCManager.h"
#include "base/IconsConfig.h"
#include "base/Language.h"
#include "engine/Button.h"
#include "engine/ImageView.h"
#include "ui/AlertMsg.h"
#include "ui/Animation.h"
#include "ui/BaseWindow.h"
#include "ui/EffectFactory.h"
#include "ui/List.h"
#include "ui/Loading.h"
#include "ui/Rewards.h"
#include "ui/testing/TestPlayer.h"
#include "ui/testing/UiTest.h"

namespace korvalt {
namespace {

// Each test runs once for each screen that allScreens() names, so places that depend on the height
// are worked out from the stage.
class GalleryTest : public OnAllScreens<UiTest> {
protected:
    GalleryTest() : OnAllScreens("gallery") {
        DBCManager->loadAll();
        // Must be there before a test asks Player for an item or for what he can pay.
        modules.make<TestPlayer>(Player);
        auto& scene = (*Layers)[Layer::Bottom].make<engine::ImageView>("map/cityScene.png");
        scene.setPosition(320, engine::stage().height() / 2);
    }

    // Takes a picture of what is open, and then closes all of it.
    void show(const std::string& name, const std::string& words = "…") {
        picture(name, words);
        // By force, so that dialogs which stay through a sweep do not get into the next picture.
        // The wait lets their motion end. Things put straight into a layer are no dialogs and
        // stay.
        DialogManager->closeAll(true);
        pilot.wait(0.5f);
    }
};

// The names must match those that Harbour fills in. The button keeps its own text, and ends at 440
// + 128 = 568, which leaves the same 12 at the right as the picture has at the left.
const char* const shipRow = R"(
panel row 0 0 580 100 skin=row
  image picture 12 12 76 76
  label name 102 12 320 36
  label note 102 50 320 30 note
  button sail 440 16 128 68 skin=btn_secondary text="Sail"
)";

// ListTest takes more pictures of lists.
struct Harbour : BaseWindow {
    explicit Harbour(WindowTabs tabs) : BaseWindow(std::move(tabs), "Harbour") { setTabTip(2, 5); }
    // The number of the tab is not used, so each page shows the same three ships.
    void initPage(View page, int) override {
        // "ship" names the row's layout, the file ui/ship.layout that the test writes.
        List<std::string>(addItemsPanel(page), "ship")
            .show({"Osprey", "Grey Heron", "Kittiwake"}, [](ListRow row, const std::string& ship) {
                row.text("name", ship);
                row.text("note", "Ready to sail");
                row.icon("picture", "icon/prop0/baoxiang_1.png");
            });
    }
};

TEST_P(GalleryTest, Windows) {
    // Before the first window opens, because its list needs this layout for the rows.
    EXPECT_TRUE(host::writeFile("ui/ship.layout", shipRow));
    open<Harbour>(WindowTabs{});
    show("window", "Osprey Ready to sail Sail baoxiang_1 Grey Heron");
    open<Harbour>(WindowTabs{{"Ships", "Sailors", "Trade"}});
    show("window_tabs", "Ships (on) 5 Sailors Trade Harbour");
    // The second list of names makes a second row of tabs under the first.
    open<Harbour>(WindowTabs{{"Ships", "Sailors", "Trade"}, {"Near", "Far", "Lost"}});
    show("window_two_rows", "Ships (on) 5 Sailors Trade Near (on) Far");
}

TEST_P(GalleryTest, Boxes) {
    // The `ok` action is empty, as no button is tapped here.
    AlertMsg->showDialog("Sir Aldous turns back and is home in four minutes. The rally goes on without him.",
                         {.title = "Recall the march?", .okText = "Recall", .ok = [] {}});
    show("box_two_buttons", "Recall the march? … Cancel Recall");
    AlertMsg->showDialog("Your city is safe.");
    show("box_one_button", "Your city is safe. OK");
    // The answer is not needed: the player has 100 gems, so asking for 250 brings up the box that
    // is wanted.
    canPay({Currency::Gem, 250});
    show("box_gems", "This costs 250 gems, and you have 100.");
    AlertMsg->showFloatMsg("Forge is now level 9");
    show("message", "Forge is now level 9");
    loginRewardPrompt(Player->getRawItem(RewardType::Prop, "50001"), 3);
    show("item", "zhaomuka_1 Village Notice Number: 3");
    std::string rules;
    for (int i = 1; i <= 30; ++i)
        rules +=
            std::to_string(i) + ". Each lord may send one general, who comes back when the boss is beaten.\n";
    AlertMsg->showExplanation(rules, "Rules");
    show("rules");
}

TEST_P(GalleryTest, WhatMoves) {
    Widget& layer = (*Layers)[Layer::Middle];
    // Takes the widget as its own type and returns it so, which lets the lines below call
    // setPictures() or setSkin() without a cast.
    const auto put = [&]<class T>(std::unique_ptr<T> widget, engine::Vec2 place, engine::Size size) -> T& {
        widget->setPosition(place);
        widget->setSize(size);
        return layer.add(std::move(widget));
    };
    // Heights are counted from the middle of the stage, so the group keeps its arrangement on each
    // screen.
    const float middle = engine::stage().height() / 2;
    layer.make<Animation>("animation/scene/Castle.xml").setPosition(60, middle + 330);
    layer.make<Animation>("animation/scene/LevelUp.xml").setPosition(460, middle + 240);
    layer.make<Animation>("animation/war/anim_30003.xml", "attack").setPosition(160, middle - 40);
    auto& foe = layer.make<Animation>("animation/war/anim_20005.xml");
    foe.setPosition(400, middle - 40);
    // A negative width scale mirrors the figure, so it faces the other way.
    foe.setScale({-1, 1});
    auto& task = put(std::make_unique<engine::Button>(), {80, middle - 140}, {72, 72});
    task.setPictures("image/zhuUI/Button_renwu.png", "", "");
    // The size has been set by now. The effect is fitted to it here and does not follow a later
    // change.
    EffectFactory::create(Effect::Flash, task);
    auto& hint = put(std::make_unique<engine::Button>(), {280, middle - 140}, {72, 72});
    hint.setPictures("image/zhuUI/Button_task.png", "", "");
    EffectFactory::create(Effect::Arrow, hint);
    auto& general = put(std::make_unique<engine::ImageView>(), {540, middle - 160}, {100, 100});
    general.setPicture("icon/tubiao_renwutouxiang/npc_1.png");
    EffectFactory::create(Effect::Glow, general);
    auto& take = put(std::make_unique<engine::Button>(), {200, middle - 260}, {284, 66});
    take.setSkin("btn_primary");
    take.setText(phrase("KV_MC_GET"));
    EffectFactory::create(Effect::Reward, take);
    show("what_moves");

    RequestLoading waiting;
    waiting.show();
    show("waiting");
    // Hidden by hand, since show() closes dialogs only; otherwise it could still be there in the
    // next picture.
    waiting.hide();
    // It appears by being made, without a call to show it, and lasts until the test ends.
    const FullScreenloading loading;
    show("loading");
}

INSTANTIATE_TEST_SUITE_P(Screens, GalleryTest, allScreens(), screenName);

}  // namespace
}  // namespace korvalt
