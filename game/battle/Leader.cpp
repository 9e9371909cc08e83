/*
 * Turns the record of a battle into its two leaders and fills their panels. The attacker is read
 * from the record; for the defender a row of the tables goes first, and the record serves if there
 * is none, while the stone giant takes parts from both. Only leaderOf() sets a General, and the
 * display goes by it when it shows equipment and the names of lords.
 */
#include "game/battle/Leader.h"

#include <algorithm>

#include "base/DBCManager.h"
#include "base/IconsConfig.h"
#include "base/Language.h"
#include "game/battle/ToldBattle.h"
#include "game/general/GeneralCard.h"
#include "state/ToldGeneral.h"
#include "ui/Player.h"

namespace korvalt {
namespace {

using Record = pb::PB_BattleProfile;

Leader leaderOf(const Record::General& told) {
    General general = toldGeneral(told);
    // The initializers run in the order of the fields, so the general may be moved away only in
    // the last one; the others still read it.
    return {.name = general.name(),
            .profession = general.profession(),
            .quality = general.quality(),
            .head = general.portrait(),
            .portrait = general.picture(),
            .level = general.level,
            .attributes = {told.strengh(), told.agility(), told.intelligence(), told.durable()},
            .general = std::move(general)};
}

// An opponent has the same profession each time.
std::string professionOf(int opponent) {
    constexpr const char* professions[] = {"General_Mercenary",  "General_Knight", "General_Ranger",
                                           "General_Hunter",     "General_Monks",  "General_Missionary",
                                           "General_Blacksmith", "General_Guards"};
    // Through unsigned, a negative number still gives a valid index. Opponent 10 gets 10 % 8 = 2,
    // "General_Ranger".
    return professions[static_cast<unsigned>(opponent) % std::size(professions)];
}

// The columns of towers and arenas begin with "Boss".
Leader opponent(const Row& row) {
    const bool boss = row.has("BossLevel");
    // A name is in "BossName" or "Name", but a strength in "BossStr" or "GeneralStr", hence two
    // helpers.
    const auto column = [&](const std::string& name) { return (boss ? "Boss" : "") + name; };
    const auto attribute = [&](const char* name) {
        return row.integer((boss ? "Boss" : "General") + std::string(name));
    };
    const std::string icon = row.text(column("Icon")), profession = row.text("PrefessionalName");
    return {.name = phrase(row.text(column("Name"))),
            .profession = phrase(profession.empty() ? professionOf(row.integer("Id")) : profession),
            .quality = row.text(column("Quality")),
            .head = icon.empty() ? "" : IconsConfig::head(icon),
            .portrait = icon.empty() ? "" : IconsConfig::portrait(icon),
            .level = boss ? row.integer("BossLevel") : row.integer("Generallevel"),
            .attributes = {attribute("Str"), attribute("Agi"), attribute("Int"), attribute("Dura")},
            .general = {}};
}

// The stone giant fights without a general.
Leader giant(const Row& row, const Record::General& told) {
    // Profession and quality stay empty, and for want of a quality showLeader() hides the badge.
    constexpr const char* picture = "HeroStatue.png";
    return {.name = phrase(row.text("BossName")),
            .head = picture,
            .portrait = picture,
            .level = row.integer("BossLevel"),
            .attributes = {told.strengh(), told.agility(), told.intelligence(), told.durable()}};
}

void showLeader(const View& panel, const Leader& leader) {
    panel.text("nameTxt", leader.name);
    panel.text("Label_zhiye", leader.profession);
    panel.text("levelTxt", std::to_string(leader.level));
    panel.icon("icon", leader.head);
    panel.show("ImageView_pinjie", !leader.quality.empty());
    if (!leader.quality.empty())
        panel.icon("ImageView_pinjie",
                   IconsConfig::generalQuality(leader.quality, IconsConfig::QualityArt::Badge));
    for (int place = 1; place <= General::places; ++place)
        panel.show("jineng_" + std::to_string(place), leader.general.has_value());
    if (leader.general) showEquipment(panel, *leader.general);
}

}  // namespace

Leader attackerOf(const Record& battle) { return leaderOf(battle.attacker().general()); }

// The first source that applies is used: arena, activity, tower, then campaign. A number of 0
// means that the source doesn't apply. If none does, or no row is found, the type of the battle
// decides between the giant and the general in the record.
Leader defenderOf(const Record& battle, const BattleOccasion& occasion) {
    const auto& info = battle.info();
    Row row;
    if (info.type() == Record::Arena && info.resid() != 0)
        row = DBCManager->get("ArenaRobot", info.resid());
    else if (occasion.activityFight != 0)
        row = DBCManager->get("ActivityNPC", occasion.activityFight);
    else if (occasion.towerLevel != 0)
        row = DBCManager->get("EndlessTower", occasion.towerLevel);
    else if (occasion.fightPoint != 0)
        row = DBCManager->get("FightPointNPC",
                              DBCManager->get("FightPoint", occasion.fightPoint).integer("Monster"));
    if (row) return opponent(row);
    if (info.type() == Record::WorldBoss)
        return giant(DBCManager->get("WorldBoss", info.resid()), battle.defender().general());

    Leader leader = leaderOf(battle.defender().general());
    if (info.type() != Record::Res_Vs_Npc) return leader;
    // Guards have the quality of their resource point, and no equipment.
    if (const Row guarded = DBCManager->get("Resource", info.resid()))
        leader.quality = guarded.text("Quality");
    // leaderOf() has set the general, so it needs no check here; an opponent from the tables has
    // none, but has been returned above.
    leader.general->worn.clear();
    return leader;
}

void showLeaders(const View& screen, const Record& battle, const BattleOccasion& occasion,
                 const Leader& attacker, const Leader& defender) {
    const ToldBattle told(battle, occasion.sharer);
    // The player has to come in by reference: own compares addresses, and a copy would never be
    // found equal.
    const auto fill = [&](const char* side, const Leader& leader, const Record::Player& player) {
        const View panel = screen.view(side);
        // Has to come first, since it writes the profession that a lord's name may replace below.
        showLeader(panel, leader);
        // Guards and bosses belong to no player.
        const bool own = &player == &told.own().player(), played = leader.general && !player.uid().empty();
        // The record's number is lowered by one: 4 is shown as VIP3, and both 0 and 1 as VIP0. The
        // own side takes its level from Player instead, unless the report was shared; then both
        // sides go by the record.
        const int vip = own && occasion.sharer.empty() ? Player->vipLevel() : std::max(0, player.vip() - 1);
        panel.text("vipTxt", own || played ? "VIP" + std::to_string(vip) : "");
        // The lord's name instead of the profession: two lords may have generals of the same name.
        if (played && !player.name().empty()) panel.text("Label_zhiye", player.name());
    };
    fill("leftPanel", attacker, battle.attacker().player());
    fill("rightPanel", defender, battle.defender().player());
}

}  // namespace korvalt
