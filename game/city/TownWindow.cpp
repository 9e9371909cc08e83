/*
 * Puts a page for the defenders beside the castle's own: tab 1 is left to BuildingWindow, and the
 * other fills defence_.
 */
#include "game/city/TownWindow.h"

#include "base/Language.h"
#include "ui/Windows.h"

namespace korvalt {

TownWindow::TownWindow() : BuildingWindow(Building::Castle, {phrase("KV_Defend")}) {}

void TownWindow::initPage(View page, int tab) {
    if (tab == 1) return BuildingWindow::initPage(page, tab);
    defence_.emplace(page);
}

const NamedWindow named("TownWindow", opens<TownWindow>);

}  // namespace korvalt
