/*
 * Sends the typed name to the server and lists the alliances it finds by rank, the best first.
 * Enter and a repeated search both press the button, so there is one way to search.
 */
#include "game/union/UnionSearchPanel.h"

#include <algorithm>
#include <vector>

#include "game/union/UnionRow.h"

namespace korvalt {

UnionSearchPanel::UnionSearchPanel(const View& page)
    : found_(page.fillWith("lianmengqian_sousuo").view("bg2"), unionRow) {
    found_.whenEmpty(phrase("KV_UNION_SEARCH_HINT"));
    found_.show({}, showUnionRow);
    page.onSafeClick("searchButton", [this, page] {
        // Clears the old results before the new request.
        found_.show({}, showUnionRow);
        UnionData->search(page.textOf("shurukuang"));
        found_.tells(UnionData->searched, [page] { page.press("searchButton"); });
    });
    page.onEnter("shurukuang", [page] { page.press("searchButton"); });
    watch(UnionData->foundByName, [this](std::vector<UnionModel::Summary> alliances) {
        found_.whenEmpty(phrase("KV_UNION_SEARCH_EMPTY_TIP"), phrase("KV_UNION_SEARCH_HINT"));
        std::ranges::sort(alliances, {}, &UnionModel::Summary::rank);
        found_.show(std::move(alliances), showUnionRow);
    });
    // Rows show whether the player has applied, which can change later.
    watch(UnionData->changed, [this] { found_.refresh(); });
}

}  // namespace korvalt
