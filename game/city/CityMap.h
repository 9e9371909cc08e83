#pragma once

#include <functional>
#include <string_view>

#include "base/Watcher.h"
#include "engine/Widget.h"

namespace korvalt {

// The board of a city scene: a picture larger than the screen, which a finger drags and two fingers zoom.
// Buildings belong into content() and their nameplates into plates(); both count in units of the picture,
// from its lower left corner.
class CityMap : public engine::Widget, protected Watcher {
public:
    // If a height is given, the land above it is only for screens that are too long for the rest.
    explicit CityMap(std::string_view picture, float height = 0);

    const char* kind() const override { return "CityMap"; }
    Node& content() override { return *content_; }
    Node& plates() { return *plates_; }

    // Where the picture's lower left corner lies on the screen.
    engine::Vec2 place() const { return board_->position(); }
    void setPlace(engine::Vec2 place);
    float zoom() const { return board_->scale().x; }
    // Neither held by a finger nor moving by itself.
    bool rests() const { return !held_ && !board_->isRunning(glide_); }

    // Shows something in the middle of the screen, as far as the picture reaches.
    void lookAt(const Widget& target);

    // Calls the handler when something on the board is tapped. Taps too soon after the last one don't count,
    // nor do those while a dialog moves or the map takes no touches. While the guide is on the screen, only
    // those that it asks for count.
    void onTap(Widget& target, std::function<void()> handler);
    // Whether a tap counts now.
    virtual bool takesTaps() const;

    void setSize(engine::Size size) override;
    bool takesOver(const engine::Touch& touch) override;
    void touched(engine::TouchKind kind, const engine::Touch& touch) override;
    bool pinched(float wider, engine::Vec2 centre) override;

protected:
    // The nearest place at which the board fills the screen.
    engine::Vec2 within(engine::Vec2 place, float zoom) const;
    void gone() override { stopWatching(); }

private:
    float leastZoom() const;
    void grab(engine::Vec2 point, engine::Vec2 finger);
    void follow();
    void letGo();

    struct Place {
        engine::Vec2 corner;
        float zoom = 0;
        bool operator==(const Place&) const = default;
    };

    Node *board_, *content_, *plates_;
    bool goesOn_;            // the land does, above the height of the board
    Place chosen_, fitted_;  // as the player left the board, and as the last size has placed it
    bool held_ = false, zoomed_ = false;
    engine::Vec2 grabbed_;          // the point of the board under the finger, or between two of them
    engine::Vec2 finger_, before_;  // on the screen: now, and a step ago
    engine::Vec2 speed_;            // of the finger, units a step
    int glide_ = 0;
    double nextTap_ = 0;
};

}  // namespace korvalt
