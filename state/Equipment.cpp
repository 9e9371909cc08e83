/*
 * Works out what a piece can do from its kind, level and experience, reading the tables anew on
 * each call, so that nothing derived can become stale. The experience methods build on expFor(),
 * which multiplies the step for the quality by a factor of the kind. Effects grow in proportion to
 * the level.
 */
#include "state/Equipment.h"

#include "base/DBCManager.h"
#include "base/GameData.h"
#include "base/IconsConfig.h"
#include "base/Language.h"

namespace korvalt {
namespace {

enum Target { general = 1, troops = 2 };
constexpr int gatheringSpeed = 5;  // the "EffectTarget" of a piece for troops
enum EffectType { thousandths = 1, plain = 2 };

}  // namespace

Row Equipment::row() const { return DBCManager->get("Equipment", kind); }

int Equipment::topLevel() const { return DBCManager->get("EquipmentExp", quality()).integer("MaxLevel"); }

int Equipment::expFor(int level) const {
    const Row needed = DBCManager->get("EquipmentExp", quality());
    return static_cast<int>(needed.number("LevelExp" + std::to_string(level)) *
                            row().number("UpgradeFactor"));
}

int Equipment::totalExp() const {
    int total = exp;
    // The step to level 1 counts as well, so even a new piece is worth expFor(1).
    for (int reached = 1; reached <= level && reached <= topLevel(); ++reached) total += expFor(reached);
    return total;
}

Equipment Equipment::grown(int gained) const {
    Equipment later = *this;
    later.exp += gained;
    // With steps of 100 and 200, a gain of 350 lifts an empty piece from level 1 to 3 and leaves
    // 50. Above the top expFor() is 0, so without the first test the loop would run on.
    while (later.level < topLevel() && later.exp >= expFor(later.level + 1))
        later.exp -= expFor(++later.level);
    return later;
}

std::string Equipment::icon() const {
    const bool plain = kind == GameDataEquipment::pumpkinhelmetid && !active;
    return IconsConfig::equipment(plain ? "chaojinanguatoukui0" : row().text("Icon"));
}

bool Equipment::ofEvent() const {
    return kind == GameDataEquipment::pumpkinlanternid ||
           (kind == GameDataEquipment::pumpkinhelmetid && !active);
}

std::string Equipment::attribute() const {
    constexpr const char* ofGenerals[] = {"KV_LI_LIANG", "KV_MIN_JIE",   "KV_ZHI_LI",
                                          "KV_NAI_LI",   "KV_EXP_VALUE", "KV_FU_ZHONG"};
    constexpr const char* ofTroops[] = {"KV_LIAN_JI", "KV_JIA_QIANG",    "KV_JIAN_MIAN",
                                        "KV_SPEED",   "KV_ZIYUAN_SPEED", "KV_FU_ZHONG"};
    const int target = row().integer("EffectTarget");
    // The table counts from 1 and both lists have six names; other values mustn't reach the index.
    if (target < 1 || target > 6) return {};
    return phrase((row().integer("Target") == general ? ofGenerals : ofTroops)[target - 1]);
}

double Equipment::gathering() const {
    const Row row = this->row();
    const bool helps = row.integer("Target") == troops && row.integer("EffectTarget") == gatheringSpeed;
    // Thousandths become a fraction: an effect of 5 at level 20 gives 0.1.
    return helps ? level * row.number("Effect") / 1000 : 0;
}

std::string Equipment::effect() const {
    const double value = level * row().number("Effect");
    switch (row().integer("EffectType")) {
        case thousandths:
            return std::string(TextArgument(value / 10)) + "%";
        case plain:
            return TextArgument(value);
        default:
            return {};
    }
}

}  // namespace korvalt
