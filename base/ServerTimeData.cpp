#include "base/ServerTimeData.h"

#include "base/Dates.h"
#include "host/Clock.h"

namespace korvalt {

void ServerClock::reset(std::int64_t serverTime) { ahead_ = serverTime - host::getTime(); }

std::int64_t ServerClock::serverNowTimeS() const { return host::getTime() + ahead_; }

int ServerClock::intDate() const { return dateNumber(serverNowTimeS()); }

}  // namespace korvalt
