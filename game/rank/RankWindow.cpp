/*
 * Makes a RankPanel for a tab when its page is set up; tabs count from 1 in the order of Ranking,
 * so the tab number converts straight to a ranking.
 */
#include "game/rank/RankWindow.h"
#include "ui/Windows.h"

namespace korvalt {

RankWindow::RankWindow()
    : BaseWindow(WindowTabs{{phrase("KV_RANK_TITLE_1"), phrase("KV_RANK_TITLE_2"), phrase("KV_RANK_TITLE_3"),
                             phrase("KV_RANK_TITLE_4")}},
                 phrase("KV_CBF_TAB1")) {}

void RankWindow::initPage(View page, int tab) {
    panels_[static_cast<size_t>(tab) - 1] = std::make_unique<RankPanel>(page, static_cast<Ranking>(tab));
}

const NamedWindow named("RankWindow", opens<RankWindow>);

}  // namespace korvalt
