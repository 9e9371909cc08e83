#pragma once

#include <memory>
#include <string>
#include <utility>

#include "base/Watcher.h"
#include "ui/Layers.h"
#include "ui/View.h"

namespace korvalt {

// How a dialog comes and goes.
enum class Motion {
    None,
    Slide,  // up from below the screen, and down again
    Pop,    // grows a little beyond its size and back
    Flip,   // turns about its middle line, as a card does
};

// Where a message hides nothing that one reads or presses, counted from the upper edge of the screen.
constexpr float aboveBoxes = 2, belowTitle = 61, belowBars = 158;

struct DialogStyle {
    Layer layer = Layer::Middle;
    Motion motion = Motion::Pop;
    bool modal = true;                             // keeps touches from all that lies below
    bool veil = modal && motion != Motion::Slide;  // and dims it
    bool stacked = true;     // shows at once; otherwise it waits until no other dialog is open
    int priority = 0;        // among those that wait: the smaller, the sooner
    bool sweepable = true;   // closes with all others at a login
    bool tapCloses = false;  // a tap anywhere on it closes it
    bool covers = false;     // hides all that lies below, which rests while it is open
    // Where messages hang while it is open. With 0 they stay where they are without it.
    float messagesAt = covers || veil ? belowTitle : 0;
};

// Something that opens above the scene and closes again: a window, a message box. The dialog manager owns it.
// It stops watching and listening the moment it starts to close, and ends when its movement has ended.
class Dialog : public View, public Watcher {
public:
    explicit Dialog(std::unique_ptr<Widget> root, DialogStyle style = {});
    // From a layout of that name.
    explicit Dialog(std::string_view layout, DialogStyle style = {});
    virtual ~Dialog();

    void close();
    bool isOpened() const { return state_ == State::Opening || state_ == State::Open; }
    bool isFullOpened() const { return state_ == State::Open; }
    const DialogStyle& style() const { return style_; }
    // For handles: a Handle<Dialog> is null once the dialog has closed.
    const std::shared_ptr<bool>& life() const { return life_; }

    // Emitted when its movement has ended.
    Signal<> opened, closed;
    // Emitted when the player has left it by the arrow that leads back.
    Signal<> wentBack;

    // Wraps a function so that it only does something while this dialog is open: for answers that may come
    // too late.
    template <class Function>
    auto whileOpen(Function function) {
        return [this, root = engine::Handle<Widget>(root()), function = std::move(function)](auto&&... args) {
            if (root && isOpened()) function(std::forward<decltype(args)>(args)...);
        };
    }

protected:
    // The button of that name closes the dialog, or leads back if mayGoBack() allows it.
    void closeWith(std::string_view button);
    void goBackWith(std::string_view button);

    virtual bool mayGoBack() { return true; }
    // What a subclass does at these moments: on the screen and about to move in; fully open; about to move
    // out; gone from the screen.
    virtual void postInit() {}
    virtual void openedCallback() {}
    virtual void preCloseCallback() {}
    virtual void closeCallback() {}

private:
    friend class Dialogs;
    enum class State { Waiting, Opening, Open, Closing, Closed };

    void leadOutWith(std::string_view button, std::function<void()> leave) const;
    void place();
    // Takes no more touches.
    void shut();
    // Runs the movement, then the function; at once where nothing moves.
    void move(bool in, std::function<void()> done);

    DialogStyle style_;
    std::unique_ptr<Widget> waiting_;  // the root, until it is on the screen
    engine::Handle<Widget> shield_;    // as large as the screen, keeps touches from what lies below
    engine::Handle<Widget> veil_;
    engine::Handle<Widget> holder_;  // in it, moves with the dialog
    State state_ = State::Waiting;
    const std::shared_ptr<bool> life_ = std::make_shared<bool>(true);
    int order_ = 0;
};

}  // namespace korvalt
