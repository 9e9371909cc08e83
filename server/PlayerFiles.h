#pragma once

#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "server/player.pb.h"
#include "server/unfinished.pb.h"

namespace korvalt::server {

// Keeps the players' states, each in a readable file of its own, their letters, each in another, and all
// alliances in one, as the arena. Without a folder it keeps nothing.
class PlayerFiles {
public:
    // Finishes what a server that died was saving.
    explicit PlayerFiles(const std::string& folder);

    // By uid.
    std::map<std::string, Player> readAll() const;
    // What belongs to no player, from a file with its name: "alliances.txt".
    void readCommon(google::protobuf::Message& common) const;

    // All of them or none, whenever the server dies. False when the disk doesn't take them, which is logged;
    // then it is tried again with whatever is saved next. Letters that hold nothing leave the state for their
    // own files.
    bool save(const std::set<Player*>& players,
              const std::vector<const google::protobuf::Message*>& commons = {});

    std::optional<pb::PB_Mail> letter(const Player& player, int id) const;
    // Those that are newer than this one, rewards too.
    std::vector<pb::PB_Mail> letters(const Player& player, int after) const;

private:
    bool saveLetters(Player& player) const;
    // What is to be in a file.
    std::optional<std::string> read(const std::string& name) const;
    bool writeList();
    void write();
    std::string letterFile(const Player& player, int id) const;

    const std::string folder_, commons_;
    std::map<std::string, std::string> unsaved_;  // what the disk has yet to take, by the names of the files
    bool isListed_ = false;                       // there is a list of such files, for the next server
};

}  // namespace korvalt::server
