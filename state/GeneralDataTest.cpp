/*
 * Feeds server messages to the player's generals and checks what the model then answers:
 * orderings, who is idle, who joined or left, free recruits and a general's strength. Tests fill a
 * message with `add`, hand it to `server.send` and compare ids in order, so the expected lists
 * state the sorting rules. Expected numbers are mostly read from the game's tables, and the
 * fixture sets the clock to 10000.
 */
#include "state/GeneralData.h"

#include "protocol/general.pb.h"
#include "state/BattleData.h"
#include "state/testing/StateTest.h"

namespace korvalt {
namespace {

class GeneralDataTest : public StateTest {
protected:
    GeneralDataTest() {
        ServerTimeData->reset(10000);
        // A later row of the same quality replaces an earlier one, so the last in the table stands
        // for it.
        for (const Row row : DBCManager->getAll("General")) kinds[row.text("Quality")] = row.integer("Id");
    }

    // Serves both the full list and the update, as each has `add_general`. The reference that
    // comes back lets a test set further fields.
    template <class Message>
    pb::SseGeneral::General& add(Message& message, int id, const std::string& quality, int marchId = 0) {
        auto& general = *message.add_general();
        general.set_id(id);
        general.set_typeid_(kinds.at(quality));
        general.set_level(1);
        general.set_marchid(marchId);
        return general;
    }
    static std::vector<int> ids(const std::vector<General>& list) {
        std::vector<int> ids;
        for (const General& general : list) ids.push_back(general.id);
        return ids;
    }
    static void march(pb::SseMarch::March& march, int id, pb::SseMarch::State state) {
        march.set_id(id);
        march.set_state(state);
    }

