#pragma once

#include "ui/Player.h"

namespace korvalt {

// Answers what boxes and windows ask about the player, from the models of his state.
class PlayerAnswers : public PlayerState {
public:
    double money(Currency currency) const override;
    int vipLevel() const override;
    Row energyOffer() const override;
    void buyEnergy() override;
    RawItem getRawItem(RewardType type, std::string_view index) const override;
};

}  // namespace korvalt
