/*
 * Plays the member list, the member card, the applicants and the news of the alliance window
 * against a server whose messages the tests write themselves. Messages go in through tell() in
 * protobuf's text format and taps through the pilot; requests are then read from server.said and
 * server.heard, and results from UnionData and the rows. Since the answers are told by hand, the
 * time between a request and its answer can be checked too. Each test runs on every screen of
 * allScreens(), so expected values are reckoned from the rows found.
 */
#include <gmock/gmock.h>

#include "base/Config.h"
#include "game/testing/LordTest.h"
#include "game/union/UnionJoinAfter.h"
#include "game/union/UnionMemberDialog.h"
#include "state/UnionData.h"

namespace korvalt {
namespace {

using pb::SseUnion;
using testing::HasSubstr;

constexpr const char *promote = "ShengZhi", *demote = "JianZhi", *handOver = "ZhuanRang", *expel = "KaiChu",
                     *forward = "FanYe_you", *yes = "queding";

// The members are named after their jobs, except the owner, who is the player.
constexpr const char* four = R"(
    member { uid: "1" name: "Member" job: 1 level: 9 power: 9000 totalContribute: 80 x: 299 y: 460 }
    member { uid: "3" name: "Admin" job: 3 level: 38 power: 800100 totalContribute: 9800 x: 310 y: 451 }
    member { uid: "4" name: "WWWWWWWWWWWW" job: 4 level: 45 power: 1234567 totalContribute: 23456
             weekContribute: 1200 x: 1312 y: 1455 }
    member { uid: "2" name: "Assistant" job: 2 level: 12 power: 56000 totalContribute: 640 x: 12 y: 7 })";

class UnionMembersTest : public OnAllScreens<LordTest> {
protected:
    UnionMembersTest() : OnAllScreens("members") {
        // The player has the uid of the owner in the list above, so the card of member 4 is his
        // own.
        Config->setUid("4");
        tellOwn(SseUnion::Owner, 4);
    }

