/*
 * Keeps the player's missions and affairs as the server last told them, and sends his orders about
 * them. load() replaces that state with each SseMission. Orders that change it do so in the
 * handler given to orders.send(), not at the time of sending, and their handlers end with
 * tellChange(). That emits `changed` and arranges a count of the finished tasks. A change in one
 * of the watched models arranges the same count, because the progress of a mission is worked out
 * from those models and not stored here.
 */
#include "game/task/TaskData.h"

#include <algorithm>

#include "base/DBCManager.h"
#include "base/Timers.h"
#include "game/challenge/CampaignData.h"
#include "game/task/TaskManager.h"
#include "host/Log.h"
#include "net/Transport.h"
#include "protocol/mission.pb.h"
#include "state/CityData.h"
#include "state/MailData.h"
#include "state/Midnight.h"
#include "state/ResourceData.h"
#include "state/SoilderData.h"
#include "state/TechnologyData.h"
#include "state/UserData.h"

namespace korvalt {
namespace {

constexpr const char *missions = "GrowMission", *affairs = "DailyAffairs";
// The affair orders share this one key, while collect() uses the id of its mission. So orders
// about affairs compete for one place, and missions don't wait for them.
constexpr int affairOrder = 0;

void keep(std::vector<Row>& rows, const char* table, int id) {
    if (const Row row = DBCManager->get(table, id))
        rows.push_back(row);
    else
        host::warn("The server told of the unknown task ", id, " of ", table, "; it is left out");
}

}  // namespace

TaskModel::TaskModel() {
    hold(Transport->on([this](const pb::SseMission& message) { load(message); }));
    const auto counts = [this] { countTasksAnew(); };
    watch(CityData->changed, counts);
    watch(ResourceData->updated, counts);
    watch(SoilderData->changed, counts);
    watch(TechnologyData->changed, counts);
    watch(UserData->changed, counts);
    watch(MailData->changed, counts);
    watch(CampaignData->changed, counts);
    // No data has changed at midnight, but whoever compares refreshDate() with the present day has
    // to look again.
    watch(newDay, [this] { tellChange(); });
}

// Nothing is merged: what the message leaves out is gone afterwards. `changed` is emitted only at
// the end, so listeners never see half of the old state and half of the new.
void TaskModel::load(const pb::SseMission& message) {
    inited_ = true;
    missions_.clear();
    offered_.clear();
    for (const int id : message.mission()) keep(missions_, missions, id);
    for (const auto& affair : message.affair()) keep(offered_, affairs, affair.affairid());
    affair_ = {message.curaffairid(), message.curaffairprogress()};
    refreshDate_ = message.refreshdate();
    rewardCount_ = message.rewardcount();
    resetCount_ = message.resetcount();
    attackResMax_ = message.attackresmax();
    attackPlayer_ = message.attackplayer() != 0;
    tellChange();
}

void TaskModel::tellChange() {
    changed.emit();
    countTasksAnew();
}

// Groups stand in the order in which their first mission comes. Missions of the groups 2, 1, 2, 1
// give group 2 with two missions, then group 1 with two. insert() returns the place of the new
// group, as the old iterator may not outlast it.
std::vector<TaskModel::Group> TaskModel::missionGroups() const {
    std::vector<Group> groups;
    for (const Row& mission : missions_) {
        const int id = mission.integer("GroupID");
        auto group = std::ranges::find(groups, id, &Group::id);
        if (group == groups.end()) group = groups.insert(group, {id, {}});
        group->missions.push_back(mission);
    }
    return groups;
}

// A mission that isn't open may be rewarded or not yet given; the level of the barracks tells
// which. At level 3, one with a "Param" of 3 counts as rewarded and one with 4 doesn't.
bool TaskModel::isRewarded(int mission) const {
    const Row row = DBCManager->get(missions, mission);
    return row && std::ranges::find(missions_, row.index(), &Row::index) == missions_.end() &&
           CityData->level(Building::Barrack) >= row.integer("Param");
}

bool TaskModel::collect(int mission) {
    pb::SceMissionComplete request;
    request.set_id(mission);
    // The row is looked up before sending, so the handler can still tell the rewards if a message
    // has removed the mission meanwhile. Then erase_if() finds nothing, which does no harm.
    return orders.send(request, mission, [this, row = DBCManager->get(missions, mission)] {
        std::erase_if(missions_, [&](const Row& open) { return open.index() == row.index(); });
        rewarded.emit(row);
        tellChange();
    });
}

Row TaskModel::acceptedAffair() const { return DBCManager->get(affairs, affair_.id); }

bool TaskModel::isAffairDone() const {
    const Row affair = acceptedAffair();
    // An affair with a "Num" of 2 is done at progress 2, not at 1. Without a row, none accepted or
    // an unknown id, the answer is false.
    return affair && affair_.progress >= affair.integer("Num");
}

bool TaskModel::accept(int affair) {
    pb::SceMissionAcceptAffair request;
    request.set_id(affair);
    return orders.send(request, affairOrder, [=, this] {
        std::erase_if(offered_, [=](const Row& offered) { return offered.integer("Id") == affair; });
        // If load() has already told of this affair, its progress is kept. Otherwise it starts at
        // 0.
        if (affair_.id != affair) affair_ = {affair};
        tellChange();
    });
}

bool TaskModel::speedUp() {
    return orders.send(pb::SceMissionSpeedAffair(), affairOrder, [this] {
        affair_.progress = acceptedAffair().integer("Num");
        tellChange();
    });
}

bool TaskModel::collectAffair() {
    return orders.send(pb::SceMissionCompleteAffair(), affairOrder,
                       [this, affair = acceptedAffair(), count = rewardCount_ + 1] {
                           if (affair_.id == affair.integer("Id")) affair_ = {};
                           rewardCount_ = count;
                           rewarded.emit(affair);
                           tellChange();
                       });
}

bool TaskModel::giveUp() {
    pb::SceMissionGiveUpAffair request;
    request.set_id(affair_.id);
    return orders.send(request, affairOrder, [this, affair = acceptedAffair()] {
        // Asked when the answer comes: a message may already have taken the affair away, and then
        // there is nothing to put back on offer.
        if (hasAcceptedAffair()) offered_.insert(offered_.begin(), affair);
        affair_ = {};
        tellChange();
    });
}

bool TaskModel::refreshAffairs(bool useGem) {
    pb::SceMissionRefreshAffair request;
    request.set_usegem(useGem);
    // There is no handler, as the new affairs are known only to the server. They arrive through
    // load().
    return orders.send(request, affairOrder);
}

bool TaskModel::resetAffairs() {
    return orders.send(pb::SceMissionResetAffair(), affairOrder, [this, count = resetCount_ + 1] {
        rewardCount_ = 0;
        resetCount_ = count;
        tellChange();
    });
}

TaskModel::Completed TaskModel::doneTasks() const {
    const auto isDone = [](const Row& mission) { return missionState(mission).done; };
    return {static_cast<int>(std::ranges::count_if(missions_, isDone)), isAffairDone() ? 1 : 0};
}

void TaskModel::countTasksAnew() {
    // A count is already waiting and will see this change too, since it reads the models when it
    // runs.
    if (counting_) return;
    counting_ = setTimeout(
        [this] {
            // Must be empty again, or the check above would refuse every later count.
            counting_.reset();
            const Completed done = doneTasks();
            Config->dispather.send(uiTaskShowNum, done.growth + done.daily);
        },
        0);
}

void TaskModel::restoreOriginal() {
    inited_ = false;
    missions_.clear();
    offered_.clear();
    affair_ = {};
    refreshDate_ = rewardCount_ = resetCount_ = attackResMax_ = 0;
    attackPlayer_ = false;
    // Drops a waiting count, so that no number is sent for a player who has left.
    counting_.reset();
}

}  // namespace korvalt
