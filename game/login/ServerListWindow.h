#pragma once

#include <functional>

#include "net/PlatformBase.h"
#include "ui/BaseWindow.h"
#include "ui/List.h"

namespace korvalt {

// Lets the player choose a region: one played lately, or any of a country.
class ServerListWindow : public BaseWindow {
public:
    // Begins in the country of the given region.
    ServerListWindow(int region, std::function<void(int region)> chosen);

private:
    void initPage(View page, int tab) override;
    void showRegions(List<ServerRegion>& list, const std::vector<ServerRegion>& regions);

    const int region_;
    std::function<void(int)> chosen_;
    List<ServerCountry> countries_;
    List<ServerRegion> recent_, all_;
};

}  // namespace korvalt
