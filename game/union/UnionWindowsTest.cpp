/*
 * Plays the windows for a lord without an alliance (list, search, founding) and the main page for
 * one who has joined, on every screen of allScreens(). The tests write the server's messages
 * themselves and read the requests from server.said and server.heard. They follow one lord's way
 * in and out: applying, founding, writing the notice, leaving, and they check what a window does
 * when the server refuses or the alliance changes while a question is open.
 */
#include <gmock/gmock.h>

#include "base/GameData.h"
#include "game/testing/LordTest.h"
#include "game/union/UnionDetail.h"
#include "game/union/UnionJoinAfter.h"
#include "game/union/UnionJoinBefore.h"
#include "game/union/UnionManager.h"
#include "state/ResourceData.h"
#include "state/UnionData.h"

namespace korvalt {
namespace {

using pb::SseUnion;
using testing::HasSubstr;

constexpr const char *back = "zuo", *forward = "you", *pageNumber = "yeshu", *look = "anniu", *ask = "apply",
                     *createButton = "createBtn", *nameField = "ImageView_shurukuang", *leave = "tuichuBtn",
                     *noticeField = "shurukuang", *chosenTab = "CheckBox_1", *yes = "queding";

class UnionWindowsTest : public OnAllScreens<LordTest> {
protected:
    UnionWindowsTest() : OnAllScreens("union") {
        // Each test begins outside an alliance. The answer is told as well, since leave() alone is
        // only half of the exchange.
        UnionData->leave();
        tell<pb::SseUnionQuit>("");
    }

    void show(int tab = 1) {
        UnionManager::open({.tab = tab});
        pilot.wait(0.5f);
    }
    void tap(engine::Pilot::Target target) {
        pilot.tap(target);
        pilot.wait(0.5f);
    }
    std::string textOf(const char* widget) { return View(pilot.get<Widget>(widget)).textOf(""); }
    bool isEnabled(const char* widget) { return pilot.get<Widget>(widget).enabled(); }

