#pragma once

#include <optional>

#include "game/march/DispatchSoilderWindow.h"
#include "ui/BaseWindow.h"

namespace korvalt {

// The city's wall: its strength, and who defends it. It has no building in the city.
class WallWindow : public BaseWindow {
public:
    WallWindow();

private:
    enum Tab { Wall = 1, Defence, Explanation };

    void initPage(View page, int tab) override;
    bool mayGoBack() override { return tab() != Defence || defence_->closePicker(); }
    void refresh();

    View panel_;
    std::optional<DispatchSoilderWindow> defence_;
};

}  // namespace korvalt
