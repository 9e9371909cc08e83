/*
 * Turns gifts into progress for the hall and technologies of an alliance, and tells players what
 * bonus they get from it. A gift is counted for the day, paid and logged, then goes through raise,
 * which the gifts of neighbours use as well. The hall's level limits how far the technologies can
 * rise. Bonuses are read from the copy of the city that the player carries.
 */
#include "server/rules/AllianceCity.h"

#include <algorithm>
#include <string>

#include "server/Lists.h"
#include "server/Tables.h"
#include "server/rules/Affairs.h"
#include "server/rules/Alliances.h"
#include "server/rules/Items.h"
#include "server/rules/Lord.h"
#include "server/rules/Resources.h"

namespace korvalt::server {

namespace {

using pb::SceUnionContribute;

// Progress beyond the price of a level carries over, so one gift can bring several. If the next
// two levels cost 100 and 150, a hall with 90 that gets 200 rises twice and keeps 40. False when
// the table has no higher level.
bool raiseHall(Alliance& alliance, int progress, int now) {
    auto& hall = *alliance.mutable_city();
    const auto next = [&] { return tables().get("AllianceHall", hall.level() + 1); };
    if (!next()) return false;
    hall.set_progress(hall.progress() + progress);
    while (next() && hall.progress() >= next().integer("Progress")) {
        // The price depends on the current level, so it must be taken off before the level
        // changes.
        hall.set_progress(hall.progress() - next().integer("Progress"));
        hall.set_level(hall.level() + 1);
        log(alliance, now, "Alliance_build_levelup", {LogWord::known("KV_Union"), hall.level()});
    }
    if (!next()) hall.set_progress(0);
    return true;
}

// The price grows with the level: with a ProgressAdd of 10, going from level 2 to 3 costs 30, and
// the next level 40. False for an unknown type, or at the limit that the hall's level sets.
bool raiseTechnology(Alliance& alliance, int type, int progress, int now) {
    const int highest =
        tables().get("AllianceTechLevel", alliance.city().level()).integer("TechLv" + std::to_string(type));
    auto& all = *alliance.mutable_city()->mutable_tech();
    auto* technology = find(&all, type);
    if (!technology || technology->level() >= highest) return false;
    const int step = tables().get("AllianceTechnology", type).integer("ProgressAdd");
    const auto needed = [&] { return step * (technology->level() + 1); };
    technology->set_progress(technology->progress() + progress);
    // Unlike the hall's, progress left over at the limit is kept, and counts again with the first
    // gift after the hall has raised the limit.
    while (technology->level() < highest && technology->progress() >= needed()) {
        technology->set_progress(technology->progress() - needed());
        technology->set_level(technology->level() + 1);
        log(alliance, now, "Alliance_build_levelup",
            {LogWord::known("KV_UNION_Technology_" + std::to_string(type)), technology->level()});
    }
    return true;
}

// For each resource, a player may give as many times a day as the table has rows, whether he pays in it or in
// gems.
void give(Player& player, const SceUnionContribute& request) {
    Alliance& alliance = changeAllianceOf(player);
    auto& gifts = *player.mutable_alliance()->mutable_contributenum();
    auto* today = find(&gifts, request.restype());
    if (!today) {
        today = gifts.Add();
        today->set_type(request.restype());
    }
    // Counting comes first, since the number of today's gift is its row: the first takes row 1,
    // and a gift past the last row is refused.
    today->set_contributenum(today->contributenum() + 1);
    const Row gift = tables().get("AllianceContribute", today->contributenum());
    require(bool(gift), Refusal::Impossible);
    if (request.usegem())
        payGems(player, gift.integer("GemNum"));
    else
        payResource(player, static_cast<pb::SseResource::Type>(request.restype()),
                    gift.integer("ResourceNum"));
    const int progress = gift.integer(request.usegem() ? "GemProgress" : "ResourceProgress");
    const std::string reward = request.usegem() ? "GemReward" : "Reward";
    const int contribution = gift.integer(reward + "Num0");
    // Logged before raise, so that a new level comes after the gift that brought it.
    log(alliance, player.now(), "Alliance_member_contribute", {player.user().name(), progress, contribution});
    require(raise(alliance, request.type(), progress, player.now()), Refusal::Impossible);
    for (const char* place : {"0", "1", "2"})
        if (const int type = gift.integer(reward + "Type" + place))
            giveReward(player, rewardType(type), gift.text(reward + "Index" + place),
                       gift.integer(reward + "Num" + place));
    noteContribution(alliance, player.uid(), contribution, player.now());
    countDeed(player, Deed::AllianceHelp);
}

}  // namespace

// The hall and the technologies of an alliance, which its members raise by what they give.
const Feature feature([](Rules& rules) { rules.on(give); });

// The level itself is the percentage. Without an alliance the player's copy is empty, which gives
// 0.
int allianceBonus(const Player& player, pb::SseUnionCity::TechnologyType technology) {
    const auto* known = find(player.alliance_city().tech(), technology);
    return known ? known->level() : 0;
}

// Adds to the list of technologies without clearing it, so call it once for a city.
void openCity(Alliance& alliance, int level) {
    alliance.mutable_city()->set_level(level);
    for (const Row row : tables().getAll("AllianceTechnology"))
        alliance.mutable_city()->add_tech()->set_type(row.integer("Id"));
}

bool raise(Alliance& alliance, int building, int progress, int now) {
    return building == 0 ? raiseHall(alliance, progress, now)
                         : raiseTechnology(alliance, building, progress, now);
}

}  // namespace korvalt::server
