#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "base/Module.h"
#include "net/PlatformBase.h"

namespace korvalt {

// The regions of the game world, by country. Each is a game server of its own, and a player may have a role
// in any of them.
class Regions {
public:
    void setServerList(std::vector<ServerCountry> list) { serverList_ = std::move(list); }
    const std::vector<ServerCountry>& serverList() const { return serverList_; }

    // Null when there is none of that number.
    const ServerRegion* getServer(int id) const;
    bool hasRegion(int id) const { return getServer(id) != nullptr; }
    // "" when there is no such region.
    std::string getRegionName(int id) const;
    // The region for a new player. A number even when the list is empty.
    int getDefaultRegion() const;
    // In seconds since 1970. For a region without an opening time it is the current time.
    std::int64_t getServerOpenTime(int id) const;

private:
    std::vector<ServerCountry> serverList_;
};

inline constinit Module<Regions> ServerData;

}  // namespace korvalt
