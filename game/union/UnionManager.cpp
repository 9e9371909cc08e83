#include "game/union/UnionManager.h"

#include "game/union/UnionJoinAfter.h"
#include "game/union/UnionJoinBefore.h"
#include "state/UnionData.h"

namespace korvalt {
namespace {

template <class Fitting, class Other>
Dialog& openInsteadOf(const WindowTarget& target) {
    if (auto* other = DialogManager->find<Other>()) other->close();
    return korvalt::open<Fitting>(target);
}

}  // namespace

Dialog& UnionManager::open(const WindowTarget& target) {
    return UnionData->isMember() ? openInsteadOf<UnionJoinAfter, UnionJoinBefore>(target)
                                 : openInsteadOf<UnionJoinBefore, UnionJoinAfter>(target);
}

void UnionManager::giveWay(BaseWindow& window, bool forMembers) {
    constexpr float often = 0.1f;
    window.root().everySeen(
        [&window, forMembers] {
            if (UnionData->isMember() != forMembers && DialogManager->getActivityDialog() == &window) open();
        },
        often, "gives way");
}

}  // namespace korvalt
