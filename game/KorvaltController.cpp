#include "game/KorvaltController.h"

#include "base/DBCManager.h"
#include "base/Dates.h"
#include "base/Language.h"
#include "base/LocalStore.h"
#include "base/ServerTimeData.h"
#include "net/Events.h"
#include "net/PlatformManager.h"
#include "state/UserData.h"

namespace korvalt {
namespace {

constexpr int fifthDay = 4, fifthLevel = 5;  // the day of the registration is day 0

std::string keyOf(const std::string& mark) { return Config->prefix() + mark; }
std::string dayKey(int day) { return keyOf("en5Day" + std::to_string(day)); }

}  // namespace

GameController::GameController() {
    watch(entryGameOk, [] {
        if (!PlatformManager->isGooglePay()) return;
        std::vector<int> packages;
        for (const Row row : DBCManager->getAll("Pay")) packages.push_back(row.integer("Id"));
        PlatformManager->currentPlatform().payInit(packages);
    });
    watch(UserData->changed, [this] {
        PlatformManager->currentPlatform().extendData();
        countDays();
        if (UserData->level() >= fifthLevel) reach(Milestone::FifthLevel, keyOf("en5LvlUp"));
    });
}

void GameController::countDays() {
    if (UserData->registerTime() == 0) return;
    const int day = manyDayNum(dateNumber(UserData->registerTime()), ServerTimeData->intDate());
    if (day < 0 || day > fifthDay || LanguageManager->isCnLan()) return;
    if (day == 1) reach(Milestone::SecondDay, keyOf("en2Day"));
    if (day < fifthDay) {
        if (LocalStore->getString(dayKey(day)).empty()) LocalStore->put(dayKey(day), "1");
        return;
    }
    for (int before = 1; before < fifthDay; ++before)
        if (LocalStore->getString(dayKey(before)).empty()) return;
    reach(Milestone::FifthDay, dayKey(fifthDay));
}

void GameController::reach(Milestone milestone, const std::string& key) {
    if (LanguageManager->isCnLan() || !LocalStore->getString(key).empty()) return;
    LocalStore->put(key, "1");
    PlatformManager->currentPlatform().invokeActionComplete(milestone);
}

}  // namespace korvalt
