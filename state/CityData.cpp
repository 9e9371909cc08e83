/*
 * Keeps the player's buildings by id, the running actions and the number of building queues, as
 * the server tells them. load() replaces everything and update() changes parts; both signal only
 * when the new state is complete. Questions about levels and upgrades are answered from these
 * buildings and the tables. The orders send a request, and cancel(), demolish() and buyQueue()
 * also change the state here once it is granted.
 */
#include "state/CityData.h"

#include <algorithm>
#include <array>
#include <optional>

#include "base/DBCManager.h"
#include "host/Log.h"
#include "net/Transport.h"
#include "protocol/city.pb.h"
#include "state/Requirements.h"
#include "state/TechnologyData.h"

namespace korvalt {
namespace {

// Fields stand on plots with ids above this. Below it, the id of a place is also the number of its
// building type.
constexpr int firstPlot = 100;

// Returns nothing for an impossible entry: an inner building stands only in its own place, a field only on a
// plot.
std::optional<Construction> read(const pb::SseCity::Construction& entry) {
    const Construction construction{entry.id(), static_cast<Building>(entry.has_type() ? entry.type() : 0),
                                    entry.level()};
    // A field with id 101 passes and one with id 100 doesn't; any other building needs an id equal
    // to its type.
    const bool fits =
        isField(construction.type) ? entry.id() > firstPlot : entry.id() > 0 && entry.id() == entry.type();
    if (entry.has_type() && fits && entry.level() >= 0) return construction;
    host::warn("The server told of a building ", entry.id(), " that can't be; it is left out");
    return {};
}

// Among buildings of one level, the last is listed first.
constexpr Building byWeight[] = {Building::Farm,    Building::Sawmill,  Building::Quarry,   Building::Mine,
                                 Building::Barrack, Building::MFactory, Building::Barrack2, Building::Academy,
                                 Building::Forge,   Building::Depot,    Building::Depot2,   Building::Castle};

}  // namespace

CityModel::CityModel() {
    hold(Transport->on([this](const pb::SseCity& message) { load(message); }));
    hold(Transport->on([this](const pb::SseCityUpdate& message) { update(message); }));
}

void CityModel::load(const pb::SseCity& message) {
    // Clears first, so that buildings and actions that the message no longer names disappear.
    restoreOriginal();
    for (const auto& entry : message.construction())
        if (const auto construction = read(entry)) constructions_[construction->id] = *construction;
    for (const auto& entry : message.action()) actions_.put({entry.id(), entry.time()});
    queues_ = message.buildnum();
    loaded.emit();
    changed.emit();
}

void CityModel::update(const pb::SseCityUpdate& message) {
    std::vector<Construction> risen;
    for (const auto& entry : message.constructionupdate()) {
        const auto construction = read(entry);
        if (!construction) continue;
        // Has to compare before the next line overwrites the old level. Entries that stay level or
        // fall are stored too, but don't count as finished.
        if (construction->level > at(construction->id).level) risen.push_back(*construction);
        constructions_[construction->id] = *construction;
    }
    // Inner buildings can't be deleted. As this follows the updates, a field named in both lists
    // ends up deleted.
    for (const int id : message.constructiondelete())
        if (isField(at(id).type)) constructions_.erase(id);
    for (const auto& entry : message.actionupdate()) actions_.put({entry.id(), entry.time()});
    actions_.drop(message.actiondelete());
    queues_ = message.buildnum();

    changed.emit();
    // Comes last, so that listeners find the whole update in place and not just their own
    // building.
    for (const Construction& construction : risen) finished.emit(construction);
}

// The highest level among buildings of this type, since a field may stand on several plots; 0 if
// there is none. Pata counts as level 1 without being told.
int CityModel::level(Building type) const {
    if (type == Building::Pata) return 1;
    int level = 0;
    for (const auto& [id, construction] : constructions_)
        if (construction.type == type) level = std::max(level, construction.level);
    return level;
}

// Answers for places that the server hasn't told of as well: an inner place still knows its type,
// an empty plot has None.
Construction CityModel::at(int id) const {
    if (const auto found = constructions_.find(id); found != constructions_.end()) return found->second;
    return {id, id < firstPlot ? static_cast<Building>(id) : Building::None};
}

int CityModel::count(Building field, int minimumLevel) const {
    return static_cast<int>(std::ranges::count_if(constructions_, [&](const auto& entry) {
        return entry.second.type == field && entry.second.level >= minimumLevel;
    }));
}

std::vector<Construction> CityModel::built() const {
    const auto weight = [](const Construction& construction) {
        return std::ranges::find(byWeight, construction.type) - std::begin(byWeight);
    };
    std::vector<Construction> list;
    for (const auto& [id, construction] : constructions_)
        if (construction.level > 0 && std::ranges::count(byWeight, construction.type) &&
            unlocked(construction.type))
            list.push_back(construction);
    // Lower levels come first, and within a level the later entry of byWeight: Farm 2, then Castle
    // 3, then Depot2 3. The filter above leaves only types from that list, so each has a weight.
    std::ranges::stable_sort(list, [&](const Construction& a, const Construction& b) {
        return a.level != b.level ? a.level < b.level : weight(a) > weight(b);
    });
    return list;
}

// Depends on the castle level that the first level of the building asks for. A type without such a
// row stays locked, except the two that are always open.
bool CityModel::unlocked(Building type) const {
    if (type == Building::Union || type == Building::Pata) return true;
    const Row first = levelRow(type, 1);
    return first && first.integer("CastleLevel") <= level(Building::Castle);
}

bool CityModel::isTopLevel(int id) const {
    const Construction construction = at(id);
    return construction.type != Building::None && construction.level >= topLevel(construction.type);
}

// The row is empty if the table has no further level, which canUpgrade() checks before it looks at
// requirements.
Row CityModel::nextLevel(int id) const {
    const Construction construction = at(id);
    return levelRow(construction.type, construction.level + 1);
}

int CityModel::upgradeTime(int id) const {
    return static_cast<int>(TechnologyData->buildingTime(nextLevel(id).number("UpgradeSec")));
}

bool CityModel::canUpgrade(int id) const {
    const Row next = nextLevel(id);
    return next && allMet(requirementsOf(next));
}

bool CityModel::hasAllQueues() const {
    constexpr int vipWithAll = 11;
    return queues_ >= DBCManager->get("Vip", vipWithAll).integer("ConstructNum", 5);
}

// Changes nothing here by itself; the field appears when the server's next city message tells of
// it.
bool CityModel::build(int plot, Building field) {
    pb::SceCityBuild request;
    request.set_id(plot);
    request.set_type(static_cast<int>(field));
    return orders.send(request, plot);
}

bool CityModel::upgrade(int id) { return orders.send(&pb::SceCityUpgrade::set_id, id); }

bool CityModel::cancel(int id) {
    return orders.send(&pb::SceCityCancel::set_id, id, [=, this] {
        actions_.drop(std::array{id});
        // A field at level 0 was still being built for the first time, so cancelling must free its
        // plot. One with a level was being upgraded and stays.
        if (const Construction begun = at(id); isField(begun.type) && begun.level == 0)
            constructions_.erase(id);
        changed.emit();
    });
}

bool CityModel::demolish(int plot) {
    return orders.send(&pb::SceCityDelete::set_id, plot, [=, this] {
        actions_.drop(std::array{plot});
        constructions_.erase(plot);
        changed.emit();
    });
}

bool CityModel::speedUp(int id) { return orders.send(&pb::SceCitySpeed::set_actionid, id); }

bool CityModel::buyQueue() {
    // The new number is fixed when the order is sent. If an update has already raised 2 to 3 by
    // the time of the answer, it is set to 3 again and not to 4.
    return orders.send(pb::SceCityUnlockBuildNum(), 0, [this, more = queues_ + 1] {
        queues_ = more;
        changed.emit();
    });
}

// Emits nothing, because load() calls it halfway and signals after the new data is in.
void CityModel::restoreOriginal() {
    constructions_.clear();
    actions_ = {};
    queues_ = 0;
}

}  // namespace korvalt
