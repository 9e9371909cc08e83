/*
 * Lists the tiers of "KingsGift" below the gems paid today, and passes a click on a tier to the
 * model. The constructor sets up the list and the time left. refresh() writes the day's total and
 * fills the rows anew from the table and the model.
 */
#include "game/activity/KingGift.h"

#include <string>

#include "base/DBCManager.h"
#include "game/activity/ActivityData.h"
#include "game/activity/KingGiftModel.h"
#include "ui/Rewards.h"
#include "ui/Windows.h"

namespace korvalt {

KingGift::KingGift()
    : ActivityWindow(*KingGiftModel, text("KV_guowangkuizeng"), "huodong_guowangkuizeng"),
      tiers_(view("ScrollView"), "huodong_guowangkuizeng_0") {
    tiers_.leadsBy("btnGetReward");
    flow("jiangli", 6);
    showTimeLeft(*this, "timeLabel", ActivityData->endOf(ActivityId::KingsThanks));
}

void KingGift::refresh() {
    text("lblPrice_Clone", whole(KingGiftModel->state().todayuse()));
    tiers_.show(DBCManager->getAll("KingsGift").rows(), [](ListRow row, const Row& tier) {
        const int id = tier.integer("Id");
        row.text("textField", korvalt::text("KV_Cost_Num", tier.integer("PayNum")));
        row.text("rewardText", korvalt::text("KV_Reward_Num", tier.integer("ValueNum")));
        showRewards(row, rewardsOf(tier), "numLabel");
        // The tier's id is both the key that is asked for in orders and the argument of take(), so
        // each tier is judged by its own order.
        showGoal(row, KingGiftModel->goal(tier), KingGiftModel->orders.free(id),
                 [id] { KingGiftModel->take(id); });
    });
}

const NamedWindow named("KingGift", opens<KingGift>);

}  // namespace korvalt
