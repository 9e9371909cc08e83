/*
 * Sells boxes for gems, each with a drawn prize and a fixed number of magic points, and exchanges
 * those points for offers. One table holds both the contents and the offers, told apart by their
 * type. The number of boxes bought limits a day's purchases, while the points are a balance that
 * buying raises and exchanging lowers.
 */
#include <algorithm>
#include <vector>

#include "base/GameData.h"
#include "server/Tables.h"
#include "server/rules/Items.h"
#include "server/rules/Lord.h"
#include "server/rules/activities/Calendar.h"
#include "server/rules/activities/Draw.h"

namespace korvalt::server {

namespace {

using namespace GameDataActivity;

enum Type { Content, Offer };

void follow(Player& player) {
    const int today = dateOf(player);
    // Resets once per date, and only while the activity runs. The points are left alone, so a
    // player can save them over several days.
    if (!isRunning(player, ActivityId::MagicBoxes) || player.magic_day() == today) return;
    player.set_magic_day(today);
    player.mutable_magic_box()->set_buycount(0);
}

void buy(Player& player, const pb::SceActivityVipMagicBoxBuy&, pb::SseActivityVipMagicBoxBuy& answer) {
    requireRunning(player, ActivityId::MagicBoxes);
    auto& boxes = *player.mutable_magic_box();
    require(boxes.buycount() < tables().get("MagicBoxVip", player.vip().level()).integer("Times"),
            Refusal::Vip);
    payGems(player, maigcboxbuygemcost);
    boxes.set_buycount(boxes.buycount() + 1);
    boxes.set_magic(boxes.magic() + maigcboxbuymagic);
    std::vector<Row> contents = tables().getAll("MagicBox");
    // Offers must go before the draw, or a box could contain what is meant to be paid for with
    // points.
    std::erase_if(contents, [](const Row& row) { return row.integer("Type") != Content; });
    answer.set_rewardid(drawPrize(player, contents).integer("Id"));
    answer.set_magic(maigcboxbuymagic);
}

void exchange(Player& player, const pb::SceActivityVipMagicBoxExchange& request) {
    requireRunning(player, ActivityId::MagicBoxes);
    auto& boxes = *player.mutable_magic_box();
    const Row offer = tables().get("MagicBox", request.id());
    // The type is checked because the id comes from the client, who could otherwise name one of
    // the contents and exchange points for it.
    require(offer && offer.integer("Type") == Offer && boxes.magic() >= offer.integer("MagicCost"),
            Refusal::Impossible);
    boxes.set_magic(boxes.magic() - offer.integer("MagicCost"));
    giveRewards(player, offer);
}

}  // namespace

// Magic boxes. Players can buy a few each day, with a prize in each of them, and get magic points, for which
// they can have more.
const Feature feature([](Rules& rules) {
    rules.begin([](Player&, pb::SseActivityVipMagicBox&) {});
    rules.always(follow);
    rules.on([](Player& player, const pb::SceActivityVipMagicBoxInit&, pb::SseActivityVipMagicBox& answer) {
        answer = player.magic_box();
    });
    rules.on(buy);
    rules.on(exchange);
});

}  // namespace korvalt::server
