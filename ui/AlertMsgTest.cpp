/*
 * Plays the message boxes and the passing lines as a player meets them, by tapping, waiting and
 * reading the labels. AlertMsgTest collects the answers in `heard`, where both their number and
 * their order count. MessageTest adds helpers that read the line on the screen over time. Many
 * checks depend on the waits: some tap before the box can notice a change by itself, others give
 * it time to do so.
 */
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
    // Makes a callback that only notes its word, so that a case can tell which callbacks ran and
    // in what order.
    std::function<void()> says(const std::string& word) {
        return [this, word] { heard.push_back(word); };
    }
    // The waits let the box finish opening before the tap, and closing before the test looks at
    // the result.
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
    // A `cancel` without `ok` shows no Cancel button, and OK calls it instead. Where `closed` is
    // given it comes after the answer. The box without buttons is tapped by its own name, as there
    // is nothing else to tap.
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
    // Lies below the question. Since openBox returns the newest box, finding this one at the end
    // proves that the failed one has closed.
    AlertMsg->showDialog("First");
    AlertMsg->showDialog(question, {.ok = [] { throw std::runtime_error("no connection"); }});
    // Begins once both boxes are open, so that only lines logged by the answer count.
    host::LogCapture log;
    answer("queding");
    EXPECT_THAT(log.lines, ElementsAre(testing::HasSubstr("no connection")));
    ASSERT_NE(AlertMsg->openBox(), nullptr);
    EXPECT_EQ(AlertMsg->openBox()->textOf("message"), "First");
}

TEST_F(AlertMsgTest, AnAnswerIsNotHiddenBelowTheQuestion) {
    // The inner box asks for the default Layer::Upper and has to be raised to Top. Below the
    // question, it wouldn't get the second tap.
    AlertMsg->showDialog(question, {.ok = [this] { AlertMsg->showDialog(question, {.ok = says("seen")}); },
                                    .layer = Layer::Top});
    answer("queding");
    answer("queding");
    EXPECT_THAT(heard, ElementsAre("seen"));
}

