// What holds for all models together.
#include "protocol/army.pb.h"
#include "protocol/city.pb.h"
#include "protocol/general.pb.h"
#include "protocol/item.pb.h"
#include "protocol/pay.pb.h"
#include "protocol/player.pb.h"
#include "protocol/technology.pb.h"
#include "protocol/union.pb.h"
#include "state/BattleData.h"
#include "state/BuffData.h"
#include "state/Buildings.h"
#include "state/ChargeData.h"
#include "state/CityData.h"
#include "state/EquipData.h"
#include "state/GeneralData.h"
#include "state/RoleSkillData.h"
#include "state/SoilderData.h"
#include "state/StorageData.h"
#include "state/TechnologyData.h"
#include "state/UnionData.h"
#include "state/UserData.h"
#include "state/VipData.h"
#include "state/bloodWarData.h"
#include "state/testing/StateTest.h"

namespace korvalt {
namespace {

using ModelsTest = StateTest;

// Gives each of thirteen models something of its own, then resets them all as a change of account
// does. A model that kept its part would show the next player what belongs to the last. A new
// model needs a message here, an entry in sizes() and a higher count at the end.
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

    pb::SseUserData lord;
    lord.set_gem(1);
    server.send(lord);
    pb::SseVip vip;
    vip.set_level(2);
    server.send(vip);
    pb::SseProp items;
    items.add_prop()->set_index(40001);
    items.mutable_prop(0)->set_num(1);
    server.send(items);
    pb::SseBuff buffs;
    buffs.add_buff()->set_type(pb::SseBuff::March);
    // The expiry lies far ahead, so that the buff can't have run out when active() is counted.
    buffs.mutable_buff(0)->set_expire(2'000'000'000);
    server.send(buffs);

    pb::SseActivityFirstPay purchases;
    purchases.set_status(1);
    server.send(purchases);
    pb::SseTowerHistory records;
    records.add_history()->set_level(1);
    server.send(records);

    // Reads the models anew at each call, so the same function serves before and after the reset.
    // The casts are needed because a braced list doesn't allow an int to narrow to size_t.
    const auto sizes = [] {
        return std::vector<size_t>{CityData->actions().size(),
                                   TechnologyData->actions().size(),
                                   SoilderData->idle().size(),
                                   RoleSkillData->levels().size(),
                                   static_cast<size_t>(EquipData->capacity()),
                                   static_cast<size_t>(GeneralData->count()),
                                   BattleData->marches().size(),
                                   static_cast<size_t>(UserData->gems()),
                                   static_cast<size_t>(VipData->level()),
                                   static_cast<size_t>(StorageData->count(40001)),
                                   BuffData->active().size(),
                                   static_cast<size_t>(ChargeData->canTakeReward()),
                                   bloodWarData->records().size()};
    };
    // Everything must be there first, or the zeros after the reset would prove nothing. The 20 is
    // the bag's capacity; the 40 soldiers are one entry in idle() and so count as 1.
    EXPECT_EQ(sizes(), (std::vector<size_t>{1, 1, 1, 1, 20, 1, 1, 1, 1, 1, 1, 1, 1}));
    modules.restoreOriginal();
    // The round brackets make thirteen zeros; braces would make a single element with the value
    // 13.
    EXPECT_EQ(sizes(), std::vector<size_t>(13));
}

// A server may know higher levels than the tables here. The models must then go on with the last
// row instead of finding none, which would give zeros or fail.
TEST_F(ModelsTest, AboveTheTablesTheLastRowsCount) {
    // The number of rows serves as the highest level: with 50 rows, gains(0) sends level 50 and
    // gains(1) sends 51, for which there is no row.
    const auto topOf = [](const char* table) { return static_cast<int>(DBCManager->getAll(table).size()); };
    const auto gains = [&](int above) {
        pb::SseUserData lord;
        lord.set_level(topOf("PersonalLevel") + above);
        lord.set_title(topOf("PersonalTitle") + above);
        server.send(lord);
        pb::SseVip vip;
        vip.set_level(topOf("Vip") + above);
        server.send(vip);
        pb::SseCity city;
        // The times for training, forging and research are asked for below, and these are the
        // buildings for that work.
        for (const Building type : {Building::Barrack, Building::Forge, Building::Academy}) {
            auto& building = *city.add_construction();
            building.set_id(idOf(type));
            building.set_type(static_cast<pb::SseCity::Type>(type));
            building.set_level(topLevel(type) + above);
        }
        server.send(city);
        pb::SseTechnology research;
        research.add_tech()->set_type(pb::SseTechnology::March);
        // This top level is written out and not counted from a table, so it has to follow when the
        // technology gets more levels.
        research.mutable_tech(0)->set_level(20 + above);
        server.send(research);
        pb::SseUnion alliance;
        alliance.mutable_selfunion()->set_id("7");
        alliance.mutable_selfunion()->set_level(topOf("AllianceHall") + above);
        server.send(alliance);
        // The general is made here and not sent by the server, since his values follow from his
        // type and stars.
        const General general{.typeId = 20001, .stars = topOf("GeneralUpgrade") + above};
        // Multiplying by 1.0 turns whole numbers into doubles, which the braced list needs, as it
        // allows no narrowing.
        return std::vector<double>{UserData->mostSoldiers() * 1.0,
                                   UserData->mostGenerals() * 1.0,
                                   UserData->titleRow().number("TitleLevel"),
                                   VipData->queue(Queue::March).limit * 1.0,
                                   SoilderData->trainingTime(10001, 100, Building::Barrack) * 1.0,
                                   SoilderData->forgingTime(10001, 100) * 1.0,
                                   TechnologyData->researchTime(Technology::Storage) * 1.0,
                                   TechnologyData->effect(Technology::March),
                                   UnionData->hallRow().number("MemberNum"),
                                   general.soldiers() * 1.0,
                                   general.openPlaces() * 1.0};
    };
    const std::vector<double> highest = gains(0);
    // A value of 0 would mean that a row or column wasn't found. Two such zeros would be equal and
    // let the comparison below pass without showing anything.
    EXPECT_EQ(std::ranges::count(highest, 0), 0) << testing::PrintToString(highest);
    // The doubles are compared exactly, because the same rows have to give the same results to the
    // last bit.
    EXPECT_EQ(gains(1), highest);
}

}  // namespace
}  // namespace korvalt
