// Two lords invite each other and compare their power through the real server.
#include "app/testing/EachServer.h"
#include "app/testing/LocalGameTest.h"
#include "game/friend/FriendWindow.h"
#include "game/power/BattleCapacityWindow.h"
#include "game/power/PowerCard.h"
#include "game/reward/TaskCompleteWindow.h"
#include "protocol/friends.pb.h"
#include "server/testing/Client.h"
#include "state/UserData.h"

namespace korvalt {
namespace {

// Puts a full client, playing as Ada, and a protocol client called Bell into the same game before
// a test begins. One test passes invite codes in both directions and counts the gems they bring;
// the other shares a power card in the world chat and opens it from both sides. Answers come later
// than the taps, so the steps wait for the state they rely on.
class FriendsTest : public EachServer<LocalGameTest> {
protected:
    FriendsTest() {
        road.enterAsNewPlayer("Ada");
        bell.enterGame("Bell");
    }

    // Initialised after the base class and before the constructor's body, so the server exists
    // when its address is asked for, and this client exists when Bell enters.
    server::Client bell{server.address()};
};

INSTANTIATE_TEST_SUITE_P(Servers, FriendsTest, eachServer, testing::PrintToStringParamName());

TEST_P(FriendsTest, CodesBringFriendsAndGifts) {
    auto& window = open<FriendWindow>();
    // The code is empty until the server has told it, and Bell would otherwise send an empty one.
    road.waitUntil("the codes", [] { return !FriendData->ownCode().empty(); });
    pb::SceFriendsInviteCodeExchange invitation;
    invitation.set_invitecode(FriendData->ownCode());
    bell.send(invitation);
    EXPECT_EQ(bell.next<pb::SseFriendsInviteCodeExchange>().result(), 0);
    road.waitUntil("Bell", [] { return FriendData->guests().size() == 1; });

    server->change("Bell", [](server::Player& player) { player.mutable_user()->set_level(5); });
    window.changeTabWithIndex(1);
    // The list was filled before Bell rose to level 5, so it is asked for again.
    FriendData->load();
    road.waitUntil("her fifth level", [] { return FriendData->guests().front().isDue(); });
    const int gems = UserData->gems();
    pilot.tap("bottomPanel/TextButton");
    road.waitUntil("the reward", [&] { return UserData->gems() == gems + 10; });
    road.waitUntil("what it is", [] { return DialogManager->find<TaskCompleteWindow>(); });
    EXPECT_FALSE(FriendData->guests().front().isDue());
    road.waitUntil("the window again", [] { return !DialogManager->find<TaskCompleteWindow>(); });

    window.changeTabWithIndex(2);
    pilot.wait(0.5f);
    bell.send(pb::SceFriendsLoad());
    pilot.type("shurukuang", bell.next<pb::SseFriendsLoad>().selfinvitecode());
    pilot.tap("TextButton");
    // Counted from the same start as before: 10 gems for Bell's level and 20 for Bell's code make
    // 30.
    road.waitUntil("the gifts", [&] { return UserData->gems() == gems + 10 + 20; });
    road.waitUntil("the other tab", [&] { return window.tab() == 1; });
}

TEST_P(FriendsTest, LordsSeeEachOthersPower) {
    open<BattleCapacityWindow>();
    pilot.wait(0.5f);
    road.open("TextButton_fenxiang", "TextButton_shijie");
    pilot.tap("TextButton_shijie");
    pb::SceLoadShareData request;
    request.set_infotype(pb::SceShareInfo::Power);
    // The id of the share is known from the notification in the chat, so that message must be read
    // before the request can be sent.
    request.set_shareid(bell.next<pb::SseChat>().sharenotification().notificationid());
    bell.send(request);
    EXPECT_EQ(bell.next<pb::SseLoadShareData>().powerdata().name(), "Ada");

    DialogManager->closeAll(true);
    pilot.wait(0.5f);
    pilot.tap("Button_liaotian");
    pilot.wait(0.5f);
    pilot.tap("chat_line");
    road.waitUntil("her own card", [] { return DialogManager->find<BattleCapacityShare>(); });
}

}  // namespace
}  // namespace korvalt
