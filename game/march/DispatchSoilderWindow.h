#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/Watcher.h"
#include "game/march/SoldierPicker.h"
#include "game/march/WarTarget.h"
#include "net/Question.h"
#include "ui/View.h"

namespace korvalt {

// The page on which the player puts an army together: a general, and soldiers in six places. It sets out, or
// it defends the city, which this page shows and ends too. A window that has it keeps it as long as the page.
class DispatchSoilderWindow : View, Watcher {
public:
    // For the defence.
    explicit DispatchSoilderWindow(const View& page) : DispatchSoilderWindow(page, std::nullopt, {}) {}
    // For an army that sets out, and tells when it has.
    DispatchSoilderWindow(const View& page, WarTarget target, std::function<void()> sent)
        : DispatchSoilderWindow(page, std::optional(std::move(target)), std::move(sent)) {}

    // Another general leads. The places empty, since he may lead fewer soldiers.
    void changeGeneral(int general);
    // Fills the last place with soldiers whom the alliance lends.
    void addAllianceSoldiers(int soldier);
    // Ends the choice of soldiers for a place. False when it has, so that a window can go back by it.
    bool closePicker();

private:
    DispatchSoilderWindow(const View& page, std::optional<WarTarget> target, std::function<void()> sent);

    bool defends() const { return !target_; }
    // This very army stands on the walls.
    bool isPosted() const;
    bool marches() const { return target_ && target_->kind == WarTarget::World; }

    // Takes up what the models tell, then shows it.
    void follow();
    void followDefence();
    void followSoldiers();

    void refresh();
    void showPurpose() const;
    void showLeader() const;
    void showPlace(int place) const;
    void makePlaces();

    void tapped(int place);
    void chooseGeneral();
    void askForTime();
    void send();

    const View page_;
    const std::optional<WarTarget> target_;
    const std::function<void()> sent_;

    int general_ = 0;
    Formation army_;
    bool knowsSoldiers_ = false;  // not before the last army's order is answered
    std::vector<View> places_;
    std::unique_ptr<SoldierPicker> picker_;

    std::string defence_;  // as the server told it last
    bool posts_ = false, withdraws_ = false;

    Question wayAsked_;
    int timedFor_ = 0, seconds_ = 0;  // that he needs for the way, or 0 until that is told
};

}  // namespace korvalt
