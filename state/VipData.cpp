/*
 * Keeps the player's VIP level and judges by it whether one more piece of work can begin. The
 * level picks a row of the table "Vip", ruleOf() names the column for a queue, and usedOf() asks
 * the other models how much is in use. When requireFreeQueue() finds no room, control passes to
 * refuse(), which looks for a VIP level that allows more, or to offerBuilder(), which sells a
 * builder if the present level permits it.
 */
#include "state/VipData.h"

#include <string>

#include "base/DBCManager.h"
#include "base/GameData.h"
#include "net/Transport.h"
#include "protocol/player.pb.h"
#include "state/BattleData.h"
#include "state/CityData.h"
#include "state/SoilderData.h"
#include "state/TechnologyData.h"
#include "state/UserData.h"
#include "ui/AlertMsg.h"
#include "ui/Player.h"

namespace korvalt {
namespace {

struct Rule {
    const char* column;   // of "Vip"
    int always;           // what every player has beyond that
    const char* refusal;  // names the level that allows one more, and how many it allows
};

// The limit is the column plus what is always allowed: a 2 in "DevelopWaitNum" makes 3 for
// research. Both barracks share a rule, but usedOf() counts them apart, so each has that limit for
// itself. A new queue needs a case in both functions.
Rule ruleOf(Queue queue) {
    switch (queue) {
        case Queue::Build:
            return {"ConstructNum", 0, "KV_VIP_BUY_BUILD_COUNT"};
        case Queue::Research:
            return {"DevelopWaitNum", 1, "KV_RESEARCH_UNENOUGH"};
        case Queue::Barrack:
        case Queue::Barrack2:
            return {"ProductWaitNum", 1, "KV_TRAIN_UNENOUGH"};
        case Queue::Forge:
            return {"UpgradeSoilderWaitNum", 1, "KV_UPGRADE_UNENOUGH"};
        case Queue::March:
            return {"MarchNum", 0, "KV_TO_BATTLE_UNENOUGH"};
        case Queue::Energy:
            return {"BuyEnergyTimes", 0, "KV_BUY_ENRGY_UNENOUGH"};
    }
    return {};
}

int usedOf(Queue queue) {
    const auto busy = [](Building place) { return static_cast<int>(SoilderData->actions(place).size()); };
    switch (queue) {
        case Queue::Build:
            return static_cast<int>(CityData->actions().size());
        case Queue::Research:
            return static_cast<int>(TechnologyData->actions().size());
        case Queue::Barrack:
            return busy(Building::Barrack);
        case Queue::Barrack2:
            return busy(Building::Barrack2);
        case Queue::Forge:
            return busy(Building::Forge);
        case Queue::March:
            return BattleData->out();
        case Queue::Energy:
            return UserData->energyPurchases();
    }
    return 0;
}

}  // namespace

VipModel::VipModel() {
    hold(Transport->on([this](const pb::SseVip& message) {
        // The server counts from 1 and the player sees levels from 0, so 3 becomes 2. A 0 is taken
        // as 1 and gives level 0.
        const int before = std::exchange(level_, std::max(1, message.level()) - 1);
        totalBuy_ = message.totalbuy();
        // The first message only tells the level at login. Without this check, any level above 0
        // would be told as a rise.
        const bool first = !std::exchange(known_, true);
        changed.emit();
        if (!first && level_ > before) risen.emit(level_);
    }));
}

// Rows are numbered from 1, so level 0 has row 1.
Row VipModel::row(int level) const { return DBCManager->get("Vip", level + 1.0); }

Row VipModel::row() const { return DBCManager->reached("Vip", level_ + 1); }

int VipModel::levelWith(const char* column, int least) const {
    for (int level = 0; const Row row = this->row(level); ++level)
        if (row.integer(column) >= least) return level;
    return 0;
}

VipModel::Usage VipModel::queue(Queue queue) const {
    const Rule rule = ruleOf(queue);
    // Builders must be bought besides, so the city knows how many there are.
    const int limit = queue == Queue::Build ? CityData->queues() : row().integer(rule.column) + rule.always;
    return {usedOf(queue), limit};
}

VipModel::Usage VipModel::camps() const {
    Usage camps;
    for (const Building place : {Building::Barrack, Building::Barrack2}) {
        camps.used += !SoilderData->actions(place).empty();
        // The first barracks counts whatever its level; the second only once it is built.
        camps.limit += place == Building::Barrack || CityData->level(place) > 0;
    }
    return camps;
}

bool VipModel::requireFreeQueue(Queue queue) const {
    const auto [used, limit] = this->queue(queue);
    // Before the server has told the VIP level, the answer is no and no box appears, since the
    // limits would be those of level 0.
    if (known_ && used < limit) return true;
    if (known_ && queue == Queue::Build)
        offerBuilder("KV_BUY_BUILD_QUEUE");
    else if (known_)
        refuse(queue, limit);
    return false;
}

void VipModel::refuse(Queue queue, int limit) const {
    const Rule rule = ruleOf(queue);
    // The value that the column must reach for one more. A research limit of 3 contains 1 that is
    // always there, so the column has 2 and must reach 3.
    const int wanted = limit - rule.always + 1;
    // Unlike levelWith(), this can tell level 0 from no level at all, and it needs the row for the
    // text. When no row has enough, a plain box follows.
    for (int level = 0; const Row row = this->row(level); ++level)
        if (row.integer(rule.column) >= wanted)
            return offerGems({rule.refusal, row.text("VIP_Display"), wanted});
    AlertMsg->showDialog("KV_QUEUE_ENOUGH");
}

void VipModel::offerBuilder(std::string_view question) const {
    const int has = CityData->queues(), price = GameDataCity::unlockbuildcost(has + 1);
    // Gems alone don't help when the level allows no more builders: with 2 builders and a 2 in the
    // column, the VIP level that allows 3 is offered instead.
    if (row().integer(ruleOf(Queue::Build).column) <= has) return refuse(Queue::Build, has);
    // Whether he can pay is checked when he agrees, as his gems may have changed while the box was
    // open.
    const auto hire = [price] {
        if (canPay({Currency::Gem, static_cast<double>(price)})) CityData->buyQueue();
    };
    // The price holds for this number of builders only, so the offer stands just as long as that
    // number does.
    AlertMsg->showDialog({question, price, has + 1},
                         {.ok = hire, .stands = [has] { return CityData->queues() == has; }});
}

// Clearing known_ makes the next message count as a login again.
void VipModel::restoreOriginal() {
    known_ = false;
    level_ = totalBuy_ = 0;
}

}  // namespace korvalt
