/*
 * Binds handlers to the kinds of touch, fits children to a new size and decides how far a touch
 * may land beside a widget. handle() runs the widget's own touched() before the bound handler, and
 * press() goes the same way with an empty Touch. setSize() works down the tree by calling itself
 * on children that grow, while roomChanged() climbs from parent to parent.
 */
#include "engine/Widget.h"

#include <algorithm>

#include "host/Protect.h"

namespace engine {
namespace {

// The least that a thumb can press, in design units.
constexpr float thumb = 64;

// How far a widget moves, and how much it grows, when its parent grows in that direction.
struct Change {
    float move = 0, growth = 0;
};

// With a growth of 100, Middle moves by 50 and High by 100. Both with an anchor of 0.5 moves by 50
// and grows by 100, so its low edge stays put.
Change follow(Stick stick, float growth, float anchor) {
    switch (stick) {
        case Stick::Low:
            return {};
        case Stick::Middle:
            return {growth / 2, 0};
        case Stick::High:
            return {growth, 0};
        case Stick::Both:
            return {growth * anchor, growth};
    }
    return {};
}

}  // namespace

void Widget::setBright(bool bright) {
    if (bright == bright_) return;
    bright_ = bright;
    changed();
}

void Widget::on(TouchKind kind, TouchHandler handler) {
    // Unbinding leaves the flag as it is.
    if (handler) touchable_ = true;
    handlers_[static_cast<size_t>(kind)] = std::move(handler);
}

void Widget::press() {
    if (shown() && touchable_ && enabled_) handle(TouchKind::UpInside, {});
}

void Widget::onClick(std::function<void()> handler) {
    // Wrapped in the lambda, an empty function would count as a handler and throw when called.
    if (handler)
        on(TouchKind::UpInside, [handler = std::move(handler)](const Touch&) { handler(); });
    else
        on(TouchKind::UpInside, nullptr);
}

void Widget::setStick(Stick across, Stick up) {
    stickAcross_ = across;
    stickUp_ = up;
}

void Widget::setSize(Size size) {
    // Taken before Node::setSize(), which replaces the old size.
    const float wider = size.width - this->size().width, higher = size.height - this->size().height;
    if (wider == 0 && higher == 0) return;
    Node::setSize(size);
    for (const auto& child : children()) {
        auto* widget = dynamic_cast<Widget*>(child.get());
        if (!widget || (widget->stickAcross_ == Stick::Low && widget->stickUp_ == Stick::Low)) continue;
        const Change across = follow(widget->stickAcross_, wider, widget->anchor().x);
        const Change up = follow(widget->stickUp_, higher, widget->anchor().y);
        const Size old = widget->size();
        widget->setPosition(widget->position() + Vec2{across.move, up.move});
        // A child 30 wide whose share is -50 ends at 0, not at -20. One that only moves keeps its
        // size, so its own children stay as they are.
        if (across.growth != 0 || up.growth != 0)
            widget->setSize(
                {std::max(0.f, old.width + across.growth), std::max(0.f, old.height + up.growth)});
    }
}

void Widget::setVisible(bool visible) {
    if (visible == this->visible()) return;
    Node::setVisible(visible);
    roomChanged();
}

void Widget::roomChanged() {
    if (auto* around = dynamic_cast<Widget*>(parent())) around->roomChanged();
}

bool Widget::pressable() const { return hasHandler(TouchKind::UpInside) || hasHandler(TouchKind::Down); }

bool Widget::isInReach(Vec2 screen) const {
    const Affine space = toScreen();
    const Vec2 own = space.inverse()(screen);
    const Rect area = this->area();
    if (area.contains(own)) return true;
    if (!pressable()) return false;
    // The lengths on the screen of one unit of the widget. At a scale of 0.5 a thumb takes 128
    // units, so a width of 40 gains 44 on each side.
    const float perX = std::hypot(space.a, space.b), perY = std::hypot(space.c, space.d);
    if (perX == 0 || perY == 0) return false;
    const float x = std::max(0.f, (thumb / perX - area.width) / 2);
    const float y = std::max(0.f, (thumb / perY - area.height) / 2);
    return Rect{area.x - x, area.y - y, area.width + 2 * x, area.height + 2 * y}.contains(own);
}

void Widget::handle(TouchKind kind, const Touch& touch) {
    // touched() may destroy the widget; the handle tells, before any member is read again.
    const Handle<Widget> self(*this);
    host::protect([&] { touched(kind, touch); }, "A touch of ", name());
    if (!self) return;
    // A copy, since the handler may bind another in its place.
    if (const TouchHandler handler = handlers_[static_cast<size_t>(kind)])
        host::protect([&] { handler(touch); }, "A touch of ", name());
}

}  // namespace engine
