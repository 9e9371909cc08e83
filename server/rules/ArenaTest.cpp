/*
 * Plays the arena through the requests of two lords and checks the answers, the ladder, the
 * letters and the news they are told. The fixture admits both lords, moves the clock to noon and
 * makes them rich, and its helpers build the requests for attacks and purchases. The tests use ask
 * where only the refusal counts, and answer where the contents of the reply count. Fights,
 * purchases and the clock change one shared world, so the order of the steps within a test
 * matters.
 */
#include "base/testing/AtHour.h"
#include "protocol/arena.pb.h"
#include "server/Lists.h"
#include "server/rules/Ladder.h"
#include "server/testing/Riches.h"
#include "server/testing/RulesTest.h"

namespace korvalt::server {
namespace {

// Two lords, at noon.
class ArenaTest : public RulesTest {
protected:
    // Ann and Bell are declared further down, but members are initialised before this body runs,
    // so both are admitted by the time the clock moves and the riches are handed out.
    ArenaTest() {
        passTo("2023/11/16 12:00");
        world.attempt([&] {
            for (Player* lord : {&ann, &bell}) enrich(*server::world().find(lord->uid()));
        });
    }

    // Answer must be the message that this request brings, for the cast does not check it. Where
    // no answer comes, the caller gets an empty message instead of a null pointer.
    template <class Answer, class Request>
    Answer answer(Player& lord, const Request& request) {
        const auto answer = world.answer(lord, request);
        return answer ? static_cast<const Answer&>(*answer) : Answer();
    }
    pb::SseArena look(Player& lord) { return answer<pb::SseArena>(lord, pb::SceArena()); }
    pb::SseArenaHistoryLoad reports(Player& lord) {
        return answer<pb::SseArenaHistoryLoad>(lord, pb::SceArenaHistoryLoad());
    }
    // Builds an army of six slots, four kinds with the same number of soldiers and two empty ones,
    // so the default of 200 makes 800 soldiers. The lord's last general leads it, so he must have
    // at least one.
    static pb::SceArenaAttack attackOn(const std::string& rival, const Player& lord, int soldiers = 200) {
        pb::SceArenaAttack request;
        request.set_targetuid(rival);
        request.set_general(lord.general().general().rbegin()->id());
        for (const int kind : {10003, 20003, 30003, 40003, 0, 0}) {
            auto& slot = *request.add_soilder();
            slot.set_index(kind);
            slot.set_num(kind ? soldiers : 0);
        }
        return request;
    }
    static pb::SceArenaBuy purchase(pb::SceArenaBuy::ArenaBuyType type) {
        pb::SceArenaBuy request;
        request.set_type(type);
        return request;
    }

