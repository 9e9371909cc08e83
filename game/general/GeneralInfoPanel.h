#pragma once

#include "state/General.h"
#include "ui/View.h"

namespace korvalt {

// All about one of the player's generals, in the part "x_jiangling" of a row that has opened: what he learns,
// wears and is good at. A copy is the same panel.
//     generals_.opens("toggleBtn", "x_jiangling", [](ListRow part, const General&) {
//         return [panel = GeneralInfoPanel(part)](const General& general) { panel.show(general); };
//     });
class GeneralInfoPanel {
public:
    explicit GeneralInfoPanel(const View& part);

    // Again whenever anything of him has changed.
    void show(const General& general) const;

private:
    View part_, places_;
};

}  // namespace korvalt
