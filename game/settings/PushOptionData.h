#pragma once

#include <optional>

#include "base/Module.h"
#include "base/Watcher.h"
#include "net/OneAtATime.h"

namespace korvalt {

// Which notices the server may send to the player's device while the game is closed.
struct PushOptions {
    bool attack = false, buildFinish = false, developFinish = false, energy = false, alliance = false;

    bool operator==(const PushOptions&) const = default;
};

class PushOptionModel : public Watcher {
public:
    PushOptionModel();

    // Empty until the server has told them.
    const std::optional<PushOptions>& options() const { return options_; }
    // Sends the player's choice to the server, unless the earlier one isn't known yet.
    void choose(const PushOptions& options);

    // The server has sent the options, or accepted new ones.
    Signal<> changed;
    OneAtATime orders;

    void restoreOriginal() { options_.reset(); }

private:
    std::optional<PushOptions> options_;
};

inline constinit Module<PushOptionModel> PushOptionData;

}  // namespace korvalt
