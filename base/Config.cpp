#include "base/Config.h"

#include <algorithm>
#include <cctype>

namespace korvalt {

bool SharedState::setUid(std::string_view uid) {
    const auto allowed = [](unsigned char c) { return c < 128 && (std::isalnum(c) || c == '-' || c == '_'); };
    if (uid.empty() || uid.size() > 64 || !std::all_of(uid.begin(), uid.end(), allowed)) return false;
    uid_ = uid;
    return true;
}

void SharedState::restoreOriginal() {
    scene = SceneKind::City;
    mx = my = attackPx = attackPy = 0;
    attackUid.clear();
    attackTarget = TargetKind::City;
    dispather.clear();
}

}  // namespace korvalt
