/*
 * Turns gestures into touches on the stage and lets time pass step by step between them. find()
 * resolves a target to a point of the screen: a path is matched against the whole tree, uppermost
 * nodes first, and reachOf() probes whether a finger would meet the node. What can't be resolved
 * ends in fail(), with a message that says what is in the way. The gestures then send down, move
 * and up to the stage's touches, and pass time through step(), which moves the manual clock before
 * the stage.
 */
#include "engine/Pilot.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <filesystem>
#include <optional>
#include <stdexcept>
#include <thread>

#include "engine/Text.h"
#include "engine/TextInput.h"
#include "engine/Touches.h"
#include "engine/Widget.h"

namespace engine {
namespace {

constexpr float tapSeconds = 0.05f;
// Separate ids, so that leaveFilm() can tap while a drag or a pinch holds the other fingers down.
constexpr int finger = 1, otherFinger = 2, filmFinger = 3;

// The real time that other threads get in each step. An answer of a server on this machine takes a few steps.
constexpr std::chrono::milliseconds realTime{2};

constexpr size_t mostNames = 60;

// Joins the names from the stage down to the node with slashes. The root and nameless nodes are
// left out, which matches() allows, since a path may skip levels.
std::string pathOf(const Node& node) {
    std::string path;
    for (const Node* at = &node; at && at != &stage().root(); at = at->parent())
        if (!at->name().empty()) path = path.empty() ? at->name() : at->name() + '/' + path;
    return path;
}

std::string describe(const Node& node) {
    if (&node == &stage().root()) return "the stage";
    return std::string(node.kind()) + " \"" + pathOf(node) + '"';
}

[[noreturn]] void fail(const std::string& what) { throw std::runtime_error("Pilot: " + what); }

// Goes through the path from its last name up. Taking the nearest ancestor of a name is enough,
// since it leaves the most ancestors for the names before it. "window/Button_ok" matches a
// Button_ok in a nameless box in the window, but not a label inside that button.
bool matches(const Node& node, std::string_view path) {
    const Node* at = &node;
    while (true) {
        const size_t slash = path.rfind('/');
        const std::string_view name = slash == path.npos ? path : path.substr(slash + 1);
        // The last name is the node's own; those before it may leave out levels.
        while (at && at->name() != name) at = at == &node ? nullptr : at->parent();
        if (!at) return false;
        if (slash == path.npos) return true;
        path = path.substr(0, slash);
        at = at->parent();
    }
}

// Children go in reverse and before their parent, so what is drawn last comes first in the list.
// pointOf() and missing() rely on that order.
void collect(Node& node, std::string_view path, std::vector<Node*>& found) {
    const auto& children = node.children();
    for (auto child = children.rbegin(); child != children.rend(); ++child) collect(**child, path, found);
    if (matches(node, path)) found.push_back(&node);
}

// A hidden node is skipped with what lies below it, and a name that occurs twice is listed once.
void collectNames(const Node& node, std::vector<std::string>& names) {
    if (!node.visible()) return;
    if (!node.name().empty() && std::find(names.begin(), names.end(), node.name()) == names.end())
        names.push_back(node.name());
    for (const auto& child : node.children()) collectNames(*child, names);
}

// A place where a finger meets the node, or why there is none. With `inside`, which is for dragging, the
// finger may also meet something in the node.
struct Reach {
    std::optional<Vec2> point;
    std::string obstacle;
};

// Checks visibility up to the root, then tries nine points until one meets the node. On a widget
// of 200 x 80 these are {100, 40}, {40, 40} and {160, 40}, then the same three at the heights 16
// and 64. So a widget that is partly covered can still be met at a free place.
Reach reachOf(const Node& node, bool inside) {
    for (const Node* at = &node; at; at = at->parent())
        if (!at->visible()) return {{}, at == &node ? "is hidden" : "is hidden with " + describe(*at)};
    if (!node.onStage()) return {{}, "isn't on the stage"};

    const Widget* met = nullptr;
    bool onScreen = false;
    // Tries the middle first, as a player does.
    constexpr float parts[] = {0.5f, 0.2f, 0.8f};
    for (const float up : parts)
        for (const float across : parts) {
            const Vec2 point = node.toScreen({node.size().width * across, node.size().height * up});
            if (!Rect{0, 0, Stage::width, stage().height()}.contains(point)) continue;
            onScreen = true;
            const Widget* there = stage().touches().find(point);
            if (there == &node || (inside && there && there->isInside(node))) {
                // What the finger meets is the node or lies in it, so this ends the search and the
                // other points aren't tried.
                if (!there->enabled()) return {{}, "is switched off"};
                return {point, {}};
            }
            if (!met) met = there;
        }
    if (!onScreen) return {{}, "lies outside of the screen"};
    const auto* widget = dynamic_cast<const Widget*>(&node);
    const std::string obstacle = widget && widget->touchable() ? "can't be reached" : "takes no touches";
    return {{},
            obstacle + (met ? "; a finger there meets " + describe(*met) : "; a finger there meets nothing")};
}

// The first node that a finger can meet wins. If there is none, the error has a line for each node
// with its own reason.
Vec2 pointOf(const std::vector<Node*>& nodes, bool inside) {
    std::string obstacles;
    for (const Node* node : nodes) {
        const Reach reach = reachOf(*node, inside);
        if (reach.point) return *reach.point;
        obstacles += (obstacles.empty() ? "" : "\n  ") + describe(*node) + ' ' + reach.obstacle;
    }
    fail(obstacles);
}

}  // namespace

// If a stage exists, own_ stays empty and the settings are ignored. A stage of its own is
// headless, whatever the settings say, and ends with the pilot.
Pilot::Pilot(StageSettings settings) {
    if (hasStage()) return;
    settings.headless = true;
    own_ = std::make_unique<Stage>(std::move(settings));
}

Pilot::~Pilot() = default;

std::vector<Node*> Pilot::all(std::string_view path) {
    std::vector<Node*> found;
    collect(stage().root(), path, found);
    return found;
}

// For "window/list/Button" it tries "window/list", then "window", and lists the visible names
// below the first that exists, else those below the root.
void Pilot::missing(std::string_view path) {
    // Looks for the part of the path that exists, to say what is there.
    const Node* from = &stage().root();
    std::string_view known = path;
    while (!known.empty()) {
        known = known.substr(0, known.find_last_of('/') == known.npos ? 0 : known.find_last_of('/'));
        if (const auto found = all(known); !known.empty() && !found.empty()) {
            from = found.front();
            break;
        }
    }
    std::vector<std::string> names;
    for (const auto& child : from->children()) collectNames(*child, names);
    std::string text = "there is no \"" + std::string(path) + "\"; " + describe(*from) + " shows";
    for (size_t i = 0; i < std::min(names.size(), mostNames); ++i) text += (i == 0 ? " " : ", ") + names[i];
    fail(text + (names.empty() ? " nothing with a name" : names.size() > mostNames ? " …" : ""));
}

// A point is returned as it is, without a look at what lies there. Nodes and paths go through
// reachOf(), so this throws if no finger can meet them.
Vec2 Pilot::find(const Target& target, bool inside) {
    if (const Vec2* point = std::get_if<Vec2>(&target)) return *point;
    if (Node* const* node = std::get_if<Node*>(&target)) return pointOf({*node}, inside);
    const auto path = std::get<std::string_view>(target);
    const auto nodes = all(path);
    if (nodes.empty()) missing(path);
    return pointOf(nodes, inside);
}

void Pilot::step() {
    // About 16.7 ms. The clock goes first, so that the events and timers of this step find the new
    // time.
    clock_.advance(Scheduler::step * 1000);
    stage().handleEvents();
    stage().step();
    if (!watchesFilms) leaveFilm();
}

void Pilot::leaveFilm() {
    // A film lies above everything.
    const auto& nodes = stage().root().children();
    if (nodes.empty() || nodes.back()->name() != "video") return;
    const Vec2 middle{Stage::width / 2, stage().height() / 2};
    // While the touches report that something has just come here, a tap would be too early; a
    // later step tries again.
    if (stage().touches().hasJustCome(middle)) return;
    stage().touches().down(filmFinger, middle);
    stage().touches().up(filmFinger, middle);
}

// Rounds to whole steps: 0.5 s are 30, and less than half a step is none.
void Pilot::wait(float seconds) {
    for (long steps = std::lround(seconds / Scheduler::step); steps > 0; --steps) step();
}

// The condition is asked before the first step and again after the last, so a `most` of 0 asks
// once. The default of 10 s is 600 steps, which take at least 1.2 s of real time.
bool Pilot::until(const std::function<bool()>& condition, float most) {
    for (long steps = std::lround(most / Scheduler::step); !condition(); --steps) {
        if (steps <= 0) return false;
        std::this_thread::sleep_for(realTime);
        step();
    }
    return true;
}

void Pilot::tap(Target target) { longPress(target, tapSeconds); }

void Pilot::longPress(Target target, float seconds) {
    Vec2 point = find(target, false);
    // Finds the target anew after each step, since it may have moved or been covered meanwhile. If
    // that throws, no finger has been put down yet.
    if (!std::holds_alternative<Vec2>(target))
        for (; stage().touches().hasJustCome(point); point = find(target, false)) step();
    stage().touches().down(finger, point);
    wait(seconds);
    stage().touches().up(finger, point);
}

void Pilot::drag(Target from, Vec2 offset, float seconds) {
    const Vec2 end = slide(from, offset, seconds);
    // 12 steps without a move, so that the finger is at rest when it is lifted.
    wait(0.2f);
    stage().touches().up(finger, end);
}

void Pilot::fling(Target from, Vec2 offset, float seconds) {
    stage().touches().up(finger, slide(from, offset, seconds));
}

// Moves after the step, not before it, so that in fling() the last move and the lifting fall into
// the same step. In 0.1 s an offset of 300 is covered by 6 moves of 50. Even a time of 0 makes one
// move.
Vec2 Pilot::slide(const Target& from, Vec2 offset, float seconds) {
    const Vec2 start = find(from, true);
    stage().touches().down(finger, start);
    const long steps = std::max(1L, std::lround(seconds / Scheduler::step));
    for (long i = 1; i <= steps; ++i) {
        step();
        stage().touches().move(finger, start + offset * (static_cast<float>(i) / static_cast<float>(steps)));
    }
    return start + offset;
}

// The distances count from the centre: for a factor of 2 they go from 40 to 80, for 0.5 from 80 to
// 40. So the fingers don't get closer than 80 to each other. The factor must be above zero.
void Pilot::pinch(Target target, float factor, float seconds) {
    const Vec2 centre = find(target, true);
    // Where the fingers are closest, they are as far apart as two fingers side by side.
    const float start = 40 * std::max(1.f, 1 / factor), end = start * factor;
    Touches& touches = stage().touches();
    touches.down(finger, centre - Vec2{start, 0});
    touches.down(otherFinger, centre + Vec2{start, 0});
    const long steps = std::max(1L, std::lround(seconds / Scheduler::step));
    for (long i = 1; i <= steps; ++i) {
        step();
        const Vec2 reach{start + (end - start) * static_cast<float>(i) / static_cast<float>(steps), 0};
        touches.move(finger, centre - reach);
        touches.move(otherFinger, centre + reach);
    }
    touches.up(finger, centre - Vec2{end, 0});
    touches.up(otherFinger, centre + Vec2{end, 0});
}

void Pilot::type(Target field, std::string_view text) {
    tap(field);
    TextInput& keys = stage().textInput();
    if (!keys.field()) fail("what was tapped to type \"" + std::string(text) + "\" takes no text");
    for (size_t at = 0, next; at < text.size(); at = next) {
        // Goes by characters, not bytes, so that one of several bytes is typed as a whole. The
        // step after it lets the stage react before the next.
        next = nextCharacter(text, at);
        if (text[at] == '\n')
            keys.enter();
        else
            keys.type(text.substr(at, next - at));
        step();
    }
}

bool Pilot::sees(std::string_view path) const {
    const auto nodes = all(path);
    return std::any_of(nodes.begin(), nodes.end(), [](const Node* node) { return node->shown(); });
}

void Pilot::picture(const std::string& name) {
    const std::filesystem::path path = "build/pictures/" + name + ".png";
    std::error_code ignored;
    // Slashes in the name make folders. An error here shows below, when the picture can't be
    // written.
    std::filesystem::create_directories(path.parent_path(), ignored);
    if (!stage().savePicture(path)) fail("can't write " + path.string());
}

}  // namespace engine
