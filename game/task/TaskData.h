#pragma once

#include <vector>

#include "base/GameData.h"
#include "base/Module.h"
#include "base/Table.h"
#include "base/Watcher.h"
#include "net/OneAtATime.h"

namespace pb {
class SseMission;
}

namespace korvalt {

// Tells how many tasks are done and wait for their reward. It is sent after every change that may count for a
// mission, but only once in a step, however many messages come.
inline constexpr Event<int> uiTaskShowNum{"uiTaskShowNum"};
// The player looks at his tasks.
inline constexpr Event<> taskWinOpened{"taskWinOpened"};

// What the player has been asked to do: growth missions, which are rows of "GrowMission" and can be worked on
// all at once, and daily affairs, rows of "DailyAffairs", of which he accepts one. The server doesn't tell
// the progress of missions; game/task/TaskManager.h works it out.
class TaskModel : public Watcher {
public:
    TaskModel();

    // False before the server has told of them.
    bool isTold() const { return inited_; }

    // The open missions, in groups of "GroupID" and in the server's order.
    struct Group {
        int id = 0;
        std::vector<Row> missions;
    };
    std::vector<Group> missionGroups() const;
    // Whether a mission is done and rewarded. Works only for those about the barracks.
    bool isRewarded(int mission) const;
    bool collect(int mission);

    // The affairs on offer, and the accepted one; empty when there is none.
    const std::vector<Row>& dailyTasks() const { return offered_; }
    Row acceptedAffair() const;
    int affairProgress() const { return affair_.progress; }
    bool hasAcceptedAffair() const { return affair_.id > 0; }
    // Whether the accepted affair is done.
    bool isAffairDone() const;
    // The day of the offer, as ServerTimeData->dateNow() tells dates.
    int refreshDate() const { return refreshDate_; }
    // How many affairs were rewarded today, and how often the player has set that count back to 0.
    int rewardCount() const { return rewardCount_; }
    int resetCount() const { return resetCount_; }
    bool canBeRewarded() const { return rewardCount_ < GameDataMission::dayreward; }

    bool accept(int affair);
    // Finishes the accepted affair at once, for its "Price".
    bool speedUp();
    bool collectAffair();
    bool giveUp();
    // Asks for other affairs: the first of each day are free.
    bool refreshAffairs(bool useGem);
    // Begins a new round: the count of rewarded affairs goes back to 0.
    bool resetAffairs();

    // The highest resource point that the player has ever conquered, and whether he has attacked a player.
    int highestConquest() const { return attackResMax_; }
    bool attackPlayer() const { return attackPlayer_; }

    struct Completed {
        int growth = 0, daily = 0;
    };
    Completed doneTasks() const;
    // Call it when something has changed that may count for a mission. It sends uiTaskShowNum in the next
    // step.
    void countTasksAnew();

    // The server has told the tasks anew.
    Signal<> changed;
    // The player has got the rewards of this mission or affair. Emitted before `changed`.
    Signal<const Row&> rewarded;
    // One for each mission, by its id; 0 is the affairs.
    OneAtATime orders{changed};

    void restoreOriginal();

private:
    void load(const pb::SseMission& message);
    void tellChange();

    bool inited_ = false;
    std::vector<Row> missions_, offered_;
    struct {
        int id = 0, progress = 0;
    } affair_;
    int refreshDate_ = 0, rewardCount_ = 0, resetCount_ = 0, attackResMax_ = 0;
    bool attackPlayer_ = false;
    Subscription counting_;
};

inline constinit Module<TaskModel> TaskData;

}  // namespace korvalt
