#pragma once

#include <map>
#include <string>
#include <vector>

#include "base/Module.h"
#include "base/Table.h"
#include "base/Watcher.h"
#include "net/OneAtATime.h"
#include "state/ActionQueue.h"
#include "state/Buildings.h"
#include "state/StarMapData.h"

namespace pb {
class SseSoilder;
class SseSoilderUpdate;
}  // namespace pb

namespace korvalt {

// Soldiers who are being trained, or upgraded from this kind to the next.
struct SoldierAction : TimedAction {
    int soldier = 0, num = 0;
};

// The player's soldiers, and the orders of the barracks and the forge. A kind of soldier is a row of
// "Soilder": arm x 10000 + tier, so the next tier is the next id.
class SoldierModel : public Watcher {
public:
    SoldierModel();

    // How many healthy soldiers are at home, and how many wait for healing, by kind. Kinds without any are
    // left out.
    const std::map<int, int>& idle() const { return idle_; }
    const std::map<int, int>& hurt() const { return hurt_; }
    int idle(int soldier) const;
    // How many of this kind the player has ever trained.
    int trained(int soldier) const;

    // The kinds in the order in which the barracks open them, from a tier on.
    static std::vector<Row> kinds(int lowestTier = 1);
    // What research, the lord's skills and the stars add to one soldier.
    SoldierBonus bonus(int soldier) const;
    // The keys of its special abilities.
    static std::vector<std::string> specials(int soldier);
    // The seconds that training takes in these barracks, at their level.
    int trainingTime(int soldier, int num, Building barracks) const;
    // The seconds that the forge takes to upgrade soldiers of this kind to the next.
    int forgingTime(int soldier, int num) const;
    // The seconds that a whole order takes in its place.
    int timeOf(const SoldierAction& order, Building place) const;

    // The orders of the forge or of one of the barracks.
    const ActionQueue<SoldierAction>& actions(Building place) const;

    bool train(int soldier, int num, Building barracks);
    bool upgrade(int soldier, int num);
    bool cancel(int action, Building place);
    bool speedUp(int action, Building place);
    bool heal(const std::vector<int>& soldiers, bool withGems);

    // Something of the above has changed.
    Signal<> changed;
    // The barracks have trained soldiers.
    Signal<> trainingFinished;
    Signal<> trainingCancelled;

    // Keys are the ids of the barracks and the forge; 0 is for healing.
    OneAtATime orders{changed};

    void restoreOriginal();

private:
    template <class Self>
    static auto& queueOf(Self& self, Building place) {
        return place == Building::Forge      ? self.forge_
               : place == Building::Barrack2 ? self.barracks2_
                                             : self.barracks_;
    }
    void load(const pb::SseSoilder& message);
    void update(const pb::SseSoilderUpdate& message);

    std::map<int, int> idle_, hurt_, trained_;
    ActionQueue<SoldierAction> barracks_, barracks2_, forge_;
};

inline constinit Module<SoldierModel> SoilderData;

}  // namespace korvalt
