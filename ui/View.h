#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "base/Language.h"
#include "engine/Handle.h"
#include "engine/Widget.h"

namespace korvalt {

using engine::Widget;
enum class Effect;
class BoxText;
struct AlertOptions;
class ColoredText;

// A widget and all that hangs in it, which is reached by the names of its layout. Where a name occurs several
// times, a path leads to the right one ("Panel_1/Button"). A View is cheap to copy, and does nothing when its
// widgets are gone.
//     row.text("Label_name", ship.name);
//     row.onClick("Button", [=] { HarbourData->sail(ship.id); });
class View {
public:
    View() = default;
    View(Widget& root) : root_(root) {}

    explicit operator bool() const { return root_.get() != nullptr; }
    Widget& root() const { return root_ ? *root_ : get(""); }

    // Null when there is no widget of that name, or when it is of another kind.
    template <class T = Widget>
    T* find(std::string_view path) const {
        return dynamic_cast<T*>(findWidget(path));
    }
    // A missing widget is reported as a fault, once, and a stand-in that nobody sees takes its place.
    template <class T = Widget>
    T& get(std::string_view path) const {
        if (T* widget = find<T>(path)) return *widget;
        auto standIn = std::make_unique<T>();
        return static_cast<T&>(missing(path, std::move(standIn)));
    }
    View view(std::string_view path) const { return get(path); }
    // Puts a layout into the widget, and makes it as large as that.
    View fillWith(std::string_view layout) const;

    // Texts, also those of buttons and text fields.
    void text(std::string_view path, std::string_view text) const;
    // A label whose words have several colours (ui/ColoredText.h).
    void text(std::string_view path, const ColoredText& text) const;
    std::string textOf(std::string_view path) const;
    // The colour of a text, by its name in the look.
    void textColor(std::string_view path, std::string_view color) const;
    // The picture of an image, or the icon of a button.
    void icon(std::string_view path, std::string_view picture) const;
    // How full a bar is, or where the knob of a slider stands, from 0 to 1.
    void progress(std::string_view path, double part) const;
    // Whether a box is ticked.
    void check(std::string_view path, bool selected = true) const;
    void show(std::string_view path, bool visible = true) const;
    void hide(std::string_view path) const { show(path, false); }
    // Lets the widget be pressed, or greys it out.
    void enable(std::string_view path, bool enabled = true) const;
    // Draws the player's eye to the widget (ui/EffectFactory.h), or lets it rest.
    void effect(std::string_view path, Effect effect, bool on = true) const;

    // Makes a panel so high that all of a text in it can be seen, as far as the screen has room. `text` is a
    // label, a list or a scroll view that stretches with the panel.
    void fitHeight(std::string_view panel, std::string_view text) const;
    // Moves a widget to where the text of the one before it ends: a level behind a name.
    void placeBehind(std::string_view first, std::string_view second, float gap = 8) const;
    // Moves what a panel shows in one line to its middle: a sign and a price below the word of a button.
    void centre(std::string_view panel) const;
    // Puts what a panel shows side by side, in the order of the layout, and into the next line where one no
    // longer fits. Labels get as wide as their texts, the panel as high as its lines. Without a gap, words
    // make a sentence, with the spaces of its language.
    void flow(std::string_view panel, std::optional<float> gap = {}, float lineGap = 5) const;

    // Plays the click sound, then calls the handler. A second binding replaces the first.
    void onClick(std::string_view path, std::function<void()> handler) const;
    // The same for what asks the server, opens a window or uses something up: further taps within the time do
    // nothing. After that, the next tap only counts if the player has paused before it.
    void onSafeClick(std::string_view path, std::function<void()> handler, double milliseconds = 1200) const;
    // This time is for what the player may want again at once: steady taps count, and a double tap is one.
    static constexpr double doubleTap = 600;
    // These tell what the player does to a check box, a slider and a text field, not what the program does.
    // They have their sounds, and a second binding replaces the first here too.
    void onCheck(std::string_view path, std::function<void(bool selected)> handler) const;
    void onSlide(std::string_view path, std::function<void(double part)> handler) const;
    void onType(std::string_view path, std::function<void(const std::string& text)> handler) const;
    // When he has finished typing: with the enter key, or by a tap beside the field.
    void onTyped(std::string_view path, std::function<void(const std::string& text)> handler) const;
    // When he has pressed the enter key. The handler may `press(button)`, to do what the button beside the
    // field does.
    void onEnter(std::string_view path, std::function<void()> handler) const;
    void press(std::string_view path) const;
    // Lets the player type without a tap on the field.
    void startTyping(std::string_view path) const;

    // Asks the player in a box (ui/AlertMsg.h). The question ends with the window that this view belongs to:
    // its functions may use `this`, and are never called too late.
    void ask(BoxText text, AlertOptions options) const;

protected:
    Widget* findWidget(std::string_view path) const;
    Widget& missing(std::string_view path, std::unique_ptr<Widget> standIn) const;

    engine::Handle<Widget> root_;
};

// The tree of a layout, with the layout's name. An empty one, once reported, when there is no such layout.
std::unique_ptr<Widget> loadLayout(std::string_view name);

}  // namespace korvalt
