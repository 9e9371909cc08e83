/*
 * Plays through the life of alliances by sending requests as the player, Bell and Cole, and by
 * reading what their own data and the shared alliance show afterwards. Small helpers build the
 * requests and hand back the refusal, so that a test reads as a row of expected answers. Some of
 * what a lord sees is derived when the rules run, which is why tests call pass(0) before they
 * look, although no time goes by. The neighbours' alliances, which the world brings along, are
 * tried too, over spans from half a minute to 300 days.
 */
#include "server/rules/Alliances.h"

#include <gmock/gmock.h>

#include "base/testing/AtHour.h"
#include "server/Lists.h"
#include "server/rules/AllianceCity.h"
#include "server/rules/Buildings.h"
#include "server/rules/Chat.h"
#include "server/rules/Resources.h"
#include "server/testing/RulesTest.h"

namespace korvalt::server {
namespace {

using pb::SseUnion;
using testing::Contains;
using testing::ElementsAre;
using testing::Not;

// The player of the base class has the uid 1, Bell has 2 and Cole has 3. log() and several tests
// use these uids as literals.
class AlliancesTest : public RulesTest {
protected:
    // The base class and the members bell and cole are built before this body runs, so the loop
    // can take their addresses.
    AlliancesTest() {
        for (Player* lord : {&player, &bell, &cole}) {
            world.attempt([&] { gain(*world.find(lord->uid()), pb::SseResource::GOLD, 600'000); });
        }
    }

    template <class Request>
    static Request to(const std::string& id) {
        Request request;
        // Some requests name a lord in uid, others an alliance in id. The branch is chosen when
        // the template is compiled, so a request needs just one of the two setters.
        if constexpr (requires { request.set_uid(id); })
            request.set_uid(id);
        else
            request.set_id(id);
        return request;
    }
    Refusal create(Player& lord, const std::string& name) {
        pb::SceUnionCreate request;
        request.set_name(name);
        return ask(lord, request);
    }
    Refusal apply(Player& lord, const std::string& alliance) {
        return ask(lord, to<pb::SceUnionApply>(alliance));
    }
    Refusal permit(Player& lord, const Player& applicant) {
        return ask(lord, to<pb::SceUnionPermit>(applicant.uid()));
    }
    // The job None throws the member out.
    Refusal setJob(Player& lord, const Player& member, SseUnion::Job job) {
        auto request = to<pb::SceUnionSetJob>(member.uid());
        request.set_job(job);
        return ask(lord, request);
    }
    // The player has founded one, and let Bell in.
    void ally() {
        // A failed ASSERT leaves this helper but not the test that called it, which then goes on
        // without the alliance.
        ASSERT_EQ(create(player, "Oak"), none);
        ASSERT_EQ(apply(bell, idOf(player)), none);
        ASSERT_EQ(permit(player, bell), none);
    }
    // Empty when the lord belongs to no alliance. The reference follows his data, so a test that
    // needs the id after he has left must copy it first.
    static const std::string& idOf(const Player& lord) { return lord.alliance().selfunion().id(); }
    // Reads the alliance of lord 1, so he must still belong to one when this is called.
    std::vector<std::string> log() {
        std::vector<std::string> events;
        for (const auto& entry : allianceOf("1")->log()) events.push_back(entry.text().dickey());
        return events;
    }

    Player& bell = world.admit("2", 1, "Bell");
    Player& cole = world.admit("3", 1, "Cole");
};

TEST_F(AlliancesTest, AreFoundedJoinedAndRun) {
    EXPECT_EQ(create(player, "Two words"), Refusal::NameForbidden);
    EXPECT_EQ(create(player, "highKeep"), Refusal::AllianceName);
    EXPECT_EQ(create(player, "Oak"), none);
    EXPECT_EQ(create(player, "Elm"), Refusal::Impossible) << "one is enough";
    EXPECT_EQ(create(cole, "Elm"), none);
    const std::string oak = idOf(player), elm = idOf(cole);

    EXPECT_EQ(apply(bell, oak), none);
    EXPECT_EQ(apply(bell, oak), Refusal::Impossible);
    EXPECT_EQ(apply(bell, elm), none);
    // Applications to several alliances may stand side by side; the second one doesn't replace the
    // first.
    EXPECT_THAT(bell.alliance().applyunion(), ElementsAre(oak, elm));
    EXPECT_EQ(player.alliance_applicants().apply(0).name(), "Bell");
    EXPECT_EQ(permit(bell, bell), Refusal::Impossible) << "others decide";
    EXPECT_EQ(permit(player, bell), none);
    EXPECT_EQ(idOf(bell), oak);
    // Joining Oak has withdrawn Bell's application at Elm as well.
    EXPECT_EQ(cole.alliance_applicants().apply_size(), 0);

    EXPECT_EQ(setJob(bell, player, SseUnion::None), Refusal::Impossible);
    EXPECT_EQ(setJob(player, bell, SseUnion::Admin), Refusal::Impossible) << "one step after the other";
    // From Member to Assistant is one step, while Admin was refused just before. Handing over the
    // ownership isn't bound to these steps: another test makes a plain member the owner at once.
    EXPECT_EQ(setJob(player, bell, SseUnion::Assistant), none);
    EXPECT_EQ(ask(pb::SceUnionQuit()), Refusal::Impossible) << "who would lead the others?";
    EXPECT_EQ(setJob(player, bell, SseUnion::Owner), none);
    // There is one owner at a time, so the former one falls back to Member, and Bell can now throw
    // him out.
    EXPECT_EQ(player.alliance().job(), SseUnion::Member);
    EXPECT_EQ(setJob(bell, player, SseUnion::None), none);
    EXPECT_EQ(idOf(player), "");
    EXPECT_EQ(ask(bell, pb::SceUnionQuit()), none);
    EXPECT_EQ(apply(player, oak), Refusal::Impossible) << "it is gone with its last member";
}

TEST_F(AlliancesTest, WriteToWhoIsAwayWhatTheyHaveDecidedAboutHim) {
    // The text key of the last letter, or an empty string when there are no letters.
    const auto newest = [](const Player& lord) {
        return lord.letter().empty() ? "" : lord.letter().rbegin()->systemtext().text().dickey();
    };
    ally();
    EXPECT_EQ(newest(bell), "KV_LETTER_LET_IN");
    EXPECT_EQ(apply(cole, idOf(player)), none);
    EXPECT_EQ(ask(player, to<pb::SceUnionRefuse>(cole.uid())), none);
    EXPECT_EQ(newest(cole), "KV_LETTER_TURNED_DOWN");
    // The refusal has used up Cole's application, so there is nothing left to permit.
    EXPECT_EQ(permit(player, cole), Refusal::Decided);
    EXPECT_EQ(setJob(player, bell, SseUnion::Owner), none);
    EXPECT_EQ(newest(bell), "KV_LETTER_ROLE");
    // From here on lord 1 counts as present and the others as away. What is decided about him must
    // then leave his letter counter as it was.
    world.isHere = [](const std::string& uid) { return uid == "1"; };
    const int letters = player.last_letter();
    EXPECT_EQ(setJob(bell, player, SseUnion::None), none);
    EXPECT_EQ(player.last_letter(), letters) << "he is told at once";
}

TEST_F(AlliancesTest, OutliveARestart) {
    std::string name;
    // Builds a second world over the same folder, so whatever a later round finds must have come
    // from the files.
    const auto reopen = [&](const auto& use) {
        World again(1'700'000'000, folders.writable + "/");
        use(again, again.admit("1"));
    };
    reopen([&](World& world, Player& owner) {
        world.attempt([&] { found(*server::world().find("1"), "Oak"); });
        // The founding of Elm is followed by a refusal within the same attempt, so it must be
        // undone as a whole and never reach the files.
        EXPECT_TRUE(world.attempt([&] {
            found(*server::world().find("1"), "Elm");
            require(false, Refusal::Level);
        }));
        // The reference was taken before the refused attempt, and must still lead to the player
        // after it.
        EXPECT_EQ(owner.uid(), "1");
    });
    reopen([&](World& world, Player& owner) {
        world.pass(owner.now());
        EXPECT_EQ(owner.alliance().selfunion().name(), "Oak");
        for (const Alliance& alliance : world.alliances().alliance()) EXPECT_NE(alliance.name(), "Elm");
    });
}

TEST_F(AlliancesTest, RiseByWhatTheirMembersGive) {
    ally();
    gain(player, pb::SseResource::WOOD, 10'000'000);
    player.mutable_user()->set_gem(1000);
    pb::SceUnionContribute gift;
    gift.set_restype(pb::SceUnionContribute::Wood);
    // The first five gifts that are accepted go to one technology. The type 0 further down gives
    // to the hall itself.
    gift.set_type(pb::SseUnionCity::DefendHarmDecrease);
    EXPECT_EQ(ask(gift), Refusal::Impossible) << "the hall is too low";
    gift.set_type(pb::SseUnionCity::HitRate);
    for (int i = 0; i < 4; ++i) EXPECT_EQ(ask(gift), none);
    gift.set_usegem(true);
    EXPECT_EQ(ask(gift), none);
    // The gift with gems has cost 80. The flag stays set in the request, so the sixth gift is paid
    // in gems too.
    EXPECT_EQ(player.user().gem(), 920);
    gift.set_type(0);
    EXPECT_EQ(ask(gift), none);
    EXPECT_EQ(ask(gift), Refusal::Impossible) << "no more today";

    EXPECT_EQ(bell.alliance_city().tech(0).level(), 1);
    // The five gifts bring 345 progress. The first level takes 200 of it, and 145 are left towards
    // the second.
    EXPECT_EQ(bell.alliance_city().tech(0).progress(), 10 + 20 + 30 + 45 + 240 - 200);
    EXPECT_EQ(bell.alliance_city().progress(), 360);
    EXPECT_EQ(allianceBonus(player, pb::SseUnionCity::HitRate), 1);
    // The member's own contribution grows by other amounts than the progress, and gifts to the
    // technology and to the hall add up in one sum, here 452.
    EXPECT_EQ(allianceOf("1")->member(0).contribution(), 5 + 10 + 15 + 22 + 160 + 240);
    EXPECT_THAT(log(), Contains("Alliance_build_levelup"));

    EXPECT_EQ(ask(pb::SceUnionQuit()), Refusal::Impossible);
    EXPECT_EQ(setJob(player, bell, SseUnion::Owner), none);
    EXPECT_EQ(ask(pb::SceUnionQuit()), none);
    // The six gifts of today stay counted after he has left, or he could quit and join again to
    // give more. The bonus, however, goes with the membership.
    EXPECT_EQ(player.alliance().contributenum(0).contributenum(), 6) << "leaving renews nothing";
    EXPECT_EQ(allianceBonus(player, pb::SseUnionCity::HitRate), 0);
    pass(24 * 3600);
    EXPECT_EQ(player.alliance().contributenum_size(), 0);
}

TEST_F(AlliancesTest, CountTheGiftsOfAWeekUntilMondayBeginsForThePlayer) {
    // In this notation the sign is turned round: EAST-8 is eight hours ahead of UTC.
    const AtHour zone("EAST-8");
    ally();
    // It is 15:59 on Sunday in UTC and 23:59 for the player. A minute later his Monday begins
    // while UTC still has Sunday, so a week counted in UTC would still show 5.
    constexpr int lastMinuteOfSunday = 1'700'409'540;
    world.pass(lastMinuteOfSunday);
    pb::SceUnionContribute gift;
    gift.set_restype(pb::SceUnionContribute::Wood);
    ASSERT_EQ(ask(gift), none);
    const auto ofThisWeek = [&] {
        const auto answer = world.answer(player, pb::SceUnionLoadMemberList());
        return static_cast<const pb::SseUnionMemberList&>(*answer).member(0).weekcontribute();
    };
    EXPECT_EQ(ofThisWeek(), 5);
    pass(60);
    EXPECT_EQ(ofThisWeek(), 0);
}

TEST_F(AlliancesTest, HelpEachOther) {
    ally();
    auto& work = *player.mutable_city()->add_action();
    work.set_id(pb::SseCity::Castle);
    work.set_time(player.now() + 10'000);
    // A copy, because the work itself is shortened and later removed.
    const auto unhelped = work;
    pb::SceUnionHelpRequest request;
    request.set_type(pb::SceUnionHelpRequest::City);
    request.set_id(pb::SseCity::Academy);
    EXPECT_EQ(ask(request), none) << "nobody works there any more";
    request.set_id(pb::SseCity::Castle);
    EXPECT_EQ(ask(request), none);
    EXPECT_EQ(ask(request), Refusal::Impossible) << "they know";
    EXPECT_EQ(player.alliance().helpsentnum(), 5);
    EXPECT_EQ(player.alliance_help().help_size(), 0);
    ASSERT_EQ(bell.alliance_help().help_size(), 1);

    // Empties the news gathered so far, so that the count below holds just what Bell's help
    // causes.
    world.takeNews();
    pb::SceUnionHelp help;
    // The same entry stands twice in one message; the second must fail although the first has just
    // succeeded.
    for (int i = 0; i < 2; ++i) {
        auto& entry = *help.add_unionhelp();
        entry.set_uid("1");
        entry.set_type(request.type());
        entry.set_id(request.id());
        entry.set_level(player.city().construction(0).level());
    }
    const auto answer = world.answer(bell, help);
    const auto& results = static_cast<const pb::SseUnionHelp&>(*answer).unionhelp();
    EXPECT_EQ(results[0].result(), 0);
    EXPECT_NE(results[1].result(), 0) << "each helps once";
    // One help takes 300 seconds off, so 10'000 become 9'700.
    EXPECT_EQ(player.city().action(0).time(), unhelped.time() - 300);
    EXPECT_EQ(world.takeNews().size(), 1u);
    pass(0);
    EXPECT_EQ(bell.alliance_help().help_size(), 0);

    player.mutable_city()->clear_action();
    // The rules must see the city once without the work. If the work came back before that,
    // nothing would have ended the request.
    pass(0);
    *player.mutable_city()->add_action() = unhelped;
    pass(0);
    EXPECT_EQ(bell.alliance_help().help_size(), 0) << "a request ends with the work";
    EXPECT_EQ(ask(request), none);
    // The new request stands alone; the old one hasn't stayed beside it.
    EXPECT_EQ(allianceOf("1")->request_size(), 1);
}

TEST_F(AlliancesTest, OneHelpsAllWhoAreNearlyDone) {
    ally();
    ASSERT_EQ(apply(cole, idOf(player)), none);
    ASSERT_EQ(permit(player, cole), none);
    pb::SceUnionHelpRequest request;
    request.set_type(pb::SceUnionHelpRequest::City);
    request.set_id(pb::SseCity::Castle);
    pb::SceUnionHelp help;
    for (Player* lord : {&player, &bell, &cole}) {
        auto& work = *lord->mutable_city()->add_action();
        work.set_id(pb::SseCity::Castle);
        // The 100 seconds are less than the 300 that one help takes off, so a single help finishes
        // the work.
        work.set_time(lord->now() + 100);
        ASSERT_EQ(ask(*lord, request), none);
        auto& entry = *help.add_unionhelp();
        entry.set_uid(lord->uid());
        entry.set_type(request.type());
        entry.set_id(request.id());
        entry.set_level(1);
    }
    world.answer(cole, help);
    pass(0);
    for (const Player* lord : {&player, &bell}) EXPECT_EQ(levelOf(*lord, pb::SseCity::Castle), 2);
    // Cole's message names his own work too, but nobody helps himself, and his castle stays at
    // level 1.
    EXPECT_EQ(levelOf(cole, pb::SseCity::Castle), 1);
}

TEST_F(AlliancesTest, NeighboursLetThePlayerInHelpAndJoin) {
    // Looks the ids up by name. A name that isn't there would give an empty id.
    std::map<std::string, std::string> ids;
    for (const Alliance& alliance : world.alliances().alliance()) ids[alliance.name()] = alliance.id();
    EXPECT_EQ(apply(player, ids["Longtable"]), Refusal::AllianceFull);
    EXPECT_EQ(apply(player, ids["Frostgate"]), none);
    pass(60);
    EXPECT_EQ(player.alliance().applyunion_size(), 0);
    EXPECT_EQ(idOf(player), "") << "they refuse everybody";
    EXPECT_EQ(apply(player, ids["Hearthfire"]), none);
    pass(60);
    EXPECT_EQ(idOf(player), ids["Hearthfire"]);

    auto& work = *player.mutable_city()->add_action();
    work.set_id(pb::SseCity::Castle);
    work.set_time(player.now() + 100'000);
    pb::SceUnionHelpRequest request;
    request.set_type(pb::SceUnionHelpRequest::City);
    request.set_id(pb::SseCity::Castle);
    // Kept as a number, because the work's own time changes with every help.
    const int end = work.time();
    EXPECT_EQ(ask(request), none);
    pass(30);
    EXPECT_EQ(player.city().action(0).time(), end - 300);
    pass(90);
    // Two minutes after the request four members have helped, which makes 1'200 seconds.
    EXPECT_EQ(player.city().action(0).time(), end - 4 * 300);
    pass(3600);
    EXPECT_GT(player.alliance_help().help_size() + player.alliance_city().progress(), 0) << "they take part";
    pass(6 * 3600);
    EXPECT_FALSE(linesFor(player, 0).empty()) << "and they talk";
    // The ids given out since then serve as a measure of how much was done for him while 300 days
    // were made up for.
    const int before = player.last_id();
    passDays(300);
    EXPECT_EQ(player.alliance_city().level(), 10) << "they have gone on without him";
    EXPECT_LT(player.last_id() - before, 1000) << "but not in so many steps that he would have to wait";

    EXPECT_EQ(create(bell, "Oak"), none);
    pass(200);
    ASSERT_EQ(bell.alliance_applicants().apply_size(), 2);
    // A copy, since the entry leaves the list when the applicant is let in.
    const auto applicant = bell.alliance_applicants().apply(0);
    EXPECT_GT(applicant.power(), 0);
    EXPECT_EQ(ask(bell, to<pb::SceUnionPermit>(applicant.uid())), none);
    EXPECT_EQ(bell.alliance().selfunion().membernum(), 2);
    const int power = bell.alliance().selfunion().totalpower();
    world.find(applicant.uid());  // becomes a player
    pass(0);
    // The power that was estimated for the neighbour gives way to that of a real player. The total
    // may shift by a fifth and 50 more: with 1'000 before, from 750 to 1'250.
    EXPECT_NEAR(bell.alliance().selfunion().totalpower(), power, power / 5 + 50);
}

}  // namespace
}  // namespace korvalt::server
