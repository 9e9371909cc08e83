/*
 * Checks the effects mostly through View::effect(), as windows use them, on widgets that put()
 * makes in the middle layer. What is compared is the number of children, the place on the screen
 * and the opacity over time, each before and after an effect is switched on or off.
 */
#include "engine/Button.h"
#include "engine/ImageView.h"
#include "ui/EffectFactory.h"
#include "ui/testing/UiTest.h"

namespace korvalt {
namespace {

using engine::Vec2;

class EffectTest : public UiTest {
protected:
    template <class T>
    T& put(const char* name, Vec2 place, engine::Size size) {
        T& widget = layer_.make<T>();
        widget.setName(name);
        widget.setPosition(place);
        widget.setSize(size);
        return widget;
    }

    Widget& layer_ = (*Layers)[Layer::Middle];
    // Members are made in the order of their declaration, so this must stay below layer_.
    const View view_{layer_};
};

TEST_F(EffectTest, HangsInItsWidgetOnce) {
    put<engine::Button>("task", {100, 800}, {72, 72}).setPictures("image/zhuUI/Button_renwu.png", "", "");
    put<engine::Button>("hint", {300, 800}, {72, 72}).setPictures("image/zhuUI/Button_task.png", "", "");
    put<engine::Button>("take", {200, 650}, {284, 66}).setSkin("btn_primary");
    put<engine::ImageView>("general", {200, 500}, {100, 100})
        .setPicture("icon/tubiao_renwutouxiang/npc_1.png");
    // The last value says whether the effect lies over its widget. The arrow stands beside its
    // own, so its frame is not compared.
    const std::tuple<const char*, Effect, bool> cases[] = {{"task", Effect::Flash, true},
                                                           {"hint", Effect::Arrow, false},
                                                           {"take", Effect::Reward, true},
                                                           {"general", Effect::Glow, true}};
    for (const auto& [name, effect, covers] : cases) {
        SCOPED_TRACE(name);
        const Widget& widget = view_.get(name);
        // A widget may have children of its own, so the test compares with this number rather than
        // with 0.
        const size_t before = widget.children().size();
        view_.effect(name, effect);
        view_.effect(name, effect);
        ASSERT_EQ(widget.children().size(), before + 1);
        if (!covers) continue;
        // The sprite's parent is the part that must match the widget's frame.
        const auto shown = widget.find("animationSprite1")->parent()->screenFrame(),
                   wanted = widget.screenFrame();
        EXPECT_NEAR(shown.x, wanted.x, 0.01);
        EXPECT_NEAR(shown.top(), wanted.top(), 0.01);
        EXPECT_NEAR(shown.width, wanted.width, 0.01);
    }
    for (const auto& [name, effect, covers] : cases) {
        const size_t before = view_.get(name).children().size();
        view_.effect(name, effect, false);
        // Taking off an effect that is gone must change nothing, so the count falls by one and not
        // by two.
        view_.effect(name, effect, false);
        EXPECT_EQ(view_.get(name).children().size(), before - 1);
    }
}

TEST_F(EffectTest, PulsesBetweenFullAndHalf) {
    const auto& widget = put<engine::ImageView>("quality", {300, 300}, {80, 80});
    view_.effect("quality", Effect::Pulse);
    // Each starts at the opposite end, so that the first reading replaces it.
    int least = 255, most = 0;
    // About 1.7 seconds, which must hold a whole fade from 255 to 100.
    for (int i = 0; i < 100; ++i) {
        pilot.wait(1 / 60.f);
        least = std::min(least, widget.opacity());
        most = std::max(most, widget.opacity());
    }
    EXPECT_EQ(least, 100);
    EXPECT_EQ(most, 255);
    view_.effect("quality", Effect::Pulse, false);
    EXPECT_EQ(widget.opacity(), 255);
}

TEST_F(EffectTest, ZoomsInAboutTheMiddle) {
    auto& row = put<engine::ImageView>("row", {100, 300}, {400, 80});
    row.setAnchor({0, 0});
    EffectFactory::zoomIn(row);
    for (int i = 0; i < 12; ++i) {
        // The middle is (100 + 400 / 2, 300 + 80 / 2). The first look comes before any wait, when
        // the scale is still 0.
        EXPECT_LT((row.screenFrame().centre() - Vec2{300, 340}).length(), 0.01);
        pilot.wait(1 / 60.f);
    }
    // After 0.2 seconds in the loop, this takes it past the 0.3 of the tween.
    pilot.wait(0.2f);
    EXPECT_EQ(row.position(), (Vec2{100, 300}));
    EXPECT_EQ(row.scale(), (Vec2{1, 1}));
}

}  // namespace
}  // namespace korvalt
