/*
 * Plays the server to the soldier model: messages go in through the test server, and the tests
 * read back the counts, queues, times and bonuses. A full message sets the scene and an update
 * then changes parts of it. Times and bonuses also depend on buildings, research, skills and
 * stars, so those tests send such messages before they read a result. Expected values are worked
 * out from table rows instead of being written down.
 */
#include "state/SoilderData.h"

#include <cmath>

#include "protocol/army.pb.h"
#include "protocol/city.pb.h"
#include "protocol/general.pb.h"
#include "protocol/starmap.pb.h"
#include "protocol/technology.pb.h"
#include "state/testing/StateTest.h"

namespace korvalt {
namespace {

// By arm x 10000 + tier, 10001 is tier 1 of arm 1 and 30001 is tier 1 of arm 3.
constexpr int archer = 10001, rider = 30001;

class SoilderDataTest : public StateTest {
protected:
    static void set(pb::PB_Soilder& soldiers, int index, int num) {
        soldiers.set_index(index);
        soldiers.set_num(num);
    }
    // Each order is for ten archers, so that tests tell orders apart by id and time alone.
    static void set(pb::SseSoilder::Action& action, int id, int time) {
        action.set_id(id);
        action.set_time(time);
        set(*action.mutable_soilder(), archer, 10);
    }
    static std::vector<int> ids(Building place) {
        std::vector<int> ids;
        for (const SoldierAction& action : SoilderData->actions(place)) ids.push_back(action.id);
        return ids;
    }

    // Adds to the same city and sends all of it again, so buildings from earlier calls in a test
    // stay in the message.
    void build(pb::SseCity::Type type, int level) {
        auto& building = *city.add_construction();
        building.set_id(type);
        building.set_type(type);
        building.set_level(level);
        server.send(city);
    }

