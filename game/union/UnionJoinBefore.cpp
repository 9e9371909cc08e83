/*
 * Offers a lord without an alliance three tabs: the list, the search and the founding. Details of
 * an alliance arrive as a signal from UnionData and open a dialog over this window. When he has
 * become a member, UnionManager replaces the window.
 */
#include "game/union/UnionJoinBefore.h"

#include "game/union/UnionDetail.h"
#include "game/union/UnionManager.h"
#include "state/UnionData.h"
#include "ui/AlertMsg.h"

namespace korvalt {

UnionJoinBefore::UnionJoinBefore()
    : BaseWindow(
          {{phrase("KV_UNION_TAB_UNIONLIST"), phrase("KV_UNION_TAB_SEARCH"), phrase("KV_UNION_TAB_CREATE")}},
          phrase("KV_UNION_TAB_UNION")) {
    watch(UnionData->changed, [this] {
        if (UnionData->isMember()) UnionManager::replace(*this);
    });
    watch(UnionData->described, [this](const pb::SseUnionDetail& alliance) {
        // A dialog for an earlier alliance goes first. An empty id means that the alliance is
        // gone, so the list, if built yet, is loaded again.
        DialogManager->close<UnionDetail>();
        if (!alliance.id().empty()) return void(open<UnionDetail>(alliance));
        AlertMsg->showFloatMsg(phrase("KV_UNION_GONE"));
        if (all_) all_->load();
    });
}

void UnionJoinBefore::initPage(View page, int tab) {
    switch (tab) {
        case All:
            all_.emplace(page);
            return;
        case Search:
            search_.emplace(page);
            return;
        case Create:
            create_.emplace(page);
            return;
    }
}

void UnionJoinBefore::tabChosen(int tab, int) {
    if (tab == All) all_->load();
}

}  // namespace korvalt
