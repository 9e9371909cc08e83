/*
 * Reads a battle record from the view of one side. The constructor settles which side that is, and
 * the other methods use it to pick the army, the experience and the sign of the spoils. Nothing is
 * stored besides, so each call reads the record anew, and takes names and pictures from the game's
 * tables.
 */
#include "game/battle/ToldBattle.h"

#include <algorithm>

#include "base/Config.h"
#include "base/DBCManager.h"
#include "base/Format.h"
#include "base/IconsConfig.h"
#include "state/ToldRewards.h"
#include "state/WorldData.h"

namespace korvalt {

// Without a sharer the view is the player's. If the chosen uid isn't the attacker's, the view is
// the defender's, with no check that the uid matches him.
ToldBattle::ToldBattle(const Record& battle, const std::string& sharer)
    : battle_(battle),
      attacked_(battle.attacker().player().uid() == (sharer.empty() ? Config->uid() : sharer)),
      own_(sharer.empty() || sharer == Config->uid()) {}

bool ToldBattle::atPoint() const {
    const auto type = battle_.info().type();
    return type == Record::Res_Vs_Player || type == Record::Res_Vs_Occupier;
}

std::string ToldBattle::opponent() const {
    const auto type = battle_.info().type();
    // An arena battle with a resid was fought against a robot, whose name is in a table and not in
    // the record.
    if (type == Record::Arena && battle_.info().resid() != 0)
        return phrase(DBCManager->get("ArenaRobot", battle_.info().resid()).text("BossName"));
    const char* table = type == Record::WorldBoss    ? "WorldBoss"
                        : type == Record::Res_Vs_Npc ? "Resource"
                                                     : "";
    // For the other types the row stays empty, and the name of the enemy's lord is used instead.
    const Row place = *table ? DBCManager->get(table, battle_.info().resid()) : Row();
    return place ? placeName(place) : enemy().player().name();
}

Row ToldBattle::giant() const {
    return battle_.info().type() == Record::WorldBoss ? DBCManager->get("WorldBoss", battle_.info().resid())
                                                      : Row();
}

int ToldBattle::experience() const {
    const auto& gained = battle_.addedexp();
    return attacked_ ? gained.attackeraddedexp() : gained.defenderaddedexp();
}

std::array<ToldBattle::Loss, 6> ToldBattle::losses() const {
    std::array<Loss, 6> losses;
    const Record::Force& army = own();
    // Bounded by both sizes, as the record may hold fewer or more than six entries. Slots without
    // one keep an empty row.
    for (int slot = 0; slot < std::min<int>(losses.size(), army.soilderover_size()); ++slot) {
        const auto& left = army.soilderover(slot);
        const int before = slot < army.soilder_size() ? army.soilder(slot).num() : 0;
        // With 800 before and 650 left, 150 have fallen. A slot that lacks its number from before
        // counts as 0 there, and the limit keeps the loss from going negative.
        losses[slot] = {DBCManager->get("Soilder", left.index()), std::max(0, before - left.num())};
    }
    return losses;
}

std::vector<ToldBattle::Spoil> ToldBattle::spoils(size_t most) const {
    std::vector<Reward> rewards;
    for (const auto& moved : battle_.resource())
        rewards.push_back({moved.has_type() ? RewardType::Resource : RewardType::Invalid,
                           std::to_string(moved.type()), static_cast<double>(moved.num())});
    // The loser of a battle gets no reward from the report, except in the arena, where it is read
    // either way.
    if (won() || battle_.info().type() == Record::Arena)
        for (Reward& reward : reportedRewards(battle_.reward())) rewards.push_back(std::move(reward));
    // Cut before the entries without a type or a name are dropped, so the result can be shorter
    // than the limit even if the record holds more.
    rewards.resize(std::min(rewards.size(), most));

    std::vector<Spoil> spoils;
    for (const Reward& reward : rewards) {
        if (reward.type == RewardType::Invalid) continue;
        const RawItem item = Player->getRawItem(reward.type, reward.index);
        if (item.name.empty()) continue;
        spoils.push_back({.name = item.name,
                          .picture = item.smallIcon.empty() ? item.icon : item.smallIcon,
                          .amount = (won() ? "+" : "-") + shortNumber(reward.count)});
    }
    return spoils;
}

void showLoss(const View& place, const ToldBattle::Loss& loss, std::string_view picture,
              std::string_view fallen, std::string_view unhurt) {
    place.show("", bool(loss.soldier));
    if (!loss.soldier) return;
    place.icon(picture, IconsConfig::soldier(loss.soldier.text("Icon"), IconsConfig::Size::Small));
    // Both labels are set each time and one of them is emptied, so a widget used again doesn't
    // keep its old text.
    place.text(fallen, loss.fallen > 0 ? "-" + whole(loss.fallen) : "");
    place.text(unhurt, loss.fallen > 0 ? "" : phrase("KV_BATTLE_NO_LOSSES"));
}

}  // namespace korvalt
