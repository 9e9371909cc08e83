#include "state/Midnight.h"

#include <utility>

#include "base/Config.h"
#include "base/Dates.h"
#include "base/ServerTimeData.h"
#include "base/Timers.h"
#include "state/UserData.h"

namespace korvalt {

void DayWatch::look() {
    constexpr double second = 1000;
    constexpr int behind = 2;  // seconds that the day may begin later for the server
    next_ = setTimeout([this] { look(); }, second);
    const int date = UserData->level() > 0 ? dateNumber(ServerTimeData->serverNowTimeS() - behind) : 0;
    const int before = std::exchange(today_, date);
    if (before != 0 && date > before) Config->dispather.send(newDay);
}

}  // namespace korvalt
