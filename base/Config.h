#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "base/Module.h"
#include "base/Observer.h"

namespace korvalt {

enum class SceneKind { City, Resource, World };  // the inner city, the outer city, the world map

// A step of the guide that leads a new player.
struct GuideStep {
    int chain = 0, step = 0;
    bool operator==(const GuideStep&) const = default;
};

// What windows and models of all features share, and nothing that one of them could keep for itself.
class SharedState {
public:
    // No login empties it: who listens hears of the next one too.
    Observer dispather;

    // The player's id, "0" before the first login.
    const std::string& uid() const { return uid_; }
    // His id, and more where a lord of another region has the same: begins his ownKey() of the local store.
    const std::string& prefix() const { return prefix_; }
    // Refuses an id that is more than letters, digits, "-" and "_".
    bool setUid(std::string_view uid, std::string_view more = {});
    static bool isUid(std::string_view text);

    // The current login, as restoreOriginal() leaves it:
    SceneKind scene = SceneKind::City;
    // The tile of the player's own city on the world map.
    int mx = 0, my = 0;
    // The one that is on the screen. The guide sets it; what it points at then leaves out all else.
    std::optional<GuideStep> guideStep;

    void restoreOriginal();

private:
    std::string uid_ = "0", prefix_ = "0";
};

inline constinit Module<SharedState> Config;

}  // namespace korvalt
