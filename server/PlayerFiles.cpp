/*
 * Stores protobuf messages as text files in such a way that several of them change together.
 * `save` puts the new contents into `unsaved_`, and `write` first puts that whole map into one
 * list file, then writes the files themselves, then empties the list. The constructor completes a
 * list that it finds on the disk. Until a content is written, `read` takes it from the map, so
 * callers see the newest state.
 */
#include "server/PlayerFiles.h"

#include <google/protobuf/text_format.h>

#include <algorithm>
#include <cctype>
#include <cstring>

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

}  // namespace

// `folder` must end with a "/", as names are simply appended: "data/" leads to "data/players/".
PlayerFiles::PlayerFiles(const std::string& folder)
    : folder_(folder.empty() ? "" : folder + playersFolder), commons_(folder) {
    Unfinished list;
    readCommon(list);
    for (const Unfinished::File& file : list.file())
        if (host::isPathInside(file.name())) unsaved_[file.name()] = file.text();
    // Makes `write` empty the list on the disk once its files are written.
    isListed_ = !unsaved_.empty();
    write();
}

std::map<std::string, Player> PlayerFiles::readAll() const {
    TextFormat::Parser parser;
    parser.AllowUnknownField(true);  // a part that no longer exists
    std::map<std::string, Player> players;
    if (folder_.empty()) return players;
    std::vector<std::string> names = host::listFolder(folder_);
    // A new player whose file couldn't be written yet is not in the folder. A name that occurs
    // twice does no harm, as both times the same text is read.
    for (const auto& [name, text] : unsaved_)
        if (name.starts_with(playersFolder)) names.push_back(name.substr(std::strlen(playersFolder)));
    for (const std::string& name : names) {
        if (!name.ends_with(ending)) continue;
        const std::string uid = name.substr(0, name.rfind(ending));
        Player player;
        // Merging lets people add lines at the end of a file, also to parts that stand above.
        const std::string text = read(playersFolder + name).value_or("");
        if (text.empty() || !parser.MergeFromString(text, &player)) {
            host::setAside(folder_ + name);
            continue;
        }
        limit(player);
        // The name of the file decides, whatever uid stands inside.
        player.set_uid(uid);
        players[uid] = player;
    }
    return players;
}

bool PlayerFiles::save(const std::set<Player*>& players,
                       const std::vector<const google::protobuf::Message*>& commons) {
    if (commons_.empty()) return true;
    // Letters come first because this takes them out of the states that are printed below. If one
    // can't be written, nothing of the states is queued.
    for (Player* player : players)
        if (!saveLetters(*player)) return false;
    std::vector<std::string> names;
    const auto add = [&](const std::string& name, const google::protobuf::Message& content) {
        unsaved_[name] = print(content);
        names.push_back(name);
    };
    for (const Player* player : players) add(playersFolder + player->uid() + ending, *player);
    for (const auto* common : commons) add(fileOf(*common), *common);
    write();
    // Looks only at the names of this call; older contents that still wait don't make it fail.
    return std::ranges::none_of(names, [&](const std::string& name) { return unsaved_.contains(name); });
}

bool PlayerFiles::saveLetters(Player& player) const {
    auto& letters = *player.mutable_letter();
    for (int i = 0; i < letters.size(); ++i) {
        const bool hasItems = letters[i].systemtext().item_size() > 0 && !letters[i].systemtext().take();
        if (hasItems || letters[i].type() == pb::PB_Mail::SystemReward) continue;
        // Written before it leaves the state, so that a crash in between leaves the letter in both
        // places rather than in none.
        if (!host::writeFile(letterFile(player, letters[i].id()), print(letters[i]))) return false;
        // Letter 301 removes letter 1, so that 2 to 301 remain.
        host::removeFile(letterFile(player, letters[i].id() - mostLetters));
        // The next letter moves to this place, so the index steps back to meet it.
        letters.DeleteSubrange(i--, 1);
    }
    return true;
}

bool PlayerFiles::writeList() {
    Unfinished list;
    for (const auto& [name, text] : unsaved_) {
        Unfinished::File& file = *list.add_file();
        file.set_name(name);
        file.set_text(text);
    }
    if (!host::writeFile(commons_ + fileOf(list), print(list))) return false;
    isListed_ = !unsaved_.empty();
    return true;
}

// If one file can't be written, the others still are.
void PlayerFiles::write() {
    // A single file needs no list, as nothing has to match it. But if a list is on the disk, it
    // must be replaced, or the next start would bring back its older contents.
    const bool needsList = unsaved_.size() > 1 || isListed_;
    // Without the list no file is touched, so a crash can't leave half of the changes behind.
    if (needsList && !writeList()) return;
    std::erase_if(unsaved_,
                  [this](const auto& file) { return host::writeFile(commons_ + file.first, file.second); });
    if (isListed_ && unsaved_.empty()) writeList();
}

std::optional<std::string> PlayerFiles::read(const std::string& name) const {
    if (commons_.empty()) return std::nullopt;
    const auto unsaved = unsaved_.find(name);
    return unsaved == unsaved_.end() ? host::readFile(commons_ + name) : unsaved->second;
}

void PlayerFiles::readCommon(google::protobuf::Message& common) const {
    const auto text = read(fileOf(common));
    if (text && !TextFormat::ParseFromString(*text, &common)) {
        // A failed parse can leave some fields filled, hence the `Clear`.
        host::setAside(commons_ + fileOf(common));
        common.Clear();
    }
    limit(common);
}

std::optional<pb::PB_Mail> PlayerFiles::letter(const Player& player, int id) const {
    if (const pb::PB_Mail* letter = find(player.letter(), id)) return *letter;
    const auto text = folder_.empty() ? std::nullopt : host::readFile(letterFile(player, id));
    pb::PB_Mail letter;
    return text && TextFormat::ParseFromString(*text, &letter) ? std::optional(letter) : std::nullopt;
}

std::vector<pb::PB_Mail> PlayerFiles::letters(const Player& player, int after) const {
    const int last = player.last_letter();
    // With `last` 500 and `after` 100 this is 200. Of the letters 101 to 200 only those still in
    // the state are returned, and 201 to 500 are looked up one by one, in the state and then in
    // the files. If `after` is beyond `last`, nothing is returned.
    const int thrownAway = std::clamp(after, std::max(0, last - mostLetters), last);
    std::vector<pb::PB_Mail> letters;
    for (const pb::PB_Mail& letter : player.letter())
        if (letter.id() > after && letter.id() <= thrownAway) letters.push_back(letter);
    for (int id = thrownAway + 1; id <= last; ++id)
        if (auto letter = this->letter(player, id)) letters.push_back(std::move(*letter));
    return letters;
}

std::string PlayerFiles::letterFile(const Player& player, int id) const {
    return folder_ + player.uid() + "/" + std::to_string(id) + ending;
}

}  // namespace korvalt::server
