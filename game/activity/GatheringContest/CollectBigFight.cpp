/*
 * Lists who leads in each resource and opens the ranking of the one tapped. The constructor starts
 * to watch the model before it asks for the leaders, so the answer reaches refresh(). The ranking
 * is built on the first tap and used again for later ones.
 */
#include "game/activity/GatheringContest/CollectBigFight.h"

#include <string>

#include "base/IconsConfig.h"
#include "state/CityRes.h"

namespace korvalt {

CollectBigFight::CollectBigFight(const View& page)
    : page_(page.fillWith("huodong_yewaicaiji_1")),
      leaders_(page_.view("ScrollView"), "huodong_yewaicaiji_1_0") {
    watch({CollectBigFightModel->compared, CollectBigFightModel->leadersAsked.changed},
          [this] { refresh(); });
    leaders_.tells(CollectBigFightModel->leadersAsked, [] { CollectBigFightModel->askForLeaders(); });
    refresh();
    CollectBigFightModel->askForLeaders();
}

void CollectBigFight::refresh() {
    // leaders() adds an entry for each resource without a leader. Before the answer that would
    // claim nobody leads, so the list gets no rows until then.
    const bool isTold = CollectBigFightModel->leadersAsked.answer() == Answer::Told;
    leaders_.show(isTold ? CollectBigFightModel->leaders() : std::vector<GatheringContest::Leader>(),
                  [this](ListRow row, const GatheringContest::Leader& leader) {
                      const int resource = leader.id;
                      const ResourceRow* kind = cityResOf(resource);
                      if (!kind) return;
                      row.icon("icon", IconsConfig::resource(kind->icon));
                      row.text("resource", phrase(kind->name));
                      row.text("name", leader.name.empty() ? phrase("KV_CFG_NO_RANK_DATA") : leader.name);
                      // An empty name means that nobody leads in this resource yet.
                      row.icon("medal", leader.name.empty() ? "ui/sign/unranked.png" : "ui/sign/first.png");
                      row.onClick("button", [this, resource] { showRanking(resource); });
                  });
}

void CollectBigFight::showRanking(int resource) {
    if (!ranking_) ranking_ = std::make_unique<RankList>(page_);
    ranking_->show(resource);
}

}  // namespace korvalt
