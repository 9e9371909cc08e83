/*
 * Keeps the player's soldiers, counted by kind as idle, hurt and trained, and the queues of both
 * barracks and the forge. `load()` replaces everything by a full message and `update()` merges
 * changes into it. Requests go out through `orders`: `cancel()` and `heal()` hand along a function
 * that changes the model, while `train()`, `upgrade()` and `speedUp()` leave the result to later
 * messages. Times and bonuses are worked out on each call from the tables and from the levels in
 * other models.
 */
#include "state/SoilderData.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdlib>

#include "base/DBCManager.h"
#include "base/Strings.h"
#include "net/Transport.h"
#include "protocol/army.pb.h"
#include "state/CityData.h"
#include "state/RoleSkillData.h"
#include "state/TechnologyData.h"

namespace korvalt {
namespace {

SoldierAction read(const pb::SseSoilder::Action& action) {
    return {{action.id(), action.time()}, action.soilder().index(), action.soilder().num()};
}

int find(const std::map<int, int>& counts, int soldier) {
    const auto found = counts.find(soldier);
    return found == counts.end() ? 0 : found->second;
}

// The numbers sent are new totals, not differences, so they overwrite the old ones. A kind with 0
// left is erased, which `find()` reads as 0. Kinds that the message doesn't name keep their count.
template <class List>
void keep(std::map<int, int>& counts, const List& changes) {
    for (const auto& soldiers : changes) {
        if (soldiers.index() > 0 && soldiers.num() > 0)
            counts[soldiers.index()] = soldiers.num();
        else
            counts.erase(soldiers.index());
    }
}

// Drops come first, so an action that is both dropped and updated in one message stays in the
// queue with its new data.
void keep(ActionQueue<SoldierAction>& queue, const pb::SseSoilderUpdate::Barrack& changes) {
    queue.drop(changes.calldelete());
    queue.drop(changes.callcomplete());
    for (const auto& action : changes.callupdate()) queue.put(read(action));
}

Row rowOf(int soldier) { return DBCManager->get("Soilder", soldier); }

// The two ids of a column such as "2,3": what raises life, and what raises the attack.
std::pair<int, int> pairIn(const Row& row, std::string_view column) {
    // Quotes, commas and spaces all separate, so a column that holds its quotes is read the same
    // way. A missing id becomes 0: "2" alone gives 2 and 0.
    const auto ids = words(row.text(column), "\", ");
    const auto id = [&](size_t index) { return index < ids.size() ? std::atoi(ids[index].c_str()) : 0; };
    return {id(0), id(1)};
}

}  // namespace

SoldierModel::SoldierModel() {
    hold(Transport->on([this](const pb::SseSoilder& message) { load(message); }));
    hold(Transport->on([this](const pb::SseSoilderUpdate& message) { update(message); }));
}

void SoldierModel::load(const pb::SseSoilder& message) {
    // Needed because `keep()` and `put()` only add to what is there; kinds and actions that the
    // server no longer lists would remain.
    restoreOriginal();
    keep(idle_, message.idle());
    keep(hurt_, message.hurt());
    keep(trained_, message.called());
    for (const auto& action : message.barrack1().call()) barracks_.put(read(action));
    for (const auto& action : message.barrack2().call()) barracks2_.put(read(action));
    for (const auto& action : message.upgrade()) forge_.put(read(action));
    changed.emit();
}

void SoldierModel::update(const pb::SseSoilderUpdate& message) {
    keep(idle_, message.idle());
    keep(hurt_, message.hurt());
    keep(trained_, message.called());
    keep(barracks_, message.barrack1());
    keep(barracks2_, message.barrack2());
    for (const auto& action : message.upgrade()) {
        // A new order without a time waits its turn. A known one that has no time any more is over.
        if (action.time() <= 0 && forge_.find(action.id()))
            forge_.drop(std::array{action.id()});
        else
            forge_.put(read(action));
    }
    // Here the drops come last, unlike in the barracks: an action that is also among the updates
    // above is gone in the end.
    forge_.drop(message.upgradedelete());
    forge_.drop(message.upgradecomplete());

    // Read from the message, as the queues no longer show why an action left them. Both signals
    // come after `changed`, so their listeners find the model up to date, and one message may
    // cause both.
    const bool cancelled = message.barrack1().calldelete_size() + message.barrack2().calldelete_size() > 0;
    const bool finished = message.barrack1().callcomplete_size() + message.barrack2().callcomplete_size() > 0;
    changed.emit();
    if (cancelled) trainingCancelled.emit();
    if (finished) trainingFinished.emit();
}

int SoldierModel::idle(int soldier) const { return find(idle_, soldier); }
int SoldierModel::trained(int soldier) const { return find(trained_, soldier); }

std::vector<Row> SoldierModel::kinds(int lowestTier) {
    std::vector<Row> rows;
    // The last four digits of an id are compared with the tier: 20003 counts as 3. Among kinds
    // with the same "BarrackLevel", the stable sort below keeps the order of the table.
    for (const Row row : DBCManager->getAll("Soilder"))
        if (row.integer("Id") % 10000 >= lowestTier) rows.push_back(row);
    std::ranges::stable_sort(rows, {}, [](const Row& row) { return row.integer("BarrackLevel"); });
    return rows;
}

SoldierBonus SoldierModel::bonus(int soldier) const {
    const Row row = rowOf(soldier);
    const auto research = pairIn(row, "EffcetTechID"), skills = pairIn(row, "EffcetSkillID");
    // Technologies count in hundredths and skills in thousandths. With effects of 5 and 20 the
    // share is 0.05 + 0.02 = 0.07, which adds 14 to 200 "HP".
    const auto share = [](int technology, int skill) {
        return TechnologyData->effect(static_cast<Technology>(technology)) / 100 +
               RoleSkillData->effect(skill) / 1000;
    };
    // Starts with what the star map gives and adds to it. The result is only the extra amount,
    // without the soldier's own values from the row.
    SoldierBonus bonus = StarMapData->soldierBonus(row.integer("Type"));
    bonus.hp += row.number("HP") * share(research.first, skills.first);
    bonus.attack += row.number("Attack") * share(research.second, skills.second);
    return bonus;
}

std::vector<std::string> SoldierModel::specials(int soldier) {
    const Row row = rowOf(soldier);
    std::vector<std::string> keys;
    // Blank columns are skipped, so a place in the result isn't the number of the column: if
    // "Special2" is blank, "Special3" comes second.
    for (int i = 1; i <= 10; ++i)
        if (auto key = trim(row.text("Special" + std::to_string(i))); !key.empty())
            keys.push_back(std::move(key));
    return keys;
}

int SoldierModel::trainingTime(int soldier, int num, Building barracks) const {
    // Both barracks train by the table of the first.
    const double faster = standingRow(Building::Barrack, CityData->level(barracks)).number("AddSpeed") +
                          TechnologyData->effect(Technology::SoilderCall);
    // The percentages of building and technology are added before dividing. With 20 and 30, ten
    // soldiers of 30 seconds each take 30 / 1.5 * 10 = 200 seconds. Rounding up happens once for
    // the whole order, not for each soldier.
    return static_cast<int>(std::ceil(rowOf(soldier).number("TrainSec") / (1 + faster / 100) * num));
}

// The time stands in the row of the next id, while `soldier` is the kind handed to the forge. Only
// the forge's own level makes this faster; the technology for training doesn't count.
int SoldierModel::forgingTime(int soldier, int num) const {
    const double faster = standingRow(Building::Forge, CityData->level(Building::Forge)).number("AddSpeed");
    return static_cast<int>(std::ceil(rowOf(soldier + 1).number("UpgradeSec") / (1 + faster / 100) * num));
}

int SoldierModel::timeOf(const SoldierAction& order, Building place) const {
    return place == Building::Forge ? forgingTime(order.soldier, order.num)
                                    : trainingTime(order.soldier, order.num, place);
}

const ActionQueue<SoldierAction>& SoldierModel::actions(Building place) const {
    return queueOf(*this, place);
}

bool SoldierModel::train(int soldier, int num, Building barracks) {
    pb::SceSoilderCall request;
    request.set_index(soldier);
    request.set_num(num);
    request.set_barrack(idOf(barracks));
    // The building's id is the key of the order, so the two barracks and the forge don't share
    // one. Cancelling and speeding up use the same key as training in that place, and `heal()`
    // uses 0.
    return orders.send(request, idOf(barracks));
}

bool SoldierModel::upgrade(int soldier, int num) {
    pb::SceSoilderUpgrade request;
    request.set_index(soldier);
    request.set_num(num);
    return orders.send(request, idOf(Building::Forge));
}

bool SoldierModel::cancel(int action, Building place) {
    // Runs later, so it holds copies of the action and the place. It takes the action out of its
    // queue but changes no counts of soldiers, and `trainingCancelled` is left to `update()`.
    const auto cancelled = [=, this] {
        queueOf(*this, place).drop(std::array{action});
        changed.emit();
    };
    if (place == Building::Forge) {
        pb::SceSoilderCancelUpgrade request;
        request.set_id(action);
        return orders.send(request, idOf(place), cancelled);
    } else {
        pb::SceSoilderCancel request;
        request.set_id(action);
        request.set_barrack(idOf(place));
        return orders.send(request, idOf(place), cancelled);
    }
}

// The forge and the barracks have different requests, and only the barracks must say which
// building is meant. The queue itself changes when `update()` hears of it.
bool SoldierModel::speedUp(int action, Building place) {
    if (place == Building::Forge) {
        pb::SceSoilderUpgradeSpeed request;
        request.set_actionid(action);
        return orders.send(request, idOf(place));
    } else {
        pb::SceSoilderCallSpeed request;
        request.set_actionid(action);
        request.set_barrack(idOf(place));
        return orders.send(request, idOf(place));
    }
}

bool SoldierModel::heal(const std::vector<int>& soldiers, bool withGems) {
    pb::SceSoilderHeal request;
    for (const int soldier : soldiers) request.add_index(soldier);
    request.set_usegem(withGems);
    // Keeps a copy of the counts at the time of sending. If 5 were hurt then and still are, they
    // move to the idle ones; if a message has changed the count meanwhile, the kind is skipped, or
    // the 5 would be added twice. This also covers a kind listed twice, since the second pass
    // finds it erased.
    return orders.send(request, 0, [=, this, hurt = hurt_] {
        for (const int soldier : soldiers) {
            const int healed = find(hurt, soldier);
            if (find(hurt_, soldier) != healed) continue;  // the server has sent the change already
            hurt_.erase(soldier);
            idle_[soldier] += healed;
        }
        changed.emit();
    });
}

// Emits nothing; `load()` begins with it and emits `changed` once the new state is complete.
void SoldierModel::restoreOriginal() {
    idle_.clear();
    hurt_.clear();
    trained_.clear();
    barracks_ = barracks2_ = forge_ = {};
}

}  // namespace korvalt
