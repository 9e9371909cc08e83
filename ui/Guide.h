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
// After each login, when it is decided whether the player is led.
inline constexpr Event<> newplayerInit{"newplayer_init"};
inline constexpr Event<> finishNewplayer{"finish_newplayer"};

// Guides that wait until the player is ready for them look at every touch on the city whether that is now,
// the one to the world also when he goes there.
inline constexpr Event<> collegeGuide{"collegeGuide"};
inline constexpr Event<> worldGuide{"worldGuide"};

inline void triggerGuideNotify() {
    Config->dispather.send(collegeGuide);
    Config->dispather.send(worldGuide);
}

}  // namespace korvalt
