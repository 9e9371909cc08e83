/*
 * Stores the player's id with the prefix made from it, and resets the state of a login without
 * touching either.
 */
#include "base/Config.h"

#include <algorithm>
#include <cctype>

namespace korvalt {

bool SharedState::isUid(std::string_view text) {
    return !text.empty() && text.size() <= 64 && std::all_of(text.begin(), text.end(), [](unsigned char c) {
        // Depending on the locale, isalnum may accept bytes beyond ASCII; the limit excludes them.
        return c < 128 && (std::isalnum(c) || c == '-' || c == '_');
    });
}

bool SharedState::setUid(std::string_view uid, std::string_view more) {
    if (!isUid(uid)) return false;
    uid_ = prefix_ = uid;
    prefix_ += more;
    return true;
}

void SharedState::restoreOriginal() {
    scene = SceneKind::City;
    mx = my = 0;
    guideStep.reset();
}

}  // namespace korvalt
