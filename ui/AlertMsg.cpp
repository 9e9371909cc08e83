#include "ui/AlertMsg.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <iterator>
#include <utility>
#include <vector>

#include "base/Language.h"
#include "base/Sound.h"
#include "engine/Action.h"
#include "engine/Button.h"
#include "engine/Label.h"
#include "engine/Stage.h"
#include "engine/Theme.h"
#include "host/Log.h"
#include "host/Protect.h"

namespace korvalt {
namespace {

// A dialog's own boxes must not lie below it, so they take at least its layer.
Layer above(Layer least) {
    const Dialog* active = DialogManager->topDialog();
    return active ? std::max(least, active->style().layer) : least;
}

constexpr const char* labels[] = {"title", "message", "queding", "quxiao"};
constexpr float followEvery = 0.2f;

class MessageBox : public Dialog {
public:
    MessageBox(BoxText text, AlertOptions options)
        : Dialog("2ji_tanchuang_tishi",
                 {.layer = above(options.layer), .tapCloses = !options.buttons && options.cancelable}),
          text_(std::move(text)),
          options_(std::move(options)) {
        if (options_.okText.empty()) options_.okText = phrase("KV_OK");
        if (text_.part("title", options_.title).empty()) dropTitle();
        write();
        get("queding").setAnswers(options_.ok && options_.cancelable);
        if (options_.destroys) get<engine::Button>("queding").setSkin("btn_danger");
        if (options_.invitesToCancel) {
            get<engine::Button>("queding").setSkin("btn_secondary");
            get<engine::Button>("quxiao").setSkin("btn_primary");
        }
        if (!options_.ok || !options_.cancelable) hide("quxiao");
        if (!options_.ok || !options_.cancelable) centre(get("queding"));
        if (!options_.buttons) {
            hide("queding");
            hide("quxiao");
            get("message_area").setTouchable(false);  // so that the box gets taps there
        }
        get("queding").onClick([this] {
            finish(options_.ok ? options_.ok : options_.cancel);
            if (options_.ok) playEffect();
        });
        get("quxiao").onClick([this] {
            finish(options_.cancel);
            playEffect();
        });
    }
    bool says(std::string_view key) const { return text_.key() == key; }

private:
    void write() {
        const std::string said[] = {text_.part("title", options_.title), text_.sentence(),
                                    text_.part("ok", options_.okText),
                                    text_.part("cancel", phrase("KV_CANCEL"))};
        for (size_t i = 0; i < said_.size(); ++i)
            if (said_[i] != said[i]) text(labels[i], said_[i] = said[i]);
        fitHeight("contentPanel", "message_area");
    }
    void postInit() override {
        if (options_.stands || text_.follows()) root().everySeen([this] { follow(); }, followEvery);
    }
    void follow() {
        if (stands())
            write();
        else
            close();
    }
    bool stands() const { return !options_.stands || options_.stands(); }

    static void centre(Widget& button) {
        const float middle = button.parent()->size().width / 2;
        button.setPosition(middle + (button.anchor().x - 0.5f) * button.size().width, button.position().y);
    }

    // Lets the box begin with its paper, without the title above that.
    void dropTitle() {
        constexpr float height = 48;
        Widget &box = get("contentPanel"), &paper = get("paper");
        const engine::Stick across = paper.stickAcross(), up = paper.stickUp();
        paper.setStick(across, engine::Stick::Low);
        box.setSize({box.size().width, box.size().height - height});
        box.setPosition(box.position() + engine::Vec2{0, height * (0.5f - box.anchor().y)});
        paper.setStick(across, up);
    }

    // An action that fails must not leave the box standing there, its buttons dead.
    void finish(const std::function<void()>& action) {
        if (action && stands()) host::protect(action, "The answer to a message box");
        close();
    }

    void closeCallback() override {
        if (options_.closed) options_.closed();
    }

