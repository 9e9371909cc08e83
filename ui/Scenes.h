#pragma once

#include "base/Config.h"

namespace korvalt {

// Windows and scenes lead the player from one scene to another without knowing the main screen.
inline constexpr Event<SceneKind> sceneWanted{"sceneWanted"};
// Sent when the world map has drawn the part of it that is seen.
inline constexpr Event<> battleFieldFinish{"BattleField_finish"};

// Leads the player to a scene from any window, and closes all windows. If his level is too low for the world,
// he is told which one he needs.
inline void goTo(SceneKind scene) { Config->dispather.send(sceneWanted, scene); }

}  // namespace korvalt
