#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "engine/Handle.h"
#include "protocol/battle.pb.h"
#include "ui/Animation.h"
#include "ui/View.h"

namespace korvalt {

// Puts up a soldier: blue where he attacks, red and looking to the left where he defends.
Animation& addSoldier(engine::Node& field, int soldier, bool attacks, std::string_view action);

// The soldiers of one slot on the battlefield: a squad, with more figures for more soldiers, and a plate that
// tells how many they are.
class Regiment {
public:
    enum class Arm { Archers = 1, Infantry, Cavalry, Machines };

    Regiment(int soldier, int number, bool attacks, int slot, engine::Node& field, engine::Node& labels);

    // Gives the squad its place on a screen of this size. It grows as far as the room in its slot allows.
    void stand(engine::Size room);

    Arm arm() const { return static_cast<Arm>(soldier_ / 10'000); }
    // Shoots from where it stands; the others leap at their enemy.
    bool shoots() const { return arm() == Arm::Archers || arm() == Arm::Machines; }
    // Whether anybody is left.
    bool stands() const { return left_ > 0; }

    // Shows the squad, in a puff of smoke.
    void appear();
    // Strikes once, then calls the function while it leaps back.
    void attack(const Regiment& target, std::function<void()> ended);
    // Lets its shots come down on the enemy.
    void rain(const Regiment& target, engine::Node& layer, std::function<void()> ended = {}) const;
    void suffer(const pb::PB_BattleProfile::Hit& hit);

private:
    float facing() const { return attacks_ ? 1 : -1; }
    // All figures play the action, not quite at the same time. The function is called when the first one has
    // ended.
    void act(std::string_view action, std::function<void()> ended = {});
    // The place of an enemy who strikes this squad.
    engine::Vec2 before() const;
    void leap(engine::Vec2 place);
    void showHarm(int harm, bool critical);
    void count();

    int soldier_, number_, left_;
    bool attacks_;
    int slot_;
    engine::Vec2 place_;
    float size_ = 1;
    engine::Handle<engine::Node> squad_;
    std::vector<engine::Handle<Animation>> figures_;  // those who stand; the last one falls first
    View label_;
};

}  // namespace korvalt
