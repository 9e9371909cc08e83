/*
 * Stands in for the player's state with plain fields that a test sets directly, while offers and
 * props are still looked up in the game's tables through DBCManager.
 */
#pragma once

#include <string>

#include "base/DBCManager.h"
#include "base/IconsConfig.h"
#include "ui/Player.h"

namespace korvalt {

// A player who has whatever a test gives him.
struct TestPlayer : PlayerState {
    double gold = 1000, gems = 100;
    int vip = 0, energyBought = 0;

    double money(Currency currency) const override { return currency == Currency::Gold ? gold : gems; }
    // Rows count from 1: with nothing bought yet, this looks up row 1, and after one buyEnergy(),
    // row 2.
    Row energyOffer() const override { return DBCManager->get("RecoverEnergy", energyBought + 1); }
    // Takes no payment; gold and gems stay as they were.
    void buyEnergy() override { ++energyBought; }
    int vipLevel() const override { return vip; }
    RawItem getRawItem(RewardType type, std::string_view index) const override {
        if (type == RewardType::Resource) return {type, std::string(index), IconsConfig::resource(index), ""};
        if (type != RewardType::Prop) return {type, "Gems", IconsConfig::reward(type), ""};
        // The index of a prop must be numeric text, such as "12", or std::stod throws.
        const Row row = DBCManager->get("Prop", std::stod(std::string(index)));
        return {type, phrase(row.text("Name")), IconsConfig::prop(row.text("Icon")),
                phrase(row.text("Desc"))};
    }
};

}  // namespace korvalt
