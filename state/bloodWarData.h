#pragma once

#include <string>
#include <vector>

#include "base/Module.h"
#include "base/Watcher.h"
#include "net/OneAtATime.h"
#include "net/Question.h"
#include "protocol/tower.pb.h"
#include "state/General.h"

namespace pb {
inline int keyOf(const PB_TowerHistory& floor) { return floor.level(); }
}  // namespace pb

namespace korvalt {

// The endless tower, which an army of the player climbs floor by floor while the server counts the time.
class BloodWarModel : public Watcher {
public:
    using Run = pb::SseTower;
    using Record = pb::PB_TowerHistory;
    struct Rank {
        int place;  // from 1
        std::string name;
        int tier;
    };

    BloodWarModel();

    // The run as the server last sent it. Before that it has no status.
    const Run& run() const { return run_; }
    bool isKnown() const { return run_.status() != 0; }
    bool isRunning() const { return run_.status() == Run::Climb || run_.status() == Run::Battle; }
    // The run has ended, and the player hasn't left it yet.
    bool isOver() const;
    // The last floor that the army has won. Only the records say whether it has won the top floor, so they
    // are asked for when a run ends there.
    int endTier() const;
    // How many seconds the army has been on its way to the floor, or fighting there.
    double secondsOfStep() const;
    // What helps on that floor: a row of "TowerBuff", or 0.
    int buff(int tier) const;
    General general() const;
    // All prizes of the run, the best first.
    std::vector<pb::PB_Item> rewards() const;

    static int tiers();

    // Runs that have begun today, and how many may.
    int runsToday() const;
    static int mostRuns();
    // Whether the next run costs nothing.
    bool isFree() const { return runsToday() == 0 || run_.reset(); }
    // Otherwise it costs so many gems, and the player needs this VIP level.
    int price() const;
    int neededVip() const;
    bool buyRun();
    // Leaves a run that is over.
    bool leave();

    void askForRanking();
    Question rankingAsked;
    // The best players, as far as the server sends them. The player's own place is 0 when he has none.
    const std::vector<Rank>& ranking() const { return ranking_; }
    int ownPlace() const { return ownPlace_; }

    // The records of the floors of the last run, the last floor first.
    void askForRecords();
    Question recordsAsked;
    const std::vector<Record>& records() const { return records_; }
    bool canWatch() const;
    bool watchFight(int tier);

    // Something about the run has changed.
    Signal<> changed;
    // A floor was won, or the run has ended. Comes after `changed`, once.
    Signal<> won, finished;
    // The player has paid for one more run.
    Signal<> bought;
    Signal<> ranked, recorded;
    // A battle that the player wants to watch, and its floor.
    Signal<const pb::PB_BattleProfile&, int> battleCame;

    OneAtATime orders{changed};

    void restoreOriginal();

private:
    void take(const Run& run);

    Run run_;
    double stepBegan_ = 0;
    std::vector<Rank> ranking_;
    int ownPlace_ = 0;
    std::vector<Record> records_;
};

inline constinit Module<BloodWarModel> bloodWarData;

// The quality of equipment that a floor gives for sure, 1 (green) to 4 (orange); 0 when it is left to chance.
int sureQuality(const Row& floor);

// "Warm Bread: life +10%", or nothing.
std::string nameOfBuff(int buff);

}  // namespace korvalt
