// Opens every window that has a name, and does to it what players, the server and bad luck do.
#include <gmock/gmock.h>

#include <filesystem>
#include <regex>

#include "app/Modules.h"
#include "app/testing/Buttons.h"
#include "app/testing/Enter.h"
#include "engine/Button.h"
#include "engine/Label.h"
#include "engine/Panel.h"
#include "engine/Pilot.h"
#include "host/Files.h"
#include "host/testing/TestFolders.h"
#include "protocol/session.pb.h"
#include "server/testing/Riches.h"
#include "ui/AlertMsg.h"
#include "ui/BaseWindow.h"

namespace korvalt {
namespace {

struct Screen {
    const char* name;
    int height;
    void (*change)(server::Player&);  // of a new player
};
constexpr Screen screens[] = {{"Short", 853, [](server::Player&) {}}, {"Tall", 1422, server::enrich}};

TEST(WindowListTest, ForgetsNoWindow) {
    const std::regex declaration("\\nclass (\\w+)( final)? : public (BaseWindow|Dialog)\\b");
    std::string sources;
    for (const auto& file : std::filesystem::recursive_directory_iterator("game"))
        if (file.is_regular_file()) sources += host::readFile(absolute(file.path())).value();
    const std::vector<std::string> tried = allWindows();
    for (std::sregex_iterator found(sources.begin(), sources.end(), declaration), end; found != end;
         ++found) {
        const std::string name = found->str(1);
        const bool isBase = sources.find(" : public " + name + " {") != std::string::npos;
        EXPECT_TRUE(isBase || std::ranges::count(tried, name) > 0 ||
                    sources.find("opens<" + name + ">") != std::string::npos)
            << name
            << " isn't tried: name it in its .cpp (ui/Windows.h), or list it in app/testing/OtherWindows.cpp "
               "if it can't be opened by its name alone.";
    }
}

// A player who has just come in, and a server that can be made to tell everything again.
class WindowsTest : public testing::TestWithParam<std::tuple<Screen, std::string>> {
protected:
    static void TearDownTestSuite() { stage.reset(); }

    WindowsTest() {
        makeModules(modules, {.socket = [this](const std::string& address, SocketEvents events) {
                        receive = events.received;
                        events.received = [this](std::string_view frame) {
                            frames.emplace_back(frame);
                            receive(frame);
                        };
                        return webSocket(address, std::move(events));
                    }});
        enter(pilot, server, screen.change);
    }

    // Repeats all that the server has said, so that every model notifies its listeners. With the
    // authentication it is like another login.
    void tellAgain(bool login = false) {
        const auto authentication = static_cast<char>(idOf<pb::SseAuthState>() & 0xff);
        for (const std::string& frame : std::vector(frames))
            if (login || frame[1] != authentication) receive(frame);
    }
    // The server may answer meanwhile.
    void wait(float seconds) {
        (void)pilot.until([] { return false; }, seconds);
    }
    engine::Handle<Dialog> open() {
        DialogManager->closeAll(true);
        wait(0.5f);
        return openWindow(name);
    }

    // The same stage for all windows, since it keeps the pictures that it has loaded.
    static engine::Stage& stageOf(const Screen& screen) {
        if (!stage || stage->height() != static_cast<float>(screen.height)) {
            stage.reset();
            stage = std::make_unique<engine::Stage>(
                engine::StageSettings{.width = 640, .height = screen.height, .headless = true});
        }
        return *stage;
    }
    static inline std::unique_ptr<engine::Stage> stage;