    Player& ann = world.admit("100000001", 1, "Ann");
    Player& bell = world.admit("100000002", 1, "Bell");
};

TEST_F(ArenaTest, WhoeverBeatsABetterOneTakesHisPlaceAndNobodyDies) {
    const pb::SseArena before = look(ann);
    EXPECT_EQ(before.rank(), 0) << "nobody knows her there yet";
    ASSERT_EQ(before.rival_size(), 3);
    // Ann has no rank yet and is not counted here. The checks below rely on this to see that the
    // ladder grows by one.
    const int last = ladder().fighter_size();
    EXPECT_GT(before.rival(0).rank(), last * 2 / 3) << "they are within reach";

    const std::string soldiers = ann.soilder().SerializeAsString();
    const auto& rival = before.rival(2);
    const auto won = answer<pb::SseArenaAttack>(ann, attackOn(rival.uid(), ann));
    ASSERT_TRUE(won.battle().info().attackerwin());
    EXPECT_EQ(ann.soilder().SerializeAsString(), soldiers);
    EXPECT_EQ(won.battle().attacker().soilderover(0).num(), 200);
    ASSERT_EQ(won.battle().reward_size(), 1);
    EXPECT_EQ(ann.star_map().starstone(), won.battle().reward(0).num());

    const pb::SseArena after = look(ann);
    EXPECT_EQ(after.rank(), rival.rank());
    EXPECT_GT(after.score(), before.score());
    EXPECT_EQ(after.challenges(), before.challenges() - 1);
    // Ranks count from 1 and fighters from 0, so the index that equals a rank is the place after
    // it: at rank 10 Ann is fighter 9, and fighter 10 is the one she has beaten.
    EXPECT_EQ(ladder().fighter(rival.rank()).uid(), rival.uid()) << "he stands right behind her";
    EXPECT_EQ(ladder().fighter_size(), last + 1);
    // A newcomer counts as coming from behind the last place. With 60 fighters and a rival at rank
    // 50, she rises by 61 - 50 = 11.
    EXPECT_EQ(reports(ann).historylist(0).rankchange(), last + 1 - rival.rank());
}

TEST_F(ArenaTest, NobodyIsLeftInAPlaceThatIsTaken) {
    const std::string rival = look(ann).rival(0).uid();
    ASSERT_EQ(ask(ann, attackOn(rival, ann)), none);
    // Drops the news of Ann's own fight, so that only what Bell's fights set off is looked at
    // below.
    world.takeNews();
    ASSERT_EQ(ask(bell, attackOn(rival, bell)), none) << "who stands behind Ann";
    ASSERT_EQ(ask(bell, attackOn(ann.uid(), bell, 250)), none);
    // Later news replaces earlier news of the same lord, so the last place told counts. A lord
    // without news would get place 0, and if neither had any, the check would fail with 0 against
    // 1.
    std::map<std::string, int> places;
    for (const auto& [uid, news] : world.takeNews())
        if (const auto* arena = dynamic_cast<const pb::SseArena*>(news.get())) places[uid] = arena->rank();
    EXPECT_EQ(places[ann.uid()], places[bell.uid()] + 1);
}

TEST_F(ArenaTest, ALostDefenceIsAvengedOnce) {
    EXPECT_EQ(ask(bell, attackOn("1", bell, 100)), none);
    ASSERT_EQ(ask(ann, attackOn(bell.uid(), ann)), none);
    // Report 0 is Bell's own attack, and the defence that came after it is report 1.
    const auto report = reports(bell).historylist(1);
    EXPECT_TRUE(report.battle().info().attackerwin());
    EXPECT_TRUE(report.battle().reward().empty()) << "she has lost no stones";
    EXPECT_LT(report.score(), 0);
    ASSERT_EQ(look(bell).enemy_size(), 1);

    auto revenge = attackOn(ann.uid(), bell, 250);
    // The id of the report of the lost defence marks this attack as revenge for it.
    revenge.set_revengeid(report.id());
    const auto avenged = answer<pb::SseArenaAttack>(bell, revenge);
    EXPECT_EQ(avenged.revengeid(), report.id());
    ASSERT_TRUE(avenged.battle().info().attackerwin());
    EXPECT_GE(avenged.battle().reward(0).num(), 2) << "half as many again";
    EXPECT_TRUE(look(bell).enemy().empty());
    EXPECT_EQ(look(ann).enemy(0), bell.uid());
}

TEST_F(ArenaTest, FightsTakeTimeAndCanBeBought) {
    const auto attack = attackOn("1", ann);
    for (int i = 0; i < 3; ++i) EXPECT_EQ(ask(ann, attack), none) << i;
    EXPECT_EQ(ask(ann, attack), Refusal::ArenaWait);
    const int gems = ann.user().gem();
    EXPECT_EQ(ask(ann, purchase(pb::SceArenaBuy::ArenaBuyT_Time)), none);
    EXPECT_EQ(ann.user().gem(), gems - 30);
    EXPECT_EQ(ask(ann, purchase(pb::SceArenaBuy::ArenaBuyT_Time)), Refusal::Impossible)
        << "nothing is paid twice";
    // Three fights before the purchase and two after it use up the five of the day, so the next
    // refusal is about the number of fights and no longer about the wait.
    for (int i = 0; i < 2; ++i) EXPECT_EQ(ask(ann, attack), none) << i;
    EXPECT_EQ(ask(ann, attack), Refusal::ArenaChallenges);
    // Players see VIP 5.
    for (int i = 0; i < 5; ++i)
        EXPECT_EQ(ask(ann, purchase(pb::SceArenaBuy::ArenaBuyT_Challenge)), none) << i;
    EXPECT_EQ(ask(ann, purchase(pb::SceArenaBuy::ArenaBuyT_Challenge)), Refusal::Vip);
    EXPECT_EQ(look(ann).challenges(), 5);
    EXPECT_EQ(ask(purchase(pb::SceArenaBuy::ArenaBuyT_Challenge)), Refusal::Vip) << "VIP 0 buys nothing";
    EXPECT_EQ(ask(attack), Refusal::Level);
}

TEST_F(ArenaTest, ClosesInTheEveningWhileTheRewardsGoOut) {
    // As a POSIX time zone, this text lets summer time begin on the third Sunday of November, at
    // 02:00 on 19 November 2023. The day of the rewards thus has 23 hours, and the arena must
    // still close by the local clock.
    const AtHour changed("CET-1CEST,M11.3.0,M3.5.0");
    passTo("2023/11/18 23:30");  // in this night
    EXPECT_EQ(ask(ann, attackOn("1", ann)), none);
    passTo("2023/11/19 20:59");
    EXPECT_EQ(ask(ann, attackOn("2", ann)), none);
    const int letters = ann.letter_size();
    // It is now exactly 21:00, the first moment at which attacks are refused and the letter is
    // there.
    pass(60);
    EXPECT_EQ(ask(ann, attackOn("3", ann)), Refusal::ArenaClosed);
    ASSERT_EQ(ann.letter_size(), letters + 1);
    const auto& letter = ann.letter().rbegin()->systemtext();
    EXPECT_EQ(letter.item_size(), 5) << "two for the place, three for the score";
    for (const auto& item : letter.item()) EXPECT_GT(item.num(), 0);
    // At 21:31 the arena is open again. A whole day later, again at 21:31, just one more letter
    // may have come.
    pass(31 * 60);
    EXPECT_EQ(ask(ann, attackOn("3", ann)), none);
    pass(24 * 3600);
    EXPECT_EQ(ann.letter_size(), letters + 2);
}

TEST_F(ArenaTest, NeighboursWantThePlacesOfLords) {
    int attacks = 0, lost = 0;
    for (int day = 0; day < 8; ++day) {
        EXPECT_EQ(ask(ann, attackOn(look(ann).rival(0).uid(), ann)), none);
        pass(3600);
        const auto told = reports(ann);
        for (const auto& report : told.historylist()) {
            // Ann's own attacks are in the same list. In the others she defends, so a win of the
            // attacker is a loss for her.
            if (report.battle().attacker().player().uid() == ann.uid()) continue;
            ++attacks;
            lost += report.battle().info().attackerwin();
            EXPECT_FALSE(report.battle().attacker().player().name().empty());
        }
        pass(23 * 3600);
    }
    // Both outcomes have to occur in the eight days, so that neighbours neither win nor lose every
    // time.
    EXPECT_GE(attacks, 7);
    EXPECT_GT(lost, 0);
    EXPECT_LT(lost, attacks);
}

TEST_F(ArenaTest, OthersCanBeLookedAt) {
    ASSERT_EQ(ask(bell, attackOn("1", bell)), none);
    pb::SceArenaRankLoad page;
    page.set_length(100);
    const auto all = answer<pb::SseArenaRankLoad>(ann, page);
    int robots = 0;
    for (const auto& item : all.rankitem()) {
        // A robot has neither a type of general nor a name id. Its details show no slots of
        // soldiers, while those of the others show all six.
        robots += item.typeid_() == 0 && item.nameid() == 0;
        pb::SceArenaMarchLoad request;
        request.set_uid(item.uid());
        const auto detail = answer<pb::SseArenaMarchLoad>(ann, request);
        EXPECT_EQ(detail.result(), 0);
        EXPECT_EQ(detail.general().typeid_(), item.typeid_()) << item.uid();
        EXPECT_EQ(detail.power(), item.power());
        EXPECT_EQ(detail.soilder_size(), item.typeid_() ? 6 : 0);
    }
    EXPECT_EQ(robots, 24);
    EXPECT_GT(all.rankitem_size(), 40) << "neighbours stand between them";
}

}  // namespace
}  // namespace korvalt::server
