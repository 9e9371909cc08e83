/*
 * Handles the pieces that generals wear: how they are given, worn, enhanced and lost. A worn piece
 * is recorded twice, by `generalid` in the bag and by an entry in the general's list that copies
 * its kind and level, so a change to one side must reach the other. `putOn` and `takeOff` change
 * both together, `enhance` carries a new level over, and `mend` settles any disagreement.
 */
#include "server/rules/Equipment.h"

#include <algorithm>
#include <string>
#include <vector>

#include "base/Dates.h"
#include "base/GameData.h"
#include "server/Chance.h"
#include "server/Lists.h"
#include "server/Tables.h"
#include "server/World.h"
#include "server/rules/Lord.h"
#include "server/rules/Resources.h"

namespace korvalt::server {

namespace {

using pb::PB_Equipment;
using pb::SseGeneral;

// The capacity counts for each quality by itself; `mostFed` limits the pieces used up in one
// enhancement.
constexpr int firstCapacity = 36, mostFed = 10;
// `anyEquipment` doesn't pick kinds from this number on.
constexpr int firstOfEvents = 50'000;
constexpr int mostPieces = 4000;
constexpr std::size_t largestBag = 64'000;  // bytes: clients are told of all pieces in one message

Row rowOf(const PB_Equipment& item) { return tables().get("Equipment", item.cfgid()); }
// A general wears one of each family only.
int familyOf(int kind) { return kind % 1000; }

int topLevel(const PB_Equipment& item) {
    return tables().get("EquipmentExp", rowOf(item).integer("Quality")).integer("MaxLevel");
}
// The experience that a piece needs from the level below to this one.
int expFor(const PB_Equipment& item, int level) {
    // For level 3 this reads the column "LevelExp3" in the row of the piece's quality, multiplies
    // it by the factor of its kind and drops the fraction.
    const Row row = rowOf(item), needed = tables().get("EquipmentExp", row.integer("Quality"));
    return static_cast<int>(needed.number("LevelExp" + std::to_string(level)) * row.number("UpgradeFactor"));
}

// Requests to put on, take off or change pieces get their general here, so one whose `marchid` is
// above 1 keeps what he wears.
SseGeneral::General& generalAtHome(Player& player, int id) {
    auto* general = find(player.mutable_general()->mutable_general(), id);
    require(general && general->marchid() <= 1, Refusal::Impossible);
    return *general;
}

// The piece must be worn by this very general. It stays in the bag, free for anyone.
void takeOff(Player& player, SseGeneral::General& general, int equipment) {
    PB_Equipment* item = find(player.mutable_equipment()->mutable_equipment(), equipment);
    require(item && item->generalid() == general.id(), Refusal::Impossible);
    item->set_generalid(0);
    remove(general.mutable_equipment(), equipment);
}

void putOn(Player& player, SseGeneral::General& general, int place, int equipment) {
    // The piece must be free and active, and places count from 1 up to what `placesOf` allows.
    PB_Equipment* item = find(player.mutable_equipment()->mutable_equipment(), equipment);
    require(item && item->generalid() == 0 && item->active() && place >= 1 && place <= placesOf(general),
            Refusal::Impossible);
    // The old piece of that place goes first, so that its family doesn't stand in the way when the
    // new one is of the same family.
    for (const auto& worn : general.equipment())
        if (worn.index() == place) {
            // This removes an entry from the list that the loop walks through, so the loop has to
            // end right after it.
            takeOff(player, general, worn.uniqid());
            break;
        }
    // Kinds such as 1007 and 3007 would both be of family 7, and so couldn't be worn together.
    for (const auto& worn : general.equipment())
        require(familyOf(worn.cfgid()) != familyOf(item->cfgid()), Refusal::Impossible);
    item->set_generalid(general.id());
    auto& worn = *general.add_equipment();
    worn.set_uniqid(equipment);
    worn.set_index(place);
    worn.set_cfgid(item->cfgid());
    worn.set_level(item->level());
}

void putOnOne(Player& player, const pb::SceEquipmentPutOn& request) {
    putOn(player, generalAtHome(player, request.generalid()), request.index(), request.equipmentid());
}

void takeOffOne(Player& player, const pb::SceEquipmentTakeOff& request) {
    takeOff(player, generalAtHome(player, request.generalid()), request.equipmentid());
}

// Undresses the general, then puts the first piece of the request in place 1, the second in place
// 2, and so on. Everything comes off first because `putOn` refuses a piece that is still worn,
// even by the same general.
void change(Player& player, const pb::SceEquipmentQuickChange& request) {
    SseGeneral::General& general = generalAtHome(player, request.generalid());
    while (!general.equipment().empty()) takeOff(player, general, general.equipment(0).uniqid());
    int place = 0;
    for (const int equipment : request.equipmentid()) putOn(player, general, ++place, equipment);
}

// A pumpkin lantern can't be enhanced, nor can a pumpkin helmet until it is activated.
bool canGrow(const PB_Equipment& item) {
    return item.cfgid() != GameDataEquipment::pumpkinlanternid && item.active();
}

// Uses up some pieces to strengthen another. Each one is worth the experience it holds plus that
// of all its levels, and costs gold in proportion to its level.
void enhance(Player& player, const pb::SceEquipmentUpgrade& request) {
    auto* bag = player.mutable_equipment()->mutable_equipment();
    require(request.equipmentid_size() >= 1 && request.equipmentid_size() <= mostFed, Refusal::Impossible);
    int exp = 0;
    for (const int id : request.equipmentid()) {
        const PB_Equipment* fed = find(bag, id);
        // Each piece leaves the bag as soon as it is counted, so an id that is named twice isn't
        // found the second time, and the request is refused.
        require(fed && id != request.upgradeid() && fed->generalid() == 0 && canGrow(*fed),
                Refusal::Impossible);
        payGold(player, std::int64_t{fed->level()} * rowOf(*fed).integer("GoldCost"));
        exp += fed->curexp();
        // A piece of level 3 brings what levels 1, 2 and 3 need, on top of its `curexp`.
        for (int level = 1; level <= fed->level(); ++level) exp += expFor(*fed, level);
        // `fed` points into the bag, so nothing may use it after this.
        remove(bag, id);
    }
    // Looked up only after the removals, so that no pointer is held while the bag changes.
    PB_Equipment* item = find(bag, request.upgradeid());
    require(item && item->level() < topLevel(*item) && canGrow(*item), Refusal::Impossible);
    item->set_curexp(item->curexp() + exp);
    // If levels 2 and 3 need 100 and 200, a piece of level 1 with 250 reaches level 2 and keeps
    // 150.
    while (item->level() < topLevel(*item) && item->curexp() >= expFor(*item, item->level() + 1)) {
        item->set_curexp(item->curexp() - expFor(*item, item->level() + 1));
        item->set_level(item->level() + 1);
    }
    // At the top there is no next level to save for, so the rest is dropped.
    if (item->level() == topLevel(*item)) item->set_curexp(0);
    // A worn piece can be enhanced too, even on a march, and the copy of its level in the
    // general's list has to follow. The entry must exist there, which is why both records have to
    // agree.
    if (auto* general = find(player.mutable_general()->mutable_general(), item->generalid()))
        find(general->mutable_equipment(), item->uniqid())->set_level(item->level());
}

// Some pieces last only until a date, even while they are worn. 0 for all others.
int endOf(const PB_Equipment& item) {
    return item.expiredate() > 0 ? static_cast<int>(endOfDate(item.expiredate())) : 0;
}
// Takes the piece off the general's list, so that he doesn't go on wearing something that has run
// out.
void vanish(Player& player, const PB_Equipment& item) {
    if (auto* wearer = find(player.mutable_general()->mutable_general(), item.generalid()))
        remove(wearer->mutable_equipment(), item.uniqid());
}

// The generals and the bag must agree on who wears which piece.
void mend(Player& player) {
    auto& items = *player.mutable_equipment()->mutable_equipment();
    // The bag is cut before the generals are looked at, so that entries for the pieces cut off are
    // dropped below.
    if (items.size() > mostPieces) items.DeleteSubrange(mostPieces, items.size() - mostPieces);
    auto& generals = *player.mutable_general()->mutable_general();
    // First the entries go whose piece is missing or names another general. Then pieces are freed
    // whose general doesn't exist or has no entry for them.
    for (SseGeneral::General& general : generals)
        removeIf(general.mutable_equipment(), [&](const auto& worn) {
            const PB_Equipment* item = find(items, worn.uniqid());
            return !item || item->generalid() != general.id();
        });
    for (PB_Equipment& item : items) {
        const SseGeneral::General* wearer = find(std::as_const(generals), item.generalid());
        if (!wearer || !find(wearer->equipment(), item.uniqid())) item.set_generalid(0);
    }
}

void buyCapacity(Player& player, const pb::SceEquipmentCapacityUp&) {
    pb::SseEquipment& bag = *player.mutable_equipment();
    require(bag.capacity() < GameDataEquipment::maxcapacity, Refusal::Impossible);
    payGems(player, GameDataEquipment::upcapacityprice);
    // The last step may be smaller than the others, as the capacity stops at its maximum.
    bag.set_capacity(
        std::min(bag.capacity() + GameDataEquipment::upcapacitynum, GameDataEquipment::maxcapacity));
}

}  // namespace

void addEquipmentRules(Rules& rules) {
    rules.begin([](Player&, pb::SseEquipment& bag) { bag.set_capacity(firstCapacity); });
    rules.mend(mend);
    rules.on(putOnOne);
    rules.on(takeOffOne);
    rules.on(change);
    rules.on(enhance);
    rules.on(buyCapacity);
    rules.finish([](Player& player) { return player.mutable_equipment()->mutable_equipment(); }, vanish,
                 endOf);
}

// Quality and `slevel` must both match a row. Without one the general has no places, and `putOn`
// refuses every piece.
int placesOf(const SseGeneral::General& general) {
    const std::string quality = tables().get("General", general.typeid_()).text("Quality");
    for (const Row row : tables().getAll("EquipmentUnlock"))
        if (row.text("Quality") == quality && row.integer("SLevel") == general.slevel())
            return row.integer("UnlockEquipment");
    return 0;
}

bool mayGetEquipment(const Player& player) {
    return player.equipment().equipment_size() < mostPieces && player.equipment().ByteSizeLong() < largestBag;
}

void giveEquipment(Player& player, int kind) {
    require(mayGetEquipment(player), Refusal::Equipment);
    require(bool(tables().get("Equipment", kind)), Refusal::Unknown);
    PB_Equipment& item = *player.mutable_equipment()->add_equipment();
    item.set_uniqid(newId(player));
    item.set_cfgid(kind);
    item.set_level(1);
    item.set_generalid(0);
    item.set_curexp(0);
    // Until it is active, it can't be worn, fed or enhanced.
    if (kind == GameDataEquipment::pumpkinhelmetid) item.set_active(false);
    if (const int days = rowOf(item).integer("Days"); days > 0)
        item.set_expiredate(dateNumber(daysLater(player.now(), days)));
    const int quality = rowOf(item).integer("Quality");
    // The new piece is already in the bag and counts as well: with a capacity of 36, the 37th of
    // one quality brings the message.
    const auto alike = std::ranges::count_if(player.equipment().equipment(), [&](const PB_Equipment& other) {
        return rowOf(other).integer("Quality") == quality;
    });
    if (alike > player.equipment().capacity()) world().tell(player.uid(), pb::SseEquipmentCapacityFull());
}

int anyEquipment(Player& player, int quality) {
    std::vector<int> kinds;
    for (const Row row : tables().getAll("Equipment"))
        if (row.integer("Quality") == quality && row.integer("Id") < firstOfEvents)
            kinds.push_back(row.integer("Id"));
    // A quality without ordinary kinds is refused here, before `pick` gets an empty list.
    require(!kinds.empty(), Refusal::Unknown);
    return pick(player, kinds);
}

void giveAnyEquipment(Player& player, int quality) { giveEquipment(player, anyEquipment(player, quality)); }

}  // namespace korvalt::server
