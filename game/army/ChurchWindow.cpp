#include "game/army/ChurchWindow.h"

#include "state/SoilderData.h"
#include "ui/Windows.h"

namespace korvalt {

ChurchWindow::ChurchWindow() : BaseWindow(WindowTabs{{text("KV_Cure")}}, text("KV_Church")) {
    watch(SoilderData->changed, [this] { showBadge(); });
    showBadge();
}

void ChurchWindow::initPage(View page, int) { healing_.emplace(page); }

void ChurchWindow::showBadge() { setTabTip(1, static_cast<int>(SoilderData->hurt().size())); }

const NamedWindow named("ChurchWindow", opens<ChurchWindow>);

}  // namespace korvalt
