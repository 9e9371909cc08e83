#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "base/Table.h"
#include "protocol/battle.pb.h"
#include "ui/View.h"

namespace korvalt {

// A battle as one side saw it: the player's own, or that of whoever shares a report with him. All that is
// told of the battle, who won, what it brought and what it cost, is told from there.
//     const ToldBattle told(battle, sharer);
class ToldBattle {
public:
    using Record = pb::PB_BattleProfile;

    // The record must outlive it.
    explicit ToldBattle(const Record& battle, const std::string& sharer = {});

    // It is told of the player himself, not of another lord who shares his report.
    bool isOwn() const { return own_; }
    bool attacked() const { return attacked_; }
    bool won() const { return attacked_ == battle_.info().attackerwin(); }
    const Record::Force& own() const { return attacked_ ? battle_.attacker() : battle_.defender(); }
    const Record::Force& enemy() const { return attacked_ ? battle_.defender() : battle_.attacker(); }
    // Of three, where it has won by attack.
    int stars() const { return attacked_ && won() ? battle_.info().star() : 0; }
    // It was fought against a lord's army out on a resource point, not against a city.
    bool atPoint() const;
    // "Ann", or "Farm, level 5".
    std::string opponent() const;
    // The row of the stone giant, when it has struck him. He stands until many have: nobody has won.
    Row giant() const;
    // What its general has learned.
    int experience() const;

    struct Loss {
        Row soldier;  // empty where nobody stood
        int fallen = 0;
    };
    // By the six slots of its army.
    std::array<Loss, 6> losses() const;

    struct Spoil {
        std::string name, picture;
        std::string amount;  // "+1.5M", or "-900"
    };
    // What it has won, or lost to the enemy. Of a long list only the first ones are looked at.
    std::vector<Spoil> spoils(size_t most) const;

private:
    const Record& battle_;
    bool attacked_, own_;
};

// Shows a place of the army with its picture and a label each for who fell there and for "No losses"; one
// where nobody stood hides.
void showLoss(const View& place, const ToldBattle::Loss& loss, std::string_view picture,
              std::string_view fallen, std::string_view unhurt);

}  // namespace korvalt
