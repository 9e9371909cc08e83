#pragma once

#include <optional>

#include "base/Module.h"
#include "base/Watcher.h"
#include "net/OneAtATime.h"

namespace korvalt {

// What the server may tell the player's device while the game is closed.
struct PushOptions {
    bool attack = false, buildFinish = false, developFinish = false, energy = false, alliance = false;

    bool operator==(const PushOptions&) const = default;
};

class PushOptionModel : public Watcher {
public:
    PushOptionModel();

    // Nothing before the server has told.
    const std::optional<PushOptions>& options() const { return options_; }
    // Tells the server, unless nobody knows yet what was chosen before.
    void choose(const PushOptions& options);

    // The server has told them, or granted others.
    Signal<> changed;
    OneAtATime orders;

    void restoreOriginal() { options_.reset(); }

private:
    std::optional<PushOptions> options_;
};

inline constinit Module<PushOptionModel> PushOptionData;

}  // namespace korvalt
