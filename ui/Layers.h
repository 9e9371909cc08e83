#pragma once

#include <array>

#include "base/Module.h"
#include "engine/Signal.h"
#include "engine/Widget.h"

namespace korvalt {

// Everything on the screen hangs in one of these; a later one lies above the earlier ones.
enum class Layer {
    Bottom,    // the scene: login background, city, world
    Middle,    // the main screen's bars and menus, windows, battle replays
    Waiting,   // masks and spinners while an answer is awaited: boxes lie above them
    Upper,     // message boxes
    Highest,   // the guide
    Top,       // connection dialogs, rewards
    Messages,  // the lines of ui/MessageTag.h
};

class SceneLayers {
public:
    SceneLayers();
    ~SceneLayers();

    engine::Widget& operator[](Layer layer) const { return *layers_[static_cast<size_t>(layer)]; }

private:
    void fit();

    std::array<engine::Widget*, 7> layers_;
    engine::Subscription resized_;
};

inline constinit Module<SceneLayers> Layers;

}  // namespace korvalt
