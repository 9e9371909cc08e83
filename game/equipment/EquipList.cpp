/*
 * Shows the bag with one tab for each quality and passes a tapped piece to the callback it was
 * given. refresh takes what offered allows for the chosen tab, adds empty cells up to the capacity
 * if the page is for no general, and updates the count and the price of more room. buyRoom asks
 * for gems as long as the capacity is below its limit.
 */
#include "game/equipment/EquipList.h"

#include <optional>

#include "base/GameData.h"
#include "game/equipment/EquipItem.h"
#include "state/GeneralData.h"
#include "ui/AlertMsg.h"
#include "ui/Price.h"

namespace korvalt {
namespace {

constexpr const char *buyButton = "kuochong", *fullButton = "tanhao", *count = "Label_rl_Clone";
constexpr Price priceOfRoom{Currency::Gem, GameDataEquipment::upcapacityprice};

// An empty cell. Its id is negative, and different from that of the others.
Equipment emptyCell(int number) { return {.id = -number}; }
bool isEmpty(const Equipment& cell) { return cell.id < 0; }

// The tabs run from the best down: tab 1 is quality 4, tab 4 is quality 1.
int qualityOf(int tab) { return 5 - tab; }

bool mayGrow() { return EquipData->capacity() < GameDataEquipment::maxcapacity; }

}  // namespace

// cells_ looks up its view in page_, so page_ must stay declared before it. The layout is picked
// for each cell, as empty ones look different.
EquipList::EquipList(const View& page, int general, std::function<void(const Equipment&)> tapped)
    : page_(page.fillWith("equip_ui")),
      general_(general),
      tapped_(std::move(tapped)),
      cells_(
          page_.view("ScrollView"),
          [](const Equipment& cell) { return isEmpty(cell) ? "equip_empty" : "equip_item"; }, equipGrid) {
    if (general_ != 0)
        cells_.whenEmpty(phrase("KV_EQUIP_NOTHING_FITS"), phrase("KV_EQUIP_NOTHING_FITS_MORE"));
    page_.onClick(fullButton, [] {
        AlertMsg->showDialog({"KV_EQUIP_FULL_DESC", GameDataEquipment::maxcapacity},
                             {.title = phrase("KV_EQUIP_FULL_TITLE")});
    });
    page_.onClick(buyButton, [this] { buyRoom(); });
    tabs_.bind(page_.view("Panel_biaoqian2").fillWith("biaoqian4_2"),
               {phrase("KV_ORANGE"), phrase("KV_PURPLE"), phrase("KV_BLUE"), phrase("KV_GREEN")},
               [this](int) { refresh(); });
    // Opens the first tab that has something to offer. If just blue pieces fit, tabs 1 and 2 are
    // passed over and 3 is chosen; if nothing fits at all, it is tab 1.
    int first = 1;
    while (first <= tabs_.count() && offered(qualityOf(first)).empty()) ++first;
    tabs_.choose(first <= tabs_.count() ? first : 1);
}

std::vector<Equipment> EquipList::offered(int quality) const {
    auto pieces = EquipData->shown(quality);
    if (general_ == 0) return pieces;
    const General* general = GeneralData->find(general_);
    // A general who can no longer be found is offered nothing.
    std::erase_if(pieces, [&](const Equipment& item) { return !general || !general->mayPutOn(item); });
    return pieces;
}

void EquipList::refresh() const {
    const int quality = qualityOf(tabs_.chosen());
    auto cells = offered(quality);
    // The total comes from EquipData and not from the cells, which for a general may leave out
    // pieces that still take up room.
    const int total = EquipData->total(quality), capacity = EquipData->capacity();
    // With 3 pieces and room for 5, cells 4 and 5 are added with the ids -4 and -5. A full bag
    // gets none. For a general the list stays unpadded, so that it can be empty and show its text
    // for that.
    if (general_ == 0)
        for (int number = static_cast<int>(cells.size()) + 1; number <= capacity; ++number)
            cells.push_back(emptyCell(number));
    cells_.show(
        std::move(cells),
        [this](ListRow cell, const Equipment& item) {
            if (isEmpty(item)) return;
            showEquipItem(cell, item);
            cell.show("sign", item.generalId > 0);
            // Holds a copy of the piece, because the tap comes long after this call.
            cell.onClick("", [this, item] { tapped_(item); });
        },
        quality);

    page_.text(count, outOf(total, capacity));
    page_.textColor(count, total > capacity ? "rose700" : "ink800");
    page_.flow("room", 10);
    page_.show(fullButton, total > capacity);
    page_.enable(buyButton, EquipData->orders.free());
    // At the limit there is no price to show, but the button still works and buyRoom explains.
    showPrice(page_.view(buyButton), mayGrow() ? std::optional(priceOfRoom) : std::nullopt);
}

void EquipList::buyRoom() const {
    if (!mayGrow()) return AlertMsg->showFloatMsg(phrase("KV_EQUIP_MAX_CELL"));
    // mayGrow is handed over as a function, so that it can be tested again when the player
    // answers.
    askToPay(page_, {"KV_EQUIP_EXPAND_TIP", priceOfRoom.amount, GameDataEquipment::upcapacitynum},
             priceOfRoom, {.ok = [] { EquipData->buyCapacity(); }, .stands = mayGrow});
}

}  // namespace korvalt
