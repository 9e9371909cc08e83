/*
 * Shows regions in two tabs, the recently played ones and all of them by country, and hands the id
 * of the tapped one to the caller's function. Both tabs fill their lists through showRegions(), so
 * a tap has the same effect in each. The recent ones come from the local store, the others from
 * ServerData.
 */
#include "game/login/ServerListWindow.h"

#include <algorithm>
#include <cstdlib>

#include "base/Language.h"
#include "base/LocalStore.h"
#include "base/Strings.h"
#include "host/Log.h"
#include "net/ServerData.h"

namespace korvalt {
namespace {

enum Tab { Recent = 1, All };

// Turns a stored "3_5" into the regions 3 and 5, in that order. An id that ServerData doesn't know
// is logged and left out, so the result can be empty although something was stored.
std::vector<ServerRegion> playedLately() {
    std::vector<ServerRegion> regions;
    for (const std::string& id : words(LocalStore->getString("lastLoginList"), "_"))
        if (const ServerRegion* region = ServerData->getServer(std::atoi(id.c_str())))
            regions.push_back(*region);
        else
            host::log("WARNING::ServerListWindow:_createFirst cant get server with " + id);
    return regions;
}

}  // namespace

ServerListWindow::ServerListWindow(int region, std::function<void(int)> chosen)
    : BaseWindow({.captions = {phrase("KV_SETTING_LATEST_LOGIN"), phrase("KV_SETTING_ALL_SERVERS")},
                  .first = playedLately().empty() ? All : Recent},
                 phrase("KV_SERVER_LIST")),
      region_(region),
      chosen_(std::move(chosen)) {}

void ServerListWindow::initPage(View page, int tab) {
    if (tab == Recent) {
        recent_ = List<ServerRegion>(page.fillWith("denglu_zuijindenglu").view("ScrollView_qu"),
                                     "denglu_xuanzefuwuanniu", {.columns = 3});
        recent_.whenEmpty(phrase("KV_REGION_NONE_YET"), phrase("KV_REGION_NONE_YET_HOW"));
        return showRegions(recent_, playedLately());
    }
    const View lists = page.fillWith("denglu_xuanzefuwuqi_1");
    countries_ = List<ServerCountry>(lists.view("ScrollView_guojia"), "denglu_xuanzeguojiaanniu");
    all_ = List<ServerRegion>(lists.view("ScrollView_qu"), "denglu_xuanzefuwuanniu", {.columns = 2});
    const auto& countries = ServerData->serverList();
    countries_.show(countries, [](ListRow row, const ServerCountry& country) {
        row.icon("icon", country.icon);
        row.text("Label_Clone", phrase(country.name));
    });
    countries_.onTap([this](const ServerCountry& country) { showRegions(all_, country.list); });
    // The code below takes the first country when none has the region, so there must be one.
    if (countries.empty()) return;
    const auto own = std::ranges::find_if(countries, [this](const ServerCountry& country) {
        return std::ranges::find(country.list, region_, &ServerRegion::id) != country.list.end();
    });
    // The list counts from 1, the iterator from 0.
    if (own != countries.end()) countries_.choose(static_cast<int>(own - countries.begin()) + 1);
    showRegions(all_, (own != countries.end() ? *own : countries.front()).list);
}

void ServerListWindow::showRegions(List<ServerRegion>& list, const std::vector<ServerRegion>& regions) {
    list.show(regions, [this](ListRow row, const ServerRegion& region) {
        row.text("TextButton_1_Clone", phrase(region.name));
        row.show("ImageView_new_Clone_Clone_Clone", region.newSrv);
        // The id is copied, because the vector from playedLately() is gone by the time of the tap.
        // The window closes first, so whatever chosen_ opens comes after it.
        row.onClick("TextButton_1_Clone", [this, id = region.id] {
            close();
            chosen_(id);
        });
    });
}

}  // namespace korvalt