    // The id, the number of members, the level and the power all follow from the rank: rank 2 is
    // a2 with 10 members, level 2 and 12345678 / 2 = 6172839, shown as 6.17M.
    static std::string alliances(const std::vector<int>& ranks) {
        std::string told;
        for (const int rank : ranks)
            told += "union { id: 'a" + std::to_string(rank) + "' name: '" +
                    (rank % 2 ? "Thorn Pact" : "WWWWWWWWWWWW") + "' memberNum: " + std::to_string(5 * rank) +
                    " level: " + std::to_string(rank) + " totalPower: " + std::to_string(12345678 / rank) +
                    " rank: " + std::to_string(rank) + " } ";
        return told;
    }
    void tellOwn(SseUnion::Job job, int members, const std::string& notice = "") {
        tell<SseUnion>("selfUnion { id: 'a7' name: 'Thorn Pact' memberNum: " + std::to_string(members) +
                       " level: 7 totalPower: 1234567 ownerName: 'Wilhelmina W' rank: 3 notice: '" + notice +
                       "' } helpSentNum: 4 job: " + std::to_string(job));
        pilot.wait(0.7f);
    }
};

INSTANTIATE_TEST_SUITE_P(Screens, UnionWindowsTest, allScreens(), screenName);

TEST_P(UnionWindowsTest, AllAlliancesInPages) {
    show();
    EXPECT_FALSE(isEnabled(forward));
    // The number of rows depends on the screen, so it is read from the window's own request. The 8
    // skips the characters of "length: ", and stoi stops behind the digits.
    const int rows = [&] {
        const size_t length = server.said.find("length: ");
        return std::stoi(server.said.substr(length + 8));
    }();
    tell<SseUnion>("applyunion: 'a2' applyunion: 'a3'");
    // One more than two full pages makes three. With five rows that is 11 alliances, and the third
    // page starts at 10.
    tell<pb::SseUnionList>(alliances({1, 2, 3, 4, 5, 6}) + "num: " + std::to_string(2 * rows + 1));
    EXPECT_EQ(textOf(pageNumber), "1/3");
    picture("all",
            "1 Thorn Pact Level 1 5/23 12.3M View 2 WWWWWWWWWWWW Level 2 Applied 10/26 6.17M … Thorn Pact "
            "Level 3 Applied … Level 4 20/32 … 1/3");
    tap(forward);
    tap(forward);
    EXPECT_THAT(server.said, HasSubstr("start: " + std::to_string(2 * rows)));
    EXPECT_FALSE(isEnabled(forward));

    DialogManager->find<UnionJoinBefore>()->close();
    pilot.wait(0.5f);
    show();
    EXPECT_THAT(server.said, HasSubstr("start: " + std::to_string(2 * rows)))
        << "it opens on the page that was shown last";
    // Now there is only one page, while the window stands on the third. It has to ask again from
    // the start rather than show nothing.
    tell<pb::SseUnionList>("num: " + std::to_string(rows));
    EXPECT_THAT(server.said, HasSubstr("start: 0")) << "the last page is gone";
    tell<pb::SseUnionList>("num: 0");
    EXPECT_EQ(textOf(pageNumber), "1/1");
    EXPECT_FALSE(isEnabled(back));
    picture("none", "There are no alliances yet");
}

TEST_P(UnionWindowsTest, ApplyingAndWithdrawing) {
    show(2);
    picture("nothing_found");
    pilot.type("shurukuang", "thorn");
    tap("searchButton");
    EXPECT_EQ(server.said, "name: \"thorn\"");
    tell<pb::SseUnionSearch>(alliances({5, 9, 2}));
    picture("found", "2 WWWWWWWWWWWW Level 2 10/26 6.17M View 5 Thorn Pact Level 5");
    // Each row has a button of this name, and the request shows that the one in the last row was
    // hit.
    tap(look);
    EXPECT_EQ(server.said, "id: \"a9\"") << "the alliance with the lowest rank is last";
    tell<pb::SseUnionDetail>("");
    EXPECT_FALSE(DialogManager->find<UnionDetail>()) << "the alliance no longer exists";

    // The detail window opens when this message comes, so telling it again brings the window back
    // after it has closed.
    const auto describe = [&] {
        tell<pb::SseUnionDetail>(
            "id: 'a2' name: 'WWWWWWWWWWWW' memberNum: 10 level: 2 totalPower: 6172839 rank: 2 ownerName: "
            "'Wilhelmina W' notice: "
            "'我们每晚在湖边集合，请带上面包和火把。远征之前先互相帮助，赢了战斗要分享喜悦。'");
        pilot.wait(0.5f);
    };
    describe();
    picture("detail", "Leader Level Members Place Power Wilhelmina W 2 10/26 2 6.17M");
    // Tapped without the pause of tap(), to see the button before an answer has come.
    pilot.tap(ask);
    EXPECT_EQ(server.heard.back(), "SceUnionApply");
    EXPECT_FALSE(isEnabled(ask)) << "once is enough";
    tell<pb::SseUnionApply>("id: 'a2'");
    tell<SseUnion>("applyunion: 'a2'");
    pilot.wait(0.5f);
    EXPECT_FALSE(DialogManager->find<UnionDetail>());

    describe();
    pilot.tap(ask);
    EXPECT_EQ(server.heard.back(), "SceUnionCancelApply");
    // The result 200 is a refusal, so the application has to stay.
    tell<pb::SseUnionCancelApply>("id: 'a2' result: 200");
    EXPECT_TRUE(UnionData->hasApplied("a2")) << "the server has refused it";
}

TEST_P(UnionWindowsTest, FoundingOne) {
    auto& gold = *lord.mutable_resource()->mutable_res(4);
    const auto own = [&](int amount) {
        // Changes the lord's own resources and tells them to the game, so the window has to follow
        // while it is open.
        gold.set_base(amount);
        tell(lord.resource());
        pilot.wait(0.1f);
    };
    own(GameDataUnion::createcost - 1000);
    show(3);
    EXPECT_FALSE(isEnabled(createButton));
    picture("too_poor", "It takes 500K gold. You have: 499K Create alliance (grey)");
    own(GameDataUnion::createcost);
    picture("create", "You have: 500K Create alliance All");
    // Neither an empty name nor one of seven Chinese characters may reach the server, though the
    // ten characters of Thorn Pact do. The tap on yes would confirm a question if one came up.
    for (const char* name : {"", "七个字的联盟名"}) {
        DialogManager->find<UnionJoinBefore>()->text(nameField, name);
        tap(createButton);
        tap(yes);
    }
    EXPECT_EQ(asked("SceUnionCreate"), 0);
    DialogManager->find<UnionJoinBefore>()->text(nameField, "Thorn Pact");
    tap(createButton);
    EXPECT_EQ(asked("SceUnionCreate"), 0);
    picture("ask_to_found", "Create ThornPact? It takes 500K of your gold.");
    tap(yes);
    EXPECT_EQ(asked("SceUnionCreate"), 1);
    // The answer alone must not switch windows, nor must the news that the lord now owns an
    // alliance.
    tell<pb::SseUnionCreate>("");
    tellOwn(SseUnion::Owner, 1);
    EXPECT_FALSE(DialogManager->find<UnionJoinAfter>()) << "only the button of the box opens it";
    picture("founded");
}

TEST_P(UnionWindowsTest, TheOwnerWritesTheNotice) {
    tellOwn(SseUnion::Owner, 3);
    show();
    picture("owner", "Wilhelmina W 7 3/41 4/12 … Leave (grey)");
    // Entering and leaving the field without a change must not send the notice again.
    tap(noticeField);
    tap(chosenTab);
    EXPECT_EQ(asked("SceUnionSetNotice"), 0) << "he has only looked at it";

    pilot.type(noticeField, "Bring bread");
    // News of the alliance comes at any time and carries the old notice, which must not replace
    // the text being typed.
    tellOwn(SseUnion::Owner, 4);
    EXPECT_EQ(textOf(noticeField), "Bring bread") << "he is still typing";
    pilot.tap(chosenTab);
    EXPECT_EQ(server.said, "notice: \"Bring bread\"");
    // After a refusal the field goes back to the notice that the server told last, which is empty
    // here.
    tell<pb::SseUnionSetNotice>("result: 200");
    EXPECT_EQ(textOf(noticeField), "") << "it was refused";

    tellOwn(SseUnion::Member, 12,
            "我们每晚在湖边集合，请带上面包和火把。远征之前先互相帮助，赢了战斗要分享喜悦。");
    picture("member", "12/41 4/12 … Leave Help");
}

TEST_P(UnionWindowsTest, LeavingAndBeingExpelled) {
    tellOwn(SseUnion::Owner, 2);
    show();
    tap(leave);
    EXPECT_FALSE(pilot.sees("quxiao")) << "the owner can't leave while there are other members";
    tap(yes);
    tellOwn(SseUnion::Owner, 1);
    tap(leave);
    picture("dissolve", "You are the last member.");
    // The question said that he was the last member. With a second one that is wrong, so it has to
    // close before he can confirm it.
    tellOwn(SseUnion::Owner, 2);
    EXPECT_FALSE(pilot.sees(yes)) << "somebody has joined meanwhile";

    tellOwn(SseUnion::Member, 2);
    tap(leave);
    picture("leave", "have to apply again to come back.");
    tap(yes);
    EXPECT_EQ(server.heard.back(), "SceUnionQuit");
    tell<pb::SseUnionQuit>("");
    // An empty message means that the lord has no alliance, and the window for joining one takes
    // the place of the other.
    tell<SseUnion>("");
    pilot.wait(0.7f);
    EXPECT_TRUE(DialogManager->find<UnionJoinBefore>());
    EXPECT_FALSE(DialogManager->find<UnionJoinAfter>());
}

}  // namespace
}  // namespace korvalt
