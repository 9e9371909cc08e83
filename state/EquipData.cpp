/*
 * Keeps the bag as a list that each server message replaces whole, sorted by id so that lookups
 * can use a binary search. Views get sorted copies, cut to the capacity per quality, while the
 * best set for a general is picked from all the pieces. Sending an order doesn't touch the list;
 * it changes when the server tells the bag again, or through takeOffAll() and activate().
 */
#include "state/EquipData.h"

#include <algorithm>
#include <set>
#include <tuple>

#include "base/Dates.h"
#include "host/Log.h"
#include "net/Transport.h"
#include "protocol/general.pb.h"

namespace korvalt {
namespace {

// The server tells seconds, or for pieces of an event the last day, as yyyymmdd.
std::int64_t expiry(int told) {
    if (told <= 0) return 0;
    // Dates have eight digits and so stay below the limit: 20141031 becomes the end of that day,
    // while 1,700,000,000 is passed on as seconds.
    return told >= 100'000'000 ? told : endOfDate(told);
}

void sort(std::vector<Equipment>& list, EquipmentModel::Order order) {
    // The sign turns only the quality around. Within one quality the higher level comes first in
    // both orders, then the lower kind, then less experience.
    const int sign = order == EquipmentModel::Order::BestFirst ? -1 : 1;
    std::ranges::stable_sort(list, {}, [sign](const Equipment& item) {
        return std::tuple(sign * item.quality(), -item.level, item.kind, item.exp);
    });
}

}  // namespace

EquipmentModel::EquipmentModel() {
    hold(Transport->on([this](const pb::SseEquipment& message) { load(message); }));
}

void EquipmentModel::load(const pb::SseEquipment& message) {
    // Pieces that the message leaves out must be gone afterwards.
    restoreOriginal();
    // Each place gets a cell of its own on the screen, so their number is limited. No message holds more
    // pieces.
    constexpr int mostPlaces = 10'000;
    capacity_ = std::clamp(message.capacity(), 0, mostPlaces);
    for (const auto& entry : message.equipment()) {
        const Equipment item{.id = entry.uniqid(),
                             .kind = entry.cfgid(),
                             .level = std::max(1, entry.level()),
                             .exp = std::max(0, entry.curexp()),
                             .generalId = entry.generalid(),
                             .active = entry.active(),
                             .expires = expiry(entry.expiredate())};
        if (item.row())
            all_.push_back(item);
        else
            host::warn("The server told of equipment of the unknown kind ", item.kind, "; it is left out");
    }
    // find() needs this order, so it must be restored before `changed` lets listeners look.
    std::ranges::sort(all_, {}, &Equipment::id);
    changed.emit();
}

// The result points into the list and dangles after the next load(), so keep the id for longer
// use.
const Equipment* EquipmentModel::find(int id) const {
    const auto found = std::ranges::lower_bound(all_, id, {}, &Equipment::id);
    return found == all_.end() || found->id != id ? nullptr : &*found;
}

int EquipmentModel::total(int quality) const {
    return static_cast<int>(std::ranges::count(all_, quality, &Equipment::quality));
}

// Room is given out by id before the sorting: with a capacity of 2, pieces 3, 4 and 9 of one
// quality leave out 9, even if it is the best.
std::vector<Equipment> EquipmentModel::shown(int quality) const {
    std::vector<Equipment> list;
    for (const Equipment& item : all_)
        if (item.quality() == quality && std::ssize(list) < capacity_) list.push_back(item);
    sort(list, Order::BestFirst);
    return list;
}

std::vector<Equipment> EquipmentModel::shown(Order order) const {
    std::vector<Equipment> list;
    // Each quality has the full capacity to itself, so up to four times as many pieces may come
    // together.
    for (const int quality : {4, 3, 2, 1}) {
        const auto part = shown(quality);
        list.insert(list.end(), part.begin(), part.end());
    }
    sort(list, order);
    return list;
}

std::vector<int> EquipmentModel::bestSet(int generalId, int places) const {
    std::vector<Equipment> free;
    for (const Equipment& item : all_)
        if (item.active && (item.generalId == 0 || item.generalId == generalId)) free.push_back(item);
    // Going down from the strongest, the first piece of each family wins. With equal power the
    // lower id comes first, because the sort is stable.
    std::ranges::stable_sort(free, std::greater(), &Equipment::power);
    std::vector<int> set;
    std::set<int> families;
    for (const Equipment& item : free)
        if (std::ssize(set) < places && families.insert(item.family()).second) set.push_back(item.id);
    return set;
}

bool EquipmentModel::putOn(int generalId, int place, int equipment) {
    pb::SceEquipmentPutOn request;
    request.set_generalid(generalId);
    request.set_index(place);
    request.set_equipmentid(equipment);
    return orders.send(request, equipment);
}

bool EquipmentModel::putOn(int generalId, const std::vector<int>& set) {
    pb::SceEquipmentQuickChange request;
    request.set_generalid(generalId);
    for (const int equipment : set) request.add_equipmentid(equipment);
    return orders.send(request);
}

bool EquipmentModel::takeOff(int generalId, int equipment) {
    pb::SceEquipmentTakeOff request;
    request.set_generalid(generalId);
    request.set_equipmentid(equipment);
    return orders.send(request, equipment);
}

bool EquipmentModel::enhance(int equipment, const std::vector<int>& fed) {
    pb::SceEquipmentUpgrade request;
    request.set_upgradeid(equipment);
    for (const int id : fed) request.add_equipmentid(id);
    return orders.send(request);
}

bool EquipmentModel::buyCapacity() { return orders.send(pb::SceEquipmentCapacityUp()); }

void EquipmentModel::takeOffAll(const std::vector<int>& generals) {
    for (Equipment& item : all_)
        if (std::ranges::count(generals, item.generalId) > 0) item.generalId = 0;
    changed.emit();
}

void EquipmentModel::activate(int equipment) {
    // Pieces that are active already stay so, and an unknown id changes nothing.
    for (Equipment& item : all_) item.active |= item.id == equipment;
    changed.emit();
}

// Sends no signal, so that load() can empty and refill the list with a single `changed` at the
// end.
void EquipmentModel::restoreOriginal() {
    all_.clear();
    capacity_ = 0;
}

}  // namespace korvalt
