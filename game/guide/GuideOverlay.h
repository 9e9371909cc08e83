#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/Stage.h"
#include "ui/View.h"

namespace korvalt {

// Where the guide's arrow stands.
enum class Arrow { None, Above, Below, Right };

// What the player sees of a step.
struct GuideSight {
    std::string words;                    // of the steward, who is hidden when there are none
    std::string goesOn;                   // what a tap on the words does, in steps that only tell something
    std::optional<engine::Rect> opening;  // the place on the screen that shall be tapped
    std::optional<engine::Rect> about;    // what the words are about, and must not cover
    Arrow arrow = Arrow::None;
    bool shaded = false;  // everything but the opening is dark
    bool canLeave = false;
    engine::Size screen = engine::stage().size();

    bool operator==(const GuideSight&) const = default;
};

// Lies above everything else that the player plays with, but takes no touches beside its own buttons.
class GuideOverlay {
public:
    explicit GuideOverlay(std::function<void()> leave);
    ~GuideOverlay();
    GuideOverlay(const GuideOverlay&) = delete;
    GuideOverlay& operator=(const GuideOverlay&) = delete;

    void show(const GuideSight& sight);
    const GuideSight& sight() const { return sight_; }
    bool has(const Widget& widget) const { return root_ && widget.isInside(*root_); }
    // The steward's words, if a tap on them goes on; else null.
    Widget* words() const;

private:
    void showOpening();
    // Answers the area that the arrow and the opening take together.
    engine::Rect showArrow();
    void showWords(const engine::Rect& keepFree);
    void showExit();

    const std::function<void()> leave_;
    engine::Handle<Widget> root_, arrow_, bubble_;
    GuideSight sight_;
};

}  // namespace korvalt
