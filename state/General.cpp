/*
 * Works out a general's name, pictures, grade and strength from the tables, starting from the few
 * numbers kept about him. A promotion needs quality S and at least one star; its row then adds to
 * the base attributes, replaces the number of soldiers and decides whether he counts as SS. What
 * he wears adds power and attributes. The free functions at the end read the unlock table, which
 * goes by quality and stars.
 */
#include "state/General.h"

#include <algorithm>

#include "base/DBCManager.h"
#include "base/IconsConfig.h"
#include "base/Language.h"

namespace korvalt {
namespace {

Row promotion(int stars) { return DBCManager->reached("GeneralUpgrade", stars); }

std::string pictureStem(const General& general) {
    const Row type = general.type(), name = DBCManager->get("GeneralName", general.nameId);
    // A missing row gives an empty stem, which picture() and portrait() return as it is instead of
    // building a path from it.
    if (!type || !name) return {};
    // The names of women have ids that begin with a 3. Heroes have pictures of their own.
    const bool woman = type.text("Name") != "General_Hero" && name.text("Id").starts_with("3");
    return type.text("IconPrefix") + (woman ? "_woman" : "");
}

}  // namespace

Row General::type() const { return DBCManager->get("General", typeId); }
std::string General::name() const { return phrase(DBCManager->get("GeneralName", nameId).text("EngName")); }
std::string General::profession() const { return phrase(type().text("Name")); }

std::string General::picture() const {
    const std::string stem = pictureStem(*this);
    return stem.empty() ? stem : IconsConfig::general(stem);
}
std::string General::portrait() const {
    const std::string stem = pictureStem(*this);
    return stem.empty() ? stem : IconsConfig::head(stem);
}

// This has to read the quality from the table: quality() calls promoted(), so asking it here would
// recurse without end.
bool General::promoted() const { return stars > 0 && type().text("Quality") == "S"; }

std::string General::quality() const {
    return promoted() && promotion(stars).integer("IsSS") == 1 ? "SS" : type().text("Quality");
}

int General::starsShown() const {
    return quality() == "SS" ? promotion(stars).integer("LevelShow", stars) : stars;
}

int General::doublesNeeded() const {
    return DBCManager->get("GeneralUpgrade", stars + 1).integer("CombineNeed");
}

// The cost stands in the row of the level it leads to: at level 4, row 5 counts.
int General::expNeeded() const { return DBCManager->get("GeneralExp", level + 1).integer("NeedExp"); }

int General::openPlaces() const { return korvalt::openPlaces(type().text("Quality"), stars); }

int General::power() const {
    int sum = 0;
    for (const WornEquipment& worn : worn) sum += worn.item.power();
    return sum;
}

// Kinds such as 10001 and 40001 are of one family, so wearing either rules out the other.
bool General::mayPutOn(const Equipment& item) const {
    return item.generalId == 0 && item.active &&
           std::ranges::count(worn, item.family(), [](auto& other) { return other.item.family(); }) == 0;
}

General::Attributes General::attributes() const {
    const Row row = type();
    // The base values are those of level 1, so at level 10 the growth counts nine times.
    const int gained = level - 1;
    Attributes sum{row.number("StrBase") + gained * row.number("StrGrow"),
                   row.number("AgiBase") + gained * row.number("AgiGrow"),
                   row.number("IntBase") + gained * row.number("IntGrow"),
                   row.number("DuraBase") + gained * row.number("DuraGrow")};
    for (const WornEquipment& worn : worn) {
        constexpr double Attributes::*targets[] = {&Attributes::strength, &Attributes::agility,
                                                   &Attributes::intelligence, &Attributes::endurance};
        const Row item = worn.item.row();
        // Targets 1 to 4 follow the order of the array above. Other targets aren't attributes and
        // add nothing to this sum.
        const int target = item.integer("EffectTarget");
        if (item.integer("Target") == 1 && target >= 1 && target <= 4)
            sum.*targets[target - 1] += worn.item.level * item.number("Effect");
    }
    if (promoted()) {
        // Stars add thousandths of the base value alone, not of growth or equipment: a base of 50
        // with 200 thousandths gives 10 more.
        const Row star = promotion(stars);
        sum.strength += row.number("StrBase") * star.number("StrBaseUograde") / 1000;
        sum.agility += row.number("AgiBase") * star.number("AgiBaseUograde") / 1000;
        sum.intelligence += row.number("IntBase") * star.number("IntBaseUograde") / 1000;
        sum.endurance += row.number("DuraBase") * star.number("DuraBaseUograde") / 1000;
    }
    return sum;
}

// The row of the stars replaces the number in the general's own row; the two aren't added.
int General::soldiers() const { return (promoted() ? promotion(stars) : type()).integer("SoilderAdd"); }

int openPlaces(std::string_view quality, int stars) {
    // Takes the highest place among the rows that fit, so their order doesn't matter. Without such
    // a row no place is open.
    int open = 0;
    for (const Row row : DBCManager->getAll("EquipmentUnlock"))
        if (row.text("Quality") == quality && row.integer("SLevel") <= stars)
            open = std::max(open, row.integer("UnlockEquipment"));
    return open;
}

std::string whoOpens(int place) {
    // The first row for the place decides, so here the order of the table matters.
    for (const Row row : DBCManager->getAll("EquipmentUnlock")) {
        if (row.integer("UnlockEquipment") != place) continue;
        const Row star = promotion(row.integer("SLevel"));
        // Shows the stars as players count them for SS, not the SLevel of the unlock row.
        if (star.integer("IsSS") == 1) return phrase("KV_OF_STARS", "SS", star.integer("LevelShow"));
        return row.integer("SLevel") > 0 ? phrase("KV_OF_STARS", row.text("Quality"), row.integer("SLevel"))
                                         : row.text("Quality");
    }
    return {};
}

}  // namespace korvalt
