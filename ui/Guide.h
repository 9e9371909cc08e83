#pragma once

#include "base/Config.h"

namespace korvalt {

// What the steps of the new-player guide wait for. Who causes one tells it, whether a guide is under way or
// not.
enum class GuideMoment {
    NewHand,         // the guide's own bubble was tapped
    WindowOpen,      // a window that the guide visits is open
    InitTab,         // one of its tabs is filled
    Close,           // a window begins to close
    Prompt,          // a box that pops up is open
    HiddenItemInit,  // a row of a list has opened
    ChangeScene,
    UpgradeBtn,
    Special,  // what the step asked for is done
    Other,
};

inline constexpr Event<GuideMoment> guideMoment{"newhand_updateState"};

inline void tellGuide(GuideMoment moment) { Config->dispather.send(guideMoment, moment); }

// A window opens, or a button in one did its work: what the guide pointed at is covered.
enum class GuideCover { CityWindowOpen, ResourceWindowOpen, SpecialWindowInside, UiBottomBtnOpen };

inline constexpr Event<GuideCover> hideNewHandMark{"hideNewHandMark"};

// A guide begins or ends: Config->guideStep tells which.
inline constexpr Event<> intoGuide{"into_guide"};
// After each login, when it is decided whether the player is led.
inline constexpr Event<> newplayerInit{"newplayer_init"};
inline constexpr Event<> finishNewplayer{"finish_newplayer"};

// Guides that wait until the player is ready for them look at every touch on the city whether that is now.
inline constexpr Event<> collegeGuide{"collegeGuide"};
inline constexpr Event<> worldGuide{"worldGuide"};

inline void triggerGuideNotify() {
    Config->dispather.send(collegeGuide);
    Config->dispather.send(worldGuide);
}

}  // namespace korvalt
