#include "base/DBCManager.h"

#include <exception>

#include "host/Files.h"
#include "host/Log.h"

namespace korvalt {
namespace {

struct File {
    const char* table;
    const char* name = table;
};

constexpr File files[] = {
    {"Academy"},
    {"Activity"},
    {"ActivityFindFortune"},
    {"ActivityNPC"},
    {"AllianceContribute"},
    {"AllianceHall"},
    {"AllianceTechLevel"},
    {"AllianceTechnology"},
    {"ArenaRobot"},
    {"Barrack"},
    {"Barrack2"},
    {"Castle"},
    {"Chapter"},
    {"CollectRankingReward", "DigWildResRankReward"},
    {"DailyAffairs"},
    {"Dailylottery"},
    {"DailylotteryBonus"},
    {"Depot"},
    {"Depot2"},
    {"Depot3"},
    {"DramaDialogue"},
    {"EndlessTower"},
    {"Equipment"},
    {"EquipmentExp"},
    {"EquipmentUnlock"},
    {"EveryFirstPay"},
    {"Farm"},
    {"FightPoint"},
    {"FightPointNPC"},
    {"Forge"},
    {"Friend"},
    {"General"},
    {"GeneralExp"},
    {"GeneralName"},
    {"GeneralRecuitReward"},
    {"GeneralUpgrade"},
    {"GrowMission"},
    {"HappyNationalDay"},
    {"KingsGift"},
    {"LimitFight"},
    {"LoginRewards"},
    {"MFactory", "MoneyFactory"},
    {"MagicBox"},
    {"MagicBoxVip"},
    {"Mine"},
    {"Mooncake"},
    {"NewHandRewards"},
    {"NewPlayerGrow"},
    {"Pay"},
    {"PayEventRewards"},
    {"PayRewards"},
    {"PersonalLevel"},
    {"PersonalSkill"},
    {"PersonalTitle"},
    {"Prestige"},
    {"Prop"},
    {"Quarry"},
    {"RankReward", "ArenaRankReward"},
    {"ReLoginRewards"},
    {"RecoverEnergy"},
    {"Recruit"},
    {"Resource"},
    {"Sawmill"},
    {"ScoreReward", "ArenaScoreReward"},
    {"Shop"},
    {"Soilder"},
    {"StarMap", "Constellation"},
    {"Technology"},
    {"TowerBuff"},
    {"TowerReset"},
    {"Vip"},
    {"WorldBoss"},
    {"WorldBossReward"},
    {"WorldCollect", "DigWildResTargetReward"},
    {"detect"},
    {"world"},
};

}  // namespace

void ConfigTables::loadAll() {
    for (const File& file : files) load(file.table, std::string("config/") + file.name + ".txt");
}

bool ConfigTables::load(std::string_view name, const std::string& path) {
    std::string reason = "the file is missing";
    if (auto text = host::readFile(path)) {
        try {
            auto table = std::make_unique<const Table>(std::move(*text));
            tables_.insert_or_assign(std::string(name), std::move(table));
            return true;
        } catch (const std::exception& error) {
            reason = error.what();
        }
    }
    host::warn(path, ", ", reason, "; the game goes on without this table");
    return false;
}

const Table& ConfigTables::getAll(std::string_view name) const {
    static const Table none;
    const auto found = tables_.find(name);
    return found == tables_.end() ? none : *found->second;
}

}  // namespace korvalt
