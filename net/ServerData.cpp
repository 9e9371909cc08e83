/*
 * Answers questions about the game regions from serverList_, searching country by country. Where
 * nothing fits, each lookup falls back to a value of its own instead of failing.
 */
#include "net/ServerData.h"

#include "base/Dates.h"
#include "base/Language.h"
#include "base/ServerTimeData.h"

namespace korvalt {

const ServerRegion* Regions::getServer(int id) const {
    // The first match wins. The pointer leads into serverList_, so it must not be kept beyond a
    // change of that list.
    for (const ServerCountry& country : serverList_)
        for (const ServerRegion& region : country.list)
            if (region.id == id) return &region;
    return nullptr;
}

std::string Regions::getRegionName(int id) const {
    const ServerRegion* region = getServer(id);
    return region ? phrase(region->name) : "";
}

int Regions::getDefaultRegion() const {
    constexpr int withoutList = 2;
    const ServerRegion* first = nullptr;
    for (const ServerCountry& country : serverList_)
        for (const ServerRegion& region : country.list) {
            // With regions 3, 5 and 8, of which 3 and 8 are marked, the answer is 8; with a mark
            // on 3 alone, or none, it is 3.
            if (first && region.isDefault) return region.id;  // the first region needs no mark
            if (!first) first = &region;
        }
    return first ? first->id : withoutList;
}

std::int64_t Regions::getServerOpenTime(int id) const {
    const ServerRegion* region = getServer(id);
    // A region that is unknown or has no time counts as opened right now.
    return region && !region->openTime.empty() ? parseTime(region->openTime)
                                               : ServerTimeData->serverNowTimeS();
}

}  // namespace korvalt
