/*
 * Compares the lords of a region by honor, power, stars or best general. For each request, load
 * picks the message type and the value to compare, and tell collects a Standing for everyone in
 * lordsOf, sorts them and sends one page with the player's own row. Neighbours who aren't players
 * yet are described by the formulas for their tile, so ranking them doesn't require creating them.
 * Nothing is kept between requests.
 */
#include "server/rules/Rankings.h"

#include <algorithm>
#include <string>
#include <vector>

#include "protocol/rank.pb.h"
#include "server/Lists.h"
#include "server/Tables.h"
#include "server/World.h"
#include "server/rules/Alliances.h"
#include "server/rules/Leadership.h"
#include "server/rules/Neighbours.h"
#include "server/rules/Power.h"

namespace korvalt::server {

namespace {

using pb::SceRankLoad;
using pb::SseGeneral;

// The numbers are plain members of one type, so that tell can be given any of them as a pointer to
// sort by.
struct Standing {
    std::string uid, name, alliance;
    int power = 0, honor = 0, stars = 0;
    SseGeneral::General general;  // the best
    int score = 0;                // the power of that general; 0 without one
};

int starsOf(const Player& lord) {
    int stars = 0;
    for (const auto& chapter : lord.drama().chapter())
        for (const auto& fight : chapter.fightpoint()) stars += fight.star();
    return stars;
}

Standing standingOf(const std::string& uid) {
    const Alliance* alliance = allianceOf(uid);
    Standing lord{.uid = uid, .alliance = alliance ? alliance->name() : ""};
    const auto home = homeOfNeighbour(uid);
    // Lords without a neighbour's home get an empty tile, which is not read for them below.
    const Land::Tile city = home ? world().land(home->region).at(home->x, home->y) : Land::Tile();
    // Uses known and not find, because looking for a neighbour with find would make him a player.
    const Player* known = world().known(uid);
    if (!known) {
        lord.name = city.name();
        lord.power = powerOfNeighbour(city);
        lord.honor = prestigeOfNeighbour(city);
        lord.general = generalOfNeighbour(city);
    } else {
        lord.name = known->user().name();
        lord.power = known->user().power();
        lord.honor = known->user().honor();
        // has_id tells whether a general was chosen already. Of equally strong ones the first
        // stays.
        for (const auto& general : known->general().general())
            if (!lord.general.has_id() || powerOf(general) > powerOf(lord.general)) lord.general = general;
    }
    // A neighbour doesn't play the campaign, so his stars come from the formula even after he has
    // become a player. Anyone without such a home must be a known player, since known is followed
    // here without a check.
    lord.stars = home ? starsOfNeighbour(city) : starsOf(*known);
    lord.score = lord.general.has_id() ? powerOf(lord.general) : 0;
    return lord;
}

// Sends the page that the client asks for. The player's own row follows it, unless it is on the page. A lord
// who has nothing to compare has no rank.
template <class Ranking, class Fill>
void tell(const Player& player, const SceRankLoad& request, int Standing::*value, Fill fill) {
    std::vector<Standing> lords;
    for (const std::string& uid : lordsOf(player.region())) lords.push_back(standingOf(uid));
    // The lords arrive ordered by uid, and a stable sort keeps that order among equals, so pages
    // fit together from one request to the next.
    std::ranges::stable_sort(lords, std::greater(), value);
    // Behind the sort, the first zero marks the end of those who are ranked: 9, 4, 0, 0 gives 2.
    // This relies on no value being negative. Without a zero, everybody is ranked.
    const int ranked = static_cast<int>(std::ranges::find(lords, 0, value) - lords.begin());
    const auto [first, end] = pageOf(request, ranked);
    Ranking ranking;
    ranking.set_num(ranked);
    // The argument is a position in the whole list. It is told as a rank counted from 0, or as -1
    // behind the ranked ones.
    const auto add = [&](int rank) {
        const Standing& lord = lords[static_cast<std::size_t>(rank)];
        auto& item = *ranking.add_rankitem();
        item.set_rank(rank < ranked ? rank : -1);
        item.set_name(lord.name);
        fill(item, lord);
    };
    for (int rank = first; rank < end; ++rank) add(rank);
    // He is found for certain, because lordsOf includes all players of his region.
    const auto own = std::ranges::find(lords, player.uid(), &Standing::uid) - lords.begin();
    // `end` is not on the page itself, so a lord at that position still gets his extra row. A page
    // of seven without him has eight rows.
    if (own < first || own >= end) add(static_cast<int>(own));
    world().tell(player.uid(), ranking);
}

void describe(pb::PB_GeneralInfo& told, const SseGeneral::General& general) {
    told.set_typeid_(general.typeid_());
    told.set_nameid(general.nameid());
    told.set_level(general.level());
    told.set_slevel(general.slevel());
    told.set_cmdsoilder(soldiersAddedBy(general));
    // The same measure as Standing::score, so the number shown agrees with the order.
    told.set_rankscore(powerOf(general));
    for (const auto& worn : general.equipment()) {
        auto& item = *told.add_equipment();
        item.set_cfgid(worn.cfgid());
        item.set_level(worn.level());
        item.set_index(worn.index());
    }
}

void load(Player& player, const SceRankLoad& request) {
    switch (request.type()) {
        case SceRankLoad::Honor:
            return tell<pb::SseRankHonor>(player, request, &Standing::honor, [](auto& item, auto& lord) {
                item.set_unionname(lord.alliance);
                item.set_honor(lord.honor);
            });
        case SceRankLoad::Power:
            return tell<pb::SseRankPower>(player, request, &Standing::power, [](auto& item, auto& lord) {
                item.set_unionname(lord.alliance);
                item.set_power(lord.power);
            });
        case SceRankLoad::Star:
            return tell<pb::SseRankStar>(player, request, &Standing::stars, [](auto& item, auto& lord) {
                item.set_unionname(lord.alliance);
                item.set_star(lord.stars);
            });
        case SceRankLoad::General:
            return tell<pb::SseRankGeneral>(player, request, &Standing::score, [](auto& item, auto& lord) {
                // Without a general the field stays unset and the row holds just name and rank.
                if (lord.score > 0) describe(*item.mutable_general(), lord.general);
            });
        default:
            // Types without a ranking here, such as Tower, are refused.
            throw Refusal::Impossible;
    }
}

}  // namespace

// The rankings of a region's lords.
const Feature feature([](Rules& rules) { rules.on(load); });

std::set<std::string> lordsOf(int region) {
    // A set, because a neighbour who has become a player may also be listed as a member of an
    // alliance, and he must appear once.
    std::set<std::string> uids;
    for (const auto& [uid, player] : world().players())
        if (player.region() == region) uids.insert(uid);
    for (const Alliance& alliance : world().alliances().alliance())
        if (alliance.region() == region)
            for (const auto& member : alliance.member()) uids.insert(member.uid());
    return uids;
}

}  // namespace korvalt::server
