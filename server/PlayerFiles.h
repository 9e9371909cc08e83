#pragma once

#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "server/player.pb.h"
#include "server/unfinished.pb.h"

namespace korvalt::server {

// Keeps the server's state in readable files: one for each player, one for each of his letters, and one for
// each part that belongs to no player, such as the alliances and the arena. Without a folder it keeps
// nothing.
class PlayerFiles {
public:
    // If an earlier server died while it was saving, the rest of that is saved now.
    explicit PlayerFiles(const std::string& folder);

    // By uid.
    std::map<std::string, Player> readAll() const;
    // Reads what belongs to no player from the file that has its name, such as "alliances.txt".
    void readCommon(google::protobuf::Message& common) const;

    // Saves all of them or none, even if the server dies meanwhile. Returns false when the disk doesn't take
    // them, which is logged; they are then saved together with the next ones. Letters without items to take
    // are moved from the state to files of their own, except rewards.
    bool save(const std::set<Player*>& players,
              const std::vector<const google::protobuf::Message*>& commons = {});

    std::optional<pb::PB_Mail> letter(const Player& player, int id) const;
    // The letters that are newer than this one, including rewards.
    std::vector<pb::PB_Mail> letters(const Player& player, int after) const;

private:
    bool saveLetters(Player& player) const;
    // The content of a file, even if it couldn't be written yet.
    std::optional<std::string> read(const std::string& name) const;
    bool writeList();
    void write();
    std::string letterFile(const Player& player, int id) const;

    const std::string folder_, commons_;
    std::map<std::string, std::string> unsaved_;  // contents that must still be written, by file name
    bool isListed_ = false;                       // they also stand in "unfinished.txt"
};

}  // namespace korvalt::server
