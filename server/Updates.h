#pragma once

#include <optional>
#include <string>

#include "server/Network.h"

namespace korvalt::server {

// The update server: "version.txt", which lists the packs, then the packs themselves, and the list of
// regions.
//
// "version.txt" ends with the line "signature:" and 128 hexadecimal digits, the Ed25519 signature of all that
// stands before that line.
class Updates {
public:
    // The folder holds one folder of zip packs for each script version; "" is none.
    Updates(std::string packs, std::string privateKey, int regions, std::string opened);

    // Nothing for a file that it doesn't have.
    std::optional<HttpAnswer> answer(const HttpRequest& request) const;

private:
    std::string versionFile() const;
    std::string regionList() const;

    const std::string packs_, privateKey_;
    const int regions_;
    const std::string opened_;  // when the first region opened
};

}  // namespace korvalt::server
