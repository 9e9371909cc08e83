/*
 * Follows one set of skills through a full list, an update, another full list and a restore,
 * checking the sum and the highest skill on the way.
 */
#include "state/RoleSkillData.h"

#include "protocol/general.pb.h"
#include "state/testing/StateTest.h"

namespace korvalt {
namespace {

using RoleSkillDataTest = StateTest;

TEST_F(RoleSkillDataTest, SkillsDontOutliveTheirLord) {
    const auto skill = [](auto& message, int id, int level) {
        auto& entry = *message.add_skill();
        entry.set_id(id);
        entry.set_level(level);
    };
    pb::SseSkill all;
    skill(all, 1, 3);
    skill(all, 2, 5);
    skill(all, 3, 5);
    server.send(all);
    EXPECT_EQ(RoleSkillData->totalLevel(), 13);
    // Skills 2 and 3 both have level 5, and the lower id wins.
    EXPECT_EQ(RoleSkillData->highest(), 2);

    pb::SseSkillUpdate update;
    skill(update, 1, 6);
    server.send(update);
    EXPECT_EQ(RoleSkillData->totalLevel(), 16);
    EXPECT_EQ(RoleSkillData->highest(), 1);

    all.Clear();
    skill(all, 4, 1);
    // A full list must drop the skills before it, so only the 1 of skill 4 counts.
    server.send(all);
    EXPECT_EQ(RoleSkillData->totalLevel(), 1);
    modules.restoreOriginal();
    EXPECT_EQ(RoleSkillData->highest(), 0);
}

}  // namespace
}  // namespace korvalt
