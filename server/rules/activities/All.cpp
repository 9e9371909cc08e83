#include "server/rules/activities/All.h"

#include "server/rules/activities/ChestFragments.h"
#include "server/rules/activities/RecruitTasks.h"

namespace korvalt::server {

void addActivityRules(Rules& rules) {
    addRecruitTaskRules(rules);
    addChestFragmentRules(rules);
}

}  // namespace korvalt::server
