#pragma once

#include "base/Config.h"

namespace korvalt {

// Windows and scenes lead the player from one scene to another without knowing the main screen.
inline constexpr Event<SceneKind> sceneWanted{"sceneWanted"};
// The world map has drawn what the server told of its part that is seen.
inline constexpr Event<> battleFieldFinish{"BattleField_finish"};

// To the world from any window, all of which close; or he is told from which level on a lord may go there.
inline void goTo(SceneKind scene) { Config->dispather.send(sceneWanted, scene); }

}  // namespace korvalt
