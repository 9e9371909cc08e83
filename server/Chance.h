#pragma once

#include <iterator>

#include "server/player.pb.h"

namespace korvalt::server {

// A number from 0 up to, but without, `sides`. Each player has a luck of their own, so that what has happened
// can be played again from their file.
inline int roll(Player& player, int sides) {
    player.set_luck((player.luck() ^ static_cast<unsigned>(player.now())) * 1'664'525u + 1'013'904'223u);
    return static_cast<int>(static_cast<unsigned long long>(player.luck()) * static_cast<unsigned>(sides) >>
                            32);
}
// One of a list that isn't empty.
template <class List>
const auto& pick(Player& player, const List& list) {
    return std::begin(list)[roll(player, static_cast<int>(std::size(list)))];
}

}  // namespace korvalt::server