// The price may fall, the work may end, or the window may close: an answer that comes too late does nothing.
TEST_F(AlertMsgTest, AQuestionEndsWithWhatItIsAbout) {
    // Both are captured by reference, so changing them here reaches a box that is already open.
    int price = 3;
    bool works = true;
    engine::Handle<Dialog> window;
    const auto ask = [&] {
        // Opens a new window only when the handle has lost the last one, as the parts below close
        // it.
        if (!window) window = open<BaseWindow>(WindowTabs{}, "Harbour");
        pilot.wait(0.5f);
        // Asks from a part of the window, which must still be tied to the window as a whole.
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
    // Taps at once, before the timer has seen that the work ended. The check in finish alone must
    // hold back "yes", while "closed" is still heard as the window is open.
    pilot.tap("queding");
    pilot.wait(0.5f);
    EXPECT_THAT(heard, ElementsAre("closed"));
    works = true;

    ask();
    // This time nobody taps: within 0.5 s the timer, set to 0.2, has to close the box by itself.
    works = false;
    pilot.wait(0.5f);
    EXPECT_FALSE(asked());
    works = true;

    heard.clear();
    ask();
    // With the window gone neither the answer nor `closed` may be heard, hence the empty list.
    window->close();
    pilot.tap("queding");
    pilot.wait(0.5f);
    EXPECT_FALSE(asked());
    EXPECT_THAT(heard, IsEmpty());

    ask();
    window->close();
    // The handle still leads to the window, but that is no longer open, so ask must return without
    // a box.
    window->ask("KV_Late", {.ok = says("yes")});
    pilot.wait(1);
    EXPECT_FALSE(asked());
}

// The lines that come one after the other, as long as there are any.
class MessageTest : public AlertMsgTest {
protected:
    static constexpr const char* tag = "sec_goumaichenggong/message";
    std::string line() { return pilot.sees(tag) ? pilot.get<engine::Label>(tag).text() : ""; }
    // Looks every 0.1 s until no line is left, and notes a line when it differs from the one
    // before. Two equal lines in a row would count as one.
    std::vector<std::string> lines() {
        std::vector<std::string> lines;
        for (; pilot.sees(tag); pilot.wait(0.1f))
            if (lines.empty() || lines.back() != line()) lines.push_back(line());
        return lines;
    }
};

TEST_F(MessageTest, AnswersComeFirstAndNewsInTurn) {
    AlertMsg->showFloatMsg("");
    AlertMsg->showNews("");
    EXPECT_EQ(line(), "");
    // The third repeats news that hasn't been read to its end, and the list below expects it only
    // once.
    for (const char* news : {"New soldiers are ready", "Upgrade finished: Forge", "New soldiers are ready"})
        AlertMsg->showNews(news);
    EXPECT_EQ(line(), "New soldiers are ready");
    // Replaced by the next answer before `lines` begins to look. The news that both interrupted is
    // expected again after them.
    AlertMsg->showFloatMsg("Bread is used");
    pilot.wait(0.1f);
    AlertMsg->showFloatMsg("Wood is used");
    AlertMsg->showNews("Ann has beaten you");
    EXPECT_THAT(lines(), ElementsAre("Wood is used", "New soldiers are ready", "Upgrade finished: Forge",
                                     "Ann has beaten you"));

    AlertMsg->showNews("New soldiers are ready");
    AlertMsg->showNews("Ann has beaten you");
    modules.restoreOriginal();
    EXPECT_EQ(line(), "") << "that was another lord's";
    // One of the dropped lines is told again: it must appear at once, neither behind old news nor
    // taken for a repetition.
    AlertMsg->showNews("Ann has beaten you");
    EXPECT_EQ(line(), "Ann has beaten you");
}

TEST_F(MessageTest, EachLineStandsUntilItIsRead) {
    const std::string helps = " has helped you: Alliance Hall";
    AlertMsg->showNews("Ann" + helps);
    for (const char* name : {"Bell", "Cid"}) AlertMsg->showNews(name + helps);
    // Ann's line outlasts 1.9 s and is gone by 2.9. Cid's is there by 3.9, so Bell's has stood for
    // less than 2 s.
    pilot.wait(1.9f);
    EXPECT_EQ(line(), "Ann" + helps);
    pilot.wait(1);
    EXPECT_EQ(line(), "Bell" + helps) << "only the name is new";
    pilot.wait(1);
    EXPECT_EQ(line(), "Cid" + helps);

    AlertMsg->showFloatMsg("You have as many generals as your castle has room for, so let one go first");
    // A text that is too long is to be split into two lines in turn, not set in smaller letters:
    // the size used must equal that of the style.
    const float size = pilot.get<engine::Label>(tag).layout().size;
    EXPECT_EQ(size, pilot.get<engine::Label>(tag).style().size);
    EXPECT_THAT(lines(), ElementsAre("You have as many generals as your castle has",
                                     "room for, so let one go first", "Cid" + helps));
}

TEST_F(MessageTest, HangsWhereTheScreenIsFree) {
    // Measures from the upper edge of the screen down to the line, after a moment in which it can
    // move.
    const auto top = [&] {
        pilot.wait(0.1f);
        return engine::stage().height() - pilot.get("sec_goumaichenggong").screenFrame().top();
    };
    // Nine different texts, so that none is dropped as a repetition and a line stays up through
    // all the steps below.
    for (int i = 0; i < 9; ++i) AlertMsg->showNews(std::string(50, static_cast<char>('a' + i)));
    EXPECT_EQ(top(), belowBars);
    auto& window = open<BaseWindow>(WindowTabs{}, "Harbour");
    EXPECT_EQ(top(), belowTitle);
    open<Dialog>("arrow-up", DialogStyle{.veil = false});
    EXPECT_EQ(top(), belowTitle) << "a card leaves it there";
    // Message boxes ask for aboveBoxes in their style, and the line has to return to its former
    // place when the box closes.
    AlertMsg->showDialog("Below");
    EXPECT_EQ(top(), aboveBoxes);
    answer("queding");
    EXPECT_EQ(AlertMsg->openBox(), nullptr) << "taps go through it";
    EXPECT_EQ(top(), belowTitle);
    window.close();
    EXPECT_EQ(top(), belowBars);
}

}  // namespace
}  // namespace korvalt
