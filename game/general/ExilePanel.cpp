/*
 * Keeps a list of generals chosen to leave, `leaving_`, which starts empty and is changed by add()
 * and keep(). Both end in refresh(), which also runs when generals or marches change: it drops
 * whoever is no longer idle, renews the copies and redraws tiles, counts and buttons. dismiss()
 * then asks the player about the list and sends the ids as one order.
 */
#include "game/general/ExilePanel.h"

#include <algorithm>
#include <string>

#include "base/Format.h"
#include "game/general/GeneralCard.h"
#include "state/BattleData.h"
#include "state/GeneralData.h"
#include "ui/AlertMsg.h"
#include "ui/Quality.h"

namespace korvalt {
namespace {

constexpr const char* qualities[] = {"A", "B", "C"};

bool isOf(std::string_view quality, const General& general) {
    return general.type().text("Quality") == quality;
}

int soulsOf(const std::vector<General>& generals) {
    int souls = 0;
    for (const General& general : generals) souls += general.type().integer("JiangHun");
    return souls;
}

}  // namespace

ExilePanel::ExilePanel(const View& page, std::function<void()> goBack)
    : panel_(page.fillWith("wanjia_jiangling_liufang")),
      tiles_(panel_.view("ScrollView_jiang"), "wanjia_jiangling_xuanze", {.columns = 5, .moves = true}) {
    for (const char* quality : qualities) {
        const std::string button = std::string("TextButton_") + quality;
        panel_.text(button, phrase("KV_ADD_X_GENERAL", quality));
        panel_.onClick(button, [=, this] { add(quality); });
    }
    tiles_.whenEmpty(phrase("KV_EXILE_EMPTY"));
    tiles_.onTap([this](const General& general) { keep(general.id); });
    panel_.onClick("btnExile", [this] { dismiss(); });
    panel_.onClick("btnBack", std::move(goBack));
    watch(*GeneralData, [this] { refresh(); });
    watch(BattleData->changed, [this] { refresh(); });
    refresh();
}

void ExilePanel::add(std::string_view quality) {
    // Removing this quality first rules out duplicates, so a second tap on the same button is
    // harmless. It also brings back those of this quality whom the player had taken out singly.
    std::erase_if(leaving_, [&](const General& general) { return isOf(quality, general); });
    for (const General& general : GeneralData->idle())
        if (isOf(quality, general)) leaving_.push_back(general);
    refresh();
}

void ExilePanel::keep(int general) {
    // A pending order greys the buttons, but the tiles can still be tapped, so the tap is turned
    // away here.
    if (!GeneralData->orders.free()) return;
    std::erase_if(leaving_, [=](const General& other) { return other.id == general; });
    refresh();
}

void ExilePanel::refresh() {
    // Has to come before the copies are renewed: the next line dereferences find(), which relies
    // on those left being known to GeneralData.
    std::erase_if(leaving_, [](const General& general) { return !GeneralData->isIdle(general.id); });
    for (General& general : leaving_) general = *GeneralData->find(general.id);
    tiles_.show(leaving_, [](ListRow tile, const General& general) {
        tile.root().setLeadsOut(true);  // a tap removes the tile, and the next one moves into its place
        showGeneral(tile, general);
        tile.text("lblLevel", levelText(general.level));
        tile.text("lblName", general.name());
    });
    panel_.text("lblExileGenCount", phrase("KV_EXILE_EXILE_COUNT", leaving_.size()));
    panel_.text("lblGenSoulCount", phrase("KV_EXILE_SOUL_COUNT", soulsOf(leaving_)));
    const bool free = GeneralData->orders.free();
    // A quality's button needs an idle general of that quality; it stays lit even if they are all
    // in the list already.
    const std::vector<General> idle = GeneralData->idle();
    for (const char* quality : qualities)
        panel_.enable(std::string("TextButton_") + quality,
                      free && std::ranges::any_of(
                                  idle, [=](const General& general) { return isOf(quality, general); }));
    panel_.enable("btnExile", free && !leaving_.empty());
}

void ExilePanel::dismiss() const {
    std::string numbers;
    for (const char* quality : qualities) {
        const auto number =
            std::ranges::count_if(leaving_, [=](const General& general) { return isOf(quality, general); });
        // Qualities with nobody are skipped, and a comma precedes each part but the first: two C
        // generals alone give just the C part.
        if (number > 0)
            numbers +=
                (numbers.empty() ? "" : phrase("KV_COMMA")) + phrase("KV_EXILE_CONFIRM_1", number, quality);
    }
    // Both callbacks hold their own copy of the ids, so the question keeps to the same generals
    // even if leaving_ changes meanwhile.
    std::vector<int> ids;
    for (const General& general : leaving_) ids.push_back(general.id);
    panel_.ask(
        {"KV_EXILE_CONFIRM", numbers, phrase("KV_EXILE_CONFIRM_2", soulsOf(leaving_))},
        {.ok = [ids] { GeneralData->dismiss(ids); },
         .stands = [ids] { return std::ranges::all_of(ids, [](int id) { return GeneralData->isIdle(id); }); },
         .destroys = true});
}

}  // namespace korvalt
