#include "server/PlayerFiles.h"

#include <google/protobuf/text_format.h>

#include <algorithm>
#include <cctype>

#include "host/Files.h"
#include "server/Lists.h"

namespace korvalt::server {

namespace {

using google::protobuf::TextFormat;

constexpr std::string_view ending = ".txt";
constexpr int mostLetters = 300;  // of each player; older ones are thrown away

std::string print(const google::protobuf::Message& message) {
    std::string text;
    TextFormat::PrintToString(message, &text);
    return text;
}

}  // namespace

std::map<std::string, Player> PlayerFiles::readAll() const {
    TextFormat::Parser parser;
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

bool PlayerFiles::save(Player& player) const {
    if (folder_.empty()) return true;
    auto& letters = *player.mutable_letter();
    for (int i = 0; i < letters.size(); ++i) {
        const bool hasItems = letters[i].systemtext().item_size() > 0 && !letters[i].systemtext().take();
        if (hasItems || letters[i].type() == pb::PB_Mail::SystemReward) continue;
        if (!host::writeFile(letterFile(player, letters[i].id()), print(letters[i]))) return false;
        host::removeFile(letterFile(player, letters[i].id() - mostLetters));
        letters.DeleteSubrange(i--, 1);
    }
    return host::writeFile(folder_ + player.uid() + std::string(ending), print(player));
}

void PlayerFiles::readCommon(google::protobuf::Message& common) const {
    const auto text = commons_.empty() ? std::nullopt : host::readFile(commonFile(common));
    if (!text || TextFormat::ParseFromString(*text, &common)) return;
    host::setAside(commonFile(common));
    common.Clear();
}

bool PlayerFiles::saveCommon(const google::protobuf::Message& common) const {
    return commons_.empty() || host::writeFile(commonFile(common), print(common));
}

std::optional<pb::PB_Mail> PlayerFiles::letter(const Player& player, int id) const {
    if (const pb::PB_Mail* letter = find(player.letter(), id)) return *letter;
    const auto text = folder_.empty() ? std::nullopt : host::readFile(letterFile(player, id));
    pb::PB_Mail letter;
    return text && TextFormat::ParseFromString(*text, &letter) ? std::optional(letter) : std::nullopt;
}

std::vector<pb::PB_Mail> PlayerFiles::letters(const Player& player, int after) const {
    std::vector<pb::PB_Mail> letters;
    for (int id = std::clamp(after, 0, player.last_letter()) + 1; id <= player.last_letter(); ++id)
        if (auto letter = this->letter(player, id)) letters.push_back(std::move(*letter));
    return letters;
}

std::string PlayerFiles::commonFile(const google::protobuf::Message& common) const {
    std::string name = common.GetDescriptor()->name();
    name[0] = static_cast<char>(std::tolower(static_cast<unsigned char>(name[0])));
    return commons_ + name + std::string(ending);
}

std::string PlayerFiles::letterFile(const Player& player, int id) const {
    return folder_ + player.uid() + "/" + std::to_string(id) + std::string(ending);
}

}  // namespace korvalt::server
