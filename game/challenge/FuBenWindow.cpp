/*
 * Offers the challenges as pictures and opens their windows by name. The table of ways holds what
 * each one needs, and both the lock on a picture and the check in enter() are worked out from it,
 * so they agree.
 */
#include "game/challenge/FuBenWindow.h"

#include "base/GameData.h"
#include "state/UserData.h"
#include "ui/AlertMsg.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

constexpr struct Way {
    Challenge challenge;
    const char *window, *name;
    int level;  // the lord's level that opens it
    bool enabled = true;
} ways[] = {
    {Challenge::Campaign, "CampaignWindow", "KV_JUQINGRENWU", 0},
    {Challenge::Tower, "bloodWarManager", "KV_BLOOD", GameDataTower::unlocklevel},
    {Challenge::Arena, "PvpWindow", "KV_PVP", GameDataArena::unlocklevel, ModuleEnabled::PVP},
};

}  // namespace

bool enter(Challenge challenge) {
    // The enum starts at 1 and the array at 0: Arena is 3 and finds ways[2]. The entries must
    // therefore keep the enum's order.
    const Way& way = ways[static_cast<int>(challenge) - 1];
    if (!way.enabled)
        AlertMsg->showFloatMsg(phrase("KV_UNOPENED"));
    else if (way.level > UserData->level())
        AlertMsg->showDialog({"KV_OPEN_LIMIT", way.level, phrase(way.name)});
    else
        return openWindow(way.window) != nullptr;
    return false;
}

FuBenWindow::FuBenWindow() : BaseWindow(WindowTabs(), phrase("KV_Pata")) {}

void FuBenWindow::initPage(View page, int) {
    const View list = page.fillWith("fuben_1");
    const auto refresh = [this, list] {
        for (const Way& way : ways) {
            // Level 0 means open from the start, so that picture's lock is left alone.
            if (way.level == 0) continue;
            const View picture = list.view("ImageView_" + std::to_string(static_cast<int>(way.challenge)));
            const bool closed = !way.enabled || way.level > UserData->level();
            picture.show("closed", closed);
            if (closed) picture.text("closed/level", phrase("KV_CHALLENGE_OPENS", way.level));
        }
    };
    for (const Way& way : ways)
        list.onSafeClick("ImageView_" + std::to_string(static_cast<int>(way.challenge)),
                         [challenge = way.challenge] { enter(challenge); });
    watch(UserData->changed, refresh);
    // The watch reacts only to later changes, so the first state is filled in by hand.
    refresh();
}

const NamedWindow named("FuBenWindow", opens<FuBenWindow>);

}  // namespace korvalt
