#pragma once

#include "base/Config.h"

namespace korvalt {

// What the steps of the new-player guide wait for. Windows and lists tell it by themselves, whether a guide
// is under way or not.
enum class GuideMoment {
    NewHand,         // the guide's own bubble was tapped
    WindowOpen,      // a window is open
    InitTab,         // one of its tabs is filled
    Close,           // a window begins to close
    Prompt,          // a box that pops up is open
    HiddenItemInit,  // a row of a list has opened
    ChangeScene,
};

inline constexpr Event<GuideMoment> guideMoment{"newhand_updateState"};

inline void tellGuide(GuideMoment moment) { Config->dispather.send(guideMoment, moment); }

// A window opens, and covers what the guide pointed at.
inline constexpr Event<> hideNewHandMark{"hideNewHandMark"};

// A guide begins or ends: Config->guideStep tells which.
inline constexpr Event<> intoGuide{"into_guide"};
// Sent after each login, when it is clear whether a guide leads the player.
inline constexpr Event<> newplayerInit{"newplayer_init"};
inline constexpr Event<> finishNewplayer{"finish_newplayer"};

// Some guides wait until the player is ready for them. At every touch on the city they look whether he is
// ready, and the guide to the world also when he goes there.
inline constexpr Event<> collegeGuide{"collegeGuide"};
inline constexpr Event<> worldGuide{"worldGuide"};

inline void triggerGuideNotify() {
    Config->dispather.send(collegeGuide);
    Config->dispather.send(worldGuide);
}

}  // namespace korvalt
