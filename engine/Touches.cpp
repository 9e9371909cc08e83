#include "engine/Touches.h"

#include <SDL.h>

#include <algorithm>

#include "engine/Stage.h"

namespace engine {
namespace {

// How much two fingers must part or close before they are a pinch and no longer two touches.
constexpr float pinchBegins = 12;
// How far two fingers would part for one notch of the wheel.
constexpr float notch = 60;
// Seconds in which a finger can't have meant what has just come: nobody reads faster than that.
constexpr double moment = 0.3;
// A finger that taps again in the same place still means what was there before. It can press what is there
// now only when that has been there for so many seconds, and after a pause since the last tap that came too
// soon.
struct Rest {
    double seconds, pause;
};
constexpr Rest haste{1, 0.4};
constexpr Rest reading{1.2, 0.4};     // for what answers a question
constexpr Rest impatience{1.5, 0.6};  // for what lay below something closed
// Unless it closes something, too: players close one thing after the other. A window takes 0.3 seconds to
// close, so the next one can be closed half a second after the tap.
constexpr Rest onward{0.2, 0};
constexpr double closing = 0.6;  // how long a window takes to close, at most
// How far apart two taps may be that are meant for the same place.
constexpr float samePlace = 32;

// Walks down the tree from what is drawn last to what is drawn first.
class Search {
public:
    explicit Search(Vec2 screen) : screen_(screen) {}

    Widget* run(Node& root) {
        Widget* hit = walk(root, screen_);
        // Beside a small button the finger means the button, unless it really is on another one.
        const bool onAnother = hit && hit->pressable() && near_ && !near_->isInside(*hit);
        return near_ && !onAnother ? near_ : hit;
    }

private:
    Widget* walk(Node& node, Vec2 outer) {
        if (!node.visible()) return nullptr;
        const Affine space = node.toParent();
        if (space.a * space.d == space.b * space.c) return nullptr;  // scaled to nothing
        const Vec2 own = space.inverse()(outer);
        if (node.clips() && !Rect{0, 0, node.size().width, node.size().height}.contains(own)) return nullptr;
        const auto& children = node.children();
        auto child = children.rbegin();
        for (; child != children.rend() && (*child)->z() >= 0; ++child)
            if (Widget* hit = walk(**child, own)) return hit;
        if (auto* widget = dynamic_cast<Widget*>(&node); widget && widget->touchable()) {
            if (widget->area().contains(own)) return widget;
            if (!near_ && widget->pressable() && widget->isInReach(screen_)) near_ = widget;
        }
        for (; child != children.rend(); ++child)
            if (Widget* hit = walk(**child, own)) return hit;
        return nullptr;
    }

