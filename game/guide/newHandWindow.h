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
// A step shows one thing to tap and shuts all else. It only looks at the game, step by step, so it can't fall
// behind: what is done is done, a box that says something is read first, and when there is nothing to tap and
// no reason to wait, the guide begins where a login would begin it.
class Guide : Watcher {
public:
    Guide();

    // What the player sees now; null while nobody leads him.
    const GuideSight* sight() const { return overlay_ ? &overlay_->sight() : nullptr; }
    // The steward's words, where they wait for a tap.
    Widget* words() const { return overlay_ ? overlay_->words() : nullptr; }

    void restoreOriginal();

private:
    // By what the player has. None for one who needs no guide.
    static std::optional<GuideStep> firstStep();
    void decide();
    void beginLater(const GuideStep& step);
    void begin(const GuideStep& step);
    void show(const GuideScene& scene);
    void next();
    // For good. The event is for the statistics.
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
    GuideStep first_;  // of this time
    std::optional<GuideOverlay> overlay_;
    Subscription following_, starting_;
    bool awaitsState_ = false;  // after a login, until it is known whether the player is led
    bool guideComplete_ = false;

    engine::Handle<Widget> target_;  // can be tapped
    bool aside_ = false;             // something else has to be read first
    engine::Rect place_;             // of the target, a step ago
    int rested_ = 0;                 // steps since it moved
    int idle_ = 0;                   // steps with nothing to tap and no reason to wait
    int waited_ = 0;                 // steps with one
};

inline constinit Module<Guide> newHandWindow;

}  // namespace korvalt
