#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/Node.h"
#include "engine/Stage.h"
#include "host/Clock.h"

namespace engine {

class Widget;

// Plays as a player would, but without a screen. Time only passes while the pilot does something or waits:
//     pilot.tap("Button_shengji");
//     pilot.wait(0.5f);
//     pilot.picture("upgrade");
// If a player couldn't do it, because the button isn't there or lies under a dialog, the function throws and
// says what is there instead. A widget that has just appeared is tapped as soon as it takes taps; a tap at a
// point doesn't wait, and nothing waits for a window that still slides or a box that closes.
class Pilot {
public:
    // Plays on the stage that is there, else on one of its own.
    explicit Pilot(StageSettings settings = {});
    ~Pilot();

    // A widget by its name, or by a path of names ("window/list/Button": each somewhere below the one
    // before); of several that a finger can meet, the one drawn last. Or a node, such as
    // &list.row(1).get("remove"), or a point of the screen.
    using Target = std::variant<std::string_view, Node*, Vec2>;

    void tap(Target target);
    void longPress(Target target, float seconds = 1);
    // Moves a finger from the target, holds it still and lets go.
    void drag(Target from, Vec2 offset, float seconds = 0.3f);
    // The same, but lets go in full movement.
    void fling(Target from, Vec2 offset, float seconds = 0.1f);
    // Moves two fingers until they are `factor` times as far apart as at the beginning.
    void pinch(Target target, float factor, float seconds = 0.3f);
    // Taps a text field and types; a line break is the enter key.
    void type(Target field, std::string_view text);

    // If this is false, a tap ends each film as soon as it takes taps.
    bool watchesFilms = false;

    void wait(float seconds);
    // Lets time pass until the condition is true, for at most so many seconds; false if it never was. Other
    // threads and programs get some real time meanwhile, so this is how to wait for an answer of the server.
    [[nodiscard]] bool until(const std::function<bool()>& condition, float most = 10);

    // Whether a node of that name or path is on the screen, covered or not.
    bool sees(std::string_view path) const;
    // That node, shown or not.
    template <class T = Node>
    T& get(std::string_view path) const {
        for (Node* node : all(path))
            if (auto* found = dynamic_cast<T*>(node)) return *found;
        missing(path);
    }

    // Saves what the screen shows as build/pictures/NAME.png.
    void picture(const std::string& name);

    host::ManualClock& clock() { return clock_; }

private:
    static std::vector<Node*> all(std::string_view path);
    [[noreturn]] static void missing(std::string_view path);
    static Vec2 find(const Target& target, bool inside);
    Vec2 slide(const Target& from, Vec2 offset, float seconds);
    void step();
    void leaveFilm();

    host::ManualClock clock_;
    std::unique_ptr<Stage> own_;
};

}  // namespace engine
