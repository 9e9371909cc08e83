#include "server/rules/Buffs.h"

#include <algorithm>

#include "server/Lists.h"

namespace korvalt::server {

// What helps the player for a time.
const Feature feature([](Rules& rules) {
    // There is nothing to do when a buff ends, but the rules must know when: resources grow at other speeds
    // from then on.
    rules.finish([](Player& player) { return player.mutable_buff()->mutable_buff(); },
                 [](Player&, const pb::SseBuff::Buff&) {});
});

void giveBuff(Player& player, pb::SseBuff::Type type, int percent, int seconds) {
    auto* buffs = player.mutable_buff()->mutable_buff();
    pb::SseBuff::Buff* buff = find(buffs, type);
    if (!buff) buff = buffs->Add();
    const int begin = std::max(player.now(), buff->expire());
    buff->set_type(type);
    buff->set_effect(percent);
    buff->set_expire(begin + seconds);
}

int buffBonus(const Player& player, pb::SseBuff::Type type) {
    const auto* buff = find(player.buff().buff(), type);
    return buff ? buff->effect() : 0;
}

}  // namespace korvalt::server
