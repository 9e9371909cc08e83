/*
 * Shows the alliances page by page. load() asks the server for the current page, and the answer
 * comes back through the listed signal to show(), together with the total number that the pager
 * needs.
 */
#include "game/union/UnionListPanel.h"

#include "game/union/UnionRow.h"

namespace korvalt {
namespace {

// Outlives the panel, so that a list opened later starts at the same page.
int lastPage = 1;

}  // namespace

UnionListPanel::UnionListPanel(const View& page)
    : alliances_(page.fillWith("lianmengqian_liebiao").view("unionListPanel"), unionRow),
      pages_(page, alliances_, [this] { load(); }, {"zuo", "you", "yeshu"}) {
    pages_.turnTo(lastPage);
    watch(UnionData->listed,
          [this](const std::vector<UnionModel::Summary>& alliances, int number) { show(alliances, number); });
    watch(UnionData->changed, [this] { alliances_.refresh(); });
    alliances_.tells(UnionData->alliancesAsked, [this] { load(); });
}

void UnionListPanel::load() const {
    lastPage = pages_.page();
    UnionData->askForAlliances(pages_.start(), pages_.size());
}

void UnionListPanel::show(const std::vector<UnionModel::Summary>& alliances, int number) {
    // When the pager doesn't accept its page for this total, the rows are dropped and load() asks
    // again.
    if (!pages_.setTotal(static_cast<size_t>(number))) return load();
    alliances_.whenEmpty(phrase("KV_UNION_NONE"), phrase("KV_UNION_NONE_MORE"));
    alliances_.show(alliances, showUnionRow, pages_.page());
}

}  // namespace korvalt
