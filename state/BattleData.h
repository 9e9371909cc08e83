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
// A key that no other incoming army has. Every sender counts his marches from 1, and may start several in one
// second.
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
    // The army that gathers on this tile, or null.
    const March* gatheringAt(int x, int y) const;

    // The allied armies that help to defend the city, in the order in which they fight, and the player's
    // armies that help others.
    const std::vector<March>& alliesHere() const { return alliesHere_; }
    const std::vector<March>& helpForOthers() const { return helpForOthers_; }

    const std::vector<IncomingMarch>& incoming() const { return incoming_; }
    int enemies() const;

    // Calls an army home. Soldiers who defend the city leave their posts.
    bool callBack(int march);
    // Lets an army arrive at once, for gems.
    bool speedUp(int march);
    // Asks the server to send all marches again.
    static void ask();

    // Pays to see the soldiers of an incoming army. Once the server has sent them, spied() returns that army,
    // a single time.
    bool detect(const IncomingMarch& march);
    const IncomingMarch* spied();
    static int detectionPrice(const IncomingMarch& march) { return 2 * march.level(); }

    // Help among allies: asks for the two lists above; calls one of the player's armies home; lets an ally's
    // army fight before all others, or arrive at once for gems.
    void askForHelp();
    bool callHelpBack(const March& march);
    bool putFirst(const March& march);
    bool speedUpHelp(const IncomingMarch& march);

    // The player's marches, the help among allies or the place of the city has changed.
    Signal<> changed;
    // The list of incoming armies has changed.
    Signal<> incomingChanged;
    // Another enemy army is on its way. Comes after `incomingChanged`.
    Signal<> enemyComes;
    // One more army has gathered all there was, perhaps while the player was away. Comes after `changed`.
    Signal<> gatheringFinished;

    // Keys are the ids of marches; 0 is for armies that set out.
    OneAtATime orders{changed};
    // For orders about the marches of others.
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
    bool isIncomingTold_ = false;   // since the latest login or reconnection
    std::set<int> toldOfGathered_;  // marches that `gatheringFinished` was sent for
    std::string paidFor_;           // the key of the army that the player has paid to see
};

inline constinit Module<BattleModel> BattleData;

// What an army is doing, whatever its aim.
enum class Errand { Goes, Gathers, Returns, Stays };
Errand errandOf(pb::SseMarch::State state);

// What it costs now to let an army arrive at once.
template <class AnyMarch>
int speedUpPrice(const AnyMarch& march) {
    return GameDataSpeed::gems(ServerTimeData->secondsUntil(march.reach()), GameDataSpeed::marchcost);
}

}  // namespace korvalt
