/*
 * Describes any reward by its type and index, and passes questions about money, energy and VIP
 * level on to the models. `getRawItem()` hands type and index to `recordOf()`, which chooses a
 * helper by the type: some look up a row through `DBCManager`, `resource()` searches a fixed list,
 * and rewards of a single kind take their texts from `plain()`. What can't be found comes back as
 * an item with an empty name, which `getRawItem()` logs instead of failing. Names and explanations
 * pass through `phrase()`, so the helpers deal in language keys.
 */
#include "state/PlayerAnswers.h"

#include <array>

#include "base/DBCManager.h"
#include "base/IconsConfig.h"
#include "base/Language.h"
#include "base/Strings.h"
#include "host/Log.h"
#include "state/Equipment.h"
#include "state/ResourceData.h"
#include "state/UserData.h"
#include "state/VipData.h"

namespace korvalt {
namespace {

using IconsConfig::Size;

// Rewards that come in one kind only, such as gems.
struct Plain {
    const char *name, *explain;
};
// Gives language keys, not texts to show. `recordOf()` sends every type that it doesn't list
// itself to this function, so a new reward of a single kind needs a case here. For other types
// both pointers are null.
Plain plain(RewardType type) {
    switch (type) {
        case RewardType::Gem:
            return {"KV_GEM", "KV_GEM_DSC"};
        case RewardType::Prestige:
            return {"KV_Prestige", "KV_LOGNREWARD_PRESTIGE_DSC"};
        case RewardType::Energy:
            return {"KV_Energy", "KV_ENERGY_DSC"};
        case RewardType::Exp:
            return {"KV_EXP", "KV_EXPDSC"};
        case RewardType::GeneralExp:
            return {"KV_GENERALEXP", "KV_GENERALDSC"};
        case RewardType::Spirit:
            return {"KV_SPIRIT_NAME", "KV_SPIRIT_DSC"};
        case RewardType::Score:
            return {"KV_SCORE_NAME", "KV_SCORE_DSC"};
        case RewardType::StarStone:
            return {"KV_STARSTONE_NAME", "KV_STARSTONE_DESC"};
        default:
            return {};
    }
}

// Finds a resource by its number or its name. Some tables count gems among the resources.
RawItem resource(std::string_view index) {
    struct Entry {
        const char *name, *key;
    };
    // The first five stand in the order of `Resource`, since their position is also their number.
    // Gems come last, beyond the size of `allResources`, so they are found by name only.
    constexpr std::array entries{Entry{"food", "KV_Food"},   Entry{"wood", "KV_Wood"},
                                 Entry{"stone", "KV_Stone"}, Entry{"iron", "KV_Iron"},
                                 Entry{"gold", "KV_Gold"},   Entry{"gem", "KV_GEM"}};
    std::string name(index);
    // The cast to unsigned char is needed because `std::tolower` is undefined for negative values,
    // which a plain char may have.
    for (char& letter : name) letter = static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
    // Numbers count from 1: "5" matches at i = 4 and gives gold, while "6" finds nothing.
    for (size_t i = 0; i < entries.size(); ++i)
        if (name == entries[i].name || (i < allResources.size() && name == std::to_string(i + 1)))
            return {.name = phrase(entries[i].key),
                    .icon = IconsConfig::resource(entries[i].name),
                    .smallIcon = IconsConfig::resource(entries[i].name, Size::Small)};
    return {};
}

RawItem prop(const Row& row) {
    return {.name = phrase(row.text("Name")),
            .icon = IconsConfig::prop(row.text("Icon")),
            .explain = phrase(row.text("Desc")),
            .smallIcon = IconsConfig::prop(row.text("Icon"), Size::Small)};
}

// The small picture has a column of its own, "icon_small", whereas `prop()` uses "Icon" for both
// sizes.
RawItem soldier(const Row& row) {
    return {.name = phrase(row.text("Name")),
            .icon = IconsConfig::soldier(row.text("Icon")),
            .explain = phrase(row.text("Desc")),
            .smallIcon = IconsConfig::soldier(row.text("icon_small"), Size::Small)};
}

// Takes an `Equipment` and not just its row, because the text of the effect is the row's phrase
// followed by what the item itself works out. Both sizes share one picture.
RawItem equipment(const Equipment& item) {
    const Row row = item.row();
    const std::string icon = IconsConfig::equipment(row.text("Icon"));
    return {.name = phrase(row.text("Name")),
            .icon = icon,
            .explain = phrase(row.text("Desc")),
            .smallIcon = icon,
            .effect = phrase(row.text("EffectDesc")) + item.effect()};
}

// Any equipment of that quality.
RawItem randomEquipment(int quality) {
    // Qualities count from 1 and the array from 0, so quality 3 picks "zi". The check below keeps
    // the index within the array; other qualities give an empty item.
    constexpr const char* icons[] = {"lv", "lan", "zi", "cheng"};
    if (quality < 1 || quality > 4) return {};
    const std::string name = phrase("KV_random_equip_" + std::to_string(quality));
    const std::string icon =
        IconsConfig::equipment(std::string("Equipment_normal_icon_") + icons[quality - 1]);
    return {.name = name, .icon = icon, .explain = phrase("KV_Rand_Equip", name), .smallIcon = icon};
}

RawItem recordOf(RewardType type, std::string_view index) {
    // The index is text and is turned into a number for the tables. A row that isn't there tests
    // as false, and the cases below then return an empty item.
    const auto row = [&](const char* table) { return DBCManager->get(table, numberOf(index)); };
    switch (type) {
        case RewardType::Invalid:
            return {};
        case RewardType::Resource:
            return resource(index);
        case RewardType::Prop:
            return row("Prop") ? prop(row("Prop")) : RawItem();
        case RewardType::Soilder:
            return row("Soilder") ? soldier(row("Soilder")) : RawItem();
        case RewardType::Equipment:
            // Only the kind is set, so the item is described as one with the default values in its
            // other fields.
            return row("Equipment") ? equipment({.kind = numberOf(index)}) : RawItem();
        case RewardType::RandEquipment:
            return randomEquipment(numberOf(index));
        default:
            return {.name = phrase(plain(type).name),
                    .icon = IconsConfig::reward(type),
                    .explain = phrase(plain(type).explain),
                    .smallIcon = IconsConfig::reward(type, Size::Small)};
    }
}

}  // namespace

// Every currency but gold is answered with gems. A double holds whole numbers exactly up to 2^53,
// so large amounts of gold still compare correctly with prices.
double PlayerAnswers::money(Currency currency) const {
    return static_cast<double>(currency == Currency::Gold ? ResourceData->value(Resource::Gold)
                                                          : UserData->gems());
}

Row PlayerAnswers::energyOffer() const { return UserData->energyOffer(); }

void PlayerAnswers::buyEnergy() { UserData->buyEnergy(); }

int PlayerAnswers::vipLevel() const { return VipData->level(); }

RawItem PlayerAnswers::getRawItem(RewardType type, std::string_view index) const {
    RawItem item = recordOf(type, index);
    // Set after the lookup, so that even an unknown item tells its type to the caller.
    item.type = type;
    if (item.name.empty())
        host::warn("Nothing is known of the item ", std::string(index), " of the type ",
                   std::string(rewardTypeName(type)));
    return item;
}

}  // namespace korvalt
