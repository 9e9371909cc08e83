/*
 * Opens under the name ChurchWindow a window with a single tab, whose page is a HealPanel. The
 * panel does the healing; the window itself only keeps the number on the tab up to date.
 */
#include <optional>

#include "game/army/HealPanel.h"
#include "state/SoilderData.h"
#include "ui/BaseWindow.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

// Where the wounded are healed. It has no building in the city.
class ChurchWindow : public BaseWindow {
public:
    ChurchWindow();

private:
    void initPage(View page, int tab) override;
    void showBadge();

    std::optional<HealPanel> healing_;
};

}  // namespace

ChurchWindow::ChurchWindow() : BaseWindow(WindowTabs{{phrase("KV_Cure")}}, phrase("KV_Church")) {
    watch(SoilderData->changed, [this] { showBadge(); });
    showBadge();
}

void ChurchWindow::initPage(View page, int) { healing_.emplace(page); }

// Counts kinds, not soldiers: 7 of one kind and 12 of another show 2.
void ChurchWindow::showBadge() { setTabTip(1, static_cast<int>(SoilderData->hurt().size())); }

const NamedWindow named("ChurchWindow", opens<ChurchWindow>);

}  // namespace korvalt