    BoxText text_;
    AlertOptions options_;
    std::array<std::string, 4> said_;
};

// The highest title in a dialog, if there is one, and how far below the upper edge of the screen it rests.
struct Title {
    engine::Label* label = nullptr;
    float top = 0;
};

Title titleIn(const engine::Node& node, float top = 0) {
    const engine::TextStyle& least = engine::stage().theme().types["title_dialog"].style;
    Title highest;
    for (const auto& child : node.children()) {
        if (!child->visible()) continue;
        const float place = top + node.size().height - child->frame().top();
        auto* label = dynamic_cast<engine::Label*>(child.get());
        const bool isTitle = label && !label->text().empty() && label->style().font == least.font &&
                             label->style().size >= least.size;
        const Title title = isTitle ? Title{label, place} : titleIn(*child, place);
        if (title.label && (!highest.label || title.top < highest.top)) highest = title;
    }
    return highest;
}

// Lets a title fade, or come back, with all that stands in its line.
void fadeTitle(const engine::Label& title, int opacity) {
    constexpr float seconds = 0.15f;
    for (const auto& word : title.parent()->children()) {
        const bool beside = word->frame().y < title.frame().top() && word->frame().top() > title.frame().y;
        if (!beside || !dynamic_cast<engine::Label*>(word.get())) continue;
        word->stopActions();
        word->run(engine::fadeTo(seconds, opacity));
    }
}

// There is one at a time. If another one still stands, its lines stay below the new one, as far as there is
// room for them: a title has some for two.
class Toast : public Dialog {
public:
    explicit Toast(std::vector<std::string> lines)
        : Dialog("sec_goumaichenggong",
                 {.layer = above(Layer::Upper), .motion = Motion::None, .modal = false}),
          lines_(std::move(lines)) {
        const size_t most = DialogManager->topDialog() ? 2 : 4;
        auto& label = get<engine::Label>("message");
        for (write(label); lines_.size() > 1 && label.layout().lines.size() > most; write(label))
            lines_.pop_back();
        constexpr float beside = 26, above = 9;
        const engine::Size text = label.textSize();
        get("ImageView").setSize({std::ceil(text.width) + 2 * beside, text.height + 2 * above});
    }
    const std::vector<std::string>& lines() const { return lines_; }

private:
    void write(engine::Label& label) const {
        std::vector<engine::Label::Piece> pieces{{lines_.front(), {}}};
        for (size_t i = 1; i < lines_.size(); ++i)
            pieces.push_back({"\n" + lines_[i], engine::stage().theme().colors["ink200"]});
        label.setText(pieces);
    }
    // Moves to where it hides nothing that one reads: below all that hangs at the top of the main screen, or
    // over the title of what is open and reaches up there. The title makes room.
    void settle() {
        constexpr float belowBars = 154, belowTitle = 6;
        const float height = get("ImageView").size().height;
        Title title;
        DialogManager->find<Dialog>([&](const Dialog& dialog) {
            title = titleIn(dialog.root());
            if (title.top > belowBars + height) title = {};
            return title.label || dialog.style().covers;
        });
        makeRoom(title.label);
        float top = belowBars;
        if (title.label) {
            const float room = title.label->size().height;
            top = title.top + std::min((room - height) / 2, room + belowTitle - height);
        }
        const float middle = std::max(top, 0.f) + height / 2;
        root().setPosition(root().position() + engine::Vec2{0, std::exchange(middle_, middle) - middle});
    }
    void makeRoom(engine::Label* title) {
        if (title == title_.get()) return;
        if (title_) fadeTitle(*title_, 255);
        if (title) fadeTitle(*title, 0);
        title_ = engine::Handle<engine::Label>(title);
    }
    void postInit() override {
        using namespace engine;
        settle();
        root().everySeen([this] { settle(); }, followEvery);  // a window may open or close
        constexpr float pop = 0.3f, rise = 0.5f, fade = 0.8f, way = 20;
        // Players need a moment to notice it, and a little longer for each letter. A Chinese character counts
        // as three.
        const float hold = 0.5f + 0.04f * static_cast<float>(get<Label>("message").text().size());
        Widget& toast = get("ImageView");
        toast.setScale(lines_.size() > 1 ? 0.9f : 0);
        toast.run(sequence(eased(backOut, scaleTo(pop, 1)), delay(hold),
                           together(moveBy(rise, {0, way}), fadeOut(fade)), call([this] { close(); })));
    }
    void preCloseCallback() override { makeRoom(nullptr); }

    std::vector<std::string> lines_;  // the newest first
    engine::Handle<engine::Label> title_;
    float middle_ = 42;  // below the upper edge of the screen, as in the layout
};

class Explanation : public Dialog {
public:
    Explanation(std::string_view message, std::string_view title)
        : Dialog("sec_lianmeng_xiangqing", {.layer = above(Layer::Upper)}) {
        text("titleText", title);
        text("message", message);
        fitHeight("contentPanel", "message_area");
        for (const char* name : {"closeBtn", "mangban"}) get(name).onClick([this] { close(); });
    }
};

}  // namespace

void View::ask(BoxText text, AlertOptions options) const {
    if (!root_) return;
    const engine::Handle<Dialog> window = DialogManager->around(*root_);
    const auto there = [view = root_, window, inWindow = bool(window)] {
        return inWindow ? window && window->isOpened() : bool(view);
    };
    if (!there()) return;
    options.stands = [there, stands = std::move(options.stands)] { return there() && (!stands || stands()); };
    if (options.closed)
        options.closed = [there, closed = std::move(options.closed)] {
            if (there()) closed();
        };
    AlertMsg->showDialog(std::move(text), std::move(options));
}

Dialog& Alerts::showDialog(BoxText text, AlertOptions options) {
    const bool asks = options.ok && options.cancelable;
    if (asks && (text.part("title", options.title).empty() || text.part("ok", options.okText).empty()))
        host::fault("A question lacks its title or the word for its button: ", text.sentence());
    return open<MessageBox>(std::move(text), std::move(options));
}

void Alerts::showFloatMsg(std::string_view message) {
    if (message.empty()) return;
    std::vector<std::string> lines{std::string(message)};
    if (Toast* last = DialogManager->find<Toast>()) {
        std::ranges::remove_copy(last->lines(), std::back_inserter(lines), message);
        last->close();
    }
    open<Toast>(std::move(lines));
}

void Alerts::showExplanation(std::string_view message, std::string_view title) {
    if (!message.empty() && !title.empty()) open<Explanation>(message, title);
}

Dialog* Alerts::openBox() const { return DialogManager->find<MessageBox>(); }

Dialog* Alerts::openBox(std::string_view key) const {
    return DialogManager->find<MessageBox>([key](const MessageBox& box) { return box.says(key); });
}

Widget* Alerts::getConfirm() const {
    const Dialog* box = openBox();
    return box ? box->find("queding") : nullptr;
}

Dialog* Alerts::openExplanation() const { return DialogManager->find<Explanation>(); }

}  // namespace korvalt
