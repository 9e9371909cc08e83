/*
 * Sends bags through the test server and checks what the model makes of them: order and limits of
 * the display, the choice of a set, and expiry times. The last test needs no message; it checks
 * the arithmetic of single pieces, for experience against the game's own tables.
 */
#include "state/EquipData.h"

#include "base/Dates.h"
#include "protocol/general.pb.h"
#include "state/testing/StateTest.h"

namespace korvalt {
namespace {

class EquipDataTest : public StateTest {
protected:
    // Returns the entry so that a test can set further fields, such as the expiry date.
    pb::PB_Equipment& add(int id, int kind, int level = 1, int generalId = 0) {
        auto& item = *bag.add_equipment();
        item.set_uniqid(id);
        item.set_cfgid(kind);
        item.set_level(level);
        item.set_generalid(generalId);
        return item;
    }
    static std::vector<int> ids(const std::vector<Equipment>& list) {
        std::vector<int> ids;
        for (const Equipment& item : list) ids.push_back(item.id);
        return ids;
    }

    pb::SseEquipment bag;
};

TEST_F(EquipDataTest, TheBagShowsOnlyWhatItHasRoomFor) {
    bag.set_capacity(2);
    add(9, 10001);
    add(3, 10002, 5);
    add(4, 10001, 7);
    add(5, 40001);
    add(6, 99999);  // of a kind that this client doesn't know
    server.send(bag);
    // Pieces 9, 3 and 4 share this quality. 9 counts, but isn't shown below, since the lower ids
    // take the two places.
    EXPECT_EQ(EquipData->total(1), 3);
    EXPECT_EQ(ids(EquipData->shown(1)), (std::vector{4, 3}));
    EXPECT_EQ(ids(EquipData->shown()), (std::vector{5, 4, 3}));
    // Only the qualities change sides: 4 still precedes 3 because of its higher level.
    EXPECT_EQ(ids(EquipData->shown(EquipmentModel::Order::WorstFirst)), (std::vector{4, 3, 5}));
    EXPECT_EQ(EquipData->find(6), nullptr);
    EXPECT_EQ(EquipData->find(9)->kind, 10001);

    server.send(pb::SseEquipment());
    EXPECT_EQ(EquipData->find(9), nullptr);
}

TEST_F(EquipDataTest, TheBestSetHasOneOfEachFamily) {
    add(1, 10001, 5);
    add(2, 40001, 5);     // of the same family, and stronger
    add(3, 10002, 9, 7);  // worn by the general himself
    add(4, 10003, 9, 8);  // worn by another
    add(5, 10004, 1);
    server.send(bag);
    // Kinds 10001 and 40001 both leave 1 when divided by 1000, so 2 displaces 1. Three families
    // remain for six places.
    EXPECT_EQ(EquipData->bestSet(7, 6), (std::vector{2, 3, 5}));
    EXPECT_EQ(EquipData->bestSet(7, 1), std::vector{2});
}

TEST_F(EquipDataTest, ExpiresAtATimeOrAfterADay) {
    add(1, 50004).set_expiredate(1'700'000'000);
    add(2, 50004).set_expiredate(20141031);
    add(3, 50004);
    server.send(bag);
    EXPECT_EQ(EquipData->find(1)->expires, 1'700'000'000);
    // The last day still counts in full, so the piece expires as the next one begins.
    EXPECT_EQ(EquipData->find(2)->expires, parseTime("2014/11/01"));
    EXPECT_EQ(EquipData->find(3)->expires, 0);
}

TEST_F(EquipDataTest, CountsExperienceAndEffects) {
    const Row needed = DBCManager->get("EquipmentExp", 1);
    const Equipment item{.kind = 10001, .level = 2, .exp = 30};
    // This compares with the bare table column, so it needs a kind whose UpgradeFactor leaves the
    // value as it is.
    EXPECT_EQ(item.expFor(3), needed.integer("LevelExp3"));
    EXPECT_EQ(item.totalExp(), needed.integer("LevelExp1") + needed.integer("LevelExp2") + 30);
    EXPECT_EQ(item.expFor(item.topLevel() + 1), 0);

    // The piece starts with 30, so gaining two - 30 reaches level 4 with nothing left over, and
    // one less stops just short of it.
    const int two = item.expFor(3) + item.expFor(4);  // levels
    for (const auto& [gained, level, exp] :
         {std::tuple(two - 31, 3, item.expFor(4) - 1), {two - 30, 4, 0}, {1'000'000, item.topLevel(), 0}}) {
        const Equipment later = item.grown(gained);
        EXPECT_EQ(later.level, level);
        if (level < item.topLevel()) {
            EXPECT_EQ(later.exp, exp);
        }
    }

    // Three levels of 5 make 15 in both cases, shown plainly or as thousandths in percent.
    EXPECT_EQ((Equipment{.kind = 40001, .level = 3}.effect()), "15");
    EXPECT_EQ((Equipment{.kind = 40004, .level = 3}.effect()), "1.5%");
}

}  // namespace
}  // namespace korvalt
