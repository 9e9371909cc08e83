/*
 * Sets up a new lord, handles his title, name, daily treat, notices and the end of the guide, and
 * lets other rules take gems and add experience, prestige and VIP level. beginDay() is among the
 * rules that always apply and resets daily counts once dateOf() shows a new date. Levels and
 * titles come from table rows, where a missing next row means that the top is reached.
 */
#include "server/rules/Lord.h"

#include <algorithm>

#include "base/Dates.h"
#include "base/ItemId.h"
#include "server/Chance.h"
#include "server/Tables.h"
#include "server/rules/Affairs.h"
#include "server/rules/Items.h"
#include "server/rules/LoginRewards.h"
#include "server/rules/Mail.h"
#include "server/rules/Resources.h"

namespace korvalt::server {

namespace {

void arrive(Player& player, pb::SseUserData& lord) {
    lord.set_level(1);
    lord.set_title(1);
    lord.set_honorlevel(1);
    lord.set_gem(50);
    lord.set_registertime(player.now());
    // Without this the first beginDay() would count from an unset date and pay prestige for the
    // days since.
    player.set_day(dateNumber(player.now()));
    greet(player);
}

// Players see a level that is lower by one, since the table has no row 0.
void beginVip(Player&, pb::SseVip& vip) { vip.set_level(1); }

void allowNotices(Player&, pb::SsePushOption& option) {
    option.set_attack(true);
    option.set_buildfinish(true);
    option.set_developfinish(true);
    option.set_energy(true);
    option.set_union_(true);
}

void completeGuide(Player& player, const pb::SceGuideComplete&) {
    // A repeated message is accepted quietly but brings nothing.
    if (player.init().guidecomplete()) return;
    player.mutable_init()->set_guidecomplete(true);
    for (const Row gift : tables().getAll("NewHandRewards")) giveRewards(player, gift);
    announceNextDay(player);
}

// The session has already asked the accounts whether the name is free.
void changeName(Player& player, const pb::SceChangeName& request) {
    takeItem(player, ItemId::NewSeal);
    player.mutable_user()->set_name(request.name());
}

void upgradeTitle(Player& player, const pb::SceTitleUpgrade&) {
    pb::SseUserData& lord = *player.mutable_user();
    const Row next = tables().get("PersonalTitle", lord.title() + 1);
    // No next row means the highest title. Gold comes last, so nothing is paid for a step that
    // isn't allowed.
    require(bool(next), Refusal::Impossible);
    require(lord.level() >= next.integer("NeedMinPersonalLevel"), Refusal::Level);
    payGold(player, next.integer("UpgradeNeedGold"));
    lord.set_title(lord.title() + 1);
}

void award(Player& player, const pb::SceAward& request) {
    const int today = dateOf(player);
    // The index comes from the request, so only treats may pass, and just one for each date.
    require(request.propindex() >= ItemId::FirstTreat && request.propindex() <= ItemId::LastTreat &&
                player.user().lastaward() != today,
            Refusal::Impossible);
    payPrice(player, tables().get("Prop", request.propindex()));
    player.mutable_user()->set_lastaward(today);
    useItem(player, request.propindex());
}

void setNotices(Player& player, const pb::SceSetPushOption& request) {
    pb::SsePushOption& option = *player.mutable_push();
    option.set_attack(request.attack());
    option.set_buildfinish(request.buildfinish());
    option.set_developfinish(request.developfinish());
    option.set_energy(request.energy());
    option.set_union_(request.union_());
}

void beginDay(Player& player) {
    // Can be more than 1 after an absence: the counts are simply reset, but prestige comes for
    // each day, so 3 days at 10 bring 30. It isn't negative, since dateOf() doesn't go below the
    // stored day.
    const int today = dateOf(player), days = daysBetween(player.day(), today);
    if (days == 0) return;
    player.set_day(today);
    player.mutable_energy()->set_fillnum(0);
    player.mutable_mission()->clear_rewardcount();
    player.mutable_mission()->clear_resetcount();
    const Row title = tables().get("PersonalTitle", player.user().title());
    gainPrestige(player, days * title.integer("DailyPrestige"));
}

}  // namespace

void addLordRules(Rules& rules) {
    rules.begin(arrive);
    rules.begin(beginVip);
    rules.begin(allowNotices);
    rules.on(completeGuide);
    rules.on(changeName);
    rules.on(upgradeTitle);
    rules.on(award);
    rules.on(setNotices);
    rules.always(beginDay);
}

// If day 20 is stored and the clock says 19, it is still 20.
int dateOf(const Player& player) { return std::max(player.day(), dateNumber(player.now())); }

void payGems(Player& player, int gems) {
    pb::SseUserData& lord = *player.mutable_user();
    require(lord.gem() >= gems, Refusal::Gems);
    lord.set_gem(lord.gem() - gems);
    // Something that costs 0 gems is no deed of spending.
    if (gems > 0) countDeed(player, Deed::Spending, gems);
}

void raiseVip(Player& player, int gemsBought) {
    pb::SseVip& vip = *player.mutable_vip();
    vip.set_totalbuy(vip.totalbuy() + gemsBought);
    // All rows are read, so one large purchase can skip levels; max() keeps a level that is
    // already higher.
    for (const Row level : tables().getAll("Vip"))
        if (level.integer("Gem") <= vip.totalbuy())
            vip.set_level(std::max(vip.level(), level.integer("Level")));
}

Row vipRow(const Player& player) { return tables().get("Vip", player.vip().level()); }

void gainExp(Player& player, int exp) {
    pb::SseUserData& lord = *player.mutable_user();
    lord.set_exp(lord.exp() + exp);
    while (true) {
        // The price of a step is in the row of the present level, while learn() for generals reads
        // it from the next. At 100 for level 1 and 200 for level 2, 350 leads to level 3 with 50
        // left. On the last level experience just adds up.
        const int needed = tables().get("PersonalLevel", lord.level()).integer("NeedPersonalExp");
        if (!tables().get("PersonalLevel", lord.level() + 1) || lord.exp() < needed) break;
        lord.set_exp(lord.exp() - needed);
        lord.set_level(lord.level() + 1);
    }
}

void gainPrestige(Player& player, int honor) {
    pb::SseUserData& lord = *player.mutable_user();
    // Unlike experience, prestige isn't used up by rising, so the total is compared with each row.
    lord.set_honor(lord.honor() + honor);
    for (const Row level : tables().getAll("Prestige"))
        if (level.integer("NeedMinPrestige") <= lord.honor())
            lord.set_honorlevel(std::max(lord.honorlevel(), level.integer("Level")));
}

}  // namespace korvalt::server
