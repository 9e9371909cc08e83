/*
 * Checks rewardsOf() on small tables written as text, with lines for types, names and notes above
 * the rows.
 */
#include "base/Reward.h"

#include <gtest/gtest.h>

namespace korvalt {
namespace {

TEST(RewardTest, ARowTellsItsRewards) {
    const Table table(
        "INT\tSTRING\tSTRING\tINT\tSTRING\tSTRING\tINT\r\nid\tItemType0\tItemIndex0\tItemNum0\tItemType1\t"
        "ItemIndex1\tItemNum1\r\nnotes\r\n1\tResource\tfood\t5\tGem\t\t7\r\n2\tProp\t50001\t2\r\n");
    // Row 2 stops after its first reward; the columns it lacks must count as an empty place.
    const auto both = rewardsOf(table.find(1)), one = rewardsOf(table.find(2));
    ASSERT_EQ(both.size(), 2u);
    EXPECT_EQ(both[1].type, RewardType::Gem);
    EXPECT_EQ(both[1].count, 7);
    ASSERT_EQ(one.size(), 1u);
    EXPECT_EQ(one[0].index, "50001");
    EXPECT_TRUE(rewardsOf(Row()).empty());

    // Its columns begin with Reward instead of Item. Place 1 is empty, so the Prop of place 2
    // becomes the second reward.
    const Table fights(
        "INT\tSTRING\tSTRING\tINT\tSTRING\tSTRING\tINT\tSTRING\tSTRING\tINT\r\nid\tRewardType0\tRewardIndex0"
        "\t"
        "RewardNum0\tRewardType1\tRewardIndex1\tRewardNum1\tRewardType2\tRewardIndex2\tRewardNum2\r\nnotes\r"
        "\n"
        "1\tResource\tfood\t5\t\t\t\tProp\t50001\t2\r\n");
    const auto won = rewardsOf(fights.find(1));
    ASSERT_EQ(won.size(), 2u) << "the place between them is free";
    EXPECT_EQ(won[1].index, "50001");
}

}  // namespace
}  // namespace korvalt
