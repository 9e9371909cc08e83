/*
 * Chooses between the two alliance windows by whether the player is a member, and closes the one
 * that doesn't fit.
 */
#include "game/union/UnionManager.h"

#include "game/union/UnionJoinAfter.h"
#include "game/union/UnionJoinBefore.h"
#include "state/UnionData.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

template <class Fitting, class Other>
Dialog& openInsteadOf(const WindowTarget& target) {
    DialogManager->close<Other>();
    return korvalt::open<Fitting>(target);
}

}  // namespace

Dialog& UnionManager::open(const WindowTarget& target) {
    return UnionData->isMember() ? openInsteadOf<UnionJoinAfter, UnionJoinBefore>(target)
                                 : openInsteadOf<UnionJoinBefore, UnionJoinAfter>(target);
}

void UnionManager::replace(BaseWindow& window) {
    constexpr float often = 0.1f;
    window.root().everySeen(
        [&window] {
            if (DialogManager->topDialog() != &window) return;
            // The timer looks every 0.1 seconds and must end before open(), which closes this
            // window. Membership is read again there, so the state at that moment decides.
            window.root().endEvery("replace");
            open();
        },
        often, "replace");
}

const NamedWindow named("UnionManager", UnionManager::open);

}  // namespace korvalt