    void tellOwn(SseUnion::Job job, int members) {
        tell<SseUnion>("selfUnion { id: '7' name: 'Thorn Pact' level: 3 memberNum: " +
                       std::to_string(members) + " } job: " + std::to_string(job));
    }
    // Lord i has the uid 100 + i, the level i and the power 123 * i * i, so Lord 2 is 102 with
    // 492. AreLetInOneByOne turns names back into uids by this rule.
    void tellApplicants(int number) {
        std::string lords;
        for (int i = 1; i <= number; ++i)
            lords += "apply { uid: '" + std::to_string(100 + i) + "' name: 'Lord " + std::to_string(i) +
                     "' level: " + std::to_string(i) + " power: " + std::to_string(123 * i * i) + " }";
        tell<pb::SseUnionApplyList>(lords);
    }
    void show(int tab) {
        open<UnionJoinAfter>({.tab = tab});
        pilot.wait(0.5f);
    }
    void tap(engine::Pilot::Target target) {
        pilot.tap(target);
        pilot.wait(0.5f);
    }
    // The texts of one label in all rows, from top to bottom.
    std::vector<std::string> column(const char* list, const char* label) {
        std::vector<std::string> texts;
        // The list panel has to be the container's first child. The cast is to a reference, so
        // another type throws std::bad_cast instead of giving null.
        auto& panel = dynamic_cast<ListPanel&>(*pilot.get<Widget>(list).children().front());
        for (const ListRow& row : panel.rows()) texts.push_back(row.textOf(label));
        return texts;
    }
    // Which buttons of a member's card can be pressed: promote, demote, hand over, expel.
    std::string allowed(const std::string& uid) {
        // The member must have been told before, since the result is dereferenced. The answer
        // keeps the order of the loop: "x-xx" means that all but demote can be pressed.
        auto& card = open<UnionMemberDialog>(*UnionData->member(uid));
        std::string allowed;
        for (const char* button : {promote, demote, handOver, expel})
            allowed += card.get(button).enabled() ? 'x' : '-';
        card.close();
        pilot.wait(0.5f);
        return allowed;
    }
};

INSTANTIATE_TEST_SUITE_P(Screens, UnionMembersTest, allScreens(), screenName);

TEST_P(UnionMembersTest, StandByJobAndPower) {
    std::string members = four;
    // These sixteen share job, level and power and are told in rising order. Lord 25, who has
    // given the most, is still expected before the others.
    for (int i = 10; i < 26; ++i)
        members += "member { uid: '" + std::to_string(i) + "' name: 'Lord " + std::to_string(i) +
                   "' job: 1 level: 3 power: 90 totalContribute: " + std::to_string(i) + " }";
    show(2);
    tell<pb::SseUnionMemberList>(members);
    picture("list",
            "Leader WWWWWWWWWWWW 23.4K 1.23M info Deputy Admin 9800 800K info Officer Assistant 640 56K info "
            "Member Member 80 9000 info Member Lord 25 … 1/4");
    const auto names = column("memberListContainer", "nameText");
    EXPECT_THAT(std::vector(names.begin(), names.begin() + 5),
                testing::ElementsAre("WWWWWWWWWWWW", "Admin", "Assistant", "Member", "Lord 25"));
    tap(forward);
    // The first page holds the four named members and then lords from 25 downwards. With five rows
    // that is one lord, so the next page begins with Lord 25 - (5 - 4) = 24.
    EXPECT_EQ(column("memberListContainer", "nameText").front(),
              "Lord " + std::to_string(25 - (static_cast<int>(names.size()) - 4)));

    // Forgets the requests so far, so that only those caused by the next two messages count. The
    // list holds 4 + 16 = 20 members: the same number asks for nothing, 21 asks once.
    server.heard.clear();
    tellOwn(SseUnion::Owner, 20);
    EXPECT_EQ(asked("SceUnionLoadMemberList"), 0);
    tellOwn(SseUnion::Owner, 21);
    EXPECT_EQ(asked("SceUnionLoadMemberList"), 1) << "the number of members has changed";
}

TEST_P(UnionMembersTest, CanOnlyBeGivenJobsByMembersWithTheRightToDoSo) {
    tell<pb::SseUnionMemberList>(four);
    // Even the owner can't demote a member or promote an admin. An admin can do nothing but expel,
    // and only members and assistants.
    const std::tuple<SseUnion::Job, const char*, const char*, const char*, const char*> cases[] = {
        // the player is     and looks at a member, an assistant, an admin, the owner
        {SseUnion::Owner, "x-xx", "xxxx", "-xxx", "----"},
        {SseUnion::Admin, "---x", "---x", "----", "----"},
        {SseUnion::Assistant, "----", "----", "----", "----"},
    };
    for (const auto& [job, member, assistant, admin, owner] : cases) {
        tellOwn(job, 4);
        EXPECT_EQ(allowed("1"), member) << job;
        EXPECT_EQ(allowed("2"), assistant) << job;
        EXPECT_EQ(allowed("3"), admin) << job;
        EXPECT_EQ(allowed("4"), owner) << job;
    }

    // The loop has left the player an assistant, who may press nothing. The window is opened
    // beneath the card because column() reads its list later.
    tellOwn(SseUnion::Owner, 4);
    show(2);
    // A handle, as the card closes during the test and the handle then tests as false.
    engine::Handle<Dialog> card = open<UnionMemberDialog>(*UnionData->member("1"));
    picture("card",
            "Member Member Level 9 City at (299, 460) write Power 9000 Weekly gift prestige 0 Promote Demote "
            "(grey) Make leader Expel");
    tap(promote);
    EXPECT_THAT(server.said, HasSubstr("uid: \"1\" job: 2"));
    EXPECT_FALSE(card->get(promote).enabled()) << "until the answer has come";
    // The result 200 is a refusal, so the job stays as it was. The answers further down leave the
    // result out, which protobuf reads as 0, and they count as success.
    tell<pb::SseUnionSetJob>("result: 200 uid: '1' job: 2");
    EXPECT_EQ(UnionData->member("1")->job(), SseUnion::Member);
    pilot.wait(1);
    tap(promote);
    tell<pb::SseUnionSetJob>("uid: '1' job: 2");
    EXPECT_EQ(card->textOf("jobText"), jobName(SseUnion::Assistant));
    // Only the half second of tap() lies between this tap and the last, too little for it to
    // count. The pauses of a whole second elsewhere let the next tap through.
    const auto asked = server.heard.size();
    tap(promote);
    EXPECT_EQ(server.heard.size(), asked) << "a second quick tap mustn't promote him again";
    pilot.wait(1);
    tap(promote);
    EXPECT_THAT(server.said, HasSubstr("uid: \"1\" job: 3")) << "the next job";
    tell<pb::SseUnionSetJob>("uid: '1' job: 3");

    tap(handOver);
    picture("hand_over", "Member becomes the leader, and you an ordinary member.");
    tap("quxiao");
    tap(expel);
    picture("expel", "Member has to apply again");
    tap(yes);
    EXPECT_THAT(server.said, HasSubstr("uid: \"1\" job: 0"));
    tell<pb::SseUnionSetJob>("uid: '1' job: 0");
    pilot.wait(0.5f);
    EXPECT_FALSE(card) << "he is gone";
    EXPECT_EQ(column("memberListContainer", "nameText").size(), 3u);

    card = open<UnionMemberDialog>(*UnionData->member("3"));
    pilot.wait(0.5f);
    tap(handOver);
    // Losing the right while the question is open must close the question but leave the card
    // beneath it.
    tellOwn(SseUnion::Member, 3);
    pilot.wait(0.5f);
    EXPECT_EQ(DialogManager->topDialog(), card.get())
        << "the question has closed, since the player can't hand over any more";
}

TEST_P(UnionMembersTest, AreLetInOneByOne) {
    show(2);
    tap("page_2/CheckBox_2");
    picture("nobody", "One moment…");
    tellApplicants(1);
    tap("acceptBtn");
    EXPECT_FALSE(pilot.get<Widget>("acceptBtn").enabled()) << "until the answer has come";
    tell<pb::SseUnionPermit>("result: 8002 uid: '101'");
    EXPECT_TRUE(pilot.get<Widget>("acceptBtn").enabled()) << "there was no free place";

    tellApplicants(13);
    picture("applicants",
            "13 Waiting (on) … 123 Lord 1 1 yes no 492 Lord 2 2 yes no … 1/3 next Info 13 Members");
    while (pilot.get<Widget>("page_2/page_2/FanYe_you").enabled()) tap(forward);
    // Copied before the loop, since each refusal changes the list. The answer takes its uid from
    // the name: "Lord 13" gives 13 and so 113.
    const auto last = column("applyListContainer", "nameText");
    for (const std::string& name : last) {
        tap("rejectBtn");
        tell<pb::SseUnionRefuse>("uid: '" + std::to_string(100 + std::stoi(name.substr(5))) + "'");
    }
    // With five rows the last page holds Lords 11 to 13. Once they are refused ten are left, and
    // Lord 10 ends the page before.
    EXPECT_EQ(UnionData->applicants().size(), 13 - last.size());
    EXPECT_EQ(column("applyListContainer", "nameText").back(), "Lord " + std::to_string(13 - last.size()))
        << "the last page is empty, so the one before it is shown";

    tellOwn(SseUnion::Member, 4);
    tell<pb::SseUnionApplyList>("");
    picture("not_to_decide", "You don't decide who is let in");
}

TEST_P(UnionMembersTest, ReadWhatHasHappened) {
    show(4);
    tell<pb::SseUnionMessage>("");
    picture("no_news", "Nothing has happened yet");
    const auto event = [](const std::string& key, const std::string& words) {
        return "msg { time: 1790000000 text { dickey: 'Alliance_" + key + "' " + words + " } }";
    };
    const std::string both = "param { text: 'Wilhelmina W' } param { text: 'WWWWWWWWWWWW' }";
    // A parameter is either plain text or, as dickey, the key of a phrase: KV_UNION_JOB.3 is shown
    // as Deputy. The closing num counts all entries on the server, not those in this message, and
    // gives the number of pages.
    tell<pb::SseUnionMessage>(
        event("member_attack_lost", both + "param { text: '1312, 1455' }") +
        event("member_promotion", both + "param { dickey: 'KV_UNION_JOB.3' }") +
        event("member_contribute", "param { text: 'Ann' } param { text: '1250' } param { text: '240' }") +
        event("build_levelup", "param { dickey: 'KV_Union' } param { text: '4' }") +
        event("member_fire", both) + event("member_defend_win", both + "param { text: '312, 455' }") +
        "num: 25");
    picture("log",
            "Wilhelmina W has attacked WWWWWWWWWWWW (1312, 1455) and lost. … (Deputy). … Ann has donated: "
            "+1250 progress, +240 prestige. … Alliance Hall has reached level 4. … 1/5");
    tap(forward);
    // The second page starts where the first ends, so start and length must be the same number,
    // whichever of the four page sizes the screen has.
    EXPECT_THAT(server.said,
                testing::MatchesRegex("start: (4 length: 4|5 length: 5|9 length: 9|10 length: 10)"));

    tap("page_4/CheckBox_2");
    std::string alliances;
    for (int i = 1; i <= 6; ++i)
        alliances += "union { id: '" + std::to_string(i) + "' name: '" +
                     (i % 2 ? "Thorn Pact" : "WWWWWWWWWWWW") + "' memberNum: " + std::to_string(5 * i) +
                     " level: " + std::to_string(i) + " totalPower: " + std::to_string(123456789 / i) +
                     " rank: " + std::to_string(i) + " }";
    tell<pb::SseUnionList>(alliances + " num: 25");
    picture("alliances", "1 Thorn Pact 1 5/23 123M 2 WWWWWWWWWWWW 2 10/26 61.7M");
}

}  // namespace
}  // namespace korvalt
