/*
 * Keeps the player's generals by id, together with the tavern's free recruits and the souls. A
 * full message replaces the generals, an update only adds or overwrites some, and the answer to
 * dismiss() removes those who left. Whether a general is busy isn't stored but asked of BattleData
 * each time, just as attributes() fetches current equipment and star bonuses from their own
 * models. The lists all start from strongest() and then regroup or filter it.
 */
#include "state/GeneralData.h"

#include <algorithm>
#include <tuple>

#include "base/DBCManager.h"
#include "base/ServerTimeData.h"
#include "net/Transport.h"
#include "protocol/general.pb.h"
#include "state/BattleData.h"
#include "state/EquipData.h"
#include "state/StarMapData.h"
#include "state/ToldGeneral.h"

namespace korvalt {
namespace {

// The promoted first, then S before A, B and C.
auto strength(const General& general) {
    // Smaller tuples come first, so stars and levels are negated. The empty text sorts before "A":
    // an S with two stars precedes one with a single star, then come S without stars, A, B and C.
    const std::string letter = general.type().text("Quality");
    const bool promoted = general.stars > 0;
    return std::tuple(-general.stars, promoted || letter == "S" ? std::string() : letter, -general.level);
}

}  // namespace

GeneralModel::GeneralModel() {
    hold(Transport->on([this](const pb::SseGeneral& message) {
        generals_.clear();
        for (const auto& entry : message.general()) keep(entry);
        keep(message.refresh());
        changed.emit();
    }));
    hold(Transport->on([this](const pb::SseGeneralUpdate& message) {
        std::vector<int> newcomers;
        for (const auto& entry : message.general()) {
            // Ask before keep(), which stores the entry and would make every general look known.
            if (!find(entry.id())) newcomers.push_back(entry.id());
            keep(entry);
        }
        keep(message.refresh());
        changed.emit();
        // Newcomers are announced once the whole message is in place. Each is looked up again and
        // handed over as a copy, because a listener may change the map meanwhile. Ids that keep()
        // refused aren't found here and are passed over.
        for (const int id : newcomers)
            if (const General* general = find(id)) joined.emit(General(*general));
    }));
}

void GeneralModel::keep(const pb::SseGeneral_General& entry) {
    if (entry.id() <= 0) return;
    generals_[entry.id()] = {.id = entry.id(),
                             .typeId = entry.typeid_(),
                             .nameId = entry.nameid(),
                             .level = std::max(1, entry.level()),
                             .exp = std::max(0, entry.exp()),
                             .stars = std::max(0, entry.slevel()),
                             .doubles = std::max(0, entry.scombine()),
                             .marchId = entry.marchid(),
                             .worn = toldEquipment(entry.equipment())};
}

void GeneralModel::keep(const pb::SseGeneral_Refresh& refresh) {
    // A list that is too short counts as 0 beyond its end. For the period, 0 means that no free
    // recruits grow.
    const auto entry = [](const auto& list, int index) { return index < list.size() ? list[index] : 0; };
    for (int i = 0; i < tiers; ++i)
        recruits_[i] = {.free = entry(refresh.freenum(), i),
                        .since = entry(refresh.starttime(), i),
                        .period = entry(refresh.filltime(), i)};
    souls_ = refresh.sprite();
}

const General* GeneralModel::find(int id) const {
    const auto found = generals_.find(id);
    return found == generals_.end() ? nullptr : &found->second;
}

std::vector<General> GeneralModel::strongest() const {
    std::vector<General> list;
    for (const auto& [id, general] : generals_) list.push_back(general);
    // Equals stay in the order of their ids, as the map gives them.
    std::ranges::stable_sort(list, {}, strength);
    return list;
}

std::vector<General> GeneralModel::all() const {
    std::vector<General> list = strongest();
    // Being stable, the partition keeps the order by strength within both groups.
    std::ranges::stable_partition(list,
                                  [this](const General& general) { return state(general) != State::Waits; });
    return list;
}

std::vector<General> GeneralModel::idle() const {
    std::vector<General> list = strongest();
    std::erase_if(list, [this](const General& general) { return state(general) != State::Waits; });
    return list;
}

int GeneralModel::nextLeader() const {
    // The last leader may have been dismissed or sent out since, and isIdle() rules out both. It
    // also rejects the initial 0, as keep() stores no such id.
    if (isIdle(lastLeader_)) return lastLeader_;
    const auto idle = this->idle();
    return idle.empty() ? 0 : idle.front().id;
}

GeneralModel::State GeneralModel::state(const General& general) const {
    // The server may tell of a march that is over before it tells of its general.
    if (!BattleData->march(general.marchId)) return State::Waits;
    return general.marchId == BattleModel::defenceId ? State::Defends : State::Marches;
}

bool GeneralModel::isIdle(int id) const {
    const General* general = find(id);
    return general && state(*general) == State::Waits;
}

General::Attributes GeneralModel::attributes(const General& general) const {
    // Changes only a copy. Pieces that the bag holds replace those told with the general, whose
    // levels may be out of date; the others stay as told.
    General now = general;
    for (WornEquipment& worn : now.worn)
        if (const Equipment* item = EquipData->find(worn.item.id)) worn.item = *item;
    General::Attributes sum = now.attributes();
    const auto stars = StarMapData->generalBonus();
    sum.strength += stars.strength;
    sum.agility += stars.agility;
    sum.intelligence += stars.intelligence;
    sum.endurance += stars.endurance;
    return sum;
}

int GeneralModel::soldiers(const General& general) const {
    return general.soldiers() + StarMapData->generalBonus().soldiers;
}

std::int64_t GeneralModel::grown(int tier) const {
    // Tiers count from 1 and the array from 0; at() throws for a tier outside 1 to 3.
    const Recruits& recruits = recruits_.at(tier - 1);
    if (recruits.period <= 0) return 0;
    // Counts whole periods: begun at 1000 with a period of 300, two have come by 1650. A start
    // that still lies ahead counts as none.
    return std::max<std::int64_t>(0, ServerTimeData->serverNowTimeS() - recruits.since) / recruits.period;
}

int GeneralModel::freeRecruits(int tier) const {
    const int limit = DBCManager->get("Recruit", tier).integer("FreeLimit");
    // The limit caps the sum: 1 told and 2 grown give 2 when the limit is 2.
    return static_cast<int>(std::min<std::int64_t>(limit, recruits_.at(tier - 1).free + grown(tier)));
}

std::int64_t GeneralModel::nextFreeRecruit(int tier) const {
    const Recruits& recruits = recruits_.at(tier - 1);
    const int limit = DBCManager->get("Recruit", tier).integer("FreeLimit");
    // The end of the running period, in the example of grown() 1000 + 3 * 300 = 1900. At the limit
    // there is nothing to wait for.
    return recruits.period <= 0 || freeRecruits(tier) >= limit
               ? 0
               : recruits.since + (grown(tier) + 1) * recruits.period;
}

bool GeneralModel::recruit(int tier, Payment payment) {
    pb::SceGeneralRecruit request;
    // The casts need Payment in the order of the protocol's Type; reordering it would send another
    // way of paying.
    request.set_type(static_cast<pb::SceGeneralRecruit::Type>(payment));
    request.set_position(static_cast<pb::SceGeneralRecruit::Position>(tier - 1));
    request.set_tagid(tier - 1);
    return orders.send(request);
}

bool GeneralModel::dismiss(const std::vector<int>& generals) {
    pb::SceGeneralFree request;
    request.mutable_id()->Add(generals.begin(), generals.end());
    // Nothing changes before the answer comes. The ids and the souls are captured by value, as
    // this call has returned by then.
    return orders.send(request, 0, [=, this, before = souls_](const pb::SseGeneralFree& answer) {
        // The server may let only some of them go.
        const std::vector<int> gone =
            answer.id().empty() ? generals : std::vector(answer.id().begin(), answer.id().end());
        int souls = before;
        for (const int id : gone) {
            // The souls have to be read before erase() destroys the general. Someone already gone
            // adds none.
            if (const General* general = find(id)) souls += general->type().integer("JiangHun");
            generals_.erase(id);
        }
        // If a message has changed the souls since the order was sent, its number stands.
        // Otherwise 100 before and two generals worth 20 and 30 make 150.
        if (souls_ == before) souls_ = souls;
        // The generals are erased by now, so listeners to the equipment don't find them any more.
        EquipData->takeOffAll(gone);
        changed.emit();
    });
}

bool GeneralModel::teach(int general, int item, bool buy) {
    pb::SceGeneralUseExpProp request;
    request.set_generalid(general);
    request.set_propindex(item);
    request.set_buy(buy);
    return orders.send(request, general);
}

void GeneralModel::restoreOriginal() {
    generals_.clear();
    recruits_ = {};
    souls_ = 0;
    // A full message from the server leaves the last leader alone; only this forgets him.
    lastLeader_ = 0;
}

}  // namespace korvalt
