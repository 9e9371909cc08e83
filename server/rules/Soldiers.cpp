/*
 * Trains, upgrades and heals a lord's soldiers. Training and upgrading put paid orders into
 * queues, one for each barracks and one for the forge. A rule that runs always starts the orders
 * with a duration worked out from tables and bonuses, and the finish rules book the soldiers as
 * idle. Soldiers under upgrade leave the idle ones when ordered and return when it is finished or
 * cancelled. Healing needs no queue and takes effect at once.
 */
#include "server/rules/Soldiers.h"

#include <cmath>

#include "base/GameData.h"
#include "server/Lists.h"
#include "server/Tables.h"
#include "server/rules/Affairs.h"
#include "server/rules/Buildings.h"
#include "server/rules/Lord.h"
#include "server/rules/Resources.h"
#include "server/rules/Technologies.h"

namespace korvalt::server {

namespace {

using pb::SseCity;
using pb::SseSoilder;
using Queue = google::protobuf::RepeatedPtrField<SseSoilder::Action>;

constexpr int mostAtOnce = 100;

Row rowOf(int soldier) { return tables().get("Soilder", soldier); }
// The next kind of the same arm, which the forge makes of this one.
Row betterThan(int soldier) { return rowOf(soldier) ? rowOf(soldier + 1) : Row(); }

// Refuses every number but those of the two barracks, so callers may afterwards use the number as
// a building type. The queue belongs to the player and can be changed through the pointer.
Queue* callsOf(Player& player, int barracks) {
    require(barracks == SseCity::Barrack1 || barracks == SseCity::Barrack2, Refusal::Impossible);
    SseSoilder& soldiers = *player.mutable_soilder();
    return (barracks == SseCity::Barrack1 ? soldiers.mutable_barrack1() : soldiers.mutable_barrack2())
        ->mutable_call();
}

void addOrder(Player& player, Queue* queue, int places, int soldier, int number) {
    // With two waiting places the callers pass 3, and a fourth order is refused.
    require(queue->size() < places, Refusal::Queue);
    SseSoilder::Action& order = *queue->Add();
    order.set_id(newId(player));
    // The order has no time yet; beginOrders supplies the duration.
    order.set_time(0);
    order.mutable_soilder()->set_index(soldier);
    order.mutable_soilder()->set_num(number);
}

// The seconds that all soldiers of an order take together.
int timeOf(const SseSoilder::Action& order, double secondsOfOne, double fasterByPercent) {
    // The percentage raises the speed rather than cutting the time: 10 seconds at 50 percent for 4
    // soldiers are 10 / 1.5 * 4 = 26.7, so 27. Rounding happens once for the whole order, not for
    // each soldier.
    return static_cast<int>(std::ceil(secondsOfOne / (1 + fasterByPercent / 100) * order.soilder().num()));
}

void train(Player& player, const pb::SceSoilderCall& request) {
    const Row row = rowOf(request.index());
    auto* calls = callsOf(player, request.barrack());
    require(row && request.num() > 0 && request.num() <= mostAtOnce, Refusal::Impossible);
    // The cast relies on callsOf having refused other numbers above.
    require(levelOf(player, static_cast<SseCity::Type>(request.barrack())) >= row.integer("BarrackLevel"),
            Refusal::Level);
    requireLevels(player, row, "Train");
    pay(player, row, "Train", request.num());
    addOrder(player, calls, vipRow(player).integer("ProductWaitNum") + 1, request.index(), request.num());
}

void cancelTraining(Player& player, const pb::SceSoilderCancel& request) {
    auto* calls = callsOf(player, request.barrack());
    const auto* order = find(calls, request.id());
    require(order, Refusal::Impossible);
    // The refund has to come before remove, since order points into the queue.
    refund(player, rowOf(order->soilder().index()), "Train", order->soilder().num());
    remove(calls, request.id());
}

void speedUpTraining(Player& player, const pb::SceSoilderCallSpeed& request) {
    hurry(player, callsOf(player, request.barrack()), request.actionid(), GameDataSpeed::soildercost);
}

void finishTraining(Player& player, const SseSoilder::Action& order) {
    SseSoilder& soldiers = *player.mutable_soilder();
    // The new soldiers are counted twice on purpose of two lists: idle holds those at hand, while
    // called gets the same number separately.
    add(soldiers.mutable_idle(), order.soilder().index(), order.soilder().num());
    add(soldiers.mutable_called(), order.soilder().index(), order.soilder().num());
    countDeed(player, Deed::Training, order.soilder().num());
}

void upgrade(Player& player, const pb::SceSoilderUpgrade& request) {
    // Level, price and time all come from the row of the better kind, but the order keeps the old
    // index, which cancelling needs.
    const Row next = betterThan(request.index());
    require(next && request.num() > 0 && request.num() <= mostAtOnce, Refusal::Impossible);
    require(levelOf(player, SseCity::Forge) > 0 && barracksOf(player) >= next.integer("BarrackLevel"),
            Refusal::Level);
    requireLevels(player, next, "Upgrade");
    SseSoilder& soldiers = *player.mutable_soilder();
    // This makes sure that the subtraction below can't bring the idle soldiers under zero.
    require(count(soldiers.idle(), request.index()) >= request.num(), Refusal::Impossible);
    pay(player, next, "Upgrade", request.num());
    // Soldiers in the queue no longer count as idle, so a second order can't include them.
    add(soldiers.mutable_idle(), request.index(), -request.num());
    addOrder(player, soldiers.mutable_upgrade(), vipRow(player).integer("UpgradeSoilderWaitNum") + 1,
             request.index(), request.num());
}

void cancelUpgrade(Player& player, const pb::SceSoilderCancelUpgrade& request) {
    SseSoilder& soldiers = *player.mutable_soilder();
    const auto* order = find(soldiers.upgrade(), request.id());
    require(order, Refusal::Impossible);
    // Half the price comes back, but all the soldiers do, as the kind they were before. Both steps
    // read the order and so precede its removal.
    refund(player, betterThan(order->soilder().index()), "Upgrade", order->soilder().num());
    add(soldiers.mutable_idle(), order->soilder().index(), order->soilder().num());
    remove(soldiers.mutable_upgrade(), request.id());
}

void speedUpUpgrade(Player& player, const pb::SceSoilderUpgradeSpeed& request) {
    hurry(player, player.mutable_soilder()->mutable_upgrade(), request.actionid(),
          GameDataSpeed::soildercost);
}

void finishUpgrade(Player& player, const SseSoilder::Action& order) {
    // The order holds the old kind, and the better one has the next index: 10001 becomes 10002.
    add(player.mutable_soilder()->mutable_idle(), order.soilder().index() + 1, order.soilder().num());
    countDeed(player, Deed::Healing, order.soilder().num());
}

void beginOrders(Player& player) {
    SseSoilder& soldiers = *player.mutable_soilder();
    for (const auto barracks : {SseCity::Barrack1, SseCity::Barrack2})
        beginFirst(callsOf(player, barracks), player.now(), [&](const auto& order) {
            // Both barracks train by the table of the first.
            const int faster = tables().get("Barrack", levelOf(player, barracks)).integer("AddSpeed") +
                               technologyBonus(player, pb::SseTechnology::SoilderCall);
            return timeOf(order, rowOf(order.soilder().index()).number("TrainSec"), faster);
        });
    // The forge works like the barracks, but only its own level makes it faster, without a
    // technology.
    beginFirst(soldiers.mutable_upgrade(), player.now(), [&](const auto& order) {
        const int faster = tables().get("Forge", levelOf(player, SseCity::Forge)).integer("AddSpeed");
        return timeOf(order, betterThan(order.soilder().index()).number("UpgradeSec"), faster);
    });
}

void heal(Player& player, const pb::SceSoilderHeal& request) {
    SseSoilder& soldiers = *player.mutable_soilder();
    // Each kind named is healed completely. A kind named twice is refused, because none of it is
    // hurt any more the second time.
    for (const int soldier : request.index()) {
        const int number = count(soldiers.hurt(), soldier);
        require(number > 0, Refusal::Impossible);
        const Row row = rowOf(soldier);
        if (request.usegem())
            payGems(player, static_cast<int>(std::ceil(row.number("HealCostGem") * number)));
        else
            payGold(player, std::int64_t{row.integer("HealCost")} * number);
        add(soldiers.mutable_hurt(), soldier, -number);
        add(soldiers.mutable_idle(), soldier, number);
        countDeed(player, Deed::Healing, number);
    }
}

}  // namespace

void addSoldierRules(Rules& rules) {
    rules.begin([](Player&, SseSoilder& soldiers) {
        constexpr int arms = 4;
        // Every arm starts with its first kind, at index 10001, 20001, 30001 and 40001, and gets
        // an equal share.
        for (int arm = 1; arm <= arms; ++arm)
            add(soldiers.mutable_idle(), arm * 10'000 + 1, GameDataInit::soilders / arms);
    });
    rules.on(train);
    rules.on(cancelTraining);
    rules.on(speedUpTraining);
    rules.on(upgrade);
    rules.on(cancelUpgrade);
    rules.on(speedUpUpgrade);
    rules.on(heal);
    // The lambda copies barracks, as the rule is called long after the loop variable is gone.
    for (const auto barracks : {SseCity::Barrack1, SseCity::Barrack2})
        rules.finish([barracks](Player& player) { return callsOf(player, barracks); }, finishTraining);
    rules.finish([](Player& player) { return player.mutable_soilder()->mutable_upgrade(); }, finishUpgrade);
    rules.always(beginOrders);
}

}  // namespace korvalt::server
