/*
 * Buys and uses items, opens chests and hands out rewards. A used item is first taken from the bag
 * or paid for on the spot; useItem then picks the effect by the "type" of its "Prop" row and
 * passes it to the rules concerned. Rewards take a similar path through giveReward, which picks by
 * RewardType, whether they come from a table row or from a letter. Giving and taking share
 * functions: giveItem with a negative number takes, and payGems with a negative one gives.
 */
#include "server/rules/Items.h"

#include <algorithm>
#include <string>
#include <vector>

#include "base/Format.h"
#include "base/GameData.h"
#include "base/Reward.h"
#include "base/Strings.h"
#include "server/Chance.h"
#include "server/Lists.h"
#include "server/Tables.h"
#include "server/rules/Buffs.h"
#include "server/rules/Energy.h"
#include "server/rules/Equipment.h"
#include "server/rules/Generals.h"
#include "server/rules/Leadership.h"
#include "server/rules/Lord.h"
#include "server/rules/Resources.h"
#include "server/rules/StarMap.h"

namespace korvalt::server {

namespace {

// The numbers are those of the "type" column, and names without one count on from the last:
// foodPack is 11, energy 23, special 30. A name put in between would shift those after it. Type
// 21, the lesson, is missing because teach handles it.
enum ItemType {
    goldPack = 10,
    foodPack,
    woodPack,
    ironPack,
    stonePack,
    boost = 20,
    prestige = 22,
    energy,
    chest,
    hourglass,
    starStones,
    souls,
    gems,
    experience,
    special,
};

constexpr int hour = 3600;

// The tables write "food" where the enum has FOOD; names already in capitals pass unchanged. The
// cast to unsigned char is needed because toupper is undefined for negative values.
pb::SseResource::Type resourceOf(std::string name) {
    for (char& letter : name) letter = static_cast<char>(std::toupper(static_cast<unsigned char>(letter)));
    pb::SseResource::Type type;
    require(pb::SseResource::Type_Parse(name, &type), Refusal::Unknown);
    return type;
}

// All running work of a kind ends sooner.
void turnHourglass(Player& player, int kind, int seconds) {
    // Kind 1 is the city, 2 both barracks, 3 technology. For another kind nothing is hastened, so
    // the request is refused just as when no work is under way.
    bool works = false;
    const auto hasten = [&](auto* actions) {
        for (auto& action : *actions) {
            if (action.time() <= 0) continue;
            // Work can't end before now. At 1000, work due at 1500 with an hourglass of 900
            // seconds ends at 1000, not at 600.
            action.set_time(std::max(player.now(), action.time() - seconds));
            works = true;
        }
    };
    if (kind == 1) hasten(player.mutable_city()->mutable_action());
    if (kind == 2) {
        hasten(player.mutable_soilder()->mutable_barrack1()->mutable_call());
        hasten(player.mutable_soilder()->mutable_barrack2()->mutable_call());
    }
    if (kind == 3) hasten(player.mutable_technology()->mutable_action());
    require(works, Refusal::Impossible);
}

void buy(Player& player, const pb::ScePropBuy& request) {
    const Row offer = tables().get("Shop", request.index());
    // A negative number would turn the purchase around, paying the player and emptying the bag.
    // The upper bound also keeps the gem price within an int, for prices up to about two million.
    require(offer && request.num() > 0 && request.num() <= 1000, Refusal::Impossible);
    payPrice(player, offer, request.num());
    giveItem(player, request.index(), request.num());
}

void use(Player& player, const pb::ScePropUse& request) {
    // An item bought for use at once doesn't pass through the bag.
    if (request.buy()) {
        const Row offer = tables().get("Shop", request.index());
        require(bool(offer), Refusal::Impossible);
        payPrice(player, offer);
    } else {
        takeItem(player, request.index());
    }
    useItem(player, request.index());
}

}  // namespace

// The bag, the shop, and what items do.
const Feature feature([](Rules& rules) {
    rules.begin([](Player&, pb::SseProp&) {});
    rules.on(buy);
    rules.on(use);
});

void giveItem(Player& player, int item, int number) {
    add(player.mutable_prop()->mutable_prop(), item, number);
}

void takeItem(Player& player, int item, int number) {
    require(count(player.prop().prop(), item) >= number, Refusal::Impossible);
    giveItem(player, item, -number);
}

// Doesn't take the item away; the caller has to do that or charge for it. What the parameters mean
// depends on the type: for a chest they are the pool and the number of chests, for an hourglass
// the kind of work and the seconds.
void useItem(Player& player, int item) {
    const Row row = tables().get("Prop", item);
    const int first = row.integer("Param0"), second = row.integer("Param1");
    switch (row.integer("type")) {
        case goldPack:
        case foodPack:
        case woodPack:
        case ironPack:
        case stonePack:
            return gain(player, resourceOf(row.text("Resourcestyle")), first);
        case boost:
            // "Param2" is in hours: 24 become 86,400 seconds.
            return giveBuff(player, static_cast<pb::SseBuff::Type>(first), second,
                            row.integer("Param2") * hour);
        case prestige:
            return gainPrestige(player, first);
        case energy:
            return gainEnergy(player, first);
        case chest:
            for (int i = 0; i < second; ++i) openChest(player, static_cast<ChestPool>(first));
            return;
        case hourglass:
            return turnHourglass(player, first, second);
        case starStones:
            return gainStarStones(player, first);
        case souls:
            return gainSouls(player, first);
        case gems:
            return payGems(player, -first);
        case experience:
            return gainExp(player, first);
        case special:
            // Of the special items, only those that hold other items are used here. The rest have requests of
            // their own.
            require(second > 0, Refusal::Impossible);
            return giveItem(player, first, second);
        default:
            require(false, Refusal::Unknown);
    }
}

Row openChest(Player& player, ChestPool pool) {
    // Soldiers come from a fixed list of rows. The other two pools are marked in the table itself,
    // by a 1 in the column "Free" or "Gem50", and a row may belong to both.
    std::vector<Row> prizes;
    if (pool == ChestPool::Soldiers)
        for (const int prize : GameDataLottery::superprizes)
            prizes.push_back(tables().get("Dailylottery", prize));
    else
        for (const Row prize : tables().getAll("Dailylottery"))
            if (prize.integer(pool == ChestPool::Free ? "Free" : "Gem50") == 1) prizes.push_back(prize);
    const Row prize = pick(player, prizes);
    giveRewards(player, prize);
    return prize;
}

void payPrice(Player& player, const Row& row, int times) {
    // Any style but gold is paid in gems. The gold price is widened before it is multiplied:
    // 5,000,000 times 1000 doesn't fit in an int.
    if (row.integer("PriceStyle") == static_cast<int>(Currency::Gold))
        payGold(player, std::int64_t{row.integer("Price")} * times);
    else
        payGems(player, row.integer("Price") * times);
}

// The index is read only by the types that need it. For gems, prestige, energy, experience of the
// lord, spirit and star stones it plays no part.
void giveReward(Player& player, RewardType type, std::string_view index, int number) {
    switch (type) {
        case RewardType::Prop:
            return giveItem(player, numberOf(index), number);
        case RewardType::Gem:
            return payGems(player, -number);
        case RewardType::Resource:
            return gain(player, resourceOf(std::string(index)), number);
        case RewardType::Prestige:
            return gainPrestige(player, number);
        case RewardType::Soilder:
            return add(player.mutable_soilder()->mutable_idle(), numberOf(index), number);
        case RewardType::Energy:
            return gainEnergy(player, number);
        case RewardType::Exp:
            return gainExp(player, number);
        case RewardType::Spirit:
            return gainSouls(player, number);
        case RewardType::StarStone:
            return gainStarStones(player, number);
        case RewardType::Equipment:
            for (int i = 0; i < number; ++i) giveEquipment(player, numberOf(index));
            return;
        case RewardType::RandEquipment:
            for (int i = 0; i < number; ++i) giveAnyEquipment(player, numberOf(index));
            return;
        case RewardType::GeneralExp: {
            // The general may have been dismissed since the reward was set up, and then it is
            // refused.
            auto* general = find(player.mutable_general()->mutable_general(), numberOf(index));
            require(general, Refusal::Impossible);
            learn(*general, number);
            return;
        }
        default:
            require(false, Refusal::Unknown);
    }
}

void giveRewards(Player& player, const Row& row) {
    for (const Reward& reward : rewardsOf(row))
        giveReward(player, reward.type, reward.index, static_cast<int>(reward.count));
}

pb::PB_Item itemOf(const Reward& reward) {
    pb::PB_Item item;
    // A plain cast, so both enums must keep the same numbers.
    item.set_type(static_cast<pb::PB_Item::Type>(reward.type));
    // A letter has room only for a number, so a resource is stored by its enum value. giveReward
    // for a PB_Item turns it back into the name, which resourceOf then reads.
    item.set_index(reward.type == RewardType::Resource ? resourceOf(reward.index) : numberOf(reward.index));
    item.set_num(static_cast<int>(reward.count));
    return item;
}

void giveReward(Player& player, const pb::PB_Item& item) {
    const bool isResource = item.type() == pb::PB_Item::Resource;
    giveReward(player, rewardType(item.type()),
               isResource ? pb::SseResource::Type_Name(static_cast<pb::SseResource::Type>(item.index()))
                          : std::to_string(item.index()),
               item.num());
}

}  // namespace korvalt::server
