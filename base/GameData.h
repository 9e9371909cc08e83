#pragma once

#include <algorithm>
#include <string_view>

// Rules that no config table holds. Prices are in gems unless a comment says otherwise.
namespace korvalt {

// Seconds that one gem buys.
namespace GameDataSpeed {
inline constexpr int buildcost = 60, soildercost = 60, techcost = 60, marchcost = 15;
// The price of finishing something now that would take so many more seconds.
constexpr int gems(double secondsLeft, int secondsPerGem) {
    const auto full = static_cast<int>(secondsLeft / secondsPerGem);
    return secondsLeft <= 0 ? 0 : full * secondsPerGem < secondsLeft ? full + 1 : full;
}
}  // namespace GameDataSpeed

namespace GameDataCity {
// To open the build queue of that number.
constexpr int unlockbuildcost(int queue) {
    constexpr int costs[] = {50, 100, 150, 300, 600};  // from queue 3 on
    return queue >= 3 && queue <= 7 ? costs[queue - 3] : 0;
}
}  // namespace GameDataCity

namespace GameDataEnergy {
inline constexpr int max = 20;
inline constexpr int recover = 1800;  // seconds for one
}  // namespace GameDataEnergy

namespace GameDataEquipment {
inline constexpr int maxcapacity = 60, upcapacityprice = 50, upcapacitynum = 6;
// A pumpkin helmet looks like an ordinary one until the player activates it.
inline constexpr int pumpkinhelmetid = 50010, pumpkinlanternid = 50004;
}  // namespace GameDataEquipment

namespace GameDataFindFortune {
inline constexpr int costGemx1 = 200, costGemx10 = 2000;
inline constexpr int freeNum = 1, recoverTime = 86400;
inline constexpr int discountNum = 3;  // a day, at half the price
}  // namespace GameDataFindFortune

namespace GameDataGeneral {
inline constexpr int recruitsprite = 900;  // souls for one general
}

// The night of pumpkins. Fights are rows of "ActivityNPC".
namespace GameDataHalloween {
inline constexpr int freefights = 3;                                 // a day
inline constexpr int firstfreefight = 10001;                         // fought in order
inline constexpr int firstpaidfight = 10012, lastpaidfight = 10020;  // fought in any order
inline constexpr int paidlevel = 2;     // the VIP level for paid fights, as players see it
inline constexpr int activecost = 200;  // of the helmet
// The price of the next fight after so many today. It doubles after every five fights.
constexpr int fightcost(int fought) { return 50 << std::clamp(fought / 5, 0, 24); }

// So many of an item make one piece of equipment.
struct Recipe {
    int item, number, equipment;
};
inline constexpr Recipe recipes[] = {{60002, 3, GameDataEquipment::pumpkinlanternid},
                                     {60003, 5, GameDataEquipment::pumpkinhelmetid}};
// Null for other items.
constexpr const Recipe* recipe(int item) {
    const auto* const found = std::ranges::find(recipes, item, &Recipe::item);
    return found == std::end(recipes) ? nullptr : found;
}
}  // namespace GameDataHalloween

namespace GameDataInit {
inline constexpr int soilders = 40;  // the army of a new player
}

namespace GameDataLottery {
inline constexpr int freefragment = 10, bigfragment = 50, superfragment = 100;
inline constexpr int bigcost = 50, supercost = 100;
inline constexpr int supernum = 5;                                  // a day
inline constexpr int superprizes[] = {10078, 10079, 10080, 10081};  // rows of "Dailylottery"
inline constexpr int maxunbreak = 5;                                // days in a row, then counted anew
inline constexpr int superlimit = 20;                               // the lord's level
}  // namespace GameDataLottery

namespace GameDataMission {
inline constexpr int dayreward = 5;    // daily affairs that are rewarded a day
inline constexpr int refreshnum = 5;   // on offer at most
inline constexpr int refreshcost = 8;  // gems for another offer
}  // namespace GameDataMission

namespace GameDataUnion {
inline constexpr int createcost = 500'000;  // gold
}

namespace GameDataArena {
inline constexpr int unlocklevel = 12;  // of the lord
inline constexpr int firstscore = 3000;
inline constexpr int buyChallengeCost = 10;
inline constexpr int cdMinuteCost = 1;
inline constexpr double defeatEnemyFactor = 1.5;
inline constexpr int dropStoneDown = 1, dropStoneUp = 3;  // star stones for a won fight
// It closes in the evening, while the rewards go out.
inline constexpr int closingMinute = 21 * 60, openingMinute = 21 * 60 + 31;  // of the day
constexpr bool isClosed(int minuteOfDay) {
    return minuteOfDay >= closingMinute && minuteOfDay < openingMinute;
}
}  // namespace GameDataArena

// The lord's level that opens the place.
namespace GameDataTower {
inline constexpr int unlocklevel = 8;
}
namespace GameDataStarMap {
inline constexpr int unlocklevel = 10;
inline constexpr int constellation = 10'000;  // constellation 1 has the stars 10001, 10002 and so on
inline constexpr int unit = 10'000;           // effects of stars are ten-thousandths
inline constexpr int forGenerals = 2, forSoldiers = 3;
}  // namespace GameDataStarMap
namespace GameDataWorldMap {
inline constexpr int unlocklevel = 3;
}

namespace GameDataActivity {
inline constexpr int maigcboxbuygemcost = 99, maigcboxbuymagic = 10;
}  // namespace GameDataActivity

// The resource points of the world map, by the resource they give (1 to 5): the key of their name, and what
// their pictures are called.
constexpr std::string_view worldResource(int type) {
    constexpr std::string_view keys[] = {"KV_FarmName", "KV_Sawmill", "KV_Quarry", "KV_IronMine",
                                         "KV_GoldRes"};
    return type >= 1 && type <= 5 ? keys[type - 1] : std::string_view();
}
constexpr std::string_view itemResource(int type) {
    constexpr std::string_view stems[] = {"Farm", "Wood", "Stone", "Mine", "GoldRes"};
    return type >= 1 && type <= 5 ? stems[type - 1] : std::string_view();
}

// Features that can be switched off whole.
namespace ModuleEnabled {
inline constexpr bool YOYOLE = true, PVP = true, STAR_MAP = true;
inline bool HELPDEFENDSE = false;  // tests switch it on
}  // namespace ModuleEnabled

}  // namespace korvalt
