/*
 * Shows the gems paid today together with the list of tiers. The constructor hands the model and
 * the row layout to the base class, which draws the list, and fill() adds what is particular to a
 * row. Whether a tier is reached or taken is decided by the model.
 */
#include "game/activity/ActivityData.h"
#include "game/activity/GoalsWindow.h"
#include "game/activity/KingsThanks/KingGiftModel.h"
#include "ui/Rewards.h"
#include "ui/Windows.h"

namespace korvalt {

// Rewards for the gems that are paid today, for anything.
class KingGift : public GoalsWindow<KingsThanks> {
public:
    KingGift()
        : GoalsWindow(*KingGiftModel, phrase("KV_guowangkuizeng"), "huodong_guowangkuizeng",
                      "huodong_guowangkuizeng_0") {
        flow("jiangli");
        showTimeLeft(*this, "timeLabel", ActivityData->endOf(ActivityId::KingsThanks));
    }

private:
    void refresh() override {
        text("lblPrice_Clone", whole(KingGiftModel->state().todayuse()));
        // Without this call only the total would be redrawn, and the tiers would keep their old
        // look.
        GoalsWindow::refresh();
    }
    void fill(const View& row, const Row& tier) override {
        row.text("textField", phrase("KV_Cost_Num", tier.integer("PayNum")));
        row.text("rewardText", phrase("KV_Reward_Num", tier.integer("ValueNum")));
        showRewards(row, rewardsOf(tier), "numLabel");
    }
};

const NamedWindow named("KingGift", opens<KingGift>);

}  // namespace korvalt
