/*
 * Runs dialogs through the real DialogManager and checks what they hear, what they cover and who
 * gets the touches. A Sample writes each of its callbacks into `heard`, and a test can hang an
 * action on such a note through `then`. Motions go on while the pilot waits, so what is checked
 * before a wait is the state in the middle of a motion.
 */
#include "engine/Panel.h"
#include "host/testing/LogCapture.h"
#include "ui/BaseWindow.h"
#include "ui/Guide.h"
#include "ui/testing/UiTest.h"

namespace korvalt {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class DialogTest : public UiTest {
protected:
    // Notes what happens to it.
    struct Sample : Dialog {
        Sample(DialogTest& t, std::string n, DialogStyle style = {})
            : Dialog(std::make_unique<Widget>(), style), test(t), name(std::move(n)) {}
        // Writes "b open" when the dialog b has opened, then looks for an action under just these
        // words. The action runs inside the dialog's callback, so what it throws leaves through
        // that callback.
        void note(const char* what) {
            test.heard.push_back(name + " " + what);
            const auto found = test.then.find(test.heard.back());
            if (found == test.then.end()) return;
            const auto act = found->second;  // which may take itself off the list
            act();
        }
        void postInit() override { note("comes"); }
        void openedCallback() override { note("open"); }
        void preCloseCallback() override { note("goes"); }
        void closeCallback() override { note("closed"); }

        DialogTest& test;
        std::string name;
    };

    Sample& show(std::string name, DialogStyle style = {}) {
        return open<Sample>(*this, std::move(name), style);
    }
    // One second is enough for the motions to end and for closed dialogs to be deleted, so
    // references to them are dead afterwards.
    std::vector<std::string> takeHeard() {
        pilot.wait(1);
        return std::exchange(heard, {});
    }

