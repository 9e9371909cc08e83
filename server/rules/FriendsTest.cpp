/*
 * Checks what invite codes bring to host and guest, how a neighbour visits and grows, and that
 * gift codes work once. Everything goes through clients' requests, while levels are set by hand or
 * rise as `pass` moves the clock. Asking for the friends isn't a mere look: the first time, it
 * also starts the wait for the neighbour.
 */
#include "server/rules/Friends.h"

#include "base/GameData.h"
#include "protocol/friends.pb.h"
#include "server/Lists.h"
#include "server/testing/RulesTest.h"

namespace korvalt::server {
namespace {

class FriendsTest : public RulesTest {
protected:
    pb::SseFriendsLoad friends() {
        return dynamic_cast<const pb::SseFriendsLoad&>(*world.answer(player, pb::SceFriendsLoad()));
    }
    Refusal enter(Player& guest, const std::string& code) {
        pb::SceFriendsInviteCodeExchange request;
        request.set_invitecode(code);
        return ask(guest, request);
    }
    // Without a uid, it asks for all rewards that are due.
    Refusal take(const std::string& uid = "") {
        pb::SceFriendsLevelRewardTake request;
        request.set_type(uid.empty() ? pb::SceFriendsLevelRewardTake::TakeType_All
                                     : pb::SceFriendsLevelRewardTake::TakeType_Single);
        request.set_uid(uid);
        return ask(request);
    }
    Refusal redeem(const std::string& code) {
        pb::SceCdKeyExchange request;
        request.set_cdkey(code);
        return ask(request);
    }
};

TEST_F(FriendsTest, CodesBringGiftsToBothSides) {
    Player &ann = world.admit("2", 1, "Ann"), &bob = world.admit("3", 2, "Bob");
    const std::string code = friends().selfinvitecode();
    EXPECT_EQ(enter(player, code), Refusal::CodeUnknown) << "it is his own";
    EXPECT_EQ(enter(ann, "NOBODY"), Refusal::CodeUnknown);
    const int gems = ann.user().gem();
    // Blanks around the code do no harm.
    EXPECT_EQ(enter(ann, " " + code + " "), none);
    EXPECT_EQ(ann.user().gem(), gems + 20);
    EXPECT_EQ(enter(ann, inviteCodeOf("3")), Refusal::CodeUsed);
    EXPECT_EQ(enter(bob, code), none) << "friends may live in other regions";

    EXPECT_EQ(take("2"), Refusal::Impossible) << "she is too young";
    ann.mutable_user()->set_level(10);
    bob.mutable_user()->set_level(30);
    const int before = player.user().gem();
    // Two of Ann's rewards are due at level 10, but a request for a single guest takes just one.
    EXPECT_EQ(take("2"), none);
    EXPECT_EQ(player.user().gem(), before + 10);
    EXPECT_EQ(take(), none);
    // The first 10 came from Ann before. Now her second reward brings 20, and Bob's five at level
    // 30 bring 10 to 50.
    EXPECT_EQ(player.user().gem(), before + 10 + 20 + (10 + 20 + 30 + 40 + 50));
    EXPECT_EQ(take(), Refusal::Impossible) << "each comes once";
    EXPECT_EQ(friends().friend__size(), 2) << "Bob stays, though nothing is left to come from him";
}

TEST_F(FriendsTest, ANeighbourComesAndRises) {
    // This first request starts the half hour that passes next.
    EXPECT_EQ(friends().friend__size(), 0);
    pass(1800);
    ASSERT_EQ(friends().friend__size(), 1);
    EXPECT_EQ(friends().friend_(0).level(), 5);
    const Player& guest = *world.find(friends().friend_(0).uid());
    const auto& letter = player.letter().rbegin()->systemtext().text();
    EXPECT_EQ(letter.dickey(), "KV_LETTER_GUEST") << "he isn't a stranger to the player";
    EXPECT_EQ(letter.param(0).text(), guest.user().name());
    const int young = guest.user().power();
    // Rising from level 5 to 30 takes 25 visits, an hour apart, so 30 hours are more than enough.
    pass(30 * 3600);
    EXPECT_EQ(friends().friend_(0).level(), 30);
    EXPECT_GT(guest.user().power(), 20 * young) << "his city and army grow with him";
    EXPECT_EQ(take(), none);
    // By now he has stopped growing, and no other neighbour has followed him.
    pass(30 * 3600);
    EXPECT_EQ(friends().friend__size(), 1) << "only one does so";
}

TEST_F(FriendsTest, GiftCodesWorkOnceForEachPlayer) {
    const auto gold = [&] { return find(player.resource().res(), pb::SseResource::GOLD)->base(); };
    const auto before = gold();
    // Small letters work as well, and the code then counts as used in capitals too.
    EXPECT_EQ(redeem("founder"), none);
    EXPECT_GE(gold(), before + GameDataUnion::createcost);
    EXPECT_EQ(redeem("FOUNDER"), Refusal::CodeUsed);
    EXPECT_EQ(redeem("FOUNDERS"), Refusal::CodeUnknown);
    for (const char* code : {"WELCOME", "HARVEST"}) EXPECT_EQ(redeem(code), none) << code;
}

}  // namespace
}  // namespace korvalt::server
