/*
 * Keeps the buffs that the server tells, one of a type. A full message empties the list before
 * keep() enters its buffs, while an update adds to the list or replaces; both end in `changed`.
 */
#include "state/BuffData.h"

#include <algorithm>

#include "net/Transport.h"
#include "protocol/player.pb.h"

namespace korvalt {

BuffModel::BuffModel() {
    hold(Transport->on([this](const pb::SseBuff& message) {
        buffs_.clear();
        for (const auto& entry : message.buff()) keep(entry);
        changed.emit();
    }));
    hold(Transport->on([this](const pb::SseBuffUpdate& message) {
        for (const auto& entry : message.buff()) keep(entry);
        changed.emit();
    }));
}

void BuffModel::keep(const pb::SseBuff_Buff& entry) {
    if (!entry.has_type()) return;  // one that this client doesn't know
    const Buff buff{static_cast<BuffType>(entry.type()), entry.effect(), entry.expire()};
    const auto held = std::ranges::find(buffs_, buff.type, &Buff::type);
    // A second entry of a type takes the place of the first, with its own effect and end.
    if (held == buffs_.end())
        buffs_.push_back(buff);
    else
        *held = buff;
    // To end a buff before its time, the server sends one that is over already.
    std::erase_if(buffs_, [](const Buff& each) { return each.secondsLeft() == 0; });
}

const Buff* BuffModel::find(BuffType type) const {
    const auto held = std::ranges::find(buffs_, type, &Buff::type);
    // Time runs on between messages, so the list may still hold a buff that has ended; active()
    // sifts for the same reason.
    return held == buffs_.end() || held->secondsLeft() == 0 ? nullptr : &*held;
}

std::vector<Buff> BuffModel::active() const {
    std::vector<Buff> active = buffs_;
    std::erase_if(active, [](const Buff& buff) { return buff.secondsLeft() == 0; });
    return active;
}

}  // namespace korvalt
