/*
 * Puts questions, notices and explanations above the open dialogs, and takes a question back when
 * its subject is gone. showDialog opens a MessageBox, which keeps checking options.stands while it
 * is open and checks it again when a button is tapped. View::ask first ties that condition to the
 * window that asks, then goes through showDialog as well. An Explanation has fixed texts and no
 * condition, and stays until it is closed.
 */
#include "ui/AlertMsg.h"

#include <algorithm>
#include <array>
#include <utility>

#include "base/Language.h"
#include "base/Sound.h"
#include "engine/Button.h"
#include "host/Log.h"
#include "host/Protect.h"

namespace korvalt {
namespace {

// A dialog's own boxes must not lie below it, so they take at least its layer.
Layer above(Layer least) {
    // A box that wants Layer::Upper over a dialog at Layer::Top gets Top; with no dialog open it
    // keeps its own layer.
    const Dialog* active = DialogManager->topDialog();
    return active ? std::max(least, active->style().layer) : least;
}

// In the order of `said` in write, which walks through both with one index.
constexpr const char* labels[] = {"title", "message", "queding", "quxiao"};
constexpr float followEvery = 0.2f;

class MessageBox : public Dialog {
public:
    // The base is built first and so still reads `options` before they are moved. In the body only
    // text_ and options_ hold the values.
    MessageBox(BoxText text, AlertOptions options)
        : Dialog("2ji_tanchuang_tishi", {.layer = above(options.layer),
                                         .tapCloses = !options.buttons && options.cancelable,
                                         .messagesAt = aboveBoxes}),
          text_(std::move(text)),
          options_(std::move(options)) {
        if (options_.okText.empty()) options_.okText = phrase("KV_OK");
        // Comes before write, whose fitHeight then works on the shortened panel.
        if (text_.part("title", options_.title).empty()) dropTitle();
        write();
        get("queding").setAnswers(options_.ok && options_.cancelable);
        if (options_.destroys) get<engine::Button>("queding").setSkin("btn_danger");
        if (options_.invitesToCancel) {
            get<engine::Button>("queding").setSkin("btn_secondary");
            get<engine::Button>("quxiao").setSkin("btn_primary");
        }
        // Cancel appears only where there is a choice: an action for OK, and leave to refuse it.
        // Otherwise OK stands alone in the middle.
        if (!options_.ok || !options_.cancelable) hide("quxiao");
        if (!options_.ok || !options_.cancelable) centre(get("queding"));
        if (!options_.buttons) {
            hide("queding");
            hide("quxiao");
            get("message_area").setTouchable(false);  // so that the box gets taps there
        }
        get("queding").onClick([this] {
            finish(options_.ok ? options_.ok : options_.cancel);
            // Reads options_ after finish has called close, so the box must not be destroyed
            // within close.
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
        // Compared with said_, what the labels showed last, so that a price falling from 3 to 2
        // sets the message again and leaves the other labels alone.
        const std::string said[] = {text_.part("title", options_.title), text_.sentence(),
                                    text_.part("ok", options_.okText),
                                    text_.part("cancel", phrase("KV_CANCEL"))};
        for (size_t i = 0; i < said_.size(); ++i)
            if (said_[i] != said[i]) text(labels[i], said_[i] = said[i]);
        fitHeight("contentPanel", "message_area");
    }
    void postInit() override {
        // Without a condition or a text that follows a value nothing can change, and no timer is
        // needed. Boxes from View::ask have a condition in every case.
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
        // In a parent 400 wide, a button of width 100 goes to x 150 with anchor 0 and to x 200
        // with anchor 0.5, covering 150 to 250 both times.
        const float middle = button.parent()->size().width / 2;
        button.setPosition(middle + (button.anchor().x - 0.5f) * button.size().width, button.position().y);
    }

    // Lets the box begin with its paper, without the title above that.
    void dropTitle() {
        constexpr float height = 48;
        Widget &box = get("contentPanel"), &paper = get("paper");
        const engine::Stick across = paper.stickAcross(), up = paper.stickUp();
        // Holds to Low only during the change of size; its own stick is given back at the end.
        paper.setStick(across, engine::Stick::Low);
        box.setSize({box.size().width, box.size().height - height});
        // Keeps the middle of the box where it was: with anchor 0 it moves by 24, half of what was
        // cut off, and with anchor 0.5 not at all.
        box.setPosition(box.position() + engine::Vec2{0, height * (0.5f - box.anchor().y)});
        paper.setStick(across, up);
    }

    // An action that fails must not leave the box standing there, its buttons dead.
    void finish(const std::function<void()>& action) {
        // Asks stands once more, because the subject may have gone since the last follow. The
        // action runs before close, so a box that it opens still finds this one and takes at least
        // its layer.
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

class Explanation : public Dialog {
public:
    Explanation(std::string_view message, std::string_view title)
        : Dialog("sec_lianmeng_xiangqing", {.layer = above(Layer::Upper), .messagesAt = aboveBoxes}) {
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
    // inWindow is settled now. Later an empty handle alone couldn't tell a window that is gone
    // from a view that never was in one.
    const auto there = [view = root_, window, inWindow = bool(window)] {
        return inWindow ? window && window->isOpened() : bool(view);
    };
    if (!there()) return;
    // The window is checked first, so the caller's condition isn't called once the window is gone
    // and may use what belongs to it.
    options.stands = [there, stands = std::move(options.stands)] { return there() && (!stands || stands()); };
    // Stays empty if the caller gave none. Otherwise it is silent when the box closes because its
    // window did.
    if (options.closed)
        options.closed = [there, closed = std::move(options.closed)] {
            if (there()) closed();
        };
    AlertMsg->showDialog(std::move(text), std::move(options));
}

Dialog& Alerts::showDialog(BoxText text, AlertOptions options) {
    const bool asks = options.ok && options.cancelable;
    // Checked here because the box itself would fill in KV_OK and so hide that the word is
    // missing.
    if (asks && (text.part("title", options.title).empty() || text.part("ok", options.okText).empty()))
        host::fault("A question lacks its title or the word for its button: ", text.sentence());
    return open<MessageBox>(std::move(text), std::move(options));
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
