/*
 * Plays four activities as a client would: a test moves the calendar with beOnDay and passDays,
 * sends requests to the world, and compares both the answer and the state that the player keeps.
 * Each test also asks for what must be refused, and the kind of refusal matters, since it tells a
 * closed activity from a lack of gems or a wrong request. Steps within a test build on each other,
 * so their order can't be changed freely.
 */
#include "base/GameData.h"
#include "protocol/activity.pb.h"
#include "server/Tables.h"
#include "server/testing/RulesTest.h"

namespace korvalt::server {
namespace {

class DrawsTest : public RulesTest {
protected:
    // Replaces the gems and doesn't add to them, so that a test can leave the player with exactly
    // the price or one gem less.
    void giveGems(int gems) { player.mutable_user()->set_gem(gems); }
    int gems() const { return player.user().gem(); }

    // The cast is unchecked, so Answer must be the type that belongs to the request. Where the
    // world gives no answer, an empty message comes back, whose fields hold their defaults.
    template <class Answer, class Request>
    Answer answerTo(const Request& request) {
        const auto answer = world.answer(player, request);
        pass(0);
        return answer ? static_cast<const Answer&>(*answer) : Answer();
    }
};

TEST_F(DrawsTest, PayWhatTheReelsShow) {
    const pb::SceActivityGemRockStart pull;
    const pb::SceActivityGemRockTake take;
    beOnDay(27);
    EXPECT_EQ(ask(pull), Refusal::ActivityOver);
    EXPECT_EQ(player.slot_machine().third(), -1) << "a digit that nobody has spun";
    beOnDay(28);
    const auto first = answerTo<pb::SseActivityGemRockStart>(pull);
    EXPECT_EQ(first.day(), 1);
    EXPECT_EQ(player.slot_machine().first(), first.value());
    EXPECT_EQ(ask(pull), Refusal::Impossible) << "once a day";
    // This skips the second day. Taking is refused all the same, since the pull of the third day
    // is still to come.
    passDays(2);
    EXPECT_EQ(ask(take), Refusal::Impossible) << "one more to pull";
    const auto third = answerTo<pb::SseActivityGemRockStart>(pull);
    EXPECT_EQ(third.day(), 3);
    // The three days are the digits of the prize, with 50 as the least. A 4 and a 7 around the
    // missed day make 4 * 100 + 7 = 407, while a 0 and a 7 would make only 7 and so pay 50.
    const int before = gems(), won = std::max(first.value() * 100 + third.value(), 50);
    EXPECT_EQ(answerTo<pb::SseActivityGemRockTake>(take).gem(), won) << "a missed day counts as 0";
    EXPECT_EQ(gems(), before + won);
    EXPECT_EQ(ask(take), Refusal::Impossible) << "taken";
    passDays(2);
    EXPECT_EQ(ask(take), Refusal::ActivityOver);
}

TEST_F(DrawsTest, DigFreeThenAtHalfPriceThenForAllOfIt) {
    using pb::SceActivityFindFortuneDig;
    const auto dig = [&](int kind) {
        SceActivityFindFortuneDig request;
        request.set_type(kind);
        return answerTo<pb::SseActivityFindFortuneDig>(request);
    };
    beOnDay(7);
    // Without any gems, only a dig that really costs nothing can succeed.
    giveGems(0);
    const auto found = dig(SceActivityFindFortuneDig::Free);
    EXPECT_EQ(found.type(), SceActivityFindFortuneDig::Free);
    EXPECT_EQ(found.item_size(), 1);
    EXPECT_EQ(Refusal{dig(SceActivityFindFortuneDig::Free).result()}, Refusal::Impossible);
    // One gem less than the lower price. The refused dig must not use up one of the three
    // discounts, which the next check proves.
    giveGems(99);
    EXPECT_EQ(Refusal{dig(SceActivityFindFortuneDig::Gemx1).result()}, Refusal::Gems);
    EXPECT_EQ(player.digs().discountnum(), 3);
    // Three digs at 100 use up the discounts, and the fourth costs 200. The player holds just the
    // price each time, so a higher one would be refused.
    for (const int price : {100, 100, 100, 200}) {
        giveGems(price);
        EXPECT_EQ(dig(SceActivityFindFortuneDig::Gemx1).result(), 0) << price;
    }
    // Ten digs at the full price of 200. The last of the ten items is the one whose quality is
    // certain.
    giveGems(2000);
    const auto ten = dig(SceActivityFindFortuneDig::Gemx10);
    ASSERT_EQ(ten.item_size(), 10);
    EXPECT_EQ(tables().get("Equipment", ten.item(9).index()).integer("Quality"), 4) << "that is sure";
    passDays(1);
    EXPECT_EQ(player.digs().freenum(), 1);
    EXPECT_EQ(player.digs().discountnum(), 3);
}

TEST_F(DrawsTest, SellMagicBoxesForPointsThatBuyMore) {
    const auto exchange = [&](int offer) {
        pb::SceActivityVipMagicBoxExchange request;
        request.set_id(offer);
        return ask(request);
    };
    const pb::SceActivityVipMagicBoxBuy buy;
    beOnDay(17);
    giveGems(100'000);
    // How many boxes may be bought in a day depends on the VIP level. One more is refused as a
    // matter of that level, though gems are left.
    const int most = tables().get("MagicBoxVip", player.vip().level()).integer("Times");
    ASSERT_GT(most, 0);
    for (int i = 0; i < most; ++i)
        EXPECT_EQ(tables()
                      .get("MagicBox", answerTo<pb::SseActivityVipMagicBoxBuy>(buy).rewardid())
                      .integer("Type", -1),
                  0);
    EXPECT_EQ(ask(buy), Refusal::Vip);
    EXPECT_EQ(player.magic_box().magic(), most * GameDataActivity::maigcboxbuymagic);
    EXPECT_EQ(exchange(1), Refusal::Impossible) << "no offer";
    EXPECT_EQ(exchange(102), Refusal::Impossible) << "too dear";
    EXPECT_EQ(exchange(101), none);
    // Offer 101 costs 50 points, and the two refused exchanges before it have taken nothing.
    EXPECT_EQ(player.magic_box().magic(), most * GameDataActivity::maigcboxbuymagic - 50);
    passDays(1);
    EXPECT_EQ(ask(buy), none) << "others today";
}

TEST_F(DrawsTest, TradeTheFragmentsOfChests) {
    const auto openChest = [&] {
        pb::SceTakeLottery request;
        request.set_type(pb::SceTakeLottery::BigGemLottery);
        return ask(request);
    };
    const auto exchange = [&](int offer) {
        pb::SceActivityLotteryTake request;
        request.set_id(offer);
        return answerTo<pb::SseActivityLotteryTake>(request);
    };
    giveGems(10'000);
    beOnDay(4);
    EXPECT_EQ(openChest(), none);
    EXPECT_EQ(player.chest_fragments().fragment(), 0) << "it begins tomorrow";
    passDays(1);
    // Three chests leave enough fragments for offer 3, which costs 100, but not for offer 2.
    for (int i = 0; i < 3; ++i) EXPECT_EQ(openChest(), none);
    EXPECT_EQ(Refusal{exchange(4).result()}, Refusal::Impossible) << "no offer";
    EXPECT_EQ(Refusal{exchange(2).result()}, Refusal::Impossible) << "too dear";
    const auto had = exchange(3);
    EXPECT_EQ(had.result(), 0);
    EXPECT_EQ(had.fragment(), 3 * GameDataLottery::bigfragment - 100);
    EXPECT_EQ(player.chest_fragments().fragment(), had.fragment());
    passDays(14);
    // With plenty of fragments, only the end of the activity can be the reason for the refusal.
    player.mutable_chest_fragments()->set_fragment(1000);
    EXPECT_EQ(Refusal{exchange(3).result()}, Refusal::ActivityOver);
}

}  // namespace
}  // namespace korvalt::server