    std::vector<std::string> heard;
    std::map<std::string, std::function<void()>> then;
};

// `queued` waits its turn; `still` has no motion, so show() and close() go all the way before they
// return.
constexpr DialogStyle queued{.stacked = false}, still{.motion = Motion::None};

TEST_F(DialogTest, TellsEachMomentOnce) {
    engine::Handle<Dialog> dialog = show("a");
    EXPECT_THAT(heard, ElementsAre("a comes"));
    // From its first moment a dialog counts as opened, but as fully opened only after its motion.
    EXPECT_TRUE(dialog->isOpened() && !dialog->isFullOpened() && DialogManager->isTweening());
    pilot.wait(0.5f);
    EXPECT_TRUE(dialog->isFullOpened() && !DialogManager->isTweening());
    dialog->close();
    // The second call must add nothing: "a goes" is expected once.
    dialog->close();
    EXPECT_FALSE(dialog->isOpened());
    EXPECT_THAT(takeHeard(), ElementsAre("a comes", "a open", "a goes", "a closed"));
    EXPECT_FALSE(dialog);

    dialog = show("b", still);
    EXPECT_THAT(heard, ElementsAre("b comes", "b open"));
    dialog->close();
    // The handle is empty at once, although the manager deletes the dialog later.
    EXPECT_FALSE(dialog);
}

// "late" is made before "early", but has priority 2 against -1 and so comes after it. "dropped" is
// closed while it waits: it hears that it goes and is closed, but never that it comes.
TEST_F(DialogTest, TheOthersWaitUntilNoneIsOpen) {
    auto& stacked = show("stacked", still);
    show("late", {.motion = Motion::None, .stacked = false, .priority = 2});
    auto& dropped = show("dropped", queued);
    auto& early = show("early", {.motion = Motion::None, .stacked = false, .priority = -1});
    dropped.close();
    EXPECT_THAT(takeHeard(), ElementsAre("stacked comes", "stacked open", "dropped goes", "dropped closed"));
    stacked.close();
    EXPECT_THAT(takeHeard(), ElementsAre("stacked goes", "stacked closed", "early comes", "early open"));
    auto& above = show("above", still);
    EXPECT_EQ(DialogManager->topDialog(), &above);
    // The queue does not move here, because "early" is still open below.
    above.close();
    EXPECT_EQ(DialogManager->topDialog(), &early);
    takeHeard();
    early.close();
    EXPECT_THAT(takeHeard(), ElementsAre("early goes", "early closed", "late comes", "late open"));
}

// "waits" hears nothing at all: the sweep takes it off the list before it closes "a". "stays" is
// not sweepable, so it goes only by force.
TEST_F(DialogTest, ASweepClosesAllAndForgetsThoseThatWait) {
    show("a");
    show("stays", {.motion = Motion::None, .sweepable = false});
    show("waits", queued);
    takeHeard();
    DialogManager->closeAll();
    EXPECT_THAT(takeHeard(), ElementsAre("a goes", "a closed"));
    DialogManager->closeAll(true);
    EXPECT_THAT(takeHeard(), ElementsAre("stays goes", "stays closed"));
}

// At any of these moments, a dialog may close itself and all others, open another one, and fail.
TEST_F(DialogTest, MayDoAnythingAtAnyMoment) {
    for (const DialogStyle style : {DialogStyle{}, still})
        for (const char* moment : {"b comes", "b open", "b goes", "b closed"}) {
            SCOPED_TRACE(moment);
            // "b comes" and "b open" arise as b is shown, "b goes" and "b closed" in the
            // closeAll() further down.
            then = {{moment, [this] {
                         then.clear();
                         // When b goes, the sweep has already begun to close "a" too, so none is
                         // open and nothing is done here.
                         DialogManager->find<Sample>() ? DialogManager->find<Sample>()->close() : void();
                         DialogManager->closeAll();
                         show("c").close();
                         throw std::runtime_error("its own mistake");
                     }}};
            host::LogCapture log;
            show("a", style);
            show("b", style);
            show("waits", queued);
            pilot.wait(0.5f);
            DialogManager->closeAll();
            takeHeard();
            // The action clears `then` first and so throws once; that one mistake is logged, and
            // the manager carries on.
            EXPECT_EQ(log.lines.size(), 1u);
            EXPECT_EQ(DialogManager->topDialog(), nullptr);
            // No shield may be left behind, or it would go on taking touches.
            EXPECT_THAT((*Layers)[Layer::Middle].children(), IsEmpty());
        }
}

TEST_F(DialogTest, TouchesMeetTheUppermost) {
    // Counts the taps that get through to the bottom layer. A modal dialog takes them while it
    // comes, stands and goes, so the count stays at 1 until the one that is not modal lets a tap
    // pass.
    int taps = 0;
    (*Layers)[Layer::Bottom].onClick([&] { ++taps; });
    const auto tapAt = [&] { pilot.tap(engine::Vec2{20, 20}); };
    tapAt();
    auto& dialog = show("a");
    tapAt();  // while it comes
    pilot.wait(0.5f);
    tapAt();
    dialog.close();
    tapAt();  // while it goes
    pilot.wait(0.5f);
    EXPECT_EQ(taps, 1);
    show("b", {.modal = false});
    tapAt();
    EXPECT_EQ(taps, 2);
}

TEST_F(DialogTest, WhatAWindowCoversRests) {
    int steps = 0;
    auto& scene = (*Layers)[Layer::Bottom].make<engine::Panel>();
    scene.setSize({100, 100});
    // The opacity differs at each step, so a scene that is seen needs a new picture for each of
    // the 60 frames.
    scene.everySeen([&] { scene.setOpacity(100 + ++steps % 100); });
    // How often it moves in a second, and how often something is drawn.
    const auto counts = [&] {
        steps = 0;
        const int before = engine::stage().frames();
        for (int i = 0; i < 60; ++i) {
            pilot.wait(1.f / 60);
            engine::stage().draw();
        }
        return std::pair(steps, engine::stage().frames() - before);
    };
    EXPECT_EQ(counts(), std::pair(60, 60));
    auto& window = open<BaseWindow>(WindowTabs{}, "Harbour");
    // This second is thrown away: the window is still coming in, and the scene rests only once it
    // is fully open.
    counts();
    EXPECT_EQ(counts(), std::pair(0, 0));
    auto& box = show("box");
    counts();
    EXPECT_EQ(counts(), std::pair(0, 0));
    box.close();
    counts();
    scene.setOpacity(50);
    // Even a change to the covered scene gives nothing to draw.
    EXPECT_FALSE(engine::stage().draw());
    window.close();
    EXPECT_TRUE(engine::stage().draw()) << "it is there from the first frame on";
    EXPECT_EQ(counts(), std::pair(60, 60));
}

// On a desktop the player may tap a button and maximise the window at once.
TEST_F(DialogTest, FillsAWindowThatChangesWhileItOpens) {
    Widget& layer = (*Layers)[Layer::Middle];
    for (const DialogStyle style : {BaseWindow::slides, DialogStyle{}, DialogStyle{.motion = Motion::Flip}})
        for (const float height : {853.f, 1400.f}) {
            layer.setSize({640, 960});
            const auto& window = open<BaseWindow>("biaoti_0", "Harbour", style);
            // A tenth of a second leaves the window in the middle of its motion when the layer
            // becomes shorter or taller. It must end at the new size, not at the one it set out
            // for.
            pilot.wait(0.1f);
            layer.setSize({640, height});
            pilot.wait(0.5f);
            EXPECT_EQ(window.root().screenFrame(), (engine::Rect{0, 0, 640, height}));
            DialogManager->closeAll();
            pilot.wait(0.5f);
        }
}

TEST_F(DialogTest, TellsTheGuide) {
    // Declared before the subscription, and so destroyed after it, since the watcher writes here.
    std::vector<GuideMoment> moments;
    const Subscription guide =
        Config->dispather.watch(guideMoment, [&](GuideMoment moment) { moments.push_back(moment); });
    // Closed before its motion ends, it never counts as open, and as it is no window it tells no
    // Close either.
    show("a").close();
    pilot.wait(0.5f);
    EXPECT_THAT(moments, IsEmpty());
    show("b");
    pilot.wait(0.5f);
    EXPECT_THAT(moments, ElementsAre(GuideMoment::Prompt));
    // The tab is filled as the window comes, but WindowOpen is missing because the window closes
    // before it is fully open.
    open<BaseWindow>(WindowTabs{}, "Harbour").close();
    EXPECT_THAT(moments, ElementsAre(GuideMoment::Prompt, GuideMoment::InitTab, GuideMoment::Close));
}

}  // namespace
}  // namespace korvalt
