#include "ui/AlertMsg.h"

#include "host/testing/LogCapture.h"
#include "ui/Guide.h"
#include "ui/testing/UiTest.h"

namespace korvalt {
namespace {

using testing::ElementsAre;

class AlertMsgTest : public UiTest {
protected:
    std::function<void()> says(const std::string& word) {
        return [this, word] { heard.push_back(word); };
    }
    void answer(const char* button) {
        pilot.wait(0.5f);
        pilot.tap(button);
        pilot.tap(engine::Vec2{320, 480});  // meets nothing while the box closes
        pilot.wait(0.5f);
    }

    std::vector<std::string> heard;
    const Subscription guide = Config->dispather.watch(guideMoment, [this](GuideMoment moment) {
        if (moment == GuideMoment::Other) heard.push_back("guide");
    });
};

TEST_F(AlertMsgTest, TheButtonsAnswerOnceAndClose) {
    const struct {
        AlertOptions options;
        const char* button;
        bool cancelShown;
        std::vector<std::string> heard;
    } cases[] = {
        {{}, "queding", false, {"guide"}},
        {{.cancel = says("no")}, "queding", false, {"no", "guide"}},
        {{.ok = says("yes"), .cancel = says("no"), .closed = says("closed")},
         "queding",
         true,
         {"yes", "guide", "closed"}},
        {{.ok = says("yes"), .cancel = says("no")}, "quxiao", true, {"no"}},
        {{.ok = says("yes"), .cancelable = false}, "queding", false, {"yes", "guide"}},
        {{.buttons = false, .closed = says("closed")}, "2ji_tanchuang_tishi", false, {"closed"}},
    };
    for (const auto& [options, button, cancelShown, expected] : cases) {
        SCOPED_TRACE(testing::Message() << "case " << &expected - &cases[0].heard);
        heard.clear();
        AlertMsg->showDialog("Really?", options);
        EXPECT_EQ(pilot.sees("quxiao"), cancelShown);
        answer(button);
        EXPECT_EQ(heard, expected);
        EXPECT_EQ(AlertMsg->getshowDialogLayer(), nullptr);
    }
}

TEST_F(AlertMsgTest, AnActionThatFailsClosesTheBoxAnyway) {
    AlertMsg->showDialog("First");
    AlertMsg->showDialog("Second", {.ok = [] { throw std::runtime_error("no connection"); }});
    host::LogCapture log;
    answer("queding");
    EXPECT_THAT(log.lines, ElementsAre(testing::HasSubstr("no connection")));
    ASSERT_NE(AlertMsg->getshowDialogLayer(), nullptr);
    EXPECT_EQ(AlertMsg->getshowDialogLayer()->textOf("message"), "First");
}

TEST_F(AlertMsgTest, AnAnswerIsNotHiddenBelowTheQuestion) {
    AlertMsg->showDialog(
        "Top", {.ok = [this] { AlertMsg->showDialog("Answer", {.ok = says("seen")}); }, .layer = Layer::Top});
    answer("queding");
    answer("queding");
    EXPECT_THAT(heard, ElementsAre("guide", "seen", "guide"));
}

TEST_F(AlertMsgTest, ToastsComeAndGoAndLetTouchesThrough) {
    AlertMsg->showFloatMsg("");
    EXPECT_EQ(DialogManager->getActivityDialog(), nullptr);
    AlertMsg->showDialog("Below");
    pilot.wait(0.5f);
    AlertMsg->showFloatMsg("Forge is now level 9");
    pilot.wait(0.5f);
    EXPECT_TRUE(pilot.sees("ImageView"));
    answer("queding");
    EXPECT_EQ(AlertMsg->getshowDialogLayer(), nullptr);
    pilot.wait(0.7f);
    EXPECT_FALSE(pilot.sees("ImageView"));
}

}  // namespace
}  // namespace korvalt
