#pragma once

namespace korvalt {

// "Type" of "GrowMission"; its first digit is the group. "Param" and "Param2" say how much of it.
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
    FirstSoldiers = 21010,  // and every tenth from there on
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
