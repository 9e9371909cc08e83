#include "server/PlayerFiles.h"

#include <google/protobuf/text_format.h>

#include "host/Files.h"

namespace korvalt::server {

namespace {

constexpr std::string_view ending = ".txt";

}  // namespace

std::map<std::string, Player> PlayerFiles::readAll() const {
    google::protobuf::TextFormat::Parser parser;
    parser.AllowUnknownField(true);  // a part that is gone
    std::map<std::string, Player> players;
    if (folder_.empty()) return players;
    for (const std::string& name : host::listFolder(folder_)) {
        if (!name.ends_with(ending)) continue;
        const std::string uid = name.substr(0, name.size() - ending.size());
        Player player;
        // Merged, so that lines can be added at the end.
        if (!parser.MergeFromString(host::readFile(folder_ + name).value_or(""), &player)) {
            host::setAside(folder_ + name);
            continue;
        }
        player.set_uid(uid);
        players[uid] = player;
    }
    return players;
}

bool PlayerFiles::save(const Player& player) const {
    if (folder_.empty()) return true;
    std::string text;
    google::protobuf::TextFormat::PrintToString(player, &text);
    return host::writeFile(folder_ + player.uid() + std::string(ending), text);
}

}  // namespace korvalt::server
