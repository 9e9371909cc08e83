#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "server/player.pb.h"

namespace korvalt::server {

// Keeps the players' states, each in a readable file of its own, their letters, each in another, and all
// alliances in one, as the arena. Without a folder it keeps nothing.
class PlayerFiles {
public:
    explicit PlayerFiles(const std::string& folder)
        : folder_(folder.empty() ? "" : folder + "players/"), commons_(folder) {}

    // By uid.
    std::map<std::string, Player> readAll() const;
    // False when the disk doesn't take it, which is logged. Letters that hold nothing leave the state for
    // their own files.
    bool save(Player& player) const;

    // What belongs to no player, in a file with its name: "alliances.txt".
    void readCommon(google::protobuf::Message& common) const;
    bool saveCommon(const google::protobuf::Message& common) const;

    std::optional<pb::PB_Mail> letter(const Player& player, int id) const;
    // Those that are newer than this one, rewards too.
    std::vector<pb::PB_Mail> letters(const Player& player, int after) const;

private:
    std::string letterFile(const Player& player, int id) const;
    std::string commonFile(const google::protobuf::Message& common) const;

    const std::string folder_, commons_;
};

}  // namespace korvalt::server