    std::map<std::string, int> kinds;  // a general of each quality
};

TEST_F(GeneralDataTest, TheStrongestComeFirstButForThoseWhoAreAway) {
    pb::SseGeneral all;
    add(all, 1, "S");
    add(all, 2, "C", 5);
    add(all, 3, "S").set_slevel(2);
    add(all, 4, "A", 6);  // the march is over, which this message doesn't know yet
    add(all, 5, "C").set_level(9);
    add(all, 6, "B", 1);
    server.send(all);
    pb::SseMarch marches;
    march(*marches.add_march(), 5, pb::SseMarch::AttackCityForward);
    march(*marches.add_march(), 1, pb::SseMarch::Defend);
    server.send(marches);

    // General 2 is on march 5, which goes to attack, so it comes last. 6 only defends and keeps
    // its place by quality: after A, before C. Stars put 3 before 1, and level 9 doesn't lift 5
    // above a B.
    EXPECT_EQ(ids(GeneralData->strongest()), (std::vector{3, 1, 4, 6, 5, 2}));
    // Here the busy ones lead: the defender 6, then 2 on its way, then the idle ones by strength.
    EXPECT_EQ(ids(GeneralData->all()), (std::vector{6, 2, 3, 1, 4, 5}));
    EXPECT_EQ(ids(GeneralData->idle()), (std::vector{3, 1, 4, 5}));
    EXPECT_EQ(GeneralData->nextLeader(), 3);
    // The last leader is proposed again if idle, as 5 is. After 6, who defends, the choice falls
    // back to the strongest idle one, 3.
    for (const int last : {5, 6}) {
        GeneralData->noteLeader(last);
        EXPECT_EQ(GeneralData->nextLeader(), last == 5 ? 5 : 3) << "6 is busy";
    }
    EXPECT_EQ(GeneralData->state(*GeneralData->find(6)), GeneralModel::State::Defends);

    // Some time later all are at home, and one was dismissed on another device.
    server.send(pb::SseMarch());
    EXPECT_EQ(BattleData->defence(), nullptr);
    EXPECT_EQ(GeneralData->idle().size(), 6);
    all.mutable_general()->DeleteSubrange(0, 1);
    // The full list replaces what was known, so a general who is missing from it is gone.
    server.send(all);
    EXPECT_EQ(GeneralData->find(1), nullptr);
}

TEST_F(GeneralDataTest, TellsWhoHasJoined) {
    pb::SseGeneral all;
    add(all, 1, "S");
    server.send(all);
    std::vector<int> joined;
    const auto watching = GeneralData->joined.subscribe([&](const General& general) {
        joined.push_back(general.id);
        modules.restoreOriginal();  // whatever a listener does
    });
    pb::SseGeneralUpdate update;
    // General 1 is known already, so a change to him is no joining.
    add(update, 1, "S").set_scombine(1);
    add(update, 2, "A");
    add(update, 3, "B");
    server.send(update);
    // The listener resets all models while the first newcomer is being told, so 3 is no longer
    // announced and the loop in the model must bear that.
    EXPECT_EQ(joined, std::vector{2});
}

TEST_F(GeneralDataTest, OnlyThoseLeaveWhomTheServerNames) {
    pb::SseGeneral all;
    for (const int id : {1, 2, 3, 4}) add(all, id, "C");
    server.send(all);
    pb::SseGeneralFree answer;
    // The first answer names nobody, and 1, who was asked for, leaves. The second names 2 only, so
    // 3 stays though he was asked for too.
    for (const int named : {0, 2}) {
        if (named > 0) answer.add_id(named);
        GeneralData->dismiss(named > 0 ? std::vector{2, 3} : std::vector{1});
        server.send(answer);
        stage.step();
    }
    EXPECT_EQ(ids(GeneralData->strongest()), (std::vector{3, 4}));
    EXPECT_EQ(GeneralData->souls(), 2 * DBCManager->get("General", kinds.at("C")).integer("JiangHun"));
}

TEST_F(GeneralDataTest, FreeRecruitsComeByThemselves) {
    const int limit = DBCManager->get("Recruit", 1).integer("FreeLimit");
    // The case with 2 free ones expects a next time, which there is only below the limit.
    ASSERT_GE(limit, 3);
    pb::SseGeneral all;
    auto& refresh = *all.mutable_refresh();
    refresh.add_freenum(1);
    refresh.add_starttime(10000);
    refresh.add_filltime(100);
    refresh.add_freenum(9);
    refresh.add_starttime(10000);
    refresh.add_filltime(0);  // nothing to divide by
    refresh.set_sprite(900);
    server.send(all);
    struct {
        int now, free;
        std::int64_t next;
    } const cases[] = {
        {10000, 1, 10100}, {10099, 1, 10100}, {10100, 2, 10200}, {90000, limit, 0}, {9000, 1, 10100}};
    // One more comes every 100 seconds from 10000: at 10100 there are 1 + 1. At 90000 the limit
    // holds and nothing is awaited, hence 0. A clock before the start, 9000, takes none away.
    for (const auto& row : cases) {
        ServerTimeData->reset(row.now);
        EXPECT_EQ(GeneralData->freeRecruits(1), row.free) << row.now;
        EXPECT_EQ(GeneralData->nextFreeRecruit(1), row.next) << row.now;
    }
    EXPECT_EQ(GeneralData->freeRecruits(2), DBCManager->get("Recruit", 2).integer("FreeLimit"));
    EXPECT_EQ(GeneralData->freeRecruits(3), 0) << "not told";
    EXPECT_EQ(GeneralData->souls(), 900);
}

TEST_F(GeneralDataTest, AGeneralGrowsWithLevelStarsAndEquipment) {
    const Row type = DBCManager->get("General", kinds.at("S"));
    General general{.typeId = kinds.at("S")};
    EXPECT_EQ(general.attributes().strength, type.number("StrBase"));
    EXPECT_EQ(general.soldiers(), type.integer("SoilderAdd"));
    EXPECT_EQ(general.quality(), "S");

    general.level = 11;
    general.stars = 6;
    general.worn = {{1, {.kind = 40001, .level = 3}},   // 5 strength a level
                    {2, {.kind = 40006, .level = 3}}};  // for the troops
    const Row star = DBCManager->get("GeneralUpgrade", 6);
    // Level 11 means ten steps of growth, the bonus for stars is in thousandths of the base, and
    // the worn piece gives 3 * 5 = 15.
    EXPECT_DOUBLE_EQ(general.attributes().strength,
                     type.number("StrBase") * (1 + star.number("StrBaseUograde") / 1000) +
                         10 * type.number("StrGrow") + 15);
    // The row of the star takes the place of the type's own number, and the piece for the troops
    // adds nothing here.
    EXPECT_EQ(general.soldiers(), star.integer("SoilderAdd"));
    EXPECT_EQ(general.quality(), "SS");
    EXPECT_EQ(general.starsShown(), star.integer("LevelShow"));
    EXPECT_EQ(general.openPlaces(), 6);

    // A general who can't be promoted gains nothing by stars.
    const General recruit{.typeId = kinds.at("B"), .stars = 3};
    EXPECT_EQ(recruit.attributes().strength, DBCManager->get("General", kinds.at("B")).number("StrBase"));
    EXPECT_EQ(whoOpens(6), "1-star SS") << "as their cards show it";
    EXPECT_EQ(whoOpens(5), "3-star S");
    EXPECT_EQ(whoOpens(3), "A");
}

}  // namespace
}  // namespace korvalt
