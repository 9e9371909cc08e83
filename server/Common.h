#pragma once

#include <optional>
#include <utility>

#include "server/PlayerFiles.h"

namespace korvalt::server {

// What belongs to no player, such as the alliances. What a rule changes can be undone until the next rule
// begins.
template <class State>
class Common {
public:
    explicit Common(const PlayerFiles& files) : files_(files) { files.readCommon(state_); }

    const State& get() const { return state_; }
    State& change() {
        if (!before_) before_ = state_;
        return state_;
    }
    void begin() {
        isUnsaved_ |= hasChanged();
        before_.reset();
    }
    void undo() {
        isUnsaved_ |= hasChanged();
        if (before_) state_ = std::move(*std::exchange(before_, std::nullopt));
    }
    // What the disk doesn't take is logged there, and tried again next time.
    bool save() {
        if (isUnsaved_ || hasChanged()) isUnsaved_ = !files_.saveCommon(state_);
        return !isUnsaved_;
    }

private:
    bool hasChanged() const { return before_ && before_->SerializeAsString() != state_.SerializeAsString(); }

    const PlayerFiles& files_;
    State state_;
    std::optional<State> before_;
    bool isUnsaved_ = false;
};

}  // namespace korvalt::server
