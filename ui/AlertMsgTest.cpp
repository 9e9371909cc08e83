#include "ui/AlertMsg.h"

#include "host/testing/LogCapture.h"
#include "ui/BaseWindow.h"
#include "ui/testing/UiTest.h"

namespace korvalt {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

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

    static constexpr const char* question = "KV_LOGIN_LEAVES_CITY";
    std::vector<std::string> heard;
};

TEST_F(AlertMsgTest, TheButtonsAnswerOnceAndClose) {
    const struct {
        AlertOptions options;
        const char* button;
        bool cancelShown;
        std::vector<std::string> heard;
    } cases[] = {
        {{}, "queding", false, {}},
        {{.cancel = says("no")}, "queding", false, {"no"}},
        {{.ok = says("yes"), .cancel = says("no"), .closed = says("closed")},
         "queding",
         true,
         {"yes", "closed"}},
        {{.ok = says("yes"), .cancel = says("no")}, "quxiao", true, {"no"}},
        {{.ok = says("yes"), .cancelable = false}, "queding", false, {"yes"}},
        {{.buttons = false, .closed = says("closed")}, "2ji_tanchuang_tishi", false, {"closed"}},
    };
    for (const auto& [options, button, cancelShown, expected] : cases) {
        SCOPED_TRACE(testing::Message() << "case " << &expected - &cases[0].heard);
        heard.clear();
        AlertMsg->showDialog(question, options);
        EXPECT_EQ(pilot.sees("quxiao"), cancelShown);
        answer(button);
        EXPECT_EQ(heard, expected);
        EXPECT_EQ(AlertMsg->openBox(), nullptr);
    }
}

TEST_F(AlertMsgTest, AnActionThatFailsClosesTheBoxAnyway) {
    AlertMsg->showDialog("First");
    AlertMsg->showDialog(question, {.ok = [] { throw std::runtime_error("no connection"); }});
    host::LogCapture log;
    answer("queding");
    EXPECT_THAT(log.lines, ElementsAre(testing::HasSubstr("no connection")));
    ASSERT_NE(AlertMsg->openBox(), nullptr);
    EXPECT_EQ(AlertMsg->openBox()->textOf("message"), "First");
}

TEST_F(AlertMsgTest, AnAnswerIsNotHiddenBelowTheQuestion) {
    AlertMsg->showDialog(question, {.ok = [this] { AlertMsg->showDialog(question, {.ok = says("seen")}); },
                                    .layer = Layer::Top});
    answer("queding");
    answer("queding");
    EXPECT_THAT(heard, ElementsAre("seen"));
}

// The price may fall, the work may end, or the window may close: an answer that comes too late does nothing.
TEST_F(AlertMsgTest, AQuestionEndsWithWhatItIsAbout) {
    int price = 3;
    bool works = true;
    engine::Handle<Dialog> window;
    const auto ask = [&] {
        if (!window) window = open<BaseWindow>(WindowTabs{}, "Harbour");
        pilot.wait(0.5f);
        window->view("Panel_neirong")
            .ask({"KV_BUILD_SPEED_UP", [&] { return price; }},
                 {.ok = says("yes"), .stands = [&] { return works; }, .closed = says("closed")});
        pilot.wait(0.5f);
    };
    const auto asked = [&] { return AlertMsg->openBox() != nullptr; };
    ask();
    const engine::Vec2 place = pilot.get<Widget>("message").toScreen({});
    price = 2;
    pilot.wait(3);
    EXPECT_EQ(pilot.get<Widget>("message").toScreen({}), place) << "the box holds still";
    EXPECT_EQ(AlertMsg->openBox()->textOf("message"), phrase("KV_BUILD_SPEED_UP", 2));
    EXPECT_EQ(AlertMsg->openBox()->textOf("title"), phrase("KV_BUILD_SPEED_UP.title"));
    EXPECT_EQ(AlertMsg->openBox()->textOf("queding"), phrase("KV_BUILD_SPEED_UP.ok"));
    works = false;
    pilot.tap("queding");
    pilot.wait(0.5f);
    EXPECT_THAT(heard, ElementsAre("closed"));
    works = true;

    ask();
    works = false;
    pilot.wait(0.5f);
    EXPECT_FALSE(asked());
    works = true;

    heard.clear();
    ask();
    window->close();
    pilot.tap("queding");
    pilot.wait(0.5f);
    EXPECT_FALSE(asked());
    EXPECT_THAT(heard, IsEmpty());

    ask();
    window->close();
    window->ask("KV_Late", {.ok = says("yes")});
    pilot.wait(1);
    EXPECT_FALSE(asked());
}

TEST_F(AlertMsgTest, ToastsComeAndGoAndLetTouchesThrough) {
    AlertMsg->showFloatMsg("");
    EXPECT_EQ(DialogManager->topDialog(), nullptr);
    AlertMsg->showDialog("Below");
    pilot.wait(0.5f);
    AlertMsg->showFloatMsg("Forge is now level 9");
    pilot.wait(0.5f);
    EXPECT_TRUE(pilot.sees("ImageView"));
    answer("queding");
    EXPECT_EQ(AlertMsg->openBox(), nullptr);
    pilot.wait(1.5f);
    EXPECT_FALSE(pilot.sees("ImageView"));

    for (const char* news : {"Forge is now level 9", "New soldiers are ready", "Forge is now level 9"})
        AlertMsg->showFloatMsg(news);
    pilot.wait(0.4f);
    EXPECT_EQ(pilot.get<engine::Label>("ImageView/message").text(),
              "Forge is now level 9\nNew soldiers are ready");
    EXPECT_LT(pilot.get("ImageView").screenFrame().top(), engine::stage().height() - 150)
        << "they leave the bars of the main screen free";
}

// Wherever a toast stands, it hides nothing but a title, which makes room.
TEST_F(AlertMsgTest, ToastsLieOnNothingThatOneReads) {
    const std::string rules(2000, 'W');
    const struct {
        const char* title;
        std::function<Dialog&()> open;
    } cases[] = {
        {"Academy",
         []() -> Dialog& {
             auto& window = open<BaseWindow>(WindowTabs{{"Build", "Research"}}, "");
             window.setTitle("Academy", "(Level 12)");
             return window;
         }},
        {"", []() -> Dialog& { return AlertMsg->showDialog("Well done.", {.title = "Short"}); }},
        {"Long", [&]() -> Dialog& { return AlertMsg->showDialog(rules, {.title = "Long"}); }},
    };
    for (const auto& [title, open] : cases) {
        SCOPED_TRACE(title);
        engine::Handle<Dialog> dialog = open();
        for (const char* news : {"Nothing is being built", "A lantern takes three of them."}) {
            pilot.wait(0.5f);
            AlertMsg->showFloatMsg(news);
        }
        pilot.wait(0.5f);
        pilot.picture(std::string("toasts_") + title);
        const engine::Rect toast = pilot.get("ImageView").screenFrame();
        const auto visit = [&](auto& self, const engine::Node& node) -> void {
            if (!node.visible() || node.opacity() == 0) return;
            if (const auto* label = dynamic_cast<const engine::Label*>(&node); label && label->text() != "") {
                const engine::Rect text = label->screenFrame();
                EXPECT_TRUE(text.y >= toast.top() || text.top() <= toast.y || text.x >= toast.right() ||
                            text.right() <= toast.x)
                    << label->text().substr(0, 20);
            }
            for (const auto& child : node.children()) self(self, *child);
        };
        visit(visit, dialog->root());
        pilot.wait(4);
        dialog->close();
        pilot.wait(0.5f);
    }
}

}  // namespace
}  // namespace korvalt
