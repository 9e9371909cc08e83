/*
 * Turns names from a layout into actions on live widgets. Nearly each method first resolves its
 * path with get(), which falls back to missing(), so the rest of the method can work on a
 * reference without asking for null; then it casts to the kinds it knows and leaves others alone.
 * A View itself holds only the handle of its root, hence the const methods: texts, sizes and
 * handlers live in the widgets. The times of safe clicks are the exception, kept in one map for
 * all views.
 */
#include "ui/View.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <memory>
#include <utility>

#include "base/Sound.h"
#include "base/Strings.h"
#include "engine/Button.h"
#include "engine/CheckBox.h"
#include "engine/DigitLabel.h"
#include "engine/ImageView.h"
#include "engine/Label.h"
#include "engine/Layout.h"
#include "engine/ProgressBar.h"
#include "engine/ScrollView.h"
#include "engine/Stage.h"
#include "engine/TextField.h"
#include "engine/TextInput.h"
#include "engine/Theme.h"
#include "host/Clock.h"
#include "host/Log.h"
#include "ui/ColoredText.h"
#include "ui/EffectFactory.h"
#include "ui/ListPanel.h"

namespace korvalt {
namespace {

// Whether a press counts. It does if the last one that counted is long enough ago, and if the finger has
// paused since the last press of any kind. This is remembered for each widget: a row that is filled again
// binds its buttons anew, which must not let a second tap through.
bool pressAgain(const std::weak_ptr<const bool>& widget, double milliseconds) {
    constexpr double haste = 400;  // milliseconds between the taps of a player who doesn't look
    struct Press {
        double counted, last;
    };
    // Ordered by owner, not by address, so that a key keeps its place after its widget has died
    // and can still be found and erased.
    static std::map<std::weak_ptr<const bool>, Press, std::owner_less<>> pressed;
    std::erase_if(pressed, [](const auto& press) { return press.first.expired(); });
    const double now = host::getTimer();
    const auto [press, isNew] = pressed.try_emplace(widget, Press{now, now});
    if (isNew) return true;
    auto& [counted, last] = press->second;
    // The time of this press is stored even if the press is then refused, so hasty taps keep
    // pushing the pause ahead of them. With 1200 milliseconds, taps every 300 never count again,
    // however long they go on. With 600, taps every 500 count at 0, are refused at 500 and count
    // at 1000.
    const double pause = now - std::exchange(last, now);
    if (now - counted < milliseconds || pause < std::min(haste, milliseconds)) return false;
    counted = now;
    return true;
}

// What a growing box leaves free above and below.
constexpr float screenEdge = 60;

// The share of the size that lies below or left of the fixed point: 0 for the low edge, 1 for the
// high one. Whatever sticks to both or neither grows from its middle.
float stays(engine::Stick stick) {
    return stick == engine::Stick::Low ? 0.f : stick == engine::Stick::High ? 1.f : 0.5f;
}

// The side that the widget sticks to stays where it is.
void resize(Widget& widget, engine::Size size) {
    // Has to be taken before setSize, while the widget still has its old size.
    const engine::Vec2 growth{size.width - widget.size().width, size.height - widget.size().height};
    // A position is that of the anchor, so growth spreads around it and must be shifted back. From
    // 100 to 140 high with the anchor at 0.5 and the top fixed, the position sinks by 40 * (1 -
    // 0.5) = 20, and the upper edge stays 50 above the old position.
    widget.setPosition(widget.position() -
                       engine::Vec2{growth.x * (stays(widget.stickAcross()) - widget.anchor().x),
                                    growth.y * (stays(widget.stickUp()) - widget.anchor().y)});
    widget.setSize(size);
}

// Does something again whenever the screen gets another height, as long as the widget around it is there.
class OnResize : public engine::Node {
public:
    explicit OnResize(std::function<void()> function)
        : resized_(engine::stage().resized().subscribe(std::move(function))) {
        // Hidden, so that measuring the visible children of a panel passes it over.
        setVisible(false);
    }

private:
    void gone() override { resized_ = {}; }

