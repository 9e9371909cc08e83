/*
 * Checks sharing from both ends: one lord sends a line to the world or his alliance, and other
 * lords open it. The helpers always work on the newest line, so each check has to follow directly
 * after the share it is about. Bell becomes an ally during the first test, while the stranger
 * stays outside and shows what others may see.
 */
#include "server/rules/Alliances.h"
#include "server/rules/Chat.h"
#include "server/testing/WarTest.h"

namespace korvalt::server {
namespace {

using pb::SceShareInfo;

class SharingTest : public WarTest {
protected:
    Refusal shareBattle(SceShareInfo::ShareType channel, int letter) {
        SceShareInfo request;
        request.set_infotype(SceShareInfo::Battle);
        request.set_sharetype(channel);
        request.set_battlemailid(letter);
        return ask(request);
    }
    // What a lord gets when he opens the newest line.
    pb::SseLoadShareData opened(Player& reader) {
        pb::SceLoadShareData request;
        request.set_shareid(static_cast<int>(newestLine()));
        // The answer arrives as a general message and is cast to the type that belongs to this
        // request; the caller gets a copy.
        return static_cast<const pb::SseLoadShareData&>(*world.answer(reader, request));
    }
    static std::string newestText(const Player& reader) {
        return linesFor(reader, 0).back().sharenotification().notificationtext().dickey();
    }

    Player& stranger = world.admit("3", 1, "Cid");
};

TEST_F(SharingTest, LordsSeeEachOthersBattles) {
    ASSERT_EQ(attack(player, bell, {100}), none);
    // Time must pass for the attack to be fought, so that its report is the last letter.
    pass(3600);
    const int report = player.last_letter();
    // No letter has this id yet, whereas the next line names one that exists but is of another
    // type.
    EXPECT_EQ(shareBattle(SceShareInfo::WorldShare, report + 1), Refusal::Impossible);
    EXPECT_EQ(shareBattle(SceShareInfo::WorldShare, 1), Refusal::Impossible) << "that is no battle";
    EXPECT_EQ(shareBattle(SceShareInfo::UnionShare, report), Refusal::NoAlliance);

    ASSERT_EQ(shareBattle(SceShareInfo::WorldShare, report), none);
    EXPECT_EQ(newestText(stranger), "KV_Chat_Shared_Victory_Over");
    const auto shared = opened(stranger);
    EXPECT_EQ(shared.infotype(), SceShareInfo::Battle);
    EXPECT_EQ(shared.battlesharedata().uid(), "1");
    EXPECT_EQ(shared.battlesharedata().battleprofile().battlereport().battle().defender().player().name(),
              "Bell");

    // The player founds an alliance and lets in only Bell, so the share refused above for want of
    // an alliance now succeeds.
    world.attempt([&] {
        found(*server::world().find("1"), "Oak");
        letIn(changeAllianceOf(player), "2");
    });
    ASSERT_EQ(shareBattle(SceShareInfo::UnionShare, report), none);
    EXPECT_EQ(opened(bell).result(), 0);
    // The stranger still sees just the first share, which went to the world.
    EXPECT_EQ(linesFor(stranger, 0).size(), 1u);
    EXPECT_EQ(opened(stranger).result(), static_cast<int>(Refusal::Forgotten)) << "he is no ally";

    // Turning the stored report into a fight with the giant avoids staging one. The victory in it
    // must no longer show in the text.
    auto& battle = *player.mutable_letter()->rbegin()->mutable_battlereport()->mutable_battle();
    battle.mutable_info()->set_type(pb::PB_BattleProfile::WorldBoss);
    ASSERT_EQ(shareBattle(SceShareInfo::WorldShare, report), none);
    EXPECT_EQ(newestText(stranger), "KV_Chat_Shared_Giant") << "he still stands";
}

TEST_F(SharingTest, ACardTellsTheLordAsTheServerKnowsHim) {
    SceShareInfo request;
    request.set_infotype(SceShareInfo::Power);
    request.set_sharetype(SceShareInfo::WorldShare);
    EXPECT_EQ(ask(request), Refusal::Impossible) << "without a card";
    // The claimed power is far off on purpose, to show that the server puts its own figure in
    // place. The total level is passed on as sent.
    request.mutable_pwoerdata()->set_power(2'000'000'000);
    request.mutable_pwoerdata()->set_totallevel(7);
    ASSERT_EQ(ask(request), none);
    const auto shared = opened(stranger);
    EXPECT_EQ(shared.infotype(), SceShareInfo::Power);
    EXPECT_EQ(shared.powerdata().power(), player.user().power());
    EXPECT_EQ(shared.powerdata().totallevel(), 7);
    EXPECT_FALSE(shared.has_battlesharedata());
}

}  // namespace
}  // namespace korvalt::server
