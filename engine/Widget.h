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

    // One handler a kind: a second binding replaces the first, an empty one unbinds. Binding one makes the
    // widget touchable.
    void on(TouchKind kind, TouchHandler handler);
    void onClick(std::function<void()> handler);
    // What a tap does, if the widget takes one now.
    void press();
    bool hasHandler(TouchKind kind) const { return handlers_[static_cast<size_t>(kind)] != nullptr; }

    // Where children of a layout go: a widget that scrolls has a larger room of its own.
    virtual Node& content() { return *this; }
    // A new size moves and grows the children as they stick.
    void setSize(Size size) override;
    void setVisible(bool visible) override;
    // Called when something in this widget was shown or hidden, or needs another height. A Column around it
    // then shares out its height again.
    virtual void roomChanged();
    Stick stickAcross() const { return stickAcross_; }
    Stick stickUp() const { return stickUp_; }
    void setStick(Stick across, Stick up);

    // It leads out of what it stands in, or leaves it when it is tapped. A finger that taps there again means
    // the next one that does, and not what else lies below.
    bool leadsOut() const { return leadsOut_; }
    void setLeadsOut(bool leadsOut) { leadsOut_ = leadsOut; }
    // It answers a question. A finger that taps there again can't have read it yet.
    bool answers() const { return answers_; }
    void setAnswers(bool answers) { answers_ = answers; }

    // Where a finger means the widget, in its own space: all of it by habit.
    virtual Rect area() const { return {0, 0, size().width, size().height}; }
    // Something to press answers to touches beside its area too, so that it is never smaller than a thumb.
    virtual bool pressable() const;
    bool isInReach(Vec2 screen) const;

    // What the widget itself does with a touch; the handlers are called after it.
    virtual void touched(TouchKind, const Touch&) {}
    // Whether a touch on the widget, or on something in it, is meant to drag it. Asked when the touch begins
    // and whenever it moves, of the touched widget first and then of those around it, until one says yes: it
    // gets the rest of the touch (beginning with a Down), and the widget that had it gets an UpOutside.
    virtual bool takesOver(const Touch&) { return false; }
    // Two fingers or the wheel: how many units further apart they are than at the last call, and the point of
    // the screen between them. False leaves it to the widgets around. The finger that stays longer then drags
    // the widget, and its going up is the end of it all.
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
