#pragma once

#include "engine/Fling.h"
#include "engine/Panel.h"
#include "engine/Signal.h"

namespace engine {

// Shows a part of something larger, which a finger can drag: the children of its content(). Offsets are
// counted from the upper left corner of the content, to the right and downwards.
class ScrollView : public Panel {
public:
    enum class Direction { None, Vertical, Horizontal, Both };

    ScrollView();

    const char* kind() const override { return "ScrollView"; }
    // The directions in which it can be dragged; None switches scrolling off. Content that fits is never
    // dragged.
    Direction direction() const { return direction_; }
    void setDirection(Direction direction);
    void setBounces(bool bounces);
    // The thin bar beside the right edge that tells how much there is.
    void setBar(bool shown);

    Node& content() override { return *content_; }
    Size contentSize() const { return content_->size(); }
    // Never smaller than the view itself. Children from a layout keep their distance to the top. `before` is
    // how much of the growth lies to the left of what is seen, and above it. What is seen then stays in its
    // place, even while a finger drags it.
    void setContentSize(Size size, Vec2 before = {});
    // The height at which it would show all of its content without scrolling.
    virtual float needs() const { return needed_.height; }
    // One row of a list may open, until it is all that can be seen.
    struct OpenRow {
        float height = 0;    // once it is open
        float openness = 0;  // from 0 to 1
    };
    virtual OpenRow openRow() const { return {}; }
    // Makes the content as large as the children need.
    void fitContent();
    void setSize(Size size) override;

    Vec2 offset() const { return {across_.place(), down_.place()}; }
    // At once, or in that time.
    void scrollTo(Vec2 offset, float seconds = 0);
    // Scrolls just as far as it takes to see all of a node in the content.
    void reveal(const Node& node, float seconds = 0);

    // A finger has moved it and is still on it.
    bool isDragged() const { return dragged_; }
    bool isMoving() const { return !across_.rests() || !down_.rests(); }
    // Emitted when the offset has changed.
    Signal<>& scrolled() { return scrolled_; }

    bool takesOver(const Touch& touch) override;
    void touched(TouchKind kind, const Touch& touch) override;
    bool wheeled(float notches) override;

protected:
    explicit ScrollView(std::unique_ptr<Widget> content);
    // Called when the finger lets go. The flings then go on by themselves, unless a derived class sends them
    // to another place.
    virtual void letGo(Fling& across, Fling& down);
    void draw(Canvas& canvas, const Placement& placement) override;

private:
    bool isDrag(Vec2 way) const;
    void layOut();
    void place();
    void go();
    void step();

    Widget* pane_;     // cuts off what isn't seen
    Widget* content_;  // lies in it
    Fling across_, down_;
    Direction direction_ = Direction::Vertical;
    Signal<> scrolled_;
    Face bar_;
    bool dragged_ = false;
    Size needed_;  // by the content, however large the view is
};

}  // namespace engine