    Vec2 screen_;
    Widget* near_ = nullptr;  // the uppermost that the point lies beside
};

std::vector<Handle<Widget>> withThoseAround(Widget* widget) {
    std::vector<Handle<Widget>> widgets;
    for (Node* node = widget; node; node = node->parent())
        if (auto* around = dynamic_cast<Widget*>(node)) widgets.emplace_back(*around);
    return widgets;
}

}  // namespace

Widget* Touches::find(Vec2 screen) const { return Search(screen).run(stage().root()); }

bool Touches::hasJustCome(Vec2 screen) const {
    const Widget* widget = find(screen);
    if (!widget || !widget->pressable()) return false;
    const double since = widget->shownSince();
    return (since > 0 && stage().scheduler().now() - since < moment) || meansWhatHasGone(screen, *widget);
}

bool Touches::refuses(Vec2 screen) {
    const Widget* widget = find(screen);
    if (!widget || !tapped_ || tapped_->wasAround || !meansWhatHasGone(screen, *widget)) return false;
    tapped_->refused = stage().scheduler().now();
    return true;
}

bool Touches::meansWhatHasGone(Vec2 screen, const Widget& there) const {
    if (!tapped_ || (screen - tapped_->point).length() >= samePlace) return false;
    // What fills the screen and goes at a tap is a card that closes wherever it is tapped.
    const bool closedSomething = tapped_->ledOut || tapped_->wasAround;
    const Rest rest = closedSomething && there.leadsOut() ? onward
                      : tapped_->ledOut                   ? impatience
                      : there.answers()                   ? reading
                                                          : haste;
    const double now = stage().scheduler().now();
    return now - tapped_->refused < rest.pause ||
           (tapped_->widget.get() != &there && now - tapped_->lost < rest.seconds);
}

void Touches::step() {
    // If nothing was drawn since the last step, the same things are still there.
    if (std::exchange(lookedAt_, stage().frames()) == stage().frames() && !stage().dirty()) return;
    if (!tapped_ || tapped_->isReplaced) return;
    const Widget* there = find(tapped_->point);
    if (there == tapped_->widget.get()) return;
    const double now = stage().scheduler().now();
    tapped_->isReplaced = there && there->pressable();
    // A window still covers its place while it closes. What lies there afterwards counts as new when it has
    // gone.
    if (tapped_->lost == never || (tapped_->isReplaced && now - tapped_->lost < closing)) tapped_->lost = now;
}

Subscription Touches::listen(int priority, Listener listener) {
    std::erase_if(hearers_, [](const auto& hearer) { return !hearer->listener; });
    auto hearer = std::make_shared<Hearer>(priority, std::move(listener));
    const auto place = std::find_if(hearers_.begin(), hearers_.end(),
                                    [&](const auto& other) { return other->priority <= priority; });
    hearers_.insert(place, hearer);
    return Subscription(hearer);
}

void Touches::hear(Finger& finger, TouchPhase phase) {
    for (const auto& hearer : std::vector(finger.hearers)) hearer->hear(phase, finger.touch);
}

void Touches::letTakeOver(Finger& finger) {
    if (finger.taken) return;
    for (const Handle<Widget>& widget : std::vector(finger.widgets)) {
        if (!widget || !widget->touchable() || !widget->enabled() || !widget->takesOver(finger.touch))
            continue;
        finger.taken = true;
        if (finger.works && finger.owner == widget) return;
        const Handle<Widget> before = std::exchange(finger.owner, widget);
        if (std::exchange(finger.works, true) && before) before->handle(TouchKind::UpOutside, finger.touch);
        if (finger.owner) finger.owner->handle(TouchKind::Down, finger.touch);
        return;
    }
}

void Touches::end(Finger& finger, bool maybeClick) {
    const Handle<Widget> owner = std::exchange(finger.owner, {});
    finger.widgets.clear();
    if (!owner || !finger.works) return;
    // A drag is no click, and neither is what ends on a widget that was switched off or hidden meanwhile.
    const bool click = maybeClick && !finger.taken && owner->enabled() && owner->touchable() &&
                       owner->shown() && owner->onStage() && owner->isInReach(finger.touch.point);
    if (click && owner->pressable())
        tapped_ = Tapped{.point = finger.touch.start,
                         .widget = owner,
                         .ledOut = owner->leadsOut(),
                         .wasAround = owner->screenFrame().height >= stage().height()};
    owner->handle(click ? TouchKind::UpInside : TouchKind::UpOutside, finger.touch);
}

void Touches::down(int id, Vec2 screen) {
    if (fingers_.contains(id)) up(id, screen);
    const auto finger = std::make_shared<Finger>();
    finger->touch = {id, screen, screen, screen};
    fingers_[id] = finger;
    for (const auto& hearer : std::vector(hearers_)) {
        finger->hearers.push_back(hearer);
        if (hearer->hear(TouchPhase::Began, finger->touch)) return;
    }
    if (pinching_) return;
    finger->widgets = withThoseAround(find(screen));
    if (finger->widgets.empty()) return;
    finger->owner = finger->widgets.front();
    if (fingers_.size() == 2) spread_ = spread();
    letTakeOver(*finger);
    step();
    if (!finger->works && finger->owner && finger->owner->enabled()) {
        if (hasJustCome(screen)) {
            if (tapped_) tapped_->refused = stage().scheduler().now();
            return;
        }
        finger->works = true;
        finger->owner->handle(TouchKind::Down, finger->touch);
    }
}

void Touches::move(int id, Vec2 screen) {
    const auto found = fingers_.find(id);
    if (found == fingers_.end() || found->second->touch.point == screen) return;
    const auto finger = found->second;
    finger->touch.previous = std::exchange(finger->touch.point, screen);
    hear(*finger, TouchPhase::Moved);
    if (fingers_.size() == 2 && pinchWithFingers()) return;
    letTakeOver(*finger);
    if (finger->works && finger->owner)
        finger->owner->handle(
            finger->owner->isInReach(screen) ? TouchKind::DragInside : TouchKind::DragOutside, finger->touch);
}

void Touches::up(int id, Vec2 screen) {
    const auto found = fingers_.find(id);
    if (found == fingers_.end()) return;
    const auto finger = found->second;
    fingers_.erase(found);
    finger->touch.previous = std::exchange(finger->touch.point, screen);
    hear(*finger, TouchPhase::Ended);
    end(*finger, true);
    if (pinching_ && fingers_.size() < 2) dragOn();
}

void Touches::dragOn() {
    pinching_ = false;
    if (fingers_.empty() || !pinched_) return;
    const auto finger = fingers_.begin()->second;
    finger->touch.start = finger->touch.previous = finger->touch.point;
    finger->widgets = withThoseAround(pinched_.get());
    finger->owner = pinched_;
    finger->works = finger->taken = true;
    pinched_->handle(TouchKind::Down, finger->touch);
}

void Touches::cancel() {
    pinching_ = false;
    for (const auto& [id, finger] : std::exchange(fingers_, {})) {
        hear(*finger, TouchPhase::Ended);
        end(*finger, false);
    }
}

float Touches::spread() const {
    return (fingers_.begin()->second->touch.point - fingers_.rbegin()->second->touch.point).length();
}

bool Touches::pinchWithFingers() {
    const auto one = fingers_.begin()->second, other = fingers_.rbegin()->second;
    const float now = spread();
    if (now <= 0 || spread_ <= 0) return pinching_;
    const Vec2 centre = (one->touch.point + other->touch.point) * 0.5f;
    if (pinching_) {
        const float wider = now - std::exchange(spread_, now);
        if (pinched_) pinched_->pinched(wider, centre);
        return true;
    }
    if (std::abs(now - spread_) < pinchBegins || one->widgets.empty() || other->widgets.empty()) return false;
    for (const Handle<Widget>& widget : std::vector(one->widgets)) {
        if (!widget || !widget->touchable() || !widget->enabled() || !widget->pinched(now - spread_, centre))
            continue;
        spread_ = now;
        pinched_ = widget;
        pinching_ = true;
        end(*one, false);
        end(*other, false);
        return true;
    }
    return false;
}

void Touches::wheel(float notches, Vec2 point) {
    for (const Handle<Widget>& widget : withThoseAround(find(point)))
        if (widget->touchable() && widget->enabled() && widget->wheeled(notches)) return;
    pinch(notch * notches, point);
}

void Touches::pinch(float wider, Vec2 centre) {
    for (const Handle<Widget>& widget : withThoseAround(find(centre))) {
        if (!widget || !widget->touchable() || !widget->enabled() || !widget->pinched(wider, centre))
            continue;
        for (const TouchKind kind : {TouchKind::Down, TouchKind::UpOutside})
            if (widget) widget->handle(kind, {0, centre, centre, centre});
        return;
    }
}

void Touches::take(const SDL_Event& event) {
    const auto mouse = [](Uint32 window, int x, int y) {
        int width = 1, height = 1;
        SDL_GetWindowSize(SDL_GetWindowFromID(window), &width, &height);
        return stage().fromWindow({static_cast<float>(x) / static_cast<float>(width),
                                   static_cast<float>(y) / static_cast<float>(height)});
    };
    const auto finger = [&](void (Touches::*what)(int, Vec2)) {
        // The device counts its fingers in any way it likes.
        const int id = static_cast<int>(event.tfinger.fingerId % 1000000) + 1;
        (this->*what)(id, stage().fromWindow({event.tfinger.x, event.tfinger.y}));
    };
    switch (event.type) {
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            if (event.button.button != SDL_BUTTON_LEFT || event.button.which == SDL_TOUCH_MOUSEID) return;
            (this->*(event.type == SDL_MOUSEBUTTONDOWN ? &Touches::down : &Touches::up))(
                0, mouse(event.button.windowID, event.button.x, event.button.y));
            return;
        case SDL_MOUSEMOTION:
            if (event.motion.which != SDL_TOUCH_MOUSEID)
                move(0, mouse(event.motion.windowID, event.motion.x, event.motion.y));
            return;
        case SDL_MOUSEWHEEL:
            if (event.wheel.y != 0)
                wheel(static_cast<float>(event.wheel.y),
                      mouse(event.wheel.windowID, event.wheel.mouseX, event.wheel.mouseY));
            return;
        case SDL_FINGERDOWN:
            return finger(&Touches::down);
        case SDL_FINGERMOTION:
            return finger(&Touches::move);
        case SDL_FINGERUP:
            return finger(&Touches::up);
        default:
            return;
    }
}

}  // namespace engine
