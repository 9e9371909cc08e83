// What holds for all models together.
#include "protocol/army.pb.h"
#include "protocol/city.pb.h"
#include "protocol/general.pb.h"
#include "protocol/technology.pb.h"
#include "state/BattleData.h"
#include "state/CityData.h"
#include "state/EquipData.h"
#include "state/GeneralData.h"
#include "state/RoleSkillData.h"
#include "state/SoilderData.h"
#include "state/TechnologyData.h"
#include "state/testing/StateTest.h"

namespace korvalt {
namespace {

using ModelsTest = StateTest;

TEST_F(ModelsTest, AnotherAccountFindsNothingOfTheLast) {
    pb::SseCity city;
    city.add_action()->set_id(1);
    server.send(city);
    pb::SseTechnology research;
    research.add_action()->set_type(1);
    server.send(research);
    pb::SseSoilder soldiers;
    soldiers.add_idle()->set_index(10001);
    soldiers.mutable_idle(0)->set_num(40);
    server.send(soldiers);
    pb::SseSkill skills;
    skills.add_skill()->set_id(1);
    server.send(skills);
    pb::SseEquipment bag;
    bag.set_capacity(20);
    server.send(bag);
    pb::SseGeneral generals;
    generals.add_general()->set_id(1);
    server.send(generals);
    pb::SseMarch marches;
    marches.add_march()->set_id(1);
    server.send(marches);

    const auto sizes = [] {
        return std::vector<size_t>{CityData->actions().size(),
                                   TechnologyData->actions().size(),
                                   SoilderData->idle().size(),
                                   RoleSkillData->levels().size(),
                                   static_cast<size_t>(EquipData->capacity()),
                                   static_cast<size_t>(GeneralData->count()),
                                   BattleData->marches().size()};
    };
    EXPECT_EQ(sizes(), (std::vector<size_t>{1, 1, 1, 1, 20, 1, 1}));
    modules.restoreOriginal();
    EXPECT_EQ(sizes(), std::vector<size_t>(7));
}

}  // namespace
}  // namespace korvalt