    const Screen& screen = std::get<0>(GetParam());
    const std::string& name = std::get<1>(GetParam());
    host::TestFolders folders;
    engine::Stage& device = stageOf(screen);  // where the pilot plays
    engine::Pilot pilot;
    server::LocalServer server;
    std::vector<std::string> frames;
    std::function<void(std::string_view)> receive;
    Modules modules;
};

// The distance from a text to the nearer edge of the card or button on which it lies.
float roomBeside(const engine::Label& label) {
    const engine::Node* card = label.parent();
    const auto isOne = [](const engine::Node& node) {
        const auto* panel = dynamic_cast<const engine::Panel*>(&node);
        return (panel && panel->hasSkin()) || dynamic_cast<const engine::Button*>(&node);
    };
    while (card && !isOne(*card)) card = card->parent();
    const engine::Rect own = label.screenFrame(), around = card ? card->screenFrame() : engine::Rect();
    if (!card || own.width <= 0) return 100;
    const float scale = own.width / label.size().width, left = own.x + label.textStart().x * scale;
    return std::min(left - around.x, around.right() - left - label.textSize().width * scale);
}

// Where the letters of a text stand, or a button. What is as large as the screen closes a box by a tap
// anywhere.
engine::Rect takenBy(const engine::Node& node) {
    engine::Rect taken = node.screenFrame();
    if (const auto* label = dynamic_cast<const engine::Label*>(&node); label && !label->text().empty()) {
        const engine::Vec2 start = label->textStart();
        const engine::Size text = label->textSize();
        const float scale = taken.width / label->size().width, size = label->layout().size;
        const float above = 0.27f * size, below = 0.13f * size;  // between the lines
        taken = {taken.x + start.x * scale, taken.top() - (start.y + text.height - below) * scale,
                 text.width * scale, (text.height - above - below) * scale};
    } else if (const auto* widget = dynamic_cast<const engine::Widget*>(&node);
               !widget || !widget->pressable() || taken.width >= engine::Stage::width) {
        return {};
    }
    for (const engine::Node* around = node.parent(); around; around = around->parent())
        if (around->clips()) taken = taken.cut(around->screenFrame());
    return taken;
}

// Lays the widest message over a window, and looks for what one reads or presses below it.
void findFreeOfMessages(engine::Pilot& pilot, const engine::Handle<Dialog>& window) {
    while (window && window->isOpened() && DialogManager->topDialog() != window.get())
        DialogManager->topDialog()->close();  // such as a story
    AlertMsg->showFloatMsg(std::string(24, 'W') + "i");
    pilot.wait(0.5f);
    if (!window) return;  // another one has taken its place
    const engine::Rect message = pilot.get("sec_goumaichenggong/ImageView").screenFrame();
    EXPECT_GT(message.width, 465);
    each(window->root(), [&](const engine::Node& node) {
        const engine::Rect both = takenBy(node).cut(message);
        EXPECT_EQ(both.width * both.height, 0)
            << node.kind() << " " << node.name() << " lies below a message: see DialogStyle::messagesAt";
    });
}

TEST_P(WindowsTest, SurvivesPlayersAndServer) {
    for (const float seconds : {0.f, 0.15f}) {
        SCOPED_TRACE("closed halfway through its opening");
        auto window = open();
        ASSERT_TRUE(window);
        pilot.wait(seconds);
        window->close();
        tellAgain();
        wait(0.1f);
        tellAgain();
        wait(0.5f);
        EXPECT_FALSE(window);
        tellAgain();
    }

    auto window = open();
    wait(0.5f);
    tellAgain();
    wait(0.2f);
    if (!window) return;  // it closes by itself when there is nothing to show
    pilot.picture("window_" + name + "_" + screen.name);
    if (window->style().covers) {
        // What it covers isn't drawn; so nothing of that may show through.
        const auto picture = [&](const char* which) {
            const std::string file = "covers_" + name + "_" + screen.name + which;
            pilot.picture(file);
            return host::readFile(std::filesystem::absolute("build/pictures/" + file + ".png"));
        };
        const auto covering = picture("");
        engine::stage().root().coverWith(nullptr);
        (*Layers)[window->style().layer].coverWith(nullptr);
        EXPECT_EQ(covering == picture("_not"), true)
            << "it isn't as large as the screen: see BaseWindow::slides";
    }
    each(window->root(), [](const engine::Node& node) {
        const auto* label = dynamic_cast<const engine::Label*>(&node);
        if (!label || label->text().empty()) return;
        EXPECT_FALSE(label->text().starts_with("KV_")) << label->text() << " is no text";
        EXPECT_GT(label->layout().size, label->style().size * 0.94f) << label->text() << " has shrunk";
        EXPECT_GT(roomBeside(*label), 4) << label->text() << " touches the edge of its card";
    });

    findFreeOfMessages(pilot, window);
    for (int tab = 1; auto* tabbed = dynamic_cast<BaseWindow*>(window.get()); ++tab) {
        SCOPED_TRACE("tab " + std::to_string(tab));
        tabbed->changeTabWithIndex(tab);
        if (tabbed->tab() != tab) break;
        findFreeOfMessages(pilot, window);
    }
    if (window) window->close();

    for (size_t next = 0;; ++next) {
        SCOPED_TRACE("button " + std::to_string(next + 1));
        if (!window || DialogManager->topDialog() != window.get()) {
            window = open();
            wait(0.5f);
            ASSERT_TRUE(window);
        }
        const auto places = buttons(window->root());
        if (next >= places.size()) break;
        pilot.tap(places[next]);
        wait(0.2f);
        tellAgain();
    }

    SCOPED_TRACE("another login");
    tellAgain(true);
    wait(0.5f);
}

INSTANTIATE_TEST_SUITE_P(All, WindowsTest,
                         testing::Combine(testing::ValuesIn(screens), testing::ValuesIn(allWindows())),
                         [](const auto& info) {
                             return std::get<1>(info.param) + std::get<0>(info.param).name;
                         });

}  // namespace
}  // namespace korvalt
