#pragma once

#include "engine/Fling.h"
#include "engine/Panel.h"
#include "engine/Signal.h"

namespace engine {

// A window on something larger, which a finger drags: the children of its content(). Offsets are counted from
// the upper left corner of the content, to the right and downwards.
class ScrollView : public Panel {
public:
    enum class Direction { None, Vertical, Horizontal, Both };

    ScrollView();

    const char* kind() const override { return "ScrollView"; }
    // Where it can be dragged to; None switches scrolling off. What fits is never dragged.
    Direction direction() const { return direction_; }
    void setDirection(Direction direction);
    void setBounces(bool bounces);
    // The thin bar beside the right edge that tells how much there is.
    void setBar(bool shown);

    Node& content() override { return *content_; }
    Size contentSize() const { return content_->size(); }
    // Never smaller than the view itself. Children from a layout keep their distance to the top. So much of
    // the growth lies to the left of what is seen and above it, which stays where it is, even under a finger.
    void setContentSize(Size size, Vec2 before = {});
    // The height at which it would show all of its content without scrolling.
    virtual float needs() const { return needs_; }
    // Makes the content as large as the children need.
    void fitContent();
    void setSize(Size size) override;

    Vec2 offset() const { return {across_.place(), down_.place()}; }
    // At once, or in that time.
    void scrollTo(Vec2 offset, float seconds = 0);
    // No further than needed to see all of a node that is in it.
    void reveal(const Node& node, float seconds = 0);

    // A finger has moved it and is still on it.
    bool isDragged() const { return dragged_; }
    bool isMoving() const { return !across_.rests() || !down_.rests(); }
    // The offset is another.
    Signal<>& scrolled() { return scrolled_; }

    bool takesOver(const Touch& touch) override;
    void touched(TouchKind kind, const Touch& touch) override;
    bool wheeled(float notches) override;

protected:
    explicit ScrollView(std::unique_ptr<Widget> content);
    // The finger has let go: the flings go on by themselves unless they are told another place.
    virtual void letGo(Fling& across, Fling& down);
    void draw(Canvas& canvas, const Placement& placement) override;

private:
    bool isDrag(Vec2 way) const;
    void resizeContent(Size size);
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
    float needs_ = 0;
};

}  // namespace engine
