#include "server/PlayerFiles.h"

#include <google/protobuf/text_format.h>

#include <algorithm>
#include <cctype>

#include "host/Files.h"
#include "server/Limits.h"
#include "server/Lists.h"

namespace korvalt::server {

namespace {

using google::protobuf::TextFormat;

constexpr const char *ending = ".txt", *playersFolder = "players/";
constexpr int mostLetters = 300;  // of each player; older ones are thrown away

std::string print(const google::protobuf::Message& message) {
    std::string text;
    TextFormat::PrintToString(message, &text);
    return text;
}

std::string fileOf(const google::protobuf::Message& common) {
    std::string name = common.GetDescriptor()->name();
    name[0] = static_cast<char>(std::tolower(static_cast<unsigned char>(name[0])));
    return name + ending;
}

void add(Unfinished& files, const std::string& name, const google::protobuf::Message& content) {
    Unfinished::File& file = *files.add_file();
    file.set_name(name);
    file.set_text(print(content));
}

}  // namespace

PlayerFiles::PlayerFiles(const std::string& folder)
    : folder_(folder.empty() ? "" : folder + playersFolder), commons_(folder) {
    Unfinished files;
    readCommon(files);
    if (!files.file().empty() && write(files)) saveCommon(Unfinished());
}

std::map<std::string, Player> PlayerFiles::readAll() const {
    TextFormat::Parser parser;
    parser.AllowUnknownField(true);  // a part that is gone
    std::map<std::string, Player> players;
    if (folder_.empty()) return players;
    for (const std::string& name : host::listFolder(folder_)) {
        if (!name.ends_with(ending)) continue;
        const std::string uid = name.substr(0, name.rfind(ending));
        Player player;
        // Merged, so that lines can be added at the end.
        const std::string text = host::readFile(folder_ + name).value_or("");
        if (text.empty() || !parser.MergeFromString(text, &player)) {
            host::setAside(folder_ + name);
            continue;
        }
        limit(player);
        player.set_uid(uid);
        players[uid] = player;
    }
    return players;
}

bool PlayerFiles::save(const std::set<Player*>& players,
                       const std::vector<const google::protobuf::Message*>& commons) const {
    if (commons_.empty()) return true;
    Unfinished files;
    for (Player* player : players) {
        if (!saveLetters(*player)) return false;
        add(files, playersFolder + player->uid() + ending, *player);
    }
    for (const auto* common : commons) add(files, fileOf(*common), *common);
    if (files.file_size() < 2) return write(files);
    if (!saveCommon(files)) return false;
    const bool areSaved = write(files);
    return saveCommon(Unfinished()) && areSaved;
}

bool PlayerFiles::saveLetters(Player& player) const {
    auto& letters = *player.mutable_letter();
    for (int i = 0; i < letters.size(); ++i) {
        const bool hasItems = letters[i].systemtext().item_size() > 0 && !letters[i].systemtext().take();
        if (hasItems || letters[i].type() == pb::PB_Mail::SystemReward) continue;
        if (!host::writeFile(letterFile(player, letters[i].id()), print(letters[i]))) return false;
        host::removeFile(letterFile(player, letters[i].id() - mostLetters));
        letters.DeleteSubrange(i--, 1);
    }
    return true;
}

// What one file doesn't take is no reason to leave out the others.
bool PlayerFiles::write(const Unfinished& files) const {
    bool areSaved = true;
    for (const Unfinished::File& file : files.file())
        areSaved &= host::writeFile(commons_ + file.name(), file.text());
    return areSaved;
}

void PlayerFiles::readCommon(google::protobuf::Message& common) const {
    const std::string file = commons_ + fileOf(common);
    const auto text = commons_.empty() ? std::nullopt : host::readFile(file);
    if (text && !TextFormat::ParseFromString(*text, &common)) {
        host::setAside(file);
        common.Clear();
    }
    limit(common);
}

bool PlayerFiles::saveCommon(const google::protobuf::Message& common) const {
    return host::writeFile(commons_ + fileOf(common), print(common));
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

std::string PlayerFiles::letterFile(const Player& player, int id) const {
    return folder_ + player.uid() + "/" + std::to_string(id) + ending;
}

}  // namespace korvalt::server
