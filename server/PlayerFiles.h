#pragma once

#include <map>
#include <string>

#include "server/player.pb.h"

namespace korvalt::server {

// Keeps the players' states, each in a readable file of its own. Without a folder it keeps nothing.
class PlayerFiles {
public:
    explicit PlayerFiles(std::string folder) : folder_(std::move(folder)) {}

    // By uid.
    std::map<std::string, Player> readAll() const;
    // False when the disk doesn't take it, which is logged.
    bool save(const Player& player) const;

private:
    const std::string folder_;
};

}  // namespace korvalt::server
