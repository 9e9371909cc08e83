/*
 * Keeps a lord's resources as stored amounts and speeds with one shared time of the last update,
 * so that growth is computed when it is needed. Reading goes through amountNow, which changes
 * nothing, while payments and refunds go through gain, which first writes the growth so far into
 * the store. The rule that runs always compares the stored speed and room with what the city
 * yields now, and settles growth at the old speed before it takes over the new one. Prices come
 * from table rows by column name.
 */
#include "server/rules/Resources.h"

#include <algorithm>
#include <cmath>

#include "server/Lists.h"
#include "server/Tables.h"
#include "server/rules/Buffs.h"
#include "server/rules/Buildings.h"
#include "server/rules/Technologies.h"

namespace korvalt::server {

namespace {

using pb::SseCity;
using pb::SseResource;
using pb::SseTechnology;

struct Kind {
    SseResource::Type type;
    const char* cost;  // the column of prices
    SseCity::Type source;
    SseTechnology::Type technology;
    pb::SseBuff::Type buff;
};
constexpr Kind kinds[] = {
    {SseResource::FOOD, "CostFood", SseCity::Farm, SseTechnology::ProduceFood, pb::SseBuff::ProduceFood},
    {SseResource::WOOD, "CostWood", SseCity::Sawmill, SseTechnology::ProduceWood, pb::SseBuff::ProduceWood},
    {SseResource::STONE, "CostStone", SseCity::Quarry, SseTechnology::ProduceStone,
     pb::SseBuff::ProduceStone},
    {SseResource::IRON, "CostIron", SseCity::Mine, SseTechnology::ProduceIron, pb::SseBuff::ProduceIron},
    {SseResource::GOLD, "CostGold", SseCity::MFactory, SseTechnology::ProduceGold, pb::SseBuff::ProduceGold},
};

constexpr int startingAmount = 5000;
constexpr double refundOfCancelled = 0.5;

void fillStores(Player& player, SseResource& resources) {
    for (const Kind& kind : kinds) {
        SseResource::Resource& resource = *resources.add_res();
        resource.set_type(kind.type);
        resource.set_base(startingAmount);
    }
    resources.set_update(player.now());
}

// The client grows them in the same way.
std::int64_t amountNow(const Player& player, const SseResource::Resource& resource) {
    // An amount above the room is kept as it is, since the min below would otherwise cut off what
    // gain has added beyond it.
    if (resource.base() >= resource.full()) return resource.base();
    const std::int64_t seconds = player.now() - player.resource().update();
    // The speed counts ten-thousandths per second: base 5000 with fspeed 20'000 becomes 5060 after
    // 30 seconds, unless full is lower.
    return std::min(resource.full(), resource.base() + resource.fspeed() * seconds / 10'000);
}

// Brings the stored amounts up to date.
void grow(Player& player) {
    SseResource& resources = *player.mutable_resource();
    // All resources are settled together because they share one update time. That time may move
    // only after the loop, as amountNow reads it.
    for (SseResource::Resource& resource : *resources.mutable_res())
        resource.set_base(amountNow(player, resource));
    resources.set_update(player.now());
}

bool isDepot(const SseCity::Construction& construction) {
    return construction.type() >= SseCity::Depot && construction.type() <= SseCity::Depot3;
}

// What the city yields of one resource, and how much of it has room.
SseResource::Resource yield(const Player& player, const Kind& kind) {
    double speed = 0;
    std::int64_t room = 0;
    for (const auto& construction : player.city().construction()) {
        const Row row = levelRow(construction);
        const bool isSource = construction.type() == kind.source;
        const bool isCastle = construction.type() == SseCity::Castle;
        if (isSource || (isCastle && kind.type == SseResource::GOLD)) speed += row.number("Produce");
        // A depot makes room for each kind, while a source makes room only for its own.
        if (isSource || isCastle || isDepot(construction)) room += row.integer("Storage");
    }
    SseResource::Resource resource;
    resource.set_type(kind.type);
    resource.set_basespeed(static_cast<int>(std::lround(speed * 10'000)));
    const int bonus = technologyBonus(player, kind.technology) + buffBonus(player, kind.buff) +
                      buffBonus(player, pb::SseBuff::ProduceAll);
    // Bonuses are added up before they apply: basespeed 15'000 with 10 and 20 percent gives 15'000
    // * 130 / 100 = 19'500.
    resource.set_fspeed(resource.basespeed() * (100 + bonus) / 100);
    resource.set_full(room * (100 + technologyBonus(player, SseTechnology::Storage)) / 100);
    resource.set_protect(shelteredIn(player.city()));
    return resource;
}

void produce(Player& player) {
    for (const Kind& kind : kinds) {
        SseResource::Resource now = yield(player, kind);
        SseResource::Resource& resource = *find(player.mutable_resource()->mutable_res(), kind.type);
        // With equal bases, the comparison below finds only changes in what the city yields, not
        // in the amount.
        now.set_base(resource.base());
        if (now.SerializeAsString() == resource.SerializeAsString()) continue;
        // The time until now must count at the old speed, so this comes before the overwrite. The
        // base is then read again because grow has changed it.
        grow(player);
        now.set_base(resource.base());
        resource = now;
    }
}

// Adds kinds that are missing, and lets each grow as fast as the city allows.
void mend(Player& player) {
    for (const Kind& kind : kinds) {
        SseResource::Resource* stored = find(player.mutable_resource()->mutable_res(), kind.type);
        if (!stored) stored = player.mutable_resource()->add_res();
        // The amount must outlive the overwrite below; a kind just added starts from protobuf's
        // default of 0.
        const std::int64_t amount = stored->base();
        *stored = yield(player, kind);
        stored->set_base(amount);
    }
}

// Negative times take the price away. The cast cuts toward zero: a price of 25, refunded at half
// for 3 pieces, is 37.5 and gives back 37.
void add(Player& player, const Row& row, const std::string& prefix, double times) {
    for (const Kind& kind : kinds)
        gain(player, kind.type, static_cast<std::int64_t>(row.number(prefix + kind.cost) * times));
}

}  // namespace

void addResourceRules(Rules& rules) {
    rules.begin(fillStores);
    rules.mend(mend);
    rules.always(produce);
}

void pay(Player& player, const Row& row, const std::string& prefix, int times) {
    // The price is taken first, so that the check can simply look for an amount below zero.
    add(player, row, prefix, -times);
    for (const auto& resource : player.resource().res()) require(resource.base() >= 0, Refusal::Resources);
}

void refund(Player& player, const Row& row, const std::string& prefix, int times) {
    add(player, row, prefix, refundOfCancelled * times);
}

void payResource(Player& player, SseResource::Type resource, std::int64_t amount) {
    gain(player, resource, -amount);
    require(find(player.resource().res(), resource)->base() >= 0, Refusal::Resources);
}

std::int64_t shelteredIn(const SseCity& city) {
    std::int64_t depots = 0;
    for (const auto& construction : city.construction())
        if (isDepot(construction)) depots += levelRow(construction).integer("Storage");
    // The same figure holds for each resource: depots storing 1000 and 501 shelter 750 of every
    // kind.
    return depots / 2;
}

std::int64_t unprotected(const Player& player, SseResource::Type resource) {
    const auto& stored = *find(player.resource().res(), resource);
    return std::max<std::int64_t>(0, amountNow(player, stored) - stored.protect());
}

bool hasRoom(const Player& player, SseResource::Type resource) {
    const auto& stored = *find(player.resource().res(), resource);
    return amountNow(player, stored) < stored.full();
}

void gain(Player& player, SseResource::Type resource, std::int64_t amount) {
    if (amount == 0) return;
    grow(player);
    auto& stored = *find(player.mutable_resource()->mutable_res(), resource);
    stored.set_base(stored.base() + amount);
}

}  // namespace korvalt::server
