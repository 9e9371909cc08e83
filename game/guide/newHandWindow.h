#pragma once

#include <optional>
#include <string>

#include "base/Module.h"
#include "base/Watcher.h"
#include "game/guide/GuideOverlay.h"
#include "game/guide/GuideScript.h"
#include "ui/Guide.h"

namespace korvalt {

// Leads the player: a newcomer through his first minutes, and later, once each, to the world and to research.
// Each step of the guide shows one thing to tap and blocks all others. The guide looks at the game's state
// anew in every step of the clock, so it can't get out of step: what the player has done already counts as
// done, and boxes are read first. When there is nothing to tap and no reason to wait, the guide begins anew,
// as after a login.
class Guide : Watcher {
public:
    Guide();

    // What the player sees of the guide now; null while there is none.
    const GuideSight* sight() const { return overlay_ ? &overlay_->sight() : nullptr; }
    // The steward's words while they wait for a tap; else null.
    Widget* words() const { return overlay_ ? overlay_->words() : nullptr; }

    void restoreOriginal();

private:
    // Where the guide begins, depending on what the player has. Nothing for a player who needs no guide.
    static std::optional<GuideStep> firstStep();
    void decide();
    void beginLater(const GuideStep& step);
    void begin(const GuideStep& step);
    void show(const GuideScene& scene);
    void next();
    // Ends the guide for good. The event is for the statistics.
    void end(const std::string& event);
    void stop();
    static void letScroll();

    void hear(GuideMoment moment);
    void follow();
    GuideSight look();
    bool canBeTapped(const Widget& target);
    bool lets(const Widget& met) const;
    void shut();
    void giveUpStep();
    void askToLeave();

    const GuideScene* scene_ = nullptr;
    GuideStep first_;  // with which the guide began this time
    std::optional<GuideOverlay> overlay_;
    Subscription following_, starting_;
    bool awaitsState_ = false;  // after a login, until it is known whether there is a guide
    bool guideComplete_ = false;

    engine::Handle<Widget> target_;  // the widget to tap, while it can be tapped
    bool aside_ = false;             // something else has to be read first
    engine::Rect place_;             // of the target, a step ago
    int rested_ = 0;                 // steps since it moved
    int idle_ = 0;                   // steps with nothing to tap and no reason to wait
    int waited_ = 0;                 // steps with nothing to tap, but a reason to wait
};

inline constinit Module<Guide> newHandWindow;

}  // namespace korvalt
