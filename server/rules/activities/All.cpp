/*
 * Passes one Rules object through the activities in turn, so that whoever sets up the server needs
 * a single call and none of their headers. What an activity does, and when it runs, is left to its
 * own file.
 */
#include "server/rules/activities/All.h"

#include "server/rules/activities/Cakes.h"
#include "server/rules/activities/ChestFragments.h"
#include "server/rules/activities/Fair.h"
#include "server/rules/activities/Finale.h"
#include "server/rules/activities/FirstDeeds.h"
#include "server/rules/activities/FirstGeneral.h"
#include "server/rules/activities/GatheringContest.h"
#include "server/rules/activities/GenerousWeek.h"
#include "server/rules/activities/GrowthPlan.h"
#include "server/rules/activities/MagicBoxes.h"
#include "server/rules/activities/Packages.h"
#include "server/rules/activities/Pumpkins.h"
#include "server/rules/activities/Recharges.h"
#include "server/rules/activities/RecruitTasks.h"
#include "server/rules/activities/SlotMachine.h"
#include "server/rules/activities/Spending.h"
#include "server/rules/activities/TreasureDig.h"
#include "server/rules/activities/WorldBoss.h"

namespace korvalt::server {

// A new activity needs its header above and its call here. Without the call the program still
// builds, as long as the function is defined, but this function leaves the activity's rules out of
// the Rules object.
void addActivityRules(Rules& rules) {
    addRecruitTaskRules(rules);
    addWorldBossRules(rules);
    addFinaleRules(rules);
    addChestFragmentRules(rules);
    addFirstGeneralRules(rules);
    addGrowthPlanRules(rules);
    addFirstDeedRules(rules);
    addPackageRules(rules);
    addRechargeRules(rules);
    addGenerousWeekRules(rules);
    addSpendingRules(rules);
    addFairRules(rules);
    addCakeRules(rules);
    addPumpkinRules(rules);
    addGatheringContestRules(rules);
    addSlotMachineRules(rules);
    addTreasureDigRules(rules);
    addMagicBoxRules(rules);
}

}  // namespace korvalt::server
