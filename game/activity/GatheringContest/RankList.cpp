/*
 * Slides the ranking of one resource up over the leaders and fills it from CollectBigFightModel.
 * show() sets resource_, on which the rows, a repeated question and the window of rewards all
 * depend. An answer that comes during or after the slide redraws the rows through the watched
 * signals. hide() slides the panel away but keeps it for the next show().
 */
#include "game/activity/GatheringContest/RankList.h"

#include <string>
#include <vector>

#include "base/Format.h"
#include "engine/Action.h"
#include "engine/Text.h"
#include "game/activity/GatheringContest/CollectBigFightModel.h"
#include "game/activity/RankRewards.h"
#include "state/CityRes.h"
#include "ui/Place.h"

namespace korvalt {
namespace {

constexpr const char *covered = "leaders", *own = "ranking";
constexpr float slideTime = 0.3f;

// A long name keeps its beginning.
std::string shorten(const std::string& name) {
    // Eight characters and three dots are as long as the eleven allowed, so a shortened name never
    // takes more than the limit. A name of 11 stays whole, one of 12 is cut to 8. Counting
    // characters instead of bytes keeps letters of several bytes in one piece.
    constexpr size_t most = 11, kept = 8;
    return engine::countCharacters(name) > most ? std::string(engine::firstCharacters(name, kept)) + "..."
                                                : name;
}

}  // namespace

RankList::RankList(const View& page)
    : page_(page),
      panel_(page.view(own).fillWith("huodong_yewaicaiji_2")),
      list_(panel_.view("ScrollView"), "huodong_yewaicaiji_2_paihang", {.gap = 4}) {
    watch({CollectBigFightModel->compared, CollectBigFightModel->rankingAsked.changed},
          [this] { refresh(); });
    list_.tells(CollectBigFightModel->rankingAsked,
                [this] { CollectBigFightModel->askForRanking(resource_); });
    panel_.onClick("back", [this] { hide(); });
    panel_.onSafeClick("rewards", [this] { showRewards(); });
}

// A page height and 100 more beneath the resting place at 0, 0: for a page 600 high, y is -700.
engine::Vec2 RankList::below() const { return {0, -page_.root().size().height - 100}; }

void RankList::show(int resource) {
    // Set first, because refresh() reads it and would otherwise draw the former resource.
    resource_ = resource;
    refresh();
    CollectBigFightModel->askForRanking(resource);
    Widget& panel = page_.get(own);
    // A slide away may still be running, and its last step would hide the panel that is being
    // shown.
    panel.stopActions();
    panel.setVisible(true);
    panel.setPosition(below());
    // The leaders stay visible until the panel has arrived, so there is no gap behind it on the
    // way.
    panel.run(engine::sequence(engine::moveTo(slideTime, {0, 0}),
                               engine::call([page = page_] { page.hide(covered); })));
}

void RankList::hide() const {
    // Shown before the slide begins, since the panel uncovers them as it leaves.
    page_.show(covered);
    Widget& panel = page_.get(own);
    // Stops a slide in that has not ended, which would hide the leaders again.
    panel.stopActions();
    panel.run(engine::sequence(engine::moveTo(slideTime, below()),
                               engine::call([page = page_] { page.hide(own); })));
}

void RankList::refresh() const {
    const ResourceRow* kind = cityResOf(resource_);
    if (!kind) return;
    const auto& ranking = CollectBigFightModel->ranking(resource_);
    std::vector<Place> places;
    for (const auto& item : ranking.rankitem())
        places.push_back({item.rank(), item.name(),
                          item.unionname().empty() ? phrase("KV_UNION_NO") : shorten(item.unionname()),
                          shortNumber(static_cast<double>(item.collect()))});
    const bool isTold = CollectBigFightModel->rankingAsked.answer() == Answer::Told;
    // Only a told ranking is filled up to ten places. Before the answer, dashes would look like
    // places nobody holds.
    while (isTold && places.size() < GatheringContest::places)
        places.push_back({static_cast<int>(places.size()) + 1, "-", "-", "-"});
    list_.show(
        places,
        [](ListRow row, const Place& place) {
            showPlace(row, place.id);
            row.text("tx_name", place.name);
            row.text("tx_unionName", place.alliance);
            row.text("tx_detailtype", place.amount);
        },
        resource_);
    panel_.text("lblRewardCnt", phrase("KV_CFG_RANK_TITLE", phrase(kind->name)));
    const auto& self = ranking.self();
    // Ranks count from 1, and an unset field reads as 0, so 0 means that the player has no place.
    panel_.text("place",
                self.rank() > 0 ? std::to_string(self.rank()) : phrase("KV_bloodWar_WarText_Rankxxx"));
    // Comes from the player's own sums and not from the ranking, so it is there even before the
    // answer.
    panel_.text("amount", shortNumber(static_cast<double>(CollectBigFightModel->total(resource_))));
}

void RankList::showRewards() const {
    std::vector<RankReward> rewards;
    for (const Row& row : GatheringContest::rankRewards(resource_)) {
        // A row covers the places from RankUp to RankDown: 2 and 2 name a single place, 4 and 10
        // become "4–10".
        const std::string best = row.text("RankUp"), last = row.text("RankDown");
        rewards.push_back({best == last ? phrase("KV_CFG_RANK_FIRST", best)
                                        : phrase("KV_CFG_RANK_OTHER", best + "–" + last),
                           rewardsOf(row).front()});
    }
    open<RankRewards>(rewards, phrase("KV_CFG_RANK_REWARD_DESC"));
}

}  // namespace korvalt
