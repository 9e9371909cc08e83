#pragma once

#include "engine/Handle.h"
#include "engine/Widget.h"

namespace korvalt {

// A small spinner above everything else, for whoever waits for an answer. It comes after a moment, so that
// quick answers don't make it flicker.
class RequestLoading {
public:
    RequestLoading() = default;
    ~RequestLoading() { hide(); }
    RequestLoading(const RequestLoading&) = delete;
    RequestLoading& operator=(const RequestLoading&) = delete;

    // With the mask no touch gets through, from now on until hide().
    void show(bool masked = false);
    void hide();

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
