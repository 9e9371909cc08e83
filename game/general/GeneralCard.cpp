/*
 * Writes a general's data into the widgets of whatever layout is passed in, and keeps nothing
 * itself. showGeneral() copes with layouts that lack some widgets, whereas the other three write
 * to theirs without looking first. A guard's row, when given, replaces the general's own quality
 * and soldiers and hides his stars.
 */
#include "game/general/GeneralCard.h"

#include <algorithm>

#include "base/Format.h"
#include "base/IconsConfig.h"
#include "engine/Stage.h"
#include "engine/Theme.h"
#include "game/equipment/EquipItem.h"
#include "state/GeneralData.h"
#include "ui/EffectFactory.h"
#include "ui/Quality.h"

namespace korvalt {
namespace {

// A card may lack any of these widgets.
void text(const View& card, std::string_view path, std::string_view text) {
    if (card.find(path)) card.text(path, text);
}
void show(const View& card, std::string_view path, bool visible) {
    if (card.find(path)) card.show(path, visible);
}

void showPromotion(const View& panel, const General& general) {
    const int needed = general.doublesNeeded();
    text(panel, "LabelAtlas", std::to_string(general.starsShown()));
    text(panel, "Label", outOf(general.doubles, needed));
    // The test of `needed` prevents a division by zero. The share is capped, so 5 doubles out of 4
    // give 1.0 and not 1.25.
    if (panel.find("LoadingBar") && needed > 0)
        panel.progress("LoadingBar", std::min(1.0, static_cast<double>(general.doubles) / needed));
    // When no more doubles are needed, only the number of stars remains.
    for (const char* part : {"Label", "LoadingBar", "ImageView_jiejindu"}) show(panel, part, needed > 0);
}

}  // namespace

void showGeneral(const View& card, const General& general, const Row& guarded) {
    if (card.find("icon")) card.icon("icon", general.portrait());
    text(card, "nameText", general.name());
    text(card, "typeText", general.profession());
    text(card, "level/textField", std::to_string(general.level));

    // The default Row is empty and counts as false, so without a guard's row the general's own
    // quality applies.
    const std::string quality = guarded ? guarded.text("Quality") : general.quality();
    if (Widget* rim = card.find("icon_pinjie")) {
        rim->setTint(engine::stage().theme().colors[generalColor(quality)]);
        card.effect("icon", Effect::Glow, quality == "SS");
    }
    if (card.find("ImageView_pinjie"))
        card.icon("ImageView_pinjie", IconsConfig::generalQuality(quality, IconsConfig::QualityArt::Badge));

    const bool promoted = !guarded && general.promoted();
    show(card, "Panel_jinjie", promoted);
    // show() above passes over a missing panel in silence, so it has to be looked up again before
    // view() is asked for it.
    if (promoted && card.find("Panel_jinjie")) showPromotion(card.view("Panel_jinjie"), general);

    const int soldiers = guarded ? guarded.integer("MonsterNum0") : GeneralData->soldiers(general);
    text(card, "soldierCount/textField", whole(soldiers));
}

void showExperience(const View& panel, const General& general) {
    const int needed = general.expNeeded();
    // Set both ways, so that a part hidden for one general comes back when it is filled for
    // another. Leaving early also keeps 0 out of the division below.
    panel.root().setVisible(needed > 0);
    if (needed <= 0) return;
    panel.progress("progressBar", std::min(1.0, static_cast<double>(general.exp) / needed));
    panel.text("textField", outOf(general.exp, needed));
}

void showAttributes(const View& panel, const General::Attributes& sum) {
    panel.text("strengthTxt", std::string(TextArgument(sum.strength)));
    panel.text("agileTxt", std::string(TextArgument(sum.agility)));
    panel.text("brainsTxt", std::string(TextArgument(sum.intelligence)));
    panel.text("enduranceTxt", std::string(TextArgument(sum.endurance)));
}

void showEquipment(const View& grid, const General& general, std::string_view quality,
                   const std::string& cells) {
    const int open = quality.empty() ? general.openPlaces() : openPlaces(quality);
    // Places count from 1, like the names of the cells. Worn equipment is shown whatever `open`
    // says; only an empty cell gets the free or the locked picture. With `open` at 2, empty places
    // 1 and 2 look free and 3 to 6 locked.
    for (int place = 1; place <= General::places; ++place) {
        const View cell = grid.view(cells + std::to_string(place));
        const auto worn = std::ranges::find(general.worn, place, &WornEquipment::place);
        if (worn != general.worn.end()) {
            showEquipItem(cell, worn->item);
            continue;
        }
        cell.icon("icon", IconsConfig::equipment(place <= open ? "Equipment_kong" : "Equipment_suo"));
        cell.text("tf_icon_level", "");
    }
}

}  // namespace korvalt
