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

// What a widget keeps to when its parent gets another size: the low side (left, bottom), the middle, the high
// side (right, top), or both sides, growing with the parent.
enum class Stick { Low, Middle, High, Both };

// Laid over the pictures of a widget that isn't bright and has no skin for that.
inline constexpr Color dimmed{150, 150, 156, 255};

// A node that a finger can meet. Four flags that each say one thing: visible shows it, touchable lets touches
// meet it (and stops them there), enabled lets them work, bright gives it its normal look.
class Widget : public Node {
public:
    using TouchHandler = std::function<void(const Touch&)>;

    const char* kind() const override { return "Widget"; }

    bool touchable() const { return touchable_; }
    void setTouchable(bool touchable) { touchable_ = touchable; }
    bool enabled() const { return enabled_; }
    void setEnabled(bool enabled) { enabled_ = enabled; }
    bool bright() const { return bright_; }
    virtual void setBright(bool bright);

    // One handler for each kind: a second binding replaces the first, an empty one unbinds. Binding one makes
    // the widget touchable.
    void on(TouchKind kind, TouchHandler handler);
    void onClick(std::function<void()> handler);
    // Does what a tap would do, if the widget takes taps now.
    void press();
    bool hasHandler(TouchKind kind) const { return handlers_[static_cast<size_t>(kind)] != nullptr; }

    // The node that gets the children from a layout. A widget that scrolls has a larger one inside itself.
    virtual Node& content() { return *this; }
    // A new size moves and grows the children, as their setStick() says.
    void setSize(Size size) override;
    void setVisible(bool visible) override;
    // Called when something in this widget was shown or hidden, or needs another height. A Column around it
    // then shares out its height again.
    virtual void roomChanged();
    Stick stickAcross() const { return stickAcross_; }
    Stick stickUp() const { return stickUp_; }
    void setStick(Stick across, Stick up);

    // Whether a tap on it closes or leaves what it stands in. A finger that taps there again soon may mean
    // the next widget that does so, but nothing else that lies below.
    bool leadsOut() const { return leadsOut_; }
    void setLeadsOut(bool leadsOut) { leadsOut_ = leadsOut; }
    // Whether it answers a question. A finger that has just tapped in its place can't press it yet, since
    // nobody reads so fast.
    bool answers() const { return answers_; }
    void setAnswers(bool answers) { answers_ = answers; }

    // The part of the widget that takes touches, in its own space. By default that is all of it.
    virtual Rect area() const { return {0, 0, size().width, size().height}; }
    // Whether it is something to press. Then it also takes touches beside its area, so that it is never
    // smaller than a thumb.
    virtual bool pressable() const;
    bool isInReach(Vec2 screen) const;

    // What the widget itself does with a touch; the handlers are called after it.
    virtual void touched(TouchKind, const Touch&) {}
    // Whether a touch on the widget, or on something in it, is meant to drag it. Asked when the touch begins
    // and whenever it moves, of the touched widget first and then of those around it, until one says yes: it
    // gets the rest of the touch (beginning with a Down), and the widget that had it gets an UpOutside.
    virtual bool takesOver(const Touch&) { return false; }
    // Called for two fingers or the wheel: how many units further apart they are than at the last call, and
    // the point of the screen between them. False leaves it to the widgets around. When one finger goes up,
    // the other one drags the widget until it goes up as well.
    virtual bool pinched(float /*wider*/, Vec2 /*centre*/) { return false; }
    // The wheel turns over it, by so many notches away from the player. False leaves it to the widgets
    // around, and if none of them scrolls, it is a pinch.
    virtual bool wheeled(float /*notches*/) { return false; }

private:
    friend class Touches;
    void handle(TouchKind kind, const Touch& touch);

    std::array<TouchHandler, 5> handlers_;
    bool touchable_ = false;
    bool enabled_ = true;
    bool bright_ = true;
    bool leadsOut_ = false;
    bool answers_ = false;
    Stick stickAcross_ = Stick::Low, stickUp_ = Stick::Low;
};

}  // namespace engine
