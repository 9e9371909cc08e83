/*
 * Keeps the campaign's progress as the best stars of the fights fought and the set of chapters
 * whose reward was taken. Progress messages replace what was known of the chapters they name,
 * while the answer to an attack starts the battle and can raise the stars of a won fight. The next
 * fight, the current chapter and the right to a reward are derived from these two and the fight
 * table when asked for.
 */
#include "game/challenge/CampaignData.h"

#include <algorithm>

#include "base/DBCManager.h"
#include "game/battle/SceneBattle.h"
#include "game/reward/TaskCompleteWindow.h"
#include "net/Transport.h"

namespace korvalt {

CampaignModel::CampaignModel() {
    hold(Transport->on([this](const pb::SseDrama& progress) { load(progress); }));
    hold(Transport->on([this](const pb::SseDramaAttack& answer) { tellOfFight(answer); }));
}

int CampaignModel::nextFight() const {
    const Table& fights = DBCManager->getAll("FightPoint");
    if (stars_.empty()) return fights[0].integer("Id");
    // Ids rise in the order of play, so the last entry is the furthest fight: 110009 with stars
    // leads to the row after it, 110100.
    const auto [last, won] = *stars_.rbegin();
    if (won == 0) return last;
    const Row next = fights[fights.find(last).index() + 1];
    return next ? next.integer("Id") : last + 1;
}

int CampaignModel::currentChapter() const {
    const Table& fights = DBCManager->getAll("FightPoint");
    const Row next = fights.find(nextFight());
    return (next ? next : fights.back()).integer("ChapterId");
}

int CampaignModel::stars(int fight) const {
    const auto found = stars_.find(fight);
    return found == stars_.end() ? 0 : found->second;
}

int CampaignModel::allStars() const {
    int sum = 0;
    for (const auto& [fight, stars] : stars_) sum += stars;
    return sum;
}

bool CampaignModel::isChapterWon(int chapter) const {
    const auto fights = fightsOf(chapter);
    // The last fight speaks for the whole chapter. A chapter without fights never counts as won.
    return !fights.empty() && isFightWon(fights.back().integer("Id"));
}

bool CampaignModel::hasFoughtFirst() const { return !stars_.empty(); }

bool CampaignModel::canTakeReward(int chapter) const {
    return isChapterWon(chapter) && !hasTakenReward(chapter);
}

bool CampaignModel::takeReward(int chapter) {
    pb::SceDramaReward request;
    request.set_chapterid(chapter);
    return canTakeReward(chapter) && orders.send(request, chapter, [this, chapter] {
        rewarded_.insert(chapter);
        changed.emit();
        TaskCompleteWindow::tellRewards(rewardsOf(DBCManager->get("Chapter", chapter)));
    });
}

void CampaignModel::load(const pb::SseDrama& progress) {
    for (const auto& chapter : progress.chapter()) {
        chapter.reward() == 1 ? void(rewarded_.insert(chapter.id())) : void(rewarded_.erase(chapter.id()));
        // A chapter's old stars go first, so a message that names it without fights empties it.
        for (const Row& fight : fightsOf(chapter.id())) stars_.erase(fight.integer("Id"));
        for (const auto& fight : chapter.fightpoint())
            stars_[fight.id()] = std::clamp(fight.star(), 0, mostStars);
    }
    changed.emit();
}

void CampaignModel::tellOfFight(const pb::SseDramaAttack& answer) {
    if (answer.result() != 0) return;
    playBattle(answer.battle(), {.fightPoint = answer.fightpoint(), .stars = answer.star()});
    if (answer.star() == 0) return;
    int& best = stars_[answer.fightpoint()];
    // A weaker repeat keeps the record: best 3, answer 1 stays 3. The bounds stay in order because
    // load() clamps to mostStars too.
    best = std::clamp(answer.star(), best, mostStars);
    changed.emit();
}

void CampaignModel::restoreOriginal() {
    stars_.clear();
    rewarded_.clear();
}

std::vector<Row> fightsOf(int chapter) {
    std::vector<Row> fights;
    for (const Row fight : DBCManager->getAll("FightPoint"))
        if (fight.integer("ChapterId") == chapter) fights.push_back(fight);
    return fights;
}

}  // namespace korvalt
