#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/Geometry.h"
#include "engine/Handle.h"

namespace engine {

class Action;
class Canvas;

// Where a node stands on the screen when it is drawn.
struct Placement {
    Affine world;          // from the node's own space to pixels, counted from the screen's upper left corner
    Color tint;            // with the opacity and tint of all parents
    bool changed = false;  // since the node was last drawn; if not, it can draw the same vertices again
};

// Anything that has a place on the screen. A parent owns its children; everyone else holds a Handle.
// A child's position is where its anchor lies, seen from the lower left corner of its parent.
class Node {
public:
    Node();
    virtual ~Node();
    Node(const Node&) = delete;
    Node& operator=(const Node&) = delete;

    // The class as layouts and tools call it: "Node", "Button" …
    virtual const char* kind() const { return "Node"; }

    // --- tree ---
    // Children are drawn by z, then by arrival; those below 0 lie behind the parent's own picture.
    template <class T>
    T& add(std::unique_ptr<T> child, int z = 0) {
        T& node = *child;
        insert(std::move(child), z);
        return node;
    }
    template <class T, class... Args>
    T& make(Args&&... args) {
        return add(std::make_unique<T>(std::forward<Args>(args)...));
    }
    // Takes the node out of its parent, alive: its actions and functions go on.
    std::unique_ptr<Node> detach();
    // Takes the node out of its parent and ends it: handles see it gone at once, while its memory stays until
    // no callback of it can be running.
    void remove();
    void removeChildren();

    Node* parent() const { return parent_; }
    const std::vector<std::unique_ptr<Node>>& children() const { return children_; }
    int z() const { return z_; }
    void setZ(int z);
    // Whether the node hangs in the tree that is on the screen.
    bool onStage() const;
    bool isInside(const Node& ancestor) const;

    // The nearest node of that name below this one, level by level; null when there is none, or none of that
    // class. Nodes without a name, such as the inside of a scroll view, don't count as a level.
    Node* find(std::string_view name) const;
    template <class T>
    T* find(std::string_view name) const {
        return dynamic_cast<T*>(find(name));
    }

    const std::string& name() const { return name_; }
    void setName(std::string name) { name_ = std::move(name); }

    // --- place ---
    Vec2 position() const { return position_; }
    void setPosition(Vec2 position);
    void setPosition(float x, float y) { setPosition(Vec2{x, y}); }
    Size size() const { return size_; }
    virtual void setSize(Size size);
    Vec2 anchor() const { return anchor_; }
    void setAnchor(Vec2 anchor);
    // Negative values mirror the node.
    Vec2 scale() const { return scale_; }
    void setScale(Vec2 scale);
    void setScale(float scale) { setScale(Vec2{scale, scale}); }
    // Degrees clockwise.
    float rotation() const { return rotation_; }
    void setRotation(float degrees);
    // Degrees by which it is turned over about the horizontal line through its anchor. At 90 nothing of it
    // can be seen, then its back, upside down.
    float flip() const { return flip_; }
    void setFlip(float degrees);

    // The rectangle that the node takes in its parent, however it is turned.
    Rect frame() const;
    Affine toParent() const;
    Affine toScreen() const;
    Vec2 toScreen(Vec2 own) const { return toScreen()(own); }
    Vec2 fromScreen(Vec2 screen) const { return toScreen().inverse()(screen); }
    Rect screenFrame() const;

    // --- looks; opacity and tint reach the children ---
    bool visible() const { return visible_; }
    virtual void setVisible(bool visible);
    // Whether it is visible, and all its parents are, too.
    bool shown() const;
    // When it appeared, alone or with a parent, in the scheduler's time; 0 if it was there from the
    // beginning. A node that goes and comes back within one step counts as having been there all the time.
    double shownSince() const;
    // Lets the node count as new after it has moved: a tap at its new place may still be meant for what was
    // there before.
    void comeAnew();
    // Says that this child hides all children that come before it. They aren't drawn and count as unseen
    // until the child is gone or another one is given. With null, nothing is hidden.
    void coverWith(Node* child);
    int opacity() const { return color_.a; }
    void setOpacity(int opacity);
    Color tint() const { return {color_.r, color_.g, color_.b, 255}; }
    void setTint(Color tint);
    // Cuts off whatever reaches out of the node's rectangle, for pictures and touches alike.
    bool clips() const { return clips_; }
    void setClips(bool clips);

    // --- time; all of it ends with the node ---
    // Starts the action and returns its id.
    int run(std::unique_ptr<Action> action);
    void stop(int actionId);
    void stopActions();
    bool isRunning(int actionId) const;
    // Calls the function at every step (or every so many seconds). A node has one function for each key: a
    // second one replaces the first.
    void every(std::function<void()> function, float seconds = 0, std::string_view key = {});
    // The same, but the function rests while the node can't be seen, so that the device can sleep.
    void everySeen(std::function<void()> function, float seconds = 0, std::string_view key = {});
    // Calls the function once, later. Any number may wait side by side.
    void after(float seconds, std::function<void()> function);
    void endEvery(std::string_view key = {});

    // Called by the stage for the whole tree.
    void visit(Canvas& canvas, const Placement& parent);
    // True until the node is gone; for Handle.
    const std::shared_ptr<bool>& life() const;

protected:
    // Draws the node's own picture.
    virtual void draw(Canvas&, const Placement&) {}
    // The rectangle that the picture covers, in the node's own space. If it lies outside the clip, draw()
    // isn't called.
    virtual Rect reach() const { return {0, 0, size_.width, size_.height}; }
    // To be called when something visible has changed: the next frame is drawn, and this node makes its
    // vertices anew.
    void changed();
    // The same for a picture that changes by itself: while nobody sees it, no frame is drawn for that.
    void pictureChanged();
    // Whether the last frame shows it. A new node counts as seen until a frame is drawn without it.
    bool seen() const;
    // Called when the node is removed for good. Its memory stays for a while, so its subscriptions must end
    // here.
    virtual void gone() {}
    // A child was added or taken away, or the size of this node or of a child is new.
    virtual void childrenChanged() {}

private:
    friend class Actions;
    struct Function {
        std::string key;
        int id;
    };

    void insert(std::unique_ptr<Node> child, int z);
    void appear();
    void disappear();
    // Whether a sibling hides this node, as coverWith() has said.
    bool covered() const;
    void markGone();
    void endFunctions();
    void wake();

    Node* parent_ = nullptr;
    std::vector<std::unique_ptr<Node>> children_;
    std::string name_;
    int z_ = 0;
    Vec2 position_, anchor_{0.5f, 0.5f}, scale_{1, 1};
    Size size_;
    float rotation_ = 0, flip_ = 0;
    Color color_;
    bool visible_ = true;
    double cameAt_ = 0, wentAt_ = -1;
    Handle<Node> cover_;
    bool clips_ = false;
    bool changed_ = true;  // since the last visit
    bool stale_ = true;    // since the last draw(), which isn't called while the node lies outside the clip
    std::vector<Function> functions_;
    bool asleep_ = false;  // some of them rest until the node is drawn
    int drawnIn_;          // the last of the stage's frames that showed it
    int actions_ = 0;      // running
    mutable std::shared_ptr<bool> life_;
    Placement placement_;
    Rect bounds_;  // of what reach() says, in pixels
};

}  // namespace engine
