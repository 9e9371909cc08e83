/*
 * Works out from a row of "GrowMission" and the state models whether a mission is done, what to
 * say of its progress and where to work on it. missionState() picks a helper by the row's "Type",
 * and each helper reads "Param" and "Param2" in its own way. Nothing is stored, so every call
 * gives the present state. missionName() and missionText() fill the placeholders of the row's
 * phrases with the values from argumentsOf(), which must read the two columns as the helpers do.
 */
#include "game/task/TaskManager.h"

#include <algorithm>
#include <cstdlib>
#include <initializer_list>
#include <vector>

#include "base/DBCManager.h"
#include "base/Format.h"
#include "base/Language.h"
#include "base/MissionType.h"
#include "base/Yield.h"
#include "game/challenge/CampaignData.h"
#include "game/task/TaskData.h"
#include "state/CityData.h"
#include "state/ResourceData.h"
#include "state/SoilderData.h"
#include "state/UserData.h"

namespace korvalt {
namespace {

MissionType typeOf(const Row& mission) { return static_cast<MissionType>(mission.integer("Type")); }
int needed(const Row& mission) { return mission.integer("Param"); }
// "Param2" is a text, which argumentsOf() also puts into phrases as it stands. An empty one gives
// 0 here.
int secondNumber(const Row& mission) { return std::atoi(mission.text("Param2").c_str()); }

MissionPlace window(const char* name, const WindowTarget& target = {}) {
    return {MissionPlace::Window, name, target};
}

// For missions that ask for a level of one of these buildings. The first one shows the progress until another
// has reached the level.
MissionState raise(const Row& mission, const char* name, std::initializer_list<Building> buildings) {
    const auto reaches = [&](Building building) { return CityData->level(building) >= needed(mission); };
    // The order of the buildings matters: the first that reaches the level is taken. With 5
    // needed, barracks at 4 and second barracks at 5, the mission is done, and both the text and
    // the window are those of the second. The list must not be empty, as its first building stands
    // in when none reaches the level.
    const auto* best = std::ranges::find_if(buildings, reaches);
    const bool done = best != buildings.end();
    const Building building = done ? *best : *buildings.begin();
    const int level = CityData->level(building);
    // Level 0 means that the building isn't there yet.
    return {done, level > 0 ? levelText(level) : phrase("KV_Locked"),
            window(name, {.building = idOf(building)})};
}

// "Param" is the number of fields and "Param2" the level that each must have reached. With 2 and
// 2, sawmills of the levels 2 and 1 give "1 of 2". The text for unbuilt fields appears only if
// there is no field of this kind at any level; fields that are too low count as 0.
MissionState plant(const Row& mission, Building field) {
    const int number = CityData->count(field, secondNumber(mission));
    return {
        number >= needed(mission),
        CityData->count(field) > 0 ? phrase("KV_COUNT_DESC", number, needed(mission)) : phrase("KV_UN_BUILD"),
        {MissionPlace::Fields, "", {}, field, secondNumber(mission)}};
}

// Here "Param" names the soldier and "Param2" the number to train, the other way round than for
// fields.
MissionState train(const Row& mission) {
    const int trained = SoilderData->trained(needed(mission));
    return {trained >= secondNumber(mission), phrase("KV_TRAINED") + " " + whole(trained),
            window("CampWindow", {.tab = 2})};
}

MissionState produce(const Row& mission, Resource resource) {
    const std::int64_t hourly = perHour((*ResourceData)[resource].speed);
    // No place is given, so its kind stays None and the page shows no button that leads there.
    return {hourly >= needed(mission), phrase("KV_PER_HOUR_0", hourly)};
}

MissionState conquer(const Row& mission, int best) {
    // The needed level also goes into the place, where the search on the world map takes it up.
    return {best >= needed(mission),
            best > 0 ? phrase("KV_ATTACKED", best) : phrase("KV_UNATTACKED"),
            {MissionPlace::World, "", {}, Building::None, needed(mission)}};
}

// The text tells of the next level, not of the one that the mission asks for: at level 2, a
// mission for level 5 shows the honor against what level 3 needs. At the highest level there is no
// next row; progress() is then not called and the text stays empty.
MissionState riseInPrestige(const Row& mission) {
    const Row next = DBCManager->get("Prestige", UserData->honorLevel() + 1);
    const auto progress = [&] { return outOf(UserData->honor(), next.integer("NeedMinPrestige")); };
    return {UserData->honorLevel() >= needed(mission), next ? progress() : ""};
}

// The values for the placeholders in the texts of a mission.
std::vector<std::string> argumentsOf(const Row& mission) {
    const MissionType type = typeOf(mission);
    const int number = needed(mission);
    const std::string first = whole(number);
    // One number holds both the chapter and the fight, and fights count from 0: 305 is chapter 3
    // and is shown to the player as fight 6.
    if (type == MissionType::CampaignFight)
        return {phrase(DBCManager->get("Chapter", number / 100).text("Name")),
                std::to_string(number % 100 + 1)};
    if (type == MissionType::Title)
        return {phrase(DBCManager->get("PersonalTitle", number).text("TitleName"), number)};
    // The number comes first and the soldier second, so "Param2" goes before "Param".
    if (isTraining(type)) return {mission.text("Param2"), phrase("Soilder_name_" + std::to_string(number))};
    return {first, mission.text("Param2")};
}

}  // namespace

MissionState missionState(const Row& mission) {
    const MissionType type = typeOf(mission);
    // Decided before the switch with the same test as in argumentsOf(), so that state and text
    // agree on which column is the soldier.
    if (isTraining(type)) return train(mission);
    switch (type) {
        case MissionType::CampaignFight:
            // The text is the same for a fight that is won; the page and the details don't show it
            // once `done` is true.
            return {CampaignData->isFightWon(needed(mission)), phrase("KV_UNATTACKED"),
                    window("CampaignWindow")};
        case MissionType::AttackPlayer:
            // Yes or no is all there is to tell: without a text the details fall back on their
            // general one, and no button leads anywhere.
            return {TaskData->attackPlayer()};
        case MissionType::ResourcePoint:
            return conquer(mission, TaskData->highestConquest());
        case MissionType::Prestige:
            return riseInPrestige(mission);
        case MissionType::Title:
            // Compares the level of the title that the player bears now.
            return {UserData->titleRow().integer("TitleLevel") >= needed(mission), "",
                    window("PlayerInfoWindow", {.tab = 1})};
        case MissionType::Castle:
            return raise(mission, "TownWindow", {Building::Castle});
        case MissionType::MFactory:
            return raise(mission, "MFactoryWindow", {Building::MFactory});
        case MissionType::Academy:
            return raise(mission, "CollegeWindow", {Building::Academy});
        case MissionType::Depot:
            return raise(mission, "WarehouseWindow", {Building::Depot, Building::Depot2});
        case MissionType::Barrack:
            return raise(mission, "CampWindow", {Building::Barrack, Building::Barrack2});
        case MissionType::Sawmills:
            return plant(mission, Building::Sawmill);
        case MissionType::Quarries:
            return plant(mission, Building::Quarry);
        case MissionType::Mines:
            return plant(mission, Building::Mine);
        case MissionType::Farms:
            return plant(mission, Building::Farm);
        case MissionType::Wood:
            return produce(mission, Resource::Wood);
        case MissionType::Stone:
            return produce(mission, Resource::Stone);
        case MissionType::Iron:
            return produce(mission, Resource::Iron);
        default:
            return {};
    }
}

std::string missionName(const Row& mission) {
    return fill(phrase(mission.text("Name")), argumentsOf(mission));
}

std::string missionText(const Row& mission) {
    return fill(phrase(mission.text("MissionDesc")), argumentsOf(mission));
}

}  // namespace korvalt
