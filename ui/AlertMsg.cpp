#include "ui/AlertMsg.h"

#include <algorithm>
#include <cmath>

#include "base/Language.h"
#include "base/Sound.h"
#include "engine/Action.h"
#include "engine/Label.h"
#include "engine/Stage.h"
#include "host/Protect.h"
#include "ui/Guide.h"

namespace korvalt {
namespace {

// What a dialog says or asks isn't hidden below it.
Layer above(Layer least) {
    const Dialog* active = DialogManager->getActivityDialog();
    return active ? std::max(least, active->style().layer) : least;
}

class MessageBox : public Dialog {
public:
    MessageBox(std::string_view message, AlertOptions options)
        : Dialog("2ji_tanchuang_tishi",
                 {.layer = above(options.layer), .tapCloses = !options.buttons && options.cancelable}),
          options_(std::move(options)) {
        text("title", options_.title.value_or(text("KV_Tip")));
        if (options_.title == "") dropTitle();
        text("message", message);
        fitHeight("contentPanel", "message_area");
        if (!options_.okText.empty()) text("queding", options_.okText);
        if (!options_.cancelText.empty()) text("quxiao", options_.cancelText);
        if (!options_.ok || !options_.cancelable) hide("quxiao");
        if (!options_.ok || !options_.cancelable) centre(get("queding"));
        if (!options_.buttons) {
            hide("queding");
            hide("quxiao");
            get("message_area").setTouchable(false);  // a tap there is one on the box
        }
        get("queding").onClick([this] {
            finish(options_.ok ? options_.ok : options_.cancel);
            tellGuide(GuideMoment::Other);
            if (options_.ok) playEffect();
        });
        get("quxiao").onClick([this] {
            finish(options_.cancel);
            playEffect();
        });
    }

private:
    static void centre(Widget& button) {
        const float middle = button.parent()->size().width / 2;
        button.setPosition(middle + (button.anchor().x - 0.5f) * button.size().width, button.position().y);
    }

    // The paper takes its place.
    void dropTitle() {
        constexpr float height = 48;
        Widget &box = get("contentPanel"), &paper = get("paper");
        paper.setPosition(paper.position() + engine::Vec2{0, height * paper.anchor().y});
        paper.setSize({paper.size().width, paper.size().height + height});
        box.setSize({box.size().width, box.size().height - height});
    }

    // An action that fails must not leave the box standing there, its buttons dead.
    void finish(const std::function<void()>& action) {
        if (action) host::protect(action, "The answer to a message box");
        close();
    }

    void closeCallback() override {
        if (options_.closed) options_.closed();
    }

    AlertOptions options_;
};

class Toast : public Dialog {
public:
    explicit Toast(std::string_view message)
        : Dialog("sec_goumaichenggong",
                 {.layer = above(Layer::Upper), .motion = Motion::None, .modal = false}) {
        auto& label = get<engine::Label>("message");
        label.setText(message);
        constexpr float beside = 28, above = 11;
        const engine::Size text = label.textSize();
        get("ImageView").setSize({std::ceil(text.width) + 2 * beside, text.height + 2 * above});
    }

private:
    void postInit() override {
        using namespace engine;
        constexpr float pop = 0.3f, hold = 0.5f, rise = 0.5f, fade = 0.8f, way = 190;
        Widget& toast = get("ImageView");
        toast.setScale(0);
        toast.run(sequence(eased(backOut, scaleTo(pop, 1)), delay(hold),
                           together(moveBy(rise, {0, way}), fadeOut(fade)), call([this] { close(); })));
    }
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

Dialog& Alerts::showDialog(std::string_view message, AlertOptions options) {
    return open<MessageBox>(message, std::move(options));
}

void Alerts::showFloatMsg(std::string_view message) {
    if (!message.empty()) open<Toast>(message);
}

void Alerts::showUnionDialog(std::string_view message, std::string_view title) {
    if (!message.empty() && !title.empty()) open<Explanation>(message, title);
}

Dialog* Alerts::getshowDialogLayer() const { return DialogManager->find<MessageBox>(); }

Widget* Alerts::getConfirm() const {
    const Dialog* box = getshowDialogLayer();
    return box ? box->find("queding") : nullptr;
}

Dialog* Alerts::getUnionDialogLayer() const { return DialogManager->find<Explanation>(); }

}  // namespace korvalt
