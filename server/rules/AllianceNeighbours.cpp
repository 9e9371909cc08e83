/*
 * Makes the neighbours act as members of alliances. It founds a fixed set of alliances for a
 * region, and plans later deeds as favours stored in the player, each with a time, a kind and the
 * id of an alliance. When one is due, keepPromise looks up the alliance again and lets neighbours
 * decide on an application, apply, help or take part. Taking part plans its own successor, so it
 * goes on for as long as the player stays a member.
 */
#include "server/rules/AllianceNeighbours.h"

#include <algorithm>
#include <cmath>

#include "server/Chance.h"
#include "server/Lists.h"
#include "server/Tables.h"
#include "server/World.h"
#include "server/rules/AllianceCity.h"
#include "server/rules/AllianceHelp.h"
#include "server/rules/Alliances.h"
#include "server/rules/Chat.h"
#include "server/rules/Neighbours.h"

namespace korvalt::server {

namespace {

using pb::SseUnion;
using Favour = Player::Favour;

// The level is that of the hall. There must be at least three members, since the first three get
// the higher jobs.
struct Settled {
    const char* name;
    int level, members;
    bool isClosed = false;
};
// These add up to 127 members. A region needs at least that many cities of lowestLevel or more,
// because the search for members ends only when the numbers are reached.
constexpr Settled settled[] = {
    {"Highkeep", 10, 14}, {"Stormwatch", 9, 12}, {"Redbanner", 8, 11}, {"Frostgate", 7, 10, true},
    {"Goldenoak", 6, 10}, {"Rivermen", 5, 9},    {"Wolfguard", 4, 9},  {"Greenvale", 3, 8},
    {"Nightowls", 2, 8},  {"Hearthfire", 1, 7},  {"Sunspears", 1, 6},  {"Longtable", 1, 23},
};

// The lowest level of members. A new lord is weaker than all of them, and overtakes one after the other in
// the rankings.
constexpr int lowestLevel = 10;

constexpr int minute = 60;
constexpr int secondsToDecide = 20, decisions = 30;  // the shortest time, and what chance adds at most
// Four helps, after 25, 50, 75 and 100 seconds, leave one of the five that a request can take to
// somebody else.
constexpr int secondsBetweenHelps = 25, helpers = 4;
constexpr int secondsBetweenGifts = 10 * minute;
constexpr int applicants[] = {1 * minute, 3 * minute, 5 * minute, 20 * minute, 60 * minute};

// Keeps the id of the alliance and not a reference, since the alliance may be gone when the time
// comes. The time runs from the player's own clock.
void promise(Player& player, Favour::Kind kind, const std::string& alliance, int seconds) {
    Favour& favour = *player.add_favour();
    favour.set_id(newId(player));
    favour.set_time(player.now() + seconds);
    favour.set_kind(kind);
    favour.set_alliance(alliance);
}

bool isNeighbour(const Alliance::Member& member) { return homeOfNeighbour(member.uid()).has_value(); }

// Gives copies of the ids, which stay valid when the list of members changes.
std::vector<std::string> neighboursIn(const Alliance& alliance) {
    std::vector<std::string> uids;
    for (const Alliance::Member& member : alliance.member())
        if (isNeighbour(member)) uids.push_back(member.uid());
    return uids;
}

void decide(Player& player, Alliance& alliance) {
    // He may have withdrawn in the meantime, or joined another alliance, which ends all his
    // applications.
    if (std::ranges::count(alliance.applicant(), player.uid()) == 0) return;
    // Room is checked here because letIn would refuse in a full alliance, while the applicant
    // should get a letter.
    const bool hasRoom = alliance.member_size() < hallOf(alliance).integer("MemberNum");
    const bool isWelcome = hasRoom && !alliance.is_closed();
    inform(player.uid(), isWelcome ? "KV_LETTER_LET_IN" : "KV_LETTER_TURNED_DOWN", {alliance.name()});
    if (!isWelcome) return turnAway(alliance, player.uid());
    letIn(alliance, player.uid());
    log(alliance, player.now(), "Alliance_member_accept",
        {lordOf(ownerOf(alliance).uid()).name, player.user().name()});
}

// Somebody who lives near the player and has no alliance.
void sendApplicant(const Player& player, Alliance& alliance) {
    const std::string uid = nearestNeighbour(player, [&](const Land::Tile& city) {
        return !allianceOf(city.uid()) && std::ranges::count(alliance.applicant(), city.uid()) == 0;
    });
    if (!uid.empty()) alliance.add_applicant(uid);
}

// One favour brings one help. help is false for a neighbour who has helped already, so the search
// goes on to the next one, and then to the player's next request.
void helpWith(const Player& player, Alliance& alliance) {
    for (Alliance::Request& request : *alliance.mutable_request())
        for (const std::string& neighbour : neighboursIn(alliance))
            if (request.help().uid() == player.uid() && help(request, neighbour)) return;
}

// A neighbour gives something to the alliance, or asks for help with a research of his. When the player comes
// back after months, one gift a day stands for all of that day, except in the latest.
void takePart(Player& player, Alliance& alliance) {
    constexpr int day = 86'400;
    // With more than two days to catch up on, this is 86,400 / 600 = 144 gifts in one go, and the
    // next favour is due a day later instead of ten minutes.
    const int gifts = world().until() - player.now() > 2 * day ? day / secondsBetweenGifts : 1;
    const auto neighbours = neighboursIn(alliance);
    // Planned before the return below, so that it goes on even while no neighbour is in the
    // alliance.
    promise(player, Favour::TakePart, alliance.id(), gifts * secondsBetweenGifts);
    if (neighbours.empty()) return;
    const std::string& neighbour = pick(player, neighbours);
    if (roll(player, 4) == 0) speakUp(neighbour);
    // The same columns as for a player's gift that is paid in resources, so a neighbour's gift is
    // worth as much.
    const Row gift = tables().get("AllianceContribute", 1 + roll(player, 3));
    const int progress = gifts * gift.integer("ResourceProgress"),
              contribution = gifts * gift.integer("RewardNum0");
    const Lord lord = lordOf(neighbour);
    // raise is tried only if the roll allows it. If the hall can't rise any further, the neighbour
    // asks for help instead.
    if (roll(player, 2) == 0 && raise(alliance, 0, progress, player.now())) {
        log(alliance, player.now(), "Alliance_member_contribute", {lord.name, progress, contribution});
        return noteContribution(alliance, neighbour, contribution, player.now());
    }
    constexpr int technologies = 18;
    Alliance::Request& request = addRequest(alliance);
    // The end marks this as a request without an action behind it. Without an end, isOpen would
    // look for the work in a player's data.
    request.set_end(player.now() + 30 * minute);
    request.mutable_help()->set_uid(neighbour);
    request.mutable_help()->set_name(lord.name);
    request.mutable_help()->set_type(pb::SceUnionHelpRequest::Technology);
    request.mutable_help()->set_actionid(1 + roll(player, technologies));
    // A lord of level 12 asks for help at level 1 + 12 / 5 = 3.
    request.mutable_help()->set_level(1 + lord.level / 5);
}

void keepPromise(Player& player, const Favour& favour) {
    Alliance* alliance = changeAlliance(favour.alliance());
    if (!alliance) return;
    // Comes before the check for membership, since an applicant is not a member yet.
    if (favour.kind() == Favour::Decide) return decide(player, *alliance);
    // A player who has left gets nothing more, and taking part is not planned again.
    if (!memberOf(*alliance, player.uid())) return;
    switch (favour.kind()) {
        case Favour::Apply:
            return sendApplicant(player, *alliance);
        case Favour::Help:
            return helpWith(player, *alliance);
        default:
            return takePart(player, *alliance);
    }
}

}  // namespace

// Neighbours have alliances of their own and take part in those of players, so that nobody is alone there.
const Feature feature([](Rules& rules) {
    rules.finish([](Player& player) { return player.mutable_favour(); }, keepPromise);
});

// A single alliance in the region is enough to skip this, even one that a player has founded. Ids
// come from the same counter that found uses, so they are unique across regions.
void settleAlliances(int region) {
    for (const Alliance& alliance : world().alliances().alliance())
        if (alliance.region() == region) return;
    Alliances& all = world().changeAlliances();
    // The count runs on from one alliance to the next, so no city is used twice. It goes through
    // the land row by row: the tile number modulo the size is x, the quotient is y.
    int tile = 0;  // members of an alliance live side by side
    for (const Settled& known : settled) {
        all.set_last_id(all.last_id() + 1);
        Alliance& alliance = *all.add_alliance();
        alliance.set_id(std::to_string(all.last_id()));
        alliance.set_region(region);
        alliance.set_name(known.name);
        alliance.set_notice_key(std::string("KV_NOTICE_") + known.name);
        alliance.set_is_closed(known.isClosed);
        openCity(alliance, known.level);
        const Row highest = tables().get("AllianceTechLevel", known.level);
        // Half of what the hall allows, rounded down: a limit of 7 gives level 3. openCity must
        // have listed the technologies before.
        for (auto& technology : *alliance.mutable_city()->mutable_tech())
            technology.set_level(highest.integer("TechLv" + std::to_string(technology.type())) / 2);
        for (; alliance.member_size() < known.members; ++tile) {
            const Land::Tile city = world().land(region).at(tile % Land::size, tile / Land::size);
            if (city.uid().empty() || city.level() < lowestLevel) continue;
            Alliance::Member& member = *alliance.add_member();
            member.set_uid(city.uid());
            member.set_power(lordOf(city.uid()).power);
            // In an alliance of level 10, a city of level 15 starts with 20 * 10 * 15 = 3000.
            member.set_contribution(20 * known.level * city.level());
            member.set_job(SseUnion::Member);
        }
        alliance.mutable_member(0)->set_job(SseUnion::Owner);
        alliance.mutable_member(1)->set_job(SseUnion::Admin);
        alliance.mutable_member(2)->set_job(SseUnion::Assistant);
    }
}

void awaitDecision(Player& player, const Alliance& alliance) {
    // One player with the job of Assistant or higher is enough to leave the decision to players.
    const bool playersDecide = std::ranges::any_of(alliance.member(), [](const Alliance::Member& member) {
        return member.job() >= SseUnion::Assistant && !isNeighbour(member);
    });
    if (!playersDecide)
        promise(player, Favour::Decide, alliance.id(), secondsToDecide + roll(player, decisions));
}

void awaitApplicants(Player& owner, const Alliance& alliance) {
    for (const int seconds : applicants) promise(owner, Favour::Apply, alliance.id(), seconds);
}

// Taking part renews itself, so a second favour for the same alliance would double its pace for
// good.
void keepCompany(Player& member, const Alliance& alliance) {
    for (const Favour& favour : member.favour())
        // A member who has left and come back has this already.
        if (favour.kind() == Favour::TakePart && favour.alliance() == alliance.id()) return;
    promise(member, Favour::TakePart, alliance.id(), 2 * minute);
}

// The member must be in an alliance, as the result of allianceOf is used unchecked.
void awaitHelp(Player& member) {
    for (int i = 1; i <= helpers; ++i)
        promise(member, Favour::Help, allianceOf(member.uid())->id(), i * secondsBetweenHelps);
}

}  // namespace korvalt::server
