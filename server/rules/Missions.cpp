/*
 * Opens missions as the castle grows, judges whether they are done and hands out their rewards.
 * Most goals are read from the player's present state when he asks for completion, so no progress
 * has to be kept for them. Attacks and conquests leave no such state, which is why `noteAttack`
 * and `noteConquest` write them down. Within a type the missions follow one another by id:
 * `openMissions` adds the first, and `complete` replaces each by the next.
 */
#include "server/rules/Missions.h"

#include <algorithm>
#include <cstdlib>
#include <vector>

#include "base/MissionType.h"
#include "base/Yield.h"
#include "server/Lists.h"
#include "server/Tables.h"
#include "server/rules/Buildings.h"
#include "server/rules/Items.h"

namespace korvalt::server {

namespace {

using pb::SseCity;
using pb::SseResource;

constexpr const char* missions = "GrowMission";

// Mission 209003 is the third of the type 20900.
bool isFirstOfType(const Row& mission) { return mission.integer("Id") == mission.integer("Type") * 10 + 1; }

// Opens the first missions of those types whose castle level has been reached.
void openMissions(Player& player) {
    // `missions_opened` is the highest castle level already dealt with. It keeps a mission that
    // was completed and removed from being opened again.
    const int castle = levelOf(player, SseCity::Castle);
    if (castle <= player.missions_opened()) return;
    // Collected first, as the list must follow `Order` and not the order of the table. If 3 was
    // the last level dealt with and the castle is now at 5, the missions that open at 4 and 5 are
    // added together.
    std::vector<Row> opened;
    for (const Row mission : tables().getAll(missions))
        if (const int level = mission.integer("Opens");
            isFirstOfType(mission) && level > player.missions_opened() && level <= castle)
            opened.push_back(mission);
    std::ranges::sort(opened, {}, [](const Row& mission) { return mission.integer("Order"); });
    for (const Row& mission : opened) player.mutable_mission()->add_mission(mission.integer("Id"));
    // Set last, because the selection above compares with the old value.
    player.set_missions_opened(castle);
}

// `Param` is the number of fields needed and `Param2` the level that each of them must have.
// Higher levels count too.
bool hasFields(const Player& player, SseCity::Type field, const Row& mission) {
    const int level = std::atoi(mission.text("Param2").c_str());
    const auto counts = [&](const SseCity::Construction& construction) {
        return construction.type() == field && construction.level() >= level;
    };
    return std::ranges::count_if(player.city().construction(), counts) >= mission.integer("Param");
}

// The chapter is the number of the fight without its last two digits: fight 305 is looked up in
// chapter 3, under its full number. A chapter or fight that isn't there counts as not won.
bool hasWon(const Player& player, int fight) {
    const auto* chapter = find(player.drama().chapter(), fight / 100);
    const auto* point = chapter ? find(chapter->fightpoint(), fight) : nullptr;
    return point && point->star() > 0;
}

bool produces(const Player& player, SseResource::Type type, int hourly) {
    // The stored speed is in ten-thousandths, so 20,000 goes into `perHour` as 2. A resource
    // without an entry produces nothing.
    const auto* resource = find(player.resource().res(), type);
    return resource && perHour(resource->fspeed() / 10'000.0) >= hourly;
}

bool isDone(const Player& player, const Row& mission) {
    const auto type = static_cast<MissionType>(mission.integer("Type"));
    const int needed = mission.integer("Param");
    // Takes one or more buildings and looks at the best, so one of the two depots or barracks is
    // enough.
    const auto reaches = [&](auto... buildings) {
        return std::max({levelOf(player, buildings)...}) >= needed;
    };
    switch (type) {
        case MissionType::CampaignFight:
            return hasWon(player, needed);
        case MissionType::AttackPlayer:
            return player.mission().attackplayer() != 0;
        case MissionType::ResourcePoint:
            return player.mission().attackresmax() >= needed;
        case MissionType::Prestige:
            return player.user().honorlevel() >= needed;
        case MissionType::Title:
            return player.user().title() >= needed;
        case MissionType::Castle:
            return reaches(SseCity::Castle);
        case MissionType::MFactory:
            return reaches(SseCity::MFactory);
        case MissionType::Sawmills:
            return hasFields(player, SseCity::Sawmill, mission);
        case MissionType::Quarries:
            return hasFields(player, SseCity::Quarry, mission);
        case MissionType::Mines:
            return hasFields(player, SseCity::Mine, mission);
        case MissionType::Farms:
            return hasFields(player, SseCity::Farm, mission);
        case MissionType::Academy:
            return reaches(SseCity::Academy);
        case MissionType::Depot:
            return reaches(SseCity::Depot, SseCity::Depot2);
        case MissionType::Barrack:
            return reaches(SseCity::Barrack1, SseCity::Barrack2);
        case MissionType::Wood:
            return produces(player, SseResource::WOOD, needed);
        case MissionType::Stone:
            return produces(player, SseResource::STONE, needed);
        case MissionType::Iron:
            return produces(player, SseResource::IRON, needed);
        default:
            // For training, `Param` is the kind of soldier and `Param2` the number. It counts
            // `called` and not the idle ones, so sending an army away doesn't undo the mission. A
            // type that is neither listed nor training is never done.
            return isTraining(type) &&
                   count(player.soilder().called(), needed) >= std::atoi(mission.text("Param2").c_str());
    }
}

// The next mission of this type is added at the end.
void complete(Player& player, const pb::SceMissionComplete& request) {
    auto& open = *player.mutable_mission()->mutable_mission();
    // The id comes from the client, so it must be among the open missions, exist in the table and
    // be fulfilled. `isDone` is asked last, when the row is known to exist.
    const auto place = std::ranges::find(open, request.id());
    const Row mission = tables().get(missions, request.id());
    require(place != open.end() && mission && isDone(player, mission), Refusal::Impossible);
    // Erased before the next one is added, since adding may move the list and make `place`
    // invalid.
    open.erase(place);
    // The id after the last mission of a type may belong to nothing or to another type, so the
    // types are compared before it is opened.
    const Row next = tables().get(missions, request.id() + 1);
    if (next.integer("Type") == mission.integer("Type")) open.Add(next.integer("Id"));
    giveRewards(player, mission);
}

}  // namespace

void addMissionRules(Rules& rules) {
    // Nothing is filled in here; the first missions come from `openMissions`.
    rules.begin([](Player&, pb::SseMission&) {});
    rules.on(complete);
    rules.always(openMissions);
}

void noteAttack(Player& player) { player.mutable_mission()->set_attackplayer(1); }

// Keeps the highest level, so a later conquest of level 3 doesn't spoil an earlier one of level 5.
void noteConquest(Player& player, int levelOfPoint) {
    pb::SseMission& tasks = *player.mutable_mission();
    tasks.set_attackresmax(std::max(tasks.attackresmax(), levelOfPoint));
}

}  // namespace korvalt::server
