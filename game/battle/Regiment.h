#pragma once

#include <functional>
#include <string>

#include "engine/Handle.h"
#include "protocol/battle.pb.h"
#include "ui/Animation.h"
#include "ui/View.h"

namespace korvalt {

// The model of a soldier: blue where it attacks, red where it defends.
std::string figureOf(int soldier, bool attacks);

// The soldiers of one slot on the battlefield: a figure for all of them, and a plate that counts them.
class Regiment {
public:
    enum class Arm { Archers = 1, Infantry, Cavalry, Machines };

    // Slots count from 0: the first three stand in front, the others behind them.
    Regiment(int soldier, int number, bool attacks, int slot, engine::Node& field, engine::Node& labels);

    Arm arm() const { return static_cast<Arm>(soldier_ / 10'000); }
    // Shoots from where it stands; the others leap at their enemy.
    bool shoots() const { return arm() == Arm::Archers || arm() == Arm::Machines; }
    engine::Vec2 place() const { return place_; }
    // Whether anybody is left.
    bool stands() const { return left_ > 0; }

    // Out of a puff of smoke.
    void appear();
    // Strikes once, then calls the function while it leaps back.
    void attack(const Regiment& target, std::function<void()> ended);
    // What it has shot comes down on the enemy, on one troop or on several.
    void rain(const Regiment& target, bool alone, engine::Node& layer,
              std::function<void()> ended = {}) const;
    void suffer(const pb::PB_BattleProfile::Hit& hit);

private:
    float facing() const { return attacks_ ? 1 : -1; }
    void leap(engine::Vec2 place);
    void showHarm(int harm, bool critical);
    void count();

    int soldier_, left_;
    bool attacks_;
    engine::Vec2 place_;
    engine::Handle<Animation> figure_;
    View label_;
};

}  // namespace korvalt
