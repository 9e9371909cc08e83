/*
 * Reads a player's state from its text file when it is first asked for and keeps it in a map;
 * `save` writes it back.
 */
#include "server/Players.h"

#include <google/protobuf/text_format.h>

#include "host/Files.h"

namespace korvalt::server {

// The reference stays valid while others are added, as a `std::map` doesn't move its elements.
Player& Players::get(const std::string& uid) {
    const auto [found, isNew] = players_.try_emplace(uid);
    Player& player = found->second;
    if (!isNew) return player;
    if (const auto text = host::readFile(fileOf(uid))) {
        google::protobuf::TextFormat::Parser parser;
        parser.AllowUnknownField(true);                 // a part that is gone
        if (!parser.MergeFromString(*text, &player)) {  // so that lines can be added at the end
            player.Clear();
            host::setAside(fileOf(uid));
        }
    }
    player.set_uid(uid);
    return player;
}

bool Players::save(const std::string& uid) const {
    std::string text;
    // `at` throws for a uid that `get` hasn't loaded.
    google::protobuf::TextFormat::PrintToString(players_.at(uid), &text);
    return host::writeFile(fileOf(uid), text);
}

}  // namespace korvalt::server
