#pragma once

#include <optional>
#include <utility>

#include "server/PlayerFiles.h"

namespace korvalt::server {

// A part of the server's state that belongs to no single player, such as the alliances. What a rule changes
// can be undone until the next rule begins.
template <class State>
class Common {
public:
    explicit Common(const PlayerFiles& files) { files.readCommon(state_); }

    const State& get() const { return state_; }
    State& change() {
        if (!before_) before_ = state_;
        return state_;
    }
    void begin() {
        isUnsaved_ = isUnsaved();
        before_.reset();
    }
    void undo() {
        if (before_) state_ = std::move(*std::exchange(before_, std::nullopt));
    }
    bool isUnsaved() const { return isUnsaved_ || hasChanged(); }
    // Notes whether the state was saved. If it wasn't, that is tried again next time.
    void note(bool isSaved) {
        isUnsaved_ = isUnsaved() && !isSaved;
        if (isSaved) before_.reset();
    }

private:
    bool hasChanged() const { return before_ && before_->SerializeAsString() != state_.SerializeAsString(); }

    State state_;
    std::optional<State> before_;
    bool isUnsaved_ = false;
};

}  // namespace korvalt::server
