#pragma once

#include "ui/Player.h"

namespace korvalt {

// Answers from the player's state what boxes and windows ask.
class PlayerAnswers : public PlayerState {
public:
    double money(Currency currency) const override;
    int vipLevel() const override;
    void buyEnergy() override;
    RawItem getRawItem(RewardType type, std::string_view index) const override;
};

}  // namespace korvalt
