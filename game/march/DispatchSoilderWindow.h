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

// The page on which the player puts an army together: a general, and soldiers in six places. The army sets
// out, or it defends the city; then the page also shows the present defence and can withdraw it. A window
// with such a page keeps this object as long as the page exists.
class DispatchSoilderWindow : View, Watcher {
public:
    // For the defence.
    explicit DispatchSoilderWindow(const View& page) : DispatchSoilderWindow(page, std::nullopt, {}) {}
    // For an army that sets out. The function is called when it has left.
    DispatchSoilderWindow(const View& page, WarTarget target, std::function<void()> sent)
        : DispatchSoilderWindow(page, std::optional(std::move(target)), std::move(sent)) {}

    // Lets another general lead. This empties the places, since he may lead fewer soldiers.
    void changeGeneral(int general);
    // Fills the last place with soldiers whom the alliance lends.
    void addAllianceSoldiers(int soldier);
    // Closes the choice of soldiers for a place. True when it wasn't open, so that a window knows whether it
    // may close itself.
    bool closePicker();

private:
    DispatchSoilderWindow(const View& page, std::optional<WarTarget> target, std::function<void()> sent);

    bool defends() const { return !target_; }
    // Whether exactly this army is the present defence.
    bool isPosted() const;
    bool marches() const { return target_ && target_->kind == WarTarget::World; }

    // Takes over the changes of the models, then shows them.
    void follow();
    void followDefence();
    void followSoldiers();

    void refresh();
    void showPurpose() const;
    void showLeader() const;
    void showPlace(int place) const;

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
    int timedFor_ = 0, seconds_ = 0;  // a general, and how long he marches (0: not known yet)
};

}  // namespace korvalt
