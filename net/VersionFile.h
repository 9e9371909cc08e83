#pragma once

#include <compare>
#include <map>
#include <optional>
#include <string>
#include <string_view>

namespace korvalt {

// The versions and packs of a package or an update server. Each line holds one thing; lines of other forms
// are ignored:
//     verlua:1.0.3.0                     the game's files
//     vercpp:1.0.0.0                     the program
//     icons:<MD5 of it>:48213:icons.zip  a pack, with its size
struct VersionFile {
    struct Pack {
        std::string md5, file;
    };
    std::string verlua = "0.0.0.0", vercpp = "0.0.0.0";
    std::map<std::string, Pack> packs;  // by key
};

// Packs whose names can't be file names are left out.
VersionFile load_version_file(std::string_view text);

// What the update server says, if its publisher has signed it: the last line is "signature:" and the
// hexadecimal digits of the signature of all that stands before.
std::optional<VersionFile> readSignedVersionFile(std::string_view file, const std::string& publicKey);

// The older version is the lesser one. Four numbers make a version, and anything else is older.
std::strong_ordering compareVersions(std::string_view x, std::string_view y);

}  // namespace korvalt
