#include "server/Rules.h"
#include "server/rules/Affairs.h"
#include "server/rules/AllianceCity.h"
#include "server/rules/AllianceHelp.h"
#include "server/rules/AllianceNeighbours.h"
#include "server/rules/Alliances.h"
#include "server/rules/Allies.h"
#include "server/rules/Arena.h"
#include "server/rules/Buffs.h"
#include "server/rules/Buildings.h"
#include "server/rules/Campaign.h"
#include "server/rules/Chat.h"
#include "server/rules/Energy.h"
#include "server/rules/Equipment.h"
#include "server/rules/Friends.h"
#include "server/rules/Generals.h"
#include "server/rules/Items.h"
#include "server/rules/LoginRewards.h"
#include "server/rules/Lookout.h"
#include "server/rules/Lord.h"
#include "server/rules/Mail.h"
#include "server/rules/Marches.h"
#include "server/rules/Missions.h"
#include "server/rules/Neighbours.h"
#include "server/rules/Power.h"
#include "server/rules/Purchases.h"
#include "server/rules/Rankings.h"
#include "server/rules/Resources.h"
#include "server/rules/Scouting.h"
#include "server/rules/Sharing.h"
#include "server/rules/Skills.h"
#include "server/rules/Soldiers.h"
#include "server/rules/StarMap.h"
#include "server/rules/Technologies.h"
#include "server/rules/Tower.h"
#include "server/rules/WorldMap.h"

namespace korvalt::server {

// Every feature of the server.
Rules::Rules() {
    addLordRules(*this);
    addEnergyRules(*this);
    addBuildingRules(*this);
    addTechnologyRules(*this);
    addSoldierRules(*this);
    addEquipmentRules(*this);
    addGeneralRules(*this);
    addSkillRules(*this);
    addItemRules(*this);
    addBuffRules(*this);
    addAllianceRules(*this);
    addAllianceCityRules(*this);
    addAllianceHelpRules(*this);
    addAllianceNeighbourRules(*this);
    addResourceRules(*this);
    addPurchaseRules(*this);
    addMissionRules(*this);
    addLoginRewardRules(*this);
    addAffairRules(*this);
    addWorldMapRules(*this);
    addScoutingRules(*this);
    addMailRules(*this);
    addChatRules(*this);
    addSharingRules(*this);
    addFriendRules(*this);
    addMarchRules(*this);
    addCampaignRules(*this);
    addTowerRules(*this);
    addArenaRules(*this);
    addStarMapRules(*this);
    addNeighbourRules(*this);
    addLookoutRules(*this);
    addAllyRules(*this);
    addPowerRules(*this);
    addRankingRules(*this);
    for (const auto& add : Activity::all()) add(*this);
}

}  // namespace korvalt::server
