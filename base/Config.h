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
    // A new login doesn't clear it, so listeners stay subscribed.
    Observer dispather;

    // The player's id, "0" before the first login.
    const std::string& uid() const { return uid_; }
    // The player's id, and more if a player of another region has the same id. His keys in the local store
    // begin with it, see ownKey().
    const std::string& prefix() const { return prefix_; }
    // Refuses an id that is more than letters, digits, "-" and "_".
    bool setUid(std::string_view uid, std::string_view more = {});
    static bool isUid(std::string_view text);

    // These belong to the current login; restoreOriginal() resets them.
    SceneKind scene = SceneKind::City;
    // The tile of the player's own city on the world map.
    int mx = 0, my = 0;
    // The step that the guide is showing, if any. The guide sets it, and the place that it points at then
    // allows nothing else.
    std::optional<GuideStep> guideStep;

    void restoreOriginal();

private:
    std::string uid_ = "0", prefix_ = "0";
};

inline constinit Module<SharedState> Config;

}  // namespace korvalt
