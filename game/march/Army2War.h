#pragma once

#include <optional>

#include "game/army/HealPanel.h"
#include "game/march/DispatchSoilderWindow.h"
#include "ui/BaseWindow.h"

namespace korvalt {

// The player puts an army together and sends it out. On a second page he can heal his soldiers first.
//     Army2War::create({.place = targetOf(land)});
//     Army2War::create({.kind = WarTarget::Campaign, .fightPoint = 103});
class Army2War : public BaseWindow {
public:
    // Null when the window is open already, or when no further army may march; the player is told so.
    static Army2War* create(const WarTarget& target);

    explicit Army2War(WarTarget target);

    const WarTarget& target() const { return target_; }

    // What the guide points at.
    Widget* getStrongestButton() const { return find("TextButton_zuidazhanli"); }
    Widget* getAttackButton() const { return find("TextButton_jingong"); }

private:
    enum Tab { Prepare = 1, Heal };

    void initPage(View page, int tab) override;
    bool mayGoBack() override { return tab() != Prepare || army_->closePicker(); }
    void showBadge();

    const WarTarget target_;
    std::optional<DispatchSoilderWindow> army_;
    std::optional<HealPanel> healing_;
};

}  // namespace korvalt
