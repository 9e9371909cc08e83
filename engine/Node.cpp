/*
 * Keeps the tree of nodes and turns it into calls of draw(). The setters for place and looks store
 * a value and call changed(), which marks the node and asks the stage for a frame if the way up to
 * the root is open. Matrices and bounds are worked out later, in visit(), which goes from parent
 * to child and hands its Placement down. Drawing also records the frame, by which seen() decides
 * whether timed functions may rest.
 */
#include "engine/Node.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/Actions.h"
#include "engine/Canvas.h"
#include "engine/Stage.h"

namespace engine {
namespace {

constexpr float degree = std::numbers::pi_v<float> / 180;

// Shadows and outlines reach past a node's rectangle, so it is drawn unless it lies at least this far outside
// the clip.
constexpr float margin = 64;

// The smallest upright rectangle around the mapped one. The corner moves by whichever edges point
// to the negative side: 10 × 4 at the origin, turned clockwise by 90 degrees, has the edges (0,
// -10) and (4, 0), which gives x 0, y -10, width 4 and height 10.
Rect boundsOf(const Affine& space, Rect rect) {
    const Vec2 corner = space({rect.x, rect.y});
    const Vec2 across{space.a * rect.width, space.b * rect.width},
        up{space.c * rect.height, space.d * rect.height};
    return {corner.x + std::min(across.x, 0.f) + std::min(up.x, 0.f),
            corner.y + std::min(across.y, 0.f) + std::min(up.y, 0.f), std::abs(across.x) + std::abs(up.x),
            std::abs(across.y) + std::abs(up.y)};
}

}  // namespace

// Starts as if drawn in the current frame, so that seen() is true and functions of everySeen() run
// before the first drawing.
Node::Node() : drawnIn_(hasStage() ? stage().frames() : 0) {}

// The timed functions hold a bare pointer to this node, so they must be cancelled before its
// memory goes.
Node::~Node() {
    endFunctions();
    stopActions();
    if (life_) *life_ = false;
}

// Made on first request, so it may be null elsewhere and is tested there before it is set to
// false.
const std::shared_ptr<bool>& Node::life() const {
    if (!life_) life_ = std::make_shared<bool>(true);
    return life_;
}

void Node::insert(std::unique_ptr<Node> child, int z) {
    child->parent_ = this;
    child->z_ = z;
    child->changed_ = true;
    child->appear();
    // The search needs children_ sorted by z, which setZ() keeps up. It finds the place after all
    // equals: a new 0 among 0, 0, 1 becomes the third.
    const auto place = std::upper_bound(children_.begin(), children_.end(), z,
                                        [](int z, const auto& other) { return z < other->z_; });
    Node& node = **children_.insert(place, std::move(child));
    // Called once the child is in the list, because covered() looks for its place among the
    // siblings.
    node.changed();
    childrenChanged();
}

std::unique_ptr<Node> Node::detach() {
    if (!parent_) return nullptr;
    // Must come before the node leaves its parent, as changed() walks up to the root to ask for a
    // frame.
    changed();
    disappear();
    auto& siblings = parent_->children_;
    const auto place =
        std::find_if(siblings.begin(), siblings.end(), [&](auto& node) { return node.get() == this; });
    auto self = std::move(*place);
    siblings.erase(place);
    std::exchange(parent_, nullptr)->childrenChanged();
    return self;
}

// Does nothing for a node without a parent, since detach() then returns null.
void Node::remove() {
    if (auto self = detach()) {
        markGone();
        stage().bury(std::move(self));
    }
}

void Node::removeChildren() {
    while (!children_.empty()) children_.back()->remove();
}

// The node's own functions, actions and handles end before gone() is called, while its children
// are still alive at that moment; they follow afterwards.
void Node::markGone() {
    endFunctions();
    stopActions();
    if (life_) *life_ = false;
    gone();
    for (auto& child : children_) child->markGone();
}

void Node::setZ(int z) {
    if (z == z_) return;
    z_ = z;
    if (parent_) {
        // Stable, so equals keep their order. A node raised from 0 to the 1 of its next sibling
        // stays before it, whereas insert() would put it after.
        std::stable_sort(parent_->children_.begin(), parent_->children_.end(),
                         [](auto& a, auto& b) { return a->z_ < b->z_; });
        changed();
    }
}

bool Node::onStage() const { return hasStage() && (this == &stage().root() || isInside(stage().root())); }

// Begins at the parent, so a node isn't inside itself; onStage() therefore tests for the root
// separately.
bool Node::isInside(const Node& ancestor) const {
    for (const Node* node = parent_; node; node = node->parent_)
        if (node == &ancestor) return true;
    return false;
}

Node* Node::find(std::string_view name) const {
    std::vector<const Node*> level{this}, next;
    while (!level.empty()) {
        // Counts by index because the list grows during the loop: children without a name join the
        // current level, named ones wait for the next.
        for (size_t i = 0; i < level.size(); ++i)
            for (auto& child : level[i]->children_) {
                if (child->name_ == name) return child.get();
                if (!child->children_.empty()) (child->name_.empty() ? level : next).push_back(child.get());
            }
        level.swap(next);
        next.clear();
    }
    return nullptr;
}

void Node::setPosition(Vec2 position) {
    if (position == position_) return;
    position_ = position;
    changed();
}

void Node::setSize(Size size) {
    if (size == size_) return;
    size_ = size;
    changed();
    childrenChanged();
    if (parent_) parent_->childrenChanged();
}

void Node::setAnchor(Vec2 anchor) {
    if (anchor == anchor_) return;
    anchor_ = anchor;
    changed();
}

void Node::setScale(Vec2 scale) {
    if (scale == scale_) return;
    scale_ = scale;
    changed();
}

void Node::setRotation(float degrees) {
    if (degrees == rotation_) return;
    rotation_ = degrees;
    changed();
}

void Node::setFlip(float degrees) {
    if (degrees == flip_) return;
    flip_ = degrees;
    changed();
}

Affine Node::toParent() const {
    Affine space;
    Vec2 scale = scale_;
    // Seen from the front, turning over only shortens the height: 60 degrees halve it, 180 make it
    // negative, which mirrors it.
    if (flip_ != 0) scale.y *= std::cos(flip_ * degree);
    if (rotation_ == 0) {
        space.a = scale.x;
        space.d = scale.y;
    } else {
        // With y pointing up, this turns clockwise: at 90 degrees the x axis points down.
        const float cos = std::cos(rotation_ * degree), sin = std::sin(rotation_ * degree);
        space = {cos * scale.x, -sin * scale.x, sin * scale.y, cos * scale.y, 0, 0};
    }
    // The offset puts the anchor on the position. Unturned, 100 × 50 with its anchor in the middle
    // and position (200, 100) begins at (150, 75).
    const Vec2 anchor = space({anchor_.x * size_.width, anchor_.y * size_.height});
    space.x0 = position_.x - anchor.x;
    space.y0 = position_.y - anchor.y;
    return space;
}

// Walks up the parents anew instead of using placement_, so it is right even after a move that
// hasn't been drawn yet.
Affine Node::toScreen() const {
    Affine space = toParent();
    for (const Node* node = parent_; node; node = node->parent_) space = node->toParent() * space;
    return space;
}

Rect Node::frame() const { return boundsOf(toParent(), {0, 0, size_.width, size_.height}); }

Rect Node::screenFrame() const { return boundsOf(toScreen(), {0, 0, size_.width, size_.height}); }

void Node::setVisible(bool visible) {
    if (visible == visible_) return;
    // changed() ignores hidden nodes, so it is called while the node is visible, before hiding and after
    // showing it.
    visible_ = true;
    changed();
    visible_ = visible;
    visible ? appear() : disappear();
}

void Node::appear() {
    const double now = hasStage() ? stage().scheduler().now() : 0;
    // A node that went at 5.0 and returns at 5.0 keeps its old time; returning at 5.1, it counts
    // from 5.1.
    if (wentAt_ != now) cameAt_ = now;
}

void Node::disappear() {
    if (hasStage()) wentAt_ = stage().scheduler().now();
}

void Node::comeAnew() {
    if (hasStage()) cameAt_ = stage().scheduler().now();
}

double Node::shownSince() const {
    double since = 0;
    for (const Node* node = this; node; node = node->parent_) since = std::max(since, node->cameAt_);
    return since;
}

void Node::coverWith(Node* child) {
    if (cover_.get() == child) return;
    cover_ = child;
    // Asks the stage directly, since changed() gives up at nodes that are covered.
    stage().mustDraw();
}

// Whichever of the two comes first in the list decides: only siblings before the cover are hidden.
// A cover that has moved to another parent no longer counts.
bool Node::covered() const {
    const Node* cover = parent_ ? parent_->cover_.get() : nullptr;
    if (!cover || cover == this || cover->parent_ != parent_) return false;
    for (const auto& child : parent_->children_)
        if (child.get() == this || child.get() == cover) return child.get() == this;
    return false;
}

bool Node::shown() const {
    for (const Node* node = this; node; node = node->parent_)
        if (!node->visible_) return false;
    return true;
}

void Node::setOpacity(int opacity) {
    const auto alpha = static_cast<uint8_t>(std::clamp(opacity, 0, 255));
    if (alpha == color_.a) return;
    color_.a = alpha;
    changed();
}

void Node::setTint(Color tint) {
    // The alpha of the given colour is dropped, as it belongs to setOpacity().
    tint.a = color_.a;
    if (tint == color_) return;
    color_ = tint;
    changed();
}

void Node::setClips(bool clips) {
    if (clips == clips_) return;
    clips_ = clips;
    changed();
}

void Node::changed() {
    // Set even if no frame is asked for, so that a hidden node is placed anew once it is shown.
    changed_ = true;
    if (!hasStage() || stage().dirty()) return;
    for (const Node* node = this; node; node = node->parent_) {
        if (!node->visible_ || node->covered()) return;
        if (node == &stage().root()) stage().mustDraw();
    }
}

void Node::pictureChanged() {
    // Only the vertices are made anew; the matrix and the children's places stay valid.
    stale_ = true;
    if (seen()) stage().mustDraw();
}

int Node::run(std::unique_ptr<Action> action) { return stage().actions().run(*this, std::move(action)); }
void Node::stop(int actionId) { stage().actions().stop(actionId); }
bool Node::isRunning(int actionId) const { return stage().actions().isRunning(actionId); }
void Node::stopActions() {
    if (actions_ > 0 && hasStage()) stage().actions().stopAll(*this);
}

void Node::every(std::function<void()> function, float seconds, std::string_view key) {
    // The empty default is a key like others, so a second call without a key replaces the first.
    endEvery(key);
    functions_.push_back({std::string(key), stage().scheduler().every(seconds, std::move(function))});
}

void Node::everySeen(std::function<void()> function, float seconds, std::string_view key) {
    // The id is known only after every() has returned, so the function reads it through shared
    // memory.
    const auto id = std::make_shared<int>();
    every(
        [this, id, function = std::move(function)] {
            if (seen()) return function();
            // The function pauses itself at its first call while unseen, and asleep_ tells visit()
            // to wake it.
            stage().scheduler().setPaused(*id, true);
            asleep_ = true;
        },
        seconds, key);
    *id = functions_.back().id;
}

void Node::wake() {
    asleep_ = false;
    for (const Function& function : functions_) stage().scheduler().setPaused(function.id, false);
}

bool Node::seen() const {
    // visit() sets the number only when it calls draw(), so a node outside the clip or fully
    // transparent counts as unseen.
    if (drawnIn_ != stage().frames()) return false;
    for (const Node* node = this; node; node = node->parent_)
        if (!node->visible_ || node->covered()) return false;
    return true;
}

void Node::after(float seconds, std::function<void()> function) {
    auto id = std::make_shared<int>();
    *id = stage().scheduler().after(seconds, [this, id, function = std::move(function)] {
        // The entry goes before the call, as the function may end this node or start another wait.
        std::erase_if(functions_, [&](auto& waiting) { return waiting.id == *id; });
        function();
    });
    functions_.push_back({"", *id});
    functions_.back().key = '\n';  // a key that no caller gives
}

void Node::endEvery(std::string_view key) {
    std::erase_if(functions_, [&](const Function& function) {
        if (function.key != key) return false;
        stage().scheduler().cancel(function.id);
        return true;
    });
}

void Node::endFunctions() {
    if (hasStage())
        for (const Function& function : functions_) stage().scheduler().cancel(function.id);
    functions_.clear();
}

void Node::visit(Canvas& canvas, const Placement& parent) {
    if (!visible_) return;
    // A change of the parent is passed down through placement_, so the whole branch below works
    // out its matrices anew.
    placement_.changed = changed_ || parent.changed;
    if (placement_.changed) {
        placement_.world = parent.world * toParent();
        placement_.tint = parent.tint * color_;
        bounds_ = boundsOf(placement_.world, reach());
        changed_ = false;
        stale_ = true;
    }
    if (clips_) {
        canvas.pushClip(bounds_);
        if (canvas.clip().width <= 0 || canvas.clip().height <= 0) {
            // Each pushClip() needs its popClip(), on this early way out too.
            canvas.popClip();
            changed_ = changed_ || placement_.changed;  // the children must still be told
            return;
        }
    }
    // One index runs through the children: those under a cover are skipped, those below 0 come
    // before draw(), the rest after it.
    size_t next = 0;
    if (const Node* cover = cover_.get(); cover && cover->parent_ == this)
        for (; children_[next].get() != cover; ++next)
            children_[next]->changed_ = children_[next]->changed_ || placement_.changed;  // isn't told yet
    for (; next < children_.size() && children_[next]->z_ < 0; ++next)
        children_[next]->visit(canvas, placement_);
    const Rect reach{bounds_.x - margin, bounds_.y - margin, bounds_.width + 2 * margin,
                     bounds_.height + 2 * margin};
    if (placement_.tint.a > 0 && reach.meets(canvas.clip())) {
        const bool changed = placement_.changed;
        // draw() must hear of changes from frames in which it was skipped: after a move outside
        // the clip, changed is false when the node comes back, but stale_ is still true. The
        // children get the original value again below.
        placement_.changed = stale_;
        draw(canvas, placement_);
        placement_.changed = changed;
        stale_ = false;
        drawnIn_ = stage().frames();
        if (asleep_) wake();
    }
    for (; next < children_.size(); ++next) children_[next]->visit(canvas, placement_);
    if (clips_) canvas.popClip();
}

}  // namespace engine
