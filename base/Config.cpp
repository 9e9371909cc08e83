#include "base/Config.h"

namespace korvalt {

void SharedState::restoreOriginal() {
    scene = SceneKind::City;
    mx = my = attackPx = attackPy = 0;
    attackUid.clear();
    attackTarget = TargetKind::City;
    dispather.clear();
}

}  // namespace korvalt
