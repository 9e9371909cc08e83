/*
 * Runs the page in two states, told apart by target_. While it is 0, a tap in the list picks the
 * piece to strengthen; after that, taps mark the pieces to use up for it. Accepted choices end in
 * refresh, which fills the list and then derives the preview, the price and the buttons from what
 * is marked. enhance sends the target and the marked ids to EquipData, after a question if a piece
 * of quality 4 is among them.
 */
#include "game/equipment/EquipEnhance.h"

#include <algorithm>
#include <numeric>

#include "game/equipment/EquipItem.h"
#include "ui/AlertMsg.h"
#include "ui/Player.h"
#include "ui/Price.h"

namespace korvalt {
namespace {

constexpr int mostFed = 10;

bool atTop(const Equipment& item) { return item.level >= item.topLevel(); }

// Takes a pointer to a member of Equipment, such as its price, and adds up what it gives for each
// piece. No pieces give 0.
template <class Value>
int sum(const std::vector<Equipment>& pieces, Value value) {
    return std::transform_reduce(pieces.begin(), pieces.end(), 0, std::plus(), std::mem_fn(value));
}

void say(std::string_view key) { AlertMsg->showFloatMsg(phrase(key)); }

}  // namespace

EquipEnhance::EquipEnhance(const View& page) : page_(page.fillWith("equip_enhance")) {
    page_.onClick("icon", [this] { choose(0); });
    page_.onClick("select_btn", [this] { chooseMany(); });
    page_.onClick("enhance_btn", [this] { enhance(); });
    refresh();
}

void EquipEnhance::choose(int equipment) {
    const Equipment* item = EquipData->find(equipment);
    // Refused before target_ is set, so an earlier target stays. An id without a piece gets
    // through, and refresh turns it back into 0.
    if (item && atTop(*item)) return say("KV_EQUIP_MAX_LEVEL_TIP");
    target_ = equipment;
    refresh();
}

void EquipEnhance::refresh() {
    const Equipment* target = EquipData->find(target_);
    // A target can reach its top level while the page is open, through the very enhancement made
    // here. The page then returns to choosing a target.
    if (target && atTop(*target)) {
        say("KV_EQUIP_MAX_LEVEL_TIP");
        target = nullptr;
    }
    if (!target) target_ = 0;
    page_.show("infoPanel", target);
    page_.show("const_tip", !target);
    // Has to come before the lines below, which read the count and the marked pieces from the list
    // that it fills.
    showPieces(target);
    page_.show("used_up", target && pieces_.count() > 0);
    const std::vector<Equipment> fed = target ? pieces_.allChosen() : std::vector<Equipment>();
    if (target) showResult(*target, fed);
    const int price = sum(fed, &Equipment::price);
    showPrice(page_.view("enhance_btn"), Price{Currency::Gold, static_cast<double>(price)});
    page_.textColor("enhance_btn/price",
                    Player->hasEnoughMoney(Currency::Gold, price) ? "paper100" : "rose300");
    // The same test as in chooseMany, so that the label tells what the button will do. With 7
    // pieces in the list, 7 marked ones are all; with 25 it takes 10.
    const bool all = !fed.empty() && std::ssize(fed) == std::min(mostFed, pieces_.count());
    page_.text("select_btn", phrase(all ? "KV_EQUIP_ALL_CANCEL" : "KV_BATH_SELECT"));
    page_.enable("enhance_btn", EquipData->orders.free());
}

void EquipEnhance::showPieces(const Equipment* target) {
    using Order = EquipmentModel::Order;
    auto pieces = EquipData->shown(target ? Order::WorstFirst : Order::BestFirst);
    // Pieces of an event are left out in both states. Once there is a target, it must not be fed
    // to itself, and pieces that a general wears are kept from being used up. A worn piece can
    // still be chosen as the target.
    std::erase_if(pieces, [&](const Equipment& item) {
        return item.ofEvent() || (target && (item.id == target->id || item.generalId != 0));
    });

    ListStyle style = equipGrid;
    // The limit on marks applies just when there is a target to feed.
    if (target) style.choices = mostFed;
    pieces_ = {page_.view("ScrollView"), "equip_item", style};
    pieces_.whenEmpty(phrase("KV_NO_EQUIP_USE"));
    // target_ is read at the time of the tap, so the same list serves both states.
    pieces_.onTap([this](const Equipment& item) { target_ == 0 ? choose(item.id) : refresh(); });
    pieces_.onTooMany([] { say("KV_EQUIP_SELECT_MAX"); });
    pieces_.show(
        std::move(pieces),
        [this](ListRow cell, const Equipment& item) {
            showEquipItem(cell, item);
            cell.show("sign", item.generalId != 0);
            cell.show("select", target_ != 0);
            cell.check("select", pieces_.isChosen(cell.number));
        },
        target_);
}

void EquipEnhance::showResult(const Equipment& target, const std::vector<Equipment>& fed) const {
    const int gained = sum(fed, &Equipment::totalExp);
    // The preview is a separate piece with the gain added; the target itself stays unchanged until
    // the server has been asked.
    const Equipment later = target.grown(gained);
    showEquipItem(page_, target);
    page_.text("tf_name", phrase(target.row().text("Name")));
    page_.text("const_attribute", target.attribute());
    // One of these two shows at a time: the first while nothing is marked, the second when there
    // is a result to compare.
    page_.show("cur_value", fed.empty());
    page_.show("enhance_value", !fed.empty());
    for (const char* label : {"tf_cur_attribute", "tf_pre_attribute"}) page_.text(label, target.effect());
    for (const char* label : {"tf_cur_level", "tf_pre_level"})
        page_.text(label, std::to_string(target.level));
    page_.text("tf_next_attribute", later.effect());
    page_.text("tf_next_level", std::to_string(later.level));
    for (const char* label : {"tf_next_attribute", "tf_next_level"})
        page_.textColor(label, later.level > target.level ? "leaf700" : "ink800");

    const int needed = later.expFor(later.level + 1);
    page_.text("tf_exp", atTop(later) ? phrase("KV_EQUIP_MAX_LEVEL_TIP2") : outOf(later.exp, needed));
    // The 1.0 keeps the fraction: 30 of 120 fills a quarter of the bar. At the top level the bar
    // is full, and a need of 0 gives an empty bar instead of a division by zero.
    page_.progress("txp_bar", atTop(later) ? 1 : needed > 0 ? 1.0 * later.exp / needed : 0);
    page_.text("tf_getexp", gained > 0 ? "+" + whole(gained) : "");
}

// Chooses as many as possible from the beginning of the list, or none when those are chosen already.
void EquipEnhance::chooseMany() {
    if (target_ == 0) return say("KV_EQUIP_ENHANCE_TIP1");
    const int most = std::min(mostFed, pieces_.count());
    if (most == 0) return say("KV_NO_EQUIP_USE");
    // Must be read before chooseNone clears the marks. With 25 pieces and 4 marked, the marks move
    // to numbers 1 to 10; with any 10 marked, the loop is skipped and none remain.
    const bool all = std::ssize(pieces_.allChosen()) == most;
    pieces_.chooseNone();
    for (int number = 1; number <= most && !all; ++number) pieces_.choose(number);
    refresh();
}

void EquipEnhance::enhance() {
    if (target_ == 0) return say("KV_EQUIP_ENHANCE_TIP1");
    const std::vector<Equipment> fed = pieces_.allChosen();
    if (fed.empty()) return say("KV_EQUIP_ENHANCE_TIP2");
    const int price = sum(fed, &Equipment::price);
    // The player learns both the price and what he has, and his marks stay.
    if (const double gold = Player->money(Currency::Gold); gold < price)
        return AlertMsg->showFloatMsg(phrase("KV_EQUIP_ENHANCE_TIP3", price, gold));

    std::vector<int> ids;
    for (const Equipment& item : fed) ids.push_back(item.id);
    const auto send = [this, ids] { EquipData->enhance(target_, ids); };
    // Pieces of lower quality are used up without a question.
    if (std::ranges::none_of(fed, [](const Equipment& item) { return item.quality() == 4; })) return send();
    // What must still hold for the question to make sense: the target exists, and each marked
    // piece is in the bag and has not been put on by a general since.
    const auto allThere = [target = target_, ids] {
        return EquipData->find(target) && std::ranges::all_of(ids, [](int id) {
                   const Equipment* item = EquipData->find(id);
                   return item && item->generalId == 0;
               });
    };
    page_.ask({"KV_EQUIP_HAS_HIGH_QUALITY"}, {.ok = send, .stands = allThere, .destroys = true});
}

}  // namespace korvalt