    engine::Subscription resized_;
};

const ListPanel* listIn(const Widget& place) {
    for (const auto& child : place.children())
        if (const auto* list = dynamic_cast<const ListPanel*>(child.get())) return list;
    return nullptr;
}

}  // namespace

// Each part of the path is searched from the node that the part before it led to. An empty path
// gives the root itself. "Panel_1/Button" finds "Panel_1" first, then "Button" from there; a part
// that isn't found ends the search with null.
Widget* View::findWidget(std::string_view path) const {
    engine::Node* node = root_.get();
    while (node && !path.empty()) {
        const size_t slash = path.find('/');
        node = node->find(path.substr(0, slash));
        path = slash == path.npos ? std::string_view() : path.substr(slash + 1);
    }
    return dynamic_cast<Widget*>(node);
}

Widget& View::missing(std::string_view path, std::unique_ptr<Widget> standIn) const {
    standIn->setName(std::string(path));
    standIn->setVisible(false);
    if (!root_) {
        // The widgets are gone, since their window has closed. Whatever is said to them goes to a stand-in
        // that nobody sees. A view of the stand-in counts as gone, too.
        Widget& unheard = *standIn;
        *unheard.life() = false;
        // The caller goes on using the reference after this, so the buried widget has to outlast
        // the call that asked for it.
        engine::stage().bury(std::move(standIn));
        return unheard;
    }
    host::fault("The layout of ", root_->name(), " has no ", standIn->kind(), " ", path,
                "; the window goes on without.");
    return root_->add(std::move(standIn));
}

// The tree sticks to both sides in both directions, to follow the widget when that changes its
// size later. Paths of the returned view begin in the new layout. What the widget held before
// isn't taken out.
View View::fillWith(std::string_view layout) const {
    Widget& around = get("");
    Widget& tree = around.content().add(loadLayout(layout));
    tree.setAnchor({0, 0});
    tree.setPosition(0, 0);
    tree.setSize(around.size());
    tree.setStick(engine::Stick::Both, engine::Stick::Both);
    return tree;
}

void View::text(std::string_view path, std::string_view text) const {
    Widget& widget = get(path);
    if (auto* label = dynamic_cast<engine::Label*>(&widget))
        label->setText(text);
    else if (auto* button = dynamic_cast<engine::Button*>(&widget))
        button->setText(text);
    else if (auto* digits = dynamic_cast<engine::DigitLabel*>(&widget))
        digits->setText(text);
    else if (auto* field = dynamic_cast<engine::TextField*>(&widget))
        field->setText(text);
}

void View::text(std::string_view path, const ColoredText& text) const {
    get<engine::Label>(path).setText(text.pieces());
}

std::string View::textOf(std::string_view path) const {
    const Widget* widget = findWidget(path);
    if (auto* label = dynamic_cast<const engine::Label*>(widget)) return label->text();
    if (auto* button = dynamic_cast<const engine::Button*>(widget)) return button->text();
    if (auto* field = dynamic_cast<const engine::TextField*>(widget)) return field->text();
    if (auto* digits = dynamic_cast<const engine::DigitLabel*>(widget)) return digits->text();
    return {};
}

void View::textColor(std::string_view path, std::string_view color) const {
    Widget& widget = get(path);
    const engine::Color value = engine::stage().theme().colors[color];
    if (auto* label = dynamic_cast<engine::Label*>(&widget)) {
        // The style is copied and set as a whole, so that everything but the colour stays as it
        // was.
        engine::TextStyle style = label->style();
        style.color = value;
        label->setStyle(std::move(style));
    } else if (auto* button = dynamic_cast<engine::Button*>(&widget)) {
        button->setTextColor(value);
    }
}

void View::icon(std::string_view path, std::string_view picture) const {
    Widget& widget = get(path);
    if (auto* image = dynamic_cast<engine::ImageView*>(&widget))
        image->setPicture(picture);
    else if (auto* button = dynamic_cast<engine::Button*>(&widget))
        button->setIcon(picture);
}

// Bars count in percent: 0.25 becomes 25. Nothing is clamped here.
void View::progress(std::string_view path, double part) const {
    get<engine::ProgressBar>(path).setPercent(static_cast<float>(part * 100));
}

void View::check(std::string_view path, bool selected) const {
    get<engine::CheckBox>(path).setSelected(selected);
}

void View::show(std::string_view path, bool visible) const { get(path).setVisible(visible); }

void View::enable(std::string_view path, bool enabled) const {
    Widget& widget = get(path);
    widget.setEnabled(enabled);
    widget.setBright(enabled);
}

// Measures what the inner part needs, then changes the panel by the difference to what it has,
// which also makes a panel smaller.
void View::fitHeight(std::string_view panel, std::string_view text) const {
    Widget &box = get(panel), &inner = get(text);
    float needed = 0;
    if (auto* label = dynamic_cast<engine::Label*>(&inner)) {
        // Must come before the measuring, as the height of the text depends on how it wraps.
        label->setWrap(engine::Wrap::Anywhere);
        needed = label->textSize().height;
    } else if (const ListPanel* list = listIn(inner)) {
        needed = list->needs();
    } else {
        auto& scroll = get<engine::ScrollView>(text);
        // Heights count upwards, so the lowest edge of a visible child tells how much is used: in
        // a content 300 high with the lowest child at 120, 180 are needed. Starting from the full
        // height gives 0 when nothing is visible.
        float lowest = scroll.contentSize().height;
        for (const auto& child : scroll.content().children())
            if (child->visible()) lowest = std::min(lowest, child->frame().y);
        needed = scroll.contentSize().height - lowest;
        scroll.setContentSize({scroll.size().width, needed});
    }
    // A panel 400 high whose text has 250 but needs 300 becomes 450. On a screen 720 high it would
    // stop at 720 - 2 * 60 = 600.
    resize(box, {box.size().width, std::min(box.size().height + needed - inner.size().height,
                                            engine::stage().height() - 2 * screenEdge)});
    // One watcher for each panel is enough. It calls fitHeight itself, so without this check each
    // change of the screen would add another.
    const auto isOne = [](const auto& child) { return dynamic_cast<const OnResize*>(child.get()); };
    // The names are copied into strings, because the views passed in may be gone by the time the
    // screen changes.
    if (std::ranges::none_of(box.children(), isOne))
        box.make<OnResize>([view = *this, panel = std::string(panel), text = std::string(text)] {
            view.fitHeight(panel, text);
        });
}

// The frames are compared directly, so both widgets need the same parent.
void View::placeBehind(std::string_view first, std::string_view second, float gap) const {
    const Widget& before = get(first);
    Widget& after = get(second);
    float end = before.frame().right();
    // The box of a label may be wider than its words. With the frame at 100, the text starting at
    // 10, 50 wide and a scale of 0.5, the end is 100 + 60 * 0.5 = 130, and a gap of 8 puts the
    // next widget's left edge at 138.
    if (const auto* label = dynamic_cast<const engine::Label*>(&before))
        end = before.frame().x + (label->textStart().x + label->textSize().width) * before.scale().x;
    after.setPosition(after.position() + engine::Vec2{end + gap - after.frame().x, 0});
}

void View::centre(std::string_view panel) const {
    Widget& box = get(panel);
    std::vector<engine::Node*> parts;
    const auto* button = dynamic_cast<const engine::Button*>(&box);
    // What a button places itself, such as its word, neither counts nor moves.
    for (const auto& child : box.content().children())
        if (!button || !button->places(*child)) parts.push_back(child.get());
    // Starts inside out, so that the first part covered sets both ends, and a panel that shows
    // nothing is recognised below by left >= right.
    float left = box.size().width, right = 0;
    const auto cover = [&](const engine::Node& part, float x) {
        const auto* label = dynamic_cast<const engine::Label*>(&part);
        const float from = x + part.frame().x + (label ? label->textStart().x : 0);
        left = std::min(left, from);
        right = std::max(right, from + (label ? label->textSize().width : part.frame().width));
    };
    for (const engine::Node* child : parts) {
        if (!child->visible()) continue;
        cover(*child, 0);
        // The sign of a price may hang on its label.
        for (const auto& part : child->children())
            if (part->visible()) cover(*part, child->frame().x);
    }
    if (left >= right) return;
    // In a panel 200 wide, parts from 30 to 90 move by (200 - 30 - 90) / 2 = 40 and then leave 70
    // free on each side. Once centred, another call moves them by nothing.
    const float way = std::round((box.size().width - left - right) / 2);
    // Hidden parts move along, to keep their distance from the others for when they are shown.
    for (engine::Node* child : parts) child->setPosition(child->position() + engine::Vec2{way, 0});
}

// Works in two passes: the first measures and breaks the lines, the second sets positions once the
// height is known.
void View::flow(std::string_view panel, std::optional<float> gap, float lineGap) const {
    const float between = gap.value_or(LanguageManager->isCnLan() ? 0 : 6);
    Widget& box = get(panel);
    const float width = box.size().width;
    struct Place {
        Widget* widget;
        engine::Vec2 at;  // its upper left corner, rightwards and downwards
    };
    std::vector<Place> places;
    float x = 0, line = 0, lineHeight = 0;
    for (const auto& child : box.content().children()) {
        auto* widget = dynamic_cast<Widget*>(child.get());
        if (!widget || !widget->visible()) continue;
        if (auto* label = dynamic_cast<engine::Label*>(widget)) {
            const float height = label->size().height;
            // First the label is as wide as its text wants. Only if that is more than the panel
            // has does it get the panel's width, and a height that follows its lines.
            label->setBox({0, height});
            if (label->size().width > width) label->setBox({width, 0});
        }
        const engine::Size size = widget->size();
        // With a width of 300 and a gap of 6, widgets of 120 and 100 leave x at 232, so one of 90
        // goes to the next line. The check for x > 0 keeps a widget that is too wide from leaving
        // an empty line above it.
        if (x > 0 && x + size.width > width) {
            line += lineHeight + lineGap;
            x = lineHeight = 0;
        }
        places.push_back({widget, {x, line}});
        x += size.width + between;
        lineHeight = std::max(lineHeight, size.height);
    }
    const engine::Size needed{width, line + lineHeight};
    if (auto* scroll = dynamic_cast<engine::ScrollView*>(&box))
        scroll->setContentSize(needed);
    else
        resize(box, needed);
    // Read only after the resizing, since the lines are counted from the top but positions from
    // the bottom. With a top of 65, a widget 30 high in a line at 35 has its lower edge at 0.
    const float top = box.content().size().height;
    for (const auto& [widget, at] : places) {
        const engine::Size size = widget->size();
        widget->setPosition(at.x + size.width * widget->anchor().x,
                            top - at.y - size.height * (1 - widget->anchor().y));
    }
}

void View::effect(std::string_view path, Effect effect, bool on) const {
    (on ? EffectFactory::create : EffectFactory::destroy)(effect, get(path));
}

void View::onClick(std::string_view path, std::function<void()> handler) const {
    get(path).onClick([handler = std::move(handler)] {
        playEffect();
        handler();
    });
}

void View::onSafeClick(std::string_view path, std::function<void()> handler, double milliseconds) const {
    const std::weak_ptr<const bool> widget = get(path).life();
    // Goes through onClick, so a refused tap still makes its sound; only the handler is held back.
    onClick(path, [widget, handler = std::move(handler), milliseconds] {
        if (pressAgain(widget, milliseconds)) handler();
    });
}

void View::onCheck(std::string_view path, std::function<void(bool)> handler) const {
    get<engine::CheckBox>(path).onChange([handler = std::move(handler)](bool selected) {
        playEffect();
        handler(selected);
    });
}

void View::onSlide(std::string_view path, std::function<void(double)> handler) const {
    auto& slider = get<engine::Slider>(path);
    // The way back from progress(): 25 percent is handed on as 0.25.
    slider.onChange([handler = std::move(handler)](float percent) { handler(percent / 100); });
    slider.onClick([] { playEffect(); });
}

void View::onType(std::string_view path, std::function<void(const std::string&)> handler) const {
    auto& field = get<engine::TextField>(path);
    // The handler gets a copy of the text, so it may set the field anew without changing its own
    // argument.
    field.onChange([&field, handler = std::move(handler)] { handler(std::string(field.text())); });
}

void View::onTyped(std::string_view path, std::function<void(const std::string&)> handler) const {
    auto& field = get<engine::TextField>(path);
    field.onEnd([&field, handler = std::move(handler)] { handler(std::string(field.text())); });
}

void View::onEnter(std::string_view path, std::function<void()> handler) const {
    get<engine::TextField>(path).onEnter(std::move(handler));
}

void View::press(std::string_view path) const { get(path).press(); }

void View::startTyping(std::string_view path) const {
    engine::stage().textInput().begin(get<engine::TextField>(path));
}

std::unique_ptr<Widget> loadLayout(std::string_view name) {
    auto root = engine::stage().layouts().build(name);
    if (!root) {
        root = std::make_unique<Widget>();
        root->setSize(engine::stage().size());
    }
    root->setName(std::string(name));
    return root;
}

}  // namespace korvalt