    pb::SseCity city;
};

TEST_F(SoilderDataTest, TellsOfSoldiersWhoAreGone) {
    pb::SseSoilder all;
    set(*all.add_idle(), archer, 40);
    set(*all.add_hurt(), rider, 3);
    server.send(all);

    std::vector<int> seen;
    // Subscribed after the full message, so `seen` gets only what the update causes. It reads the
    // count inside the signal: a single 0 shows that `changed` comes once, and after the new count
    // is stored.
    const auto watching = SoilderData->changed.subscribe([&] { seen.push_back(SoilderData->idle(archer)); });
    pb::SseSoilderUpdate update;
    set(*update.add_idle(), archer, 0);
    server.send(update);
    EXPECT_EQ(seen, std::vector{0});
    // A count of 0 removes the kind from the map instead of staying as a zero entry.
    EXPECT_TRUE(SoilderData->idle().empty());
    // The update names no hurt soldiers, which leaves their number as it was.
    EXPECT_EQ(SoilderData->hurt().at(rider), 3);

    // The riders were healed while the game was in the background.
    server.send(pb::SseSoilder());
    // A full message replaces everything, so a kind that it leaves out is gone. In an update the
    // same gap would mean no change.
    EXPECT_TRUE(SoilderData->hurt().empty());
}

TEST_F(SoilderDataTest, EachPlaceHasItsQueue) {
    pb::SseSoilder all;
    set(*all.mutable_barrack1()->add_call(), 1, 1100);
    set(*all.mutable_barrack1()->add_call(), 2, 0);
    set(*all.mutable_barrack2()->add_call(), 3, 1100);
    set(*all.add_upgrade(), 4, 1100);
    set(*all.add_upgrade(), 5, 0);
    server.send(all);

    std::string told;
    const auto changed = SoilderData->changed.subscribe([&] { told += "changed "; });
    const auto finished = SoilderData->trainingFinished.subscribe([&] { told += "finished "; });
    const auto cancelled = SoilderData->trainingCancelled.subscribe([&] { told += "cancelled "; });
    pb::SseSoilderUpdate update;
    // Order 1 ends, 2 gets a new time and 6 is new, which leaves 2 and 6. In the forge 4 and 5 end
    // and only 7 is left.
    update.mutable_barrack1()->add_callcomplete(1);
    set(*update.mutable_barrack1()->add_callupdate(), 2, 1200);
    set(*update.mutable_barrack1()->add_callupdate(), 6, 0);
    set(*update.add_upgrade(), 4, 0);  // a known one without a time is over,
    set(*update.add_upgrade(), 7, 0);  // a new one waits
    update.add_upgradecomplete(5);
    server.send(update);
    EXPECT_EQ(ids(Building::Barrack), (std::vector{2, 6}));
    EXPECT_EQ(SoilderData->actions(Building::Barrack).find(2)->time, 1200);
    EXPECT_EQ(ids(Building::Barrack2), std::vector{3});
    EXPECT_EQ(ids(Building::Forge), std::vector{7});

    // Without this the second message would carry the entries of the first once more.
    update.Clear();
    update.mutable_barrack2()->add_calldelete(3);
    server.send(update);
    EXPECT_TRUE(ids(Building::Barrack2).empty());
    // `changed` comes before the signal that tells the reason. Orders of the barracks and of the
    // forge both ended in the first update, yet `finished` is told once.
    EXPECT_EQ(told, "changed finished changed cancelled ");
}

TEST_F(SoilderDataTest, TrainsFasterWithBarracksAndResearch) {
    const double seconds = DBCManager->get("Soilder", archer).number("TrainSec");
    const double barracks = DBCManager->get("Barrack", 10).number("AddSpeed");
    build(pb::SseCity::Barrack1, 10);
    // The bonus divides the time, and rounding up comes last, for the whole order: 10 seconds each
    // with a bonus of 25 would make 10 / 1.25 * 7 = 56.
    EXPECT_EQ(SoilderData->trainingTime(archer, 7, Building::Barrack),
              std::ceil(seconds / (1 + barracks / 100) * 7));
    EXPECT_EQ(SoilderData->trainingTime(archer, 7, Building::Barrack2), seconds * 7) << "not built yet";

    // Research counts only while the academy is high enough for it, so the academy has to come
    // before the technology.
    build(pb::SseCity::Academy, 30);
    pb::SseTechnology research;
    auto& call = *research.add_tech();
    call.set_type(pb::SseTechnology::SoilderCall);
    call.set_level(3);
    server.send(research);
    // With a hundred soldiers, even a small gain on each adds up to more than rounding takes back.
    EXPECT_LT(SoilderData->trainingTime(archer, 100, Building::Barrack2), seconds * 100);
}

// Archers of the shipped table: research 2 and skill 6 raise their life, research 3 and skill 5 the attack.
TEST_F(SoilderDataTest, AddsUpWhatMakesSoldiersStronger) {
    EXPECT_EQ(SoilderData->bonus(archer).hp, 0);

    build(pb::SseCity::Academy, 30);
    pb::SseTechnology research;
    auto& life = *research.add_tech();
    life.set_type(pb::SseTechnology::ArcherHp);
    life.set_level(1);
    server.send(research);
    pb::SseSkill skills;
    auto& attack = *skills.add_skill();
    attack.set_id(5);
    attack.set_level(4);
    server.send(skills);
    pb::SseStarMap stars;
    // The star map ignores a message whose current star is 0, and its effects with it.
    stars.set_currentid(10005);
    // Values are ten-thousandths, added up by target and type and then rounded to the nearest
    // whole. Target 3 is for soldiers: 7500 + 7500 makes 1.5, so 2 life, while 14999 stays below
    // the half and gives 1 attack. Target 2 is for generals, where 90000 gives 9.
    for (const auto& [target, type, value] :
         {std::array{3, 2, 7500}, {3, 2, 7500}, {3, 1, 14999}, {2, 2, 90000}}) {
        auto& effect = *stars.add_effect();
        effect.set_target(target);
        effect.set_type(type);
        effect.set_val(value);
    }
    server.send(stars);

    const Row row = DBCManager->get("Soilder", archer);
    const double percent = DBCManager->get("Technology", 201).number("Effect");
    // The skill is at level 4 and adds its table value once for each level.
    const double thousandths = 4 * DBCManager->get("PersonalSkill", 5).number("EffectAdd");
    // Research takes its percentage of the table's life only; the 2 from the stars come on top
    // unmultiplied. With a life of 100 and an effect of 5 that is 5 + 2 = 7.
    EXPECT_DOUBLE_EQ(SoilderData->bonus(archer).hp, row.number("HP") * percent / 100 + 2);
    EXPECT_DOUBLE_EQ(SoilderData->bonus(archer).attack, row.number("Attack") * thousandths / 1000 + 1);
    EXPECT_EQ(StarMapData->generalBonus().agility, 9);
}

TEST_F(SoilderDataTest, TheForgeMakesOnlyHigherTiers) {
    const auto all = SoldierModel::kinds(), forged = SoldierModel::kinds(2);
    // The four missing kinds are the first tiers, one for each arm, which no lower kind can be
    // upgraded to.
    EXPECT_EQ(all.size(), forged.size() + 4);
    EXPECT_EQ(forged.front().integer("Id") % 10000, 2);
}

}  // namespace
}  // namespace korvalt
