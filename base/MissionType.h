#pragma once

namespace korvalt {

// The column "Type" of the table "GrowMission". The first digit is the group. The columns "Param" and
// "Param2" say how much the mission asks for.
enum class MissionType {
    CampaignFight = 10100,
    AttackPlayer = 10110,
    ResourcePoint = 10200,
    Prestige = 10300,
    Title = 10400,
    Castle = 20100,
    MFactory = 20200,
    Sawmills = 20300,
    Quarries = 20400,
    Mines = 20500,
    Farms = 20600,
    Academy = 20700,
    Depot = 20800,
    Barrack = 20900,
    FirstSoldiers = 21010,  // and every tenth number from there to LastSoldiers
    LastSoldiers = 21160,
    Wood = 30100,
    Stone = 30200,
    Iron = 30300,
};

constexpr bool isTraining(MissionType type) {
    return type >= MissionType::FirstSoldiers && type <= MissionType::LastSoldiers &&
           static_cast<int>(type) % 10 == 0;
}

}  // namespace korvalt
