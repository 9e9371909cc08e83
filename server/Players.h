#pragma once

#include <map>
#include <string>

#include "server/player.pb.h"

namespace korvalt::server {

// Keeps the players' states, each in a readable file of its own.
class Players {
public:
    explicit Players(std::string folder) : folder_(std::move(folder)) {}

    // An empty state for a player that nobody has heard of.
    Player& get(const std::string& uid);
    // False when the disk doesn't take it, which is logged; this run goes on all the same.
    bool save(const std::string& uid) const;

private:
    std::string fileOf(const std::string& uid) const { return folder_ + uid + ".txt"; }

    const std::string folder_;
    std::map<std::string, Player> players_;
};

}  // namespace korvalt::server
