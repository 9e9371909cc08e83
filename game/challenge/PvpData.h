#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "base/Module.h"
#include "base/ServerTimeData.h"
#include "base/Value.h"
#include "base/Watcher.h"
#include "net/OneAtATime.h"
#include "net/Question.h"
#include "protocol/arena.pb.h"
#include "state/General.h"

namespace korvalt {

// Somebody who fights in the arena: a lord, represented by his general, or one of the arena's robots.
struct Fighter {
    std::string uid, name;
    int place = 0, score = 0, level = 0, power = 0;
    General general = {};  // only of a lord
    Row robot = {};

    std::string portrait() const;  // only the face
    // "C", "B", "A", "S" or "SS".
    std::string quality() const;
};
inline const std::string& keyOf(const Fighter& fighter) { return fighter.uid; }

// What other players may know about a fighter.
struct FighterProfile : Fighter {
    int streak = 0;
    std::string alliance, skillIcon;
    int skillLevels = 0, bestSkill = 0;  // all together, and the highest
    struct Soldiers {
        int kind = 0, number = 0;
    };
    std::vector<Soldiers> soldiers;  // by the six slots, the empty ones with kind 0
};

using ArenaReport = std::shared_ptr<const pb::PB_ArenaBattle>;

// The player's place in the arena, the other fighters there, and the reports of his latest fights.
class ArenaModel : public Watcher {
public:
    ArenaModel();

    // 0 while the player hasn't fought yet.
    int place() const { return told_.rank(); }
    int score() const { return told_.score(); }
    std::string title() const;  // which the score brings
    int wins() const { return told_.win(); }
    int losses() const { return told_.lose(); }
    int streak() const { return told_.winstreak(); }

    int challenges() const { return std::max(0, told_.challenges()); }
    // The seconds until the wait between fights ends, whether the player may fight meanwhile, and the gems
    // that end it.
    int wait() const { return ServerTimeData->secondsUntil(waitEnd_); }
    bool mayFight() const { return told_.canattack() || wait() == 0; }
    int waitPrice() const;
    // How many challenges the player's VIP level still lets him buy today, and how many it allows a day.
    int purchasesLeft() const;
    static int purchasesADay();
    static bool isClosed();

    // The better ones first.
    const std::vector<Fighter>& rivals() const { return rivals_; }
    bool isEnemy(const std::string& uid) const;
    // The seconds until the player may ask for other rivals.
    int rivalsWait() const { return ServerTimeData->secondsUntil(rivalsEnd_); }
    const std::vector<Fighter>& ranking() const { return ranking_; }
    // Null until the server has told of him.
    const FighterProfile* profile(const std::string& uid) const;
    // The latest first.
    std::vector<ArenaReport> reports() const;
    // Whether the player has taken revenge for the defeat that the report tells of.
    bool isAvenged(const ArenaReport& report) const { return avenged_[report->id()].truth(); }

    void look();
    void askForRanking();
    void askFor(const std::string& uid);
    void askForReports();
    Question arenaAsked, rankingAsked, profileAsked, reportsAsked;

    // The kinds of orders, for orders.free().
    enum Order { Rivals, Wait, Challenge };
    void askForRivals();
    void endWait();
    void buyChallenge();

    // The player's own place has changed, or what he may still do today.
    Signal<> changed;
    // The ranking has changed, or the profile of the fighter whom he looks at.
    Signal<> othersChanged;
    // The reports have changed.
    Signal<> reportsChanged;
    OneAtATime orders{changed};

    void restoreOriginal();

private:
    void load(const pb::SseArena& message);
    void fought(const pb::SseArenaAttack& answer);
    void readReports();
    void keep(const pb::SseArenaHistoryLoad& message);

    pb::SseArena told_;
    std::int64_t waitEnd_ = 0, rivalsEnd_ = 0;
    std::vector<Fighter> rivals_, ranking_;
    FighterProfile profile_;
    std::map<int, ArenaReport, std::greater<>> reports_;  // by id
    Value avenged_;                                       // true for the ids of reports
    bool haveReports_ = false;                            // whether the player's files have been read
};

inline constinit Module<ArenaModel> PvpData;

// Whether a value lies between two columns of a row in one of the arena's tables. An empty second column
// means that there is no upper end.
bool isInBand(const Row& row, std::string_view from, std::string_view to, int value);

}  // namespace korvalt
