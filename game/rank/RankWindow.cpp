#include "game/rank/RankWindow.h"
#include "ui/Windows.h"

namespace korvalt {

RankWindow::RankWindow()
    : BaseWindow(WindowTabs{{text("KV_RANK_TITLE_1"), text("KV_RANK_TITLE_2"), text("KV_RANK_TITLE_3"),
                             text("KV_RANK_TITLE_4")}},
                 text("KV_CBF_TAB1")) {}

void RankWindow::initPage(View page, int tab) {
    panels_[static_cast<size_t>(tab) - 1] = std::make_unique<RankPanel>(page, static_cast<Ranking>(tab));
}

const NamedWindow named("RankWindow", opens<RankWindow>);

}  // namespace korvalt
