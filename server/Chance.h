#pragma once

#include <iterator>

#include "server/player.pb.h"

namespace korvalt::server {

// A random number from 0 to `sides` - 1. The file of each player holds the state of his own random numbers,
// so that what has happened to him can be repeated from it.
inline int roll(Player& player, int sides) {
    player.set_luck((player.luck() ^ static_cast<unsigned>(player.now())) * 1'664'525u + 1'013'904'223u);
    return static_cast<int>(static_cast<unsigned long long>(player.luck()) * static_cast<unsigned>(sides) >>
                            32);
}
// A random entry of a list that isn't empty.
template <class List>
const auto& pick(Player& player, const List& list) {
    return std::begin(list)[roll(player, static_cast<int>(std::size(list)))];
}

}  // namespace korvalt::server
