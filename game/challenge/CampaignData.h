#pragma once

#include <map>
#include <set>
#include <vector>

#include "base/Module.h"
#include "base/Table.h"
#include "base/Watcher.h"
#include "net/OneAtATime.h"
#include "protocol/campaign.pb.h"

namespace korvalt {

// How far the player has come in the campaign: chapters of fights that are won one after the other. Fights
// and chapters are named by their ids in "FightPoint" and "Chapter".
class CampaignModel : public Watcher {
public:
    CampaignModel();

    // The id of the fight to win next. When all are won, it is higher than that of the last fight.
    int nextFight() const;
    // The chapter of that fight; the last one when all are won.
    int currentChapter() const;
    bool hasFought(int fight) const { return stars_.contains(fight); }
    // The best so far: 1 to 3 for a won fight, else 0.
    static constexpr int mostStars = 3;
    int stars(int fight) const;

    int allStars() const;
    bool isFightWon(int fight) const { return stars(fight) > 0; }
    bool isChapterWon(int chapter) const;
    // Whether the very first fight has been fought, won or not.
    bool hasFoughtFirst() const;

    // Each chapter has one reward, for winning all its fights.
    bool hasTakenReward(int chapter) const { return rewarded_.contains(chapter); }
    bool canTakeReward(int chapter) const;
    bool takeReward(int chapter);

    Signal<> changed;
    OneAtATime orders{changed};

    void restoreOriginal();

private:
    void load(const pb::SseDrama& progress);
    void tellOfFight(const pb::SseDramaAttack& answer);

    std::map<int, int> stars_;  // of all fights that were fought
    std::set<int> rewarded_;
};

inline constinit Module<CampaignModel> CampaignData;

// The fights of a chapter, in the order in which they are fought.
std::vector<Row> fightsOf(int chapter);

}  // namespace korvalt
