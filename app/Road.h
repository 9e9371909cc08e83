#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/Pilot.h"

namespace korvalt {

// Plays the game by itself, as a new player would, and takes a picture of each step:
// build/pictures/road_*.png. Throws when something doesn't come that a player would wait for.
class Road {
public:
    // The names of the pictures end with the suffix.
    explicit Road(std::string suffix = "") : suffix_(std::move(suffix)) {}

    // From the logo to the first scene of the game.
    void enterAsNewPlayer(std::string_view name);
    // Taps what the guide asks for, and nothing else, until it ends. The function is called before each tap.
    void followGuide(const std::function<void()>& before = {});
    // Takes the gifts that follow the guide.
    void takeGift();
    // Where the guide wants a tap now: in the middle of what it shows, on the steward's words, or on a story.
    static std::optional<engine::Vec2> askedTap();
    // After the guide: builds barracks, begins to upgrade the castle, stops that, begins again and hurries it
    // with gems, builds a farm outside the walls and tears it down again.
    void playFirstHour();

    void waitFor(std::string_view widget, float most = 10);
    void waitUntil(std::string_view what, const std::function<bool()>& condition, float most = 10);
    // Taps something, and waits until what that opens is there.
    void open(std::string_view widget, std::string_view opened);
    void closeWindow();
    // Answers a question with yes, after a picture of it.
    void agree(const std::string& question);
    void picture(const std::string& step);

    engine::Pilot pilot;

private:
    std::string suffix_;
    int steps_ = 0;
};

}  // namespace korvalt
