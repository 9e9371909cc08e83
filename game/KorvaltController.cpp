/*
 * Reports milestones to the platform when the user's data change. Each change counts the days
 * since registration and looks at the level, and both end in reach(), which lets a milestone
 * through once. Marks in the local store carry the days from one session to the next.
 */
#include "game/KorvaltController.h"

#include "base/Dates.h"
#include "base/Language.h"
#include "base/LocalStore.h"
#include "base/ServerTimeData.h"
#include "net/PlatformManager.h"
#include "state/UserData.h"

namespace korvalt {
namespace {

constexpr int fifthDay = 4, fifthLevel = 5;  // the day of the registration is day 0

std::string dayMark(int day) { return "en5Day" + std::to_string(day); }

}  // namespace

GameController::GameController() {
    watch(UserData->changed, [this] {
        PlatformManager->currentPlatform().extendData();
        countDays();
        if (UserData->level() >= fifthLevel) reach(Milestone::FifthLevel, "en5LvlUp");
    });
}

void GameController::countDays() {
    if (UserData->registerTime() == 0) return;
    const int day = daysBetween(dateNumber(UserData->registerTime()), ServerTimeData->dateNow());
    if (day < 0 || day > fifthDay || LanguageManager->isCnLan()) return;
    if (day == 1) reach(Milestone::SecondDay, "en2Day");
    if (day < fifthDay) return void(LocalStore->put(ownKey(dayMark(day)), "1"));
    // A player seen on days 0, 1, 3 and 4 lacks the mark of day 2, so the fifth day isn't
    // reported.
    for (int before = 1; before < fifthDay; ++before)
        if (LocalStore->getString(ownKey(dayMark(before))).empty()) return;
    reach(Milestone::FifthDay, dayMark(fifthDay));
}

void GameController::reach(Milestone milestone, const std::string& mark) {
    // The language is asked first, so that a milestone held back for Chinese doesn't use up its
    // mark.
    if (!LanguageManager->isCnLan() && isFirstTime(mark))
        PlatformManager->currentPlatform().invokeActionComplete(milestone);
}

}  // namespace korvalt
