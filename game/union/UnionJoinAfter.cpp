/*
 * Holds the four tabs for a lord who is in an alliance. Panels are built in initPage(), and
 * tabChosen() makes the members and the news load afresh when their tab is chosen. Once he is no
 * longer a member, UnionManager puts the other window in place of this one.
 */
#include "game/union/UnionJoinAfter.h"

#include "game/union/UnionManager.h"
#include "state/UnionData.h"

namespace korvalt {

UnionJoinAfter::UnionJoinAfter()
    : BaseWindow({{phrase("KV_UNION_TAB_XINXI"), phrase("KV_UNION_TAB_MEMBER"), phrase("KV_UNION_TAB_BUILD"),
                   phrase("KV_UNION_TAB_OTHER")}},
                 phrase("KV_UNION_TAB_MYUNION")) {
    watch(UnionData->changed, [this] {
        if (!UnionData->isMember()) UnionManager::replace(*this);
    });
    const auto countApplicants = [this] {
        setTabTip(Members, static_cast<int>(UnionData->applicants().size()));
    };
    watch(UnionData->applicantsChanged, countApplicants);
    // Applicants who are known already raise no signal, so the tip needs this first count.
    countApplicants();
}

void UnionJoinAfter::initPage(View page, int tab) {
    switch (tab) {
        case Information:
            info_.emplace(page);
            return;
        case Members:
            members_.emplace(page);
            return;
        case City:
            city_.emplace(page);
            return;
        case News:
            news_.emplace(page);
            return;
    }
}

void UnionJoinAfter::tabChosen(int tab, int) {
    // The panel must exist by now, so initPage() has to come first for a tab.
    if (tab == Members) members_->load();
    if (tab == News) news_->load();
}

}  // namespace korvalt
