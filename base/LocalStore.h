#pragma once

#include <map>
#include <string>
#include <string_view>

#include "base/Module.h"

namespace korvalt {

// What the client remembers from one run to the next, whoever is logged in: switches, accounts, marks.
class KeyValueFile {
public:
    KeyValueFile();
    ~KeyValueFile();

    // False when it can't be written, as on a full disk. The file of before stays beside the new one, and
    // takes its place when that is lost or damaged.
    bool put(std::string_view key, std::string_view value);
    // Writes it with the next put(), or at the end of the game: for what is found out again when it is lost.
    void putLater(std::string_view key, std::string_view value);
    // Empty for a key that was never put.
    std::string getString(std::string_view key) const;

private:
    bool write();

    std::map<std::string, std::string, std::less<>> values_;
    bool unwritten_ = false;  // the file lacks some of them
};

inline constinit Module<KeyValueFile> LocalStore;

// For what it remembers of this player alone.
std::string ownKey(std::string_view name);
// True once for each player, when it is asked first.
bool isFirstTime(std::string_view name);

}  // namespace korvalt
