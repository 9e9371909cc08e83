#pragma once

#include <optional>

#include "game/army/HealPanel.h"
#include "game/march/DispatchSoilderWindow.h"
#include "state/BattleData.h"
#include "ui/BaseWindow.h"
#include "ui/List.h"

namespace korvalt {

// The player's armies: those that are out, the defence of his city, the wounded, and the allies who come to
// help him. Opens where there is something to see.
class OperationsWindow : public BaseWindow {
public:
    OperationsWindow();

private:
    enum Tab { Armies = 1, Defence, Heal, Help };
    static Tab tabThatMatters();

    void initPage(View page, int tab) override;
    bool backCondFun() override { return tab() != Defence || defence_->closePicker(); }

    void refresh();
    void showArmies();
    void showHelp();

    View armiesPage_, helpPage_;
    List<March> armies_;
    List<IncomingMarch> help_;
    std::optional<DispatchSoilderWindow> defence_;
    std::optional<HealPanel> healing_;
};

}  // namespace korvalt
