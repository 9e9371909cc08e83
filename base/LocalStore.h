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

    // False when the file can't be written, as on a full disk. The previous file stays beside the new one,
    // and is read when the new one is lost or damaged.
    bool put(std::string_view key, std::string_view value);
    // Leaves the writing to the next put() or to the end of the game. For values that the client can find out
    // again when they get lost.
    void putLater(std::string_view key, std::string_view value);
    // Empty for a key that was never put.
    std::string getString(std::string_view key) const;

private:
    bool write();

    std::map<std::string, std::string, std::less<>> values_;
    bool unwritten_ = false;  // some values aren't in the file yet
};

inline constinit Module<KeyValueFile> LocalStore;

// The key of something that is remembered for the current player alone.
std::string ownKey(std::string_view name);
// True only when it is asked for the first time for the current player.
bool isFirstTime(std::string_view name);

}  // namespace korvalt
