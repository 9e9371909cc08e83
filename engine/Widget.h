#pragma once

#include <array>
#include <functional>

#include "engine/Node.h"

namespace engine {

struct Touch {
    int id = 0;
    Vec2 point;     // on the screen, in design units
    Vec2 start;     // where it went down
    Vec2 previous;  // before the last movement
};

enum class TouchKind { Down, DragInside, DragOutside, UpInside, UpOutside };

// A node that a finger can meet. Four flags that each say one thing: visible shows it, touchable lets touches
// meet it (and stops them there), enabled lets them work, bright gives it its normal look.
class Widget : public Node {
public:
    using TouchHandler = std::function<void(const Touch&)>;

    const char* kind() const override { return "Widget"; }

    bool touchable() const { return touchable_; }
    void setTouchable(bool touchable) { touchable_ = touchable; }
    bool enabled() const { return enabled_; }
    virtual void setEnabled(bool enabled) { enabled_ = enabled; }
    bool bright() const { return bright_; }
    virtual void setBright(bool bright);

    // One handler a kind: a second binding replaces the first. An empty one unbinds.
    void on(TouchKind kind, TouchHandler handler);
    void onClick(std::function<void()> handler);
    bool hasHandler(TouchKind kind) const { return handlers_[static_cast<size_t>(kind)] != nullptr; }

    // Whether a point of the screen meets the widget. Small buttons reach out to the size of a thumb.
    virtual bool meets(Vec2 screen) const;
    // What the widget itself does with a touch; the handlers are called after it.
    virtual void touched(TouchKind, const Touch&) {}
    // Asked of all widgets above the touched one while a finger moves: true takes the touch over (a list that
    // is dragged by a button in it). The touched widget gets an UpOutside then.
    virtual bool takesOver(const Touch&) { return false; }
    // Two fingers or the wheel: how much wider they are than at the last call, about a point of the screen.
    virtual bool pinched(float /*factor*/, Vec2 /*centre*/) { return false; }

private:
    friend class Touches;
    void handle(TouchKind kind, const Touch& touch);

    std::array<TouchHandler, 5> handlers_;
    bool touchable_ = false;
    bool enabled_ = true;
    bool bright_ = true;
};

}  // namespace engine
