/*
 * Holds the levels of the player's research and the academy's queue, both fed by server messages,
 * and works out costs, bonuses and times from the rows of "Technology". The rows are indexed by
 * technology and level at the first lookup. Other methods find their figures through the two forms
 * of `row()`, one for a given level and one for the player's own.
 */
#include "state/TechnologyData.h"

#include <algorithm>
#include <array>
#include <iterator>

#include "base/DBCManager.h"
#include "net/Transport.h"
#include "protocol/technology.pb.h"
#include "state/CityData.h"

namespace korvalt {

TechnologyModel::TechnologyModel() {
    hold(Transport->on([this](const pb::SseTechnology& message) { load(message); }));
    hold(Transport->on([this](const pb::SseTechnologyUpdate& message) { update(message); }));
    // Only passes the news on; the new level comes with the other messages. Numbers without a row
    // are ignored.
    hold(Transport->on([this](const pb::SseTechnologyActionFinish& message) {
        const auto type = static_cast<Technology>(message.id());
        if (row(type)) finished.emit(type);
    }));
}

void TechnologyModel::load(const pb::SseTechnology& message) {
    restoreOriginal();
    for (const auto& entry : message.tech()) keep(entry);
    for (const auto& entry : message.action()) actions_.put({entry.type(), entry.time()});
    changed.emit();
}

void TechnologyModel::update(const pb::SseTechnologyUpdate& message) {
    for (const auto& entry : message.tech()) keep(entry);
    // Dropping comes before putting, so an id that is in both lists ends up in the queue with its
    // new time.
    actions_.drop(message.actiondelete());
    for (const auto& entry : message.actionupdate()) actions_.put({entry.type(), entry.time()});
    changed.emit();
}

void TechnologyModel::keep(const pb::SseTechnology_Technology& entry) {
    if (!entry.has_type()) return;  // one that this client doesn't know
    levels_[static_cast<Technology>(entry.type())] = std::max(0, entry.level());
}

int TechnologyModel::level(Technology type) const {
    const auto found = levels_.find(type);
    return found == levels_.end() ? 0 : found->second;
}

Row TechnologyModel::row(Technology type, int level) const {
    // Filled once and kept, also by restoreOriginal(), because the rows belong to the table and
    // not to the player.
    if (rows_.empty())
        for (const Row row : DBCManager->getAll("Technology"))
            rows_[{row.integer("Technology"), row.integer("Level")}] = row;
    const auto found = rows_.find({static_cast<int>(type), std::max(1, level)});
    return found == rows_.end() ? Row() : found->second;
}

Row TechnologyModel::row(Technology type) const {
    if (const Row row = this->row(type, level(type))) return row;
    // The lookup above has filled the index, which this search needs. If the table ends at level
    // 20 and the player has 23, the entry before the first one above 23 is level 20. For a
    // technology without rows that entry belongs to another one, and the lookup by type then finds
    // nothing.
    const auto above = rows_.upper_bound({static_cast<int>(type), level(type)});
    return above == rows_.begin() ? Row() : row(type, std::prev(above)->first.second);
}

bool TechnologyModel::unlocked(Technology type) const {
    const Row first = row(type, 1);
    return first && first.integer("AcademyLevel") <= CityData->level(Building::Academy);
}

std::vector<Technology> TechnologyModel::all() const {
    std::vector<Technology> types;
    for (int type = 1; type <= static_cast<int>(Technology::SoilderCall); ++type)
        if (row(static_cast<Technology>(type))) types.push_back(static_cast<Technology>(type));
    // Technologies with the same "Dis" stay in the order of their numbers.
    std::ranges::stable_sort(types, {}, [this](Technology type) { return row(type).integer("Dis"); });
    return types;
}

double TechnologyModel::effect(Technology type) const {
    // The level has to be checked, because `row()` gives the row of level 1 for level 0 and its
    // effect would count before any research.
    return level(type) > 0 && unlocked(type) ? row(type).number("Effect") : 0;
}

int TechnologyModel::researchTime(Technology type) const {
    const double faster =
        standingRow(Building::Academy, CityData->level(Building::Academy)).number("AddSpeed");
    // A bonus of 25 turns 1000 seconds into 1000 * 100 / 125 = 800. Fractions of a second are cut
    // off.
    return static_cast<int>(nextLevel(type).number("UpgradeSec") * 100 / (100 + faster));
}

double TechnologyModel::buildingTime(double seconds) const {
    const Technology type = Technology::Architecture;
    // Here too level 0 would read the effect of level 1. With an effect of 50, 300 seconds become
    // 200.
    return level(type) > 0 ? seconds * 100 / (100 + row(type).number("Effect")) : seconds;
}

bool TechnologyModel::develop(Technology type) {
    return orders.send(&pb::SceTechnologyDevelop::set_techid, static_cast<int>(type));
}

bool TechnologyModel::cancel(Technology type) {
    // Once granted, the entry leaves the queue at once, without waiting for an update. develop()
    // and speedUp() leave the queue to the server's messages.
    return orders.send(&pb::SceTechnologyCancel::set_id, static_cast<int>(type), [=, this] {
        actions_.drop(std::array{static_cast<int>(type)});
        changed.emit();
    });
}

bool TechnologyModel::speedUp(Technology type) {
    return orders.send(&pb::SceTechnologySpeed::set_actionid, static_cast<int>(type));
}

void TechnologyModel::restoreOriginal() {
    levels_.clear();
    actions_ = {};
}

}  // namespace korvalt
