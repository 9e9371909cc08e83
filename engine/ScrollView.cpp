/*
 * Shows a part of a larger content and moves it by fingers, by the wheel and by calls. Two Flings
 * hold the offsets, one from the left and one from the top; place() turns them into the content's
 * position and tells listeners when it has changed. Gestures and scrollTo() act on the Flings, and
 * go() starts the repeated step() that moves them on until both rest. Since y points up, offsets
 * from the top are converted in place(), reveal() and draw().
 */
#include "engine/ScrollView.h"

#include <algorithm>
#include <utility>

#include "engine/Stage.h"
#include "engine/Theme.h"

namespace engine {
namespace {

// How far a finger may stray while it taps.
constexpr float tapStrays = 10;
// For one notch of the wheel.
constexpr float wheelWay = 90, wheelSeconds = 0.12f;
// go() starts the repeated call under this name, and step() ends it by the same.
constexpr char stepping[] = "ScrollView";

constexpr float barWidth = 6;
constexpr float barGap = 6;
constexpr float shortestBar = 40;

// Cuts off what isn't seen, but leaves the last row its lower edge: that reaches out, with its shadow.
class Pane : public Widget {
protected:
    Rect reach() const override {
        constexpr float shadow = 4;
        // Begins 4 below the widget and is 4 higher, so the upper edge stays where it was.
        return {0, -shadow, size().width, size().height + shadow};
    }
};

}  // namespace

ScrollView::ScrollView() : ScrollView(std::make_unique<Widget>()) {}

ScrollView::ScrollView(std::unique_ptr<Widget> content) {
    setTouchable(true);
    // The clipping is left to a pane in between, because the view itself draws the bar beside its
    // right edge, where clipping would cut it off.
    pane_ = &make<Pane>();
    pane_->setAnchor({0, 0});
    pane_->setClips(true);
    content->setAnchor({0, 0});
    content_ = &pane_->add(std::move(content));
    setBar(true);
}

void ScrollView::setDirection(Direction direction) {
    direction_ = direction;
    if (direction == Direction::None) {
        across_.setPlace(across_.place());
        down_.setPlace(down_.place());
        // With Direction::None, touched() returns at once and wouldn't notice that the finger is
        // lifted, so the drag has to end here.
        dragged_ = false;
    }
}

void ScrollView::setBounces(bool bounces) {
    across_.setBounces(bounces);
    down_.setBounces(bounces);
}

void ScrollView::setBar(bool shown) {
    const Theme& theme = stage().theme();
    bar_ = Face(shown && theme.skins.find("scroll_bar") ? "scroll_bar" : "");
    changed();
}

void ScrollView::setContentSize(Size size, Vec2 before) {
    // Shifts before layOut(), which sets the new ranges and then positions the content from these
    // places.
    across_.shift(before.x);
    down_.shift(before.y);
    const bool isNew = std::exchange(needed_, size).height != size.height;
    layOut();
    if (isNew) roomChanged();
}

// Measures from the upper edge of the content to its lowest child: if the content is 900 high and
// that child is at y 300, it needs 600. Without children it needs 0, and layOut() makes it as high
// as the view.
void ScrollView::fitContent() {
    float right = 0, low = content_->size().height;
    for (const auto& child : content_->children()) {
        const Rect frame = child->frame();
        right = std::max(right, frame.right());
        low = std::min(low, frame.y);
    }
    const bool sideways = direction_ == Direction::Horizontal || direction_ == Direction::Both;
    setContentSize({sideways ? right : size().width, content_->size().height - low});
}

void ScrollView::setSize(Size size) {
    Panel::setSize(size);
    pane_->setSize(size);
    layOut();
}

// Where it doesn't scroll, the content is as large as the view.
void ScrollView::layOut() {
    Size all = size();
    if (direction_ != Direction::Vertical) all.width = std::max(all.width, needed_.width);
    if (direction_ != Direction::Horizontal) all.height = std::max(all.height, needed_.height);
    content_->setSize(all);
    // The content is at least as large as the view, so a range doesn't get negative: 1000 in a
    // view of 400 gives 0 to 600.
    across_.setRange(0, contentSize().width - size().width, size().width);
    down_.setRange(0, contentSize().height - size().height, size().height);
    place();
}

void ScrollView::place() {
    // In a view 400 high with a content of 1000, place 0 gives y = -600, where the upper edges
    // meet, and place 600 gives y = 0, where the lower ones do.
    const Vec2 at{-across_.place(), size().height - contentSize().height + down_.place()};
    if (at == content_->position()) return;
    content_->setPosition(at);
    changed();  // the bar
    // Comes last, since a listener may destroy the view.
    scrolled_.emit();
}

void ScrollView::scrollTo(Vec2 offset, float seconds) {
    across_.glide(offset.x, seconds);
    down_.glide(offset.y, seconds);
    if (seconds > 0)
        go();
    else
        place();
}

// The node must lie somewhere in the content. Its corners are carried up through its ancestors to
// the content's own space, and sorted there, as a transformation may swap them.
void ScrollView::reveal(const Node& node, float seconds) {
    Affine space = node.toParent();
    for (const Node* around = node.parent(); around && around != content_; around = around->parent())
        space = around->toParent() * space;
    const Vec2 one = space({0, 0}), other = space({node.size().width, node.size().height});
    const float left = std::min(one.x, other.x), right = std::max(one.x, other.x);
    const float top = contentSize().height - std::max(one.y, other.y);
    const float bottom = contentSize().height - std::min(one.y, other.y);
    // Moves as little as possible. With 400 seen from offset 0, a node from 500 to 560 gives 160,
    // so that its end just shows. One from 500 to 1100 doesn't fit and gives 500, its beginning.
    // What is seen already changes nothing.
    const auto nearest = [](float offset, float low, float high, float seen) {
        return std::min(std::max(offset, high - seen), low);
    };
    scrollTo(
        {nearest(offset().x, left, right, size().width), nearest(offset().y, top, bottom, size().height)},
        seconds);
}

// If the content scrolls one way only, the finger must move mainly that way, so that widgets in it
// or around it can have the other. {20, 15} doesn't drag a vertical list, but does drag a view
// that scrolls both ways.
bool ScrollView::isDrag(Vec2 way) const {
    const bool across = (direction_ == Direction::Horizontal || direction_ == Direction::Both) &&
                        contentSize().width > size().width + 0.5f;
    const bool down = (direction_ == Direction::Vertical || direction_ == Direction::Both) &&
                      contentSize().height > size().height + 0.5f;
    const float x = std::abs(way.x), y = std::abs(way.y);
    return (across && x > tapStrays && (down || x > y)) || (down && y > tapStrays && (across || y >= x));
}

bool ScrollView::takesOver(const Touch& touch) {
    if (direction_ == Direction::None) return false;
    // A finger on a list that is running stops it and presses nothing.
    return (isMoving() && !down_.held()) || isDrag(touch.point - touch.start);
}

void ScrollView::touched(TouchKind kind, const Touch& touch) {
    if (direction_ == Direction::None) return;
    switch (kind) {
        case TouchKind::Down:
            across_.grab();
            down_.grab();
            go();
            break;
        case TouchKind::DragInside:
        case TouchKind::DragOutside: {
            // Once the drag has begun, dragged_ keeps it going even if the finger returns to where
            // it started.
            if (!dragged_ && !isDrag(touch.point - touch.start)) return;
            dragged_ = true;
            // Converts both points, so that the content follows the finger in the view's own
            // units. The signs below differ because a finger to the right lowers the offset from
            // the left, while a finger upwards raises the offset from the top.
            const Vec2 way = fromScreen(touch.point) - fromScreen(touch.previous);
            if (direction_ != Direction::Vertical) across_.drag(-way.x);
            if (direction_ != Direction::Horizontal) down_.drag(way.y);
            place();
            break;
        }
        case TouchKind::UpInside:
        case TouchKind::UpOutside:
            dragged_ = false;
            letGo(across_, down_);
            break;
    }
}

bool ScrollView::wheeled(float notches) {
    // Just over the tolerance of a tap: isDrag() thus tells whether there is something to scroll
    // in that direction. Down goes before across, and false means that neither scrolls.
    constexpr float drag = tapStrays + 1;
    const bool down = isDrag({0, drag});
    if (!down && !isDrag({drag, 0})) return false;
    Fling& fling = down ? down_ : across_;
    // Positive notches go towards the beginning: from an aim of 300, one notch leads to 210.
    fling.glide(fling.aim() - notches * wheelWay, wheelSeconds);
    go();
    return true;
}

void ScrollView::letGo(Fling& across, Fling& down) {
    across.letGo();
    down.letGo();
}

void ScrollView::go() {
    every([this] { step(); }, 0, stepping);
}

void ScrollView::step() {
    // place() calls listeners that may destroy this view, so its members may be used afterwards
    // only if the handle still holds.
    const Handle<ScrollView> self(*this);
    across_.step();
    down_.step();
    place();
    if (self && !isMoving()) endEvery(stepping);
}

void ScrollView::draw(Canvas& canvas, const Placement& placement) {
    Panel::draw(canvas, placement);
    const float seen = size().height, all = contentSize().height;
    if (!bar_ || direction_ == Direction::None || all <= seen + 0.5f) return;
    // Beyond the ends the bar gets shorter, as if it were pushed against them.
    const float top = std::clamp(down_.place() / all, 0.f, 1.f) * seen;
    // With 400 seen of 1000 at place 300, the bar reaches from 120 to 280. Pulled beyond the end
    // to 700, it would reach from 280 to 440, but is cut at 400 and so shrinks from 160 to 120.
    const float bottom = std::clamp((down_.place() + seen) / all, 0.f, 1.f) * seen;
    // The shortest length is limited to the view's height, so that the upper bound for y doesn't
    // fall below 0 in a very low view.
    const float length = std::max(bottom - top, std::min(shortestBar, seen));
    const float y = std::clamp(seen - top - length, 0.f, seen - length);
    bar_.draw(canvas, placement, {size().width + barGap, y, barWidth, length});
}

}  // namespace engine
