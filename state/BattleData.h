#pragma once

#include <algorithm>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "base/GameData.h"
#include "base/Module.h"
#include "base/ServerTimeData.h"
#include "base/Watcher.h"
#include "net/OneAtATime.h"
#include "protocol/march.pb.h"

namespace pb {
// Tells one coming army from all others: a sender counts his marches from 1, and starts several in a second.
inline std::string keyOf(const SseMarchIncome::MarchIncome& march) {
    return march.uid() + "/" + std::to_string(march.start()) + "/" + march.marchid();
}
}  // namespace pb

namespace korvalt {

using March = pb::SseMarch::March;
using IncomingMarch = pb::SseMarchIncome::MarchIncome;
// All others are allies who help.
inline bool isEnemy(const IncomingMarch& march) { return march.state() != pb::SseMarch::HelpDefendForward; }

// The armies on their way: the player's own, those of allies who help, and those that come to the player.
class BattleModel : public Watcher {
public:
    static constexpr int defenceId = 1;  // the march that stays at home and defends the city

    BattleModel();

    // The player's marches by id, with the defence.
    const std::map<int, March>& marches() const { return marches_; }
    // Null when it is over.
    const March* march(int id) const;
    const March* defence() const { return march(defenceId); }
    // How many armies are out; the player's VIP level limits them.
    int out() const;
    // How many have gathered all there was and wait to be called back.
    int gathered() const;
    // The one that gathers there, or null.
    const March* gatheringAt(int x, int y) const;

    // Those who help the player defend, in the order in which they will fight, and whom the player helps.
    const std::vector<March>& alliesHere() const { return alliesHere_; }
    const std::vector<March>& helpForOthers() const { return helpForOthers_; }

    const std::vector<IncomingMarch>& incoming() const { return incoming_; }
    // How many of them are no help.
    int enemies() const;

    // Calls an army home. The defence leaves its posts.
    bool callBack(int march);
    // For gems, an army is there or at home at once.
    bool speedUp(int march);
    // Has the server tell all marches anew.
    static void ask();

    // Pays for the names of the soldiers who come. Once they are known, spied() tells of that army, a single
    // time.
    bool detect(const IncomingMarch& march);
    const IncomingMarch* spied();
    static int detectionPrice(const IncomingMarch& march) { return 2 * march.level(); }

    // Help among allies: the lists of it; an army of the player's that comes home, one of an ally's that
    // fights before all others, and one that arrives at once for gems.
    void askForHelp();
    bool callHelpBack(const March& march);
    bool putFirst(const March& march);
    bool speedUpHelp(const IncomingMarch& march);

    // The player's own marches, those of help, or the place of the city.
    Signal<> changed;
    // Other lords' armies on their way to the player.
    Signal<> incomingChanged;
    // One more of those is an enemy. Comes after `incomingChanged`.
    Signal<> enemyComes;
    // One more army has gathered all there was, perhaps while the player was away. Comes after `changed`.
    Signal<> gatheringFinished;

    // One for each march; 0 is for armies that set out.
    OneAtATime orders{changed};
    // About the marches of others.
    OneAtATime lookout{incomingChanged};

    void restoreOriginal();

private:
    void load(const pb::SseMarch& message);
    void update(const pb::SseMarchUpdate& message);
    void keep(const March& march);
    void tellMarches();
    void watchOut(const pb::SseMarchIncome& message);

    std::map<int, March> marches_;
    std::vector<March> alliesHere_, helpForOthers_;
    std::vector<IncomingMarch> incoming_;
    std::set<int> toldOfGathered_;  // marches that gatheringFinished has told of, while they wait
    std::string paidFor_;           // the army that the player wants to see, by its key
};

inline constinit Module<BattleModel> BattleData;

// What an army is doing, whatever for.
enum class Errand { Goes, Gathers, Returns, Stays };
Errand errandOf(pb::SseMarch::State state);

// What it costs at the moment to have an army there at once.
template <class AnyMarch>
int speedUpPrice(const AnyMarch& march) {
    return GameDataSpeed::gems(ServerTimeData->secondsUntil(march.reach()), GameDataSpeed::marchcost);
}

}  // namespace korvalt
