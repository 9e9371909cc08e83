/*
 * Plays the server to the friend window: each test taps, checks what was requested, and answers
 * with messages written as protobuf text. An empty text leaves result unset, which reads as 0 and
 * so counts as success. As the model doesn't change its guests on an answer alone, the tests send
 * a SseFriendsLoad after it to bring the new state.
 */
#include "game/friend/FriendWindow.h"

#include "game/reward/TaskCompleteWindow.h"
#include "game/testing/LordTest.h"
#include "host/Device.h"
#include "net/PlatformUtils.h"
#include "protocol/friends.pb.h"

namespace korvalt {
namespace {

class FriendWindowTest : public OnAllScreens<LordTest> {
protected:
    FriendWindowTest() : OnAllScreens("friends") {
        // Made before the window opens, because the copy button writes through this module.
        modules.make(PlatformUtils);
        window = open<FriendWindow>();
        pilot.wait(0.5f);
    }

    // Looked up on each call by the current tab, so it also follows the window when that turns to
    // another page by itself. The page must have been made already.
    View page() const { return window->get("page_" + std::to_string(window->tab())); }
    void choose(int tab) {
        window->changeTabWithIndex(tab);
        pilot.wait(0.5f);
    }
    void tap(const char* button) {
        pilot.tap(&page().get(button));
        pilot.wait(0.5f);
    }

    engine::Handle<FriendWindow> window;
};

INSTANTIATE_TEST_SUITE_P(Screens, FriendWindowTest, allScreens(), screenName);

TEST_P(FriendWindowTest, EntersAnotherCodeOnce) {
    constexpr const char* button = "TextButton";
    EXPECT_EQ(window->tab(), 2);
    tell<pb::SseFriendsLoad>("");  // he has no code of his own
    picture("invitation", "food x10K … gem x20 zhaomuka_1 x2 dijijingyandan x3");
    tap(button);
    EXPECT_EQ(asked("SceFriendsInviteCodeExchange"), 0) << "the field is empty";

    page().text("shurukuang", " ABCD2345 ");
    tap(button);
    EXPECT_EQ(server.said, "invitecode: \"ABCD2345\"");
    EXPECT_FALSE(page().get(button).enabled());
    // A refusal leaves usedCode() empty and frees the order, so the same code can be sent again,
    // which makes the second request.
    tell<pb::SseFriendsInviteCodeExchange>("result: 17001");
    tap(button);
    EXPECT_EQ(asked("SceFriendsInviteCodeExchange"), 2);

    const auto loads = asked("SceFriendsLoad");
    // After a success the model asks for the new state by itself, exactly once; the window doesn't
    // have to.
    tell<pb::SseFriendsInviteCodeExchange>("");
    EXPECT_EQ(asked("SceFriendsLoad"), loads + 1);
    tell<pb::SseFriendsLoad>("selfInviteCode: 'QRST6789' usedInviteCode: 'ABCD2345'");
    EXPECT_EQ(window->tab(), 1);
    choose(2);
    EXPECT_EQ(page().textOf("shurukuang"), "ABCD2345");
    EXPECT_FALSE(page().get(button).enabled());
    picture("invited", "ABCD2345 (grey) Redeem (grey)");
}

TEST_P(FriendWindowTest, CollectsForFriends) {
    constexpr const char *copy = "topPanel/TextButton", *all = "bottomPanel/TextButton";
    choose(1);
    EXPECT_FALSE(page().get(copy).enabled()) << "there is nothing to copy yet";
    tell<pb::SseFriendsLoad>("friend { uid: '7' name: 'Ann' level: 3 rewardid: 10002 }");
    EXPECT_EQ(FriendData->guests().size(), 1u) << "also without a code of his own";
    // Without any friend in the message Ann is gone again, since a load replaces the whole list.
    tell<pb::SseFriendsLoad>("selfInviteCode: 'QRST6789'");
    picture("nobody", "Your invite code QRST6789 … Collect all (grey)");
    EXPECT_FALSE(page().get(all).enabled());
    // One guest for each case: level 12 with 10 needed is due, level 3 with 5 needed isn't, and
    // reward 77 has no row in the table, so that even level 99 is of no use.
    tell<pb::SseFriendsLoad>(
        "selfInviteCode: 'QRST6789'"
        "friend { uid: '7' name: 'Wilhelmina W' level: 12 rewardid: 10003 }"
        "friend { uid: '8' name: 'Ravenmoor' level: 3 rewardid: 10002 }"
        "friend { uid: '9' name: 'Isolde' level: 99 rewardid: 77 }");
    std::string copied;
    host::device().setClipboard = [&](const std::string& text) { copied = text; };
    tap(copy);
    EXPECT_EQ(copied, "QRST6789");
    picture(
        "friends",
        "Wilhelmina W 12 10 Collect Ravenmoor 3 5 Collect (grey) Isolde 99 yes Collected Collect all Invite");

    const auto& list = dynamic_cast<ListPanel&>(*page().get("ScrollView").children().front());
    EXPECT_FALSE(list.row(2).get("Button").enabled());
    EXPECT_FALSE(list.row(3).get("Button").enabled()) << "the table has no such reward";
    pilot.tap(&list.row(1).get("Button"));
    EXPECT_EQ(server.said, "type: 1 uid: \"7\"");
    EXPECT_FALSE(page().get(all).enabled()) << "one at a time";
    // This answer makes the model save the old guests, and the load that follows moves uid 7 from
    // reward 10003 to 10004. So just the gifts of row 10003 are told, and level 12 isn't enough
    // for the next row.
    tell<pb::SseFriendsLevelRewardTake>("");
    tell<pb::SseFriendsLoad>("selfInviteCode: 'QRST6789' friend { uid: '7' level: 12 rewardid: 10004 }");
    EXPECT_FALSE(list.row(1).get("Button").enabled()) << "it is taken";
    pilot.wait(1);
    EXPECT_EQ(DialogManager->find<TaskCompleteWindow>()->textOf("icon1/textField"), "x20") << "gems";
    picture("brought", "gem x20 Gems zhaomuka_2 x1 Town Crier item_40001 x15 Skill Medal");
    pilot.wait(3);
    // Level 15 makes the guest due again; without that the button for all would stay grey and the
    // tap would send nothing.
    tell<pb::SseFriendsLoad>("selfInviteCode: 'QRST6789' friend { uid: '7' level: 15 rewardid: 10004 }");
    tap(all);
    EXPECT_EQ(server.said, "type: 2");
}

TEST_P(FriendWindowTest, RedeemsGiftCodes) {
    choose(3);
    picture("gift");
    page().text("shurukuang", "HARVEST");
    tap("TextButton");
    EXPECT_EQ(server.said, "cdkey: \"HARVEST\"");
    EXPECT_FALSE(page().get("TextButton").enabled());
    // Success both frees the order, which enables the button, and emits redeemed, which empties
    // the field.
    tell<pb::SseCdKeyExchange>("");
    EXPECT_TRUE(page().get("TextButton").enabled());
    EXPECT_EQ(page().textOf("shurukuang"), "") << "it can't be used again";
}

}  // namespace
}  // namespace korvalt
