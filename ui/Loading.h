#pragma once

#include "engine/Handle.h"
#include "engine/Widget.h"

namespace korvalt {

// What tells the player that the game waits. Boxes lie above all of these, and each that keeps touches away
// ends by itself after a while, so that nobody is locked out by an answer that never comes.

// A small spinner above the windows, for whoever waits for an answer. It comes after a moment, so that quick
// answers don't make it flicker.
class RequestLoading {
public:
    RequestLoading() = default;
    ~RequestLoading() { hide(); }
    RequestLoading(const RequestLoading&) = delete;
    RequestLoading& operator=(const RequestLoading&) = delete;

    // With the mask no touch gets through to scene and windows, from now on until hide().
    void show(bool masked = false);
    void hide();
    void showWhile(bool waits) { waits ? show() : hide(); }

private:
    engine::Handle<engine::Widget> overlay_;
};

// Dims the scene for as long as it lives, and keeps touches from it, while the game connects. A swordsman
// runs in its middle.
class Sceneloading {
public:
    Sceneloading();
    ~Sceneloading();
    Sceneloading(const Sceneloading&) = delete;
    Sceneloading& operator=(const Sceneloading&) = delete;

    bool hasEnded() const { return !overlay_; }

private:
    engine::Handle<engine::Widget> overlay_;
};

// Covers the whole screen for as long as it lives, while something large is being made.
class FullScreenloading {
public:
    FullScreenloading();
    ~FullScreenloading();
    FullScreenloading(const FullScreenloading&) = delete;
    FullScreenloading& operator=(const FullScreenloading&) = delete;

private:
    engine::Handle<engine::Widget> overlay_;
};

}  // namespace korvalt
