#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "base/Table.h"
#include "protocol/battle.pb.h"
#include "ui/View.h"

namespace korvalt {

// A battle from the view of one side: the player's own, or that of the lord who shares a report with him. Who
// won, what the battle brought and what it cost are all told from this view.
//     const ToldBattle told(battle, sharer);
class ToldBattle {
public:
    using Record = pb::PB_BattleProfile;

    // The record must outlive it.
    explicit ToldBattle(const Record& battle, const std::string& sharer = {});

    // Whether this side is the player's own, not that of another lord who shares a report.
    bool isOwn() const { return own_; }
    bool attacked() const { return attacked_; }
    bool won() const { return attacked_ == battle_.info().attackerwin(); }
    const Record::Force& own() const { return attacked_ ? battle_.attacker() : battle_.defender(); }
    const Record::Force& enemy() const { return attacked_ ? battle_.defender() : battle_.attacker(); }
    // Out of three; 0 unless this side has attacked and won.
    int stars() const { return attacked_ && won() ? battle_.info().star() : 0; }
    // Whether two lords fought at a resource point, not at a city.
    bool atPoint() const;
    // "Ann", or "Farm, level 5".
    std::string opponent() const;
    // The row of the stone giant if the battle was against him, else an empty one. It takes many battles to
    // defeat him, so a single one has no winner.
    Row giant() const;
    // The experience that this side's general has gained.
    int experience() const;

    struct Loss {
        Row soldier;  // empty where nobody stood
        int fallen = 0;
    };
    // One for each of the six slots of this side's army.
    std::array<Loss, 6> losses() const;

    struct Spoil {
        std::string name, picture;
        std::string amount;  // "+1.5M", or "-900"
    };
    // What this side has won, or lost to the enemy. Only that many entries of the record are read.
    std::vector<Spoil> spoils(size_t most) const;

private:
    const Record& battle_;
    bool attacked_, own_;
};

// Shows the losses of one slot: the soldiers' picture, and a label for the fallen or one for "No losses". The
// last three arguments name these widgets. A slot where nobody stood is hidden.
void showLoss(const View& place, const ToldBattle::Loss& loss, std::string_view picture,
              std::string_view fallen, std::string_view unhurt);

}  // namespace korvalt
