/*
 * Puts together all rules of the game: the constructor lets one feature after another add its own
 * to the same Rules object, first those with a fixed place and then those that have registered
 * themselves.
 */
#include "server/Rules.h"
#include "server/rules/AllianceHelp.h"
#include "server/rules/Alliances.h"
#include "server/rules/Allies.h"
#include "server/rules/Arena.h"
#include "server/rules/Buildings.h"
#include "server/rules/Equipment.h"
#include "server/rules/Generals.h"
#include "server/rules/Lookout.h"
#include "server/rules/Lord.h"
#include "server/rules/Marches.h"
#include "server/rules/Missions.h"
#include "server/rules/Power.h"
#include "server/rules/Resources.h"
#include "server/rules/Soldiers.h"
#include "server/rules/StarMap.h"
#include "server/rules/Technologies.h"
#include "server/rules/Tower.h"
#include "server/rules/WorldMap.h"

namespace korvalt::server {

// What follows from a change is worked out in this order. Features for which the order doesn't matter
// register themselves.
Rules::Rules() {
    // The place of a call is part of the behaviour: a feature that builds on what another has
    // worked out belongs below it.
    addLordRules(*this);
    addBuildingRules(*this);
    addTechnologyRules(*this);
    addSoldierRules(*this);
    addEquipmentRules(*this);
    addGeneralRules(*this);
    addAllianceRules(*this);
    addAllianceHelpRules(*this);
    addResourceRules(*this);
    addMissionRules(*this);
    addWorldMapRules(*this);
    addMarchRules(*this);
    addTowerRules(*this);
    addArenaRules(*this);
    addStarMapRules(*this);
    addLookoutRules(*this);
    addAllyRules(*this);
    addPowerRules(*this);
    // Daily affairs come in here, for example. Their order among each other isn't settled in this
    // function, so none may depend on it.
    for (const auto& add : Feature::all()) add(*this);
}

}  // namespace korvalt::server
