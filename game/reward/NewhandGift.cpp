/*
 * Shows the rewards of all rows of NewHandRewards in one dialog, and closes it only once the
 * request has gone out.
 */
#include "game/reward/NewhandGift.h"

#include "base/DBCManager.h"
#include "net/Transport.h"
#include "protocol/session.pb.h"
#include "ui/DialogManager.h"
#include "ui/Rewards.h"

namespace korvalt {
namespace {

class NewhandGift : public Dialog {
public:
    NewhandGift() : Dialog("libao_xinshou", {.layer = Layer::Top}) {
        std::vector<Reward> rewards;
        for (const Row row : DBCManager->getAll("NewHandRewards"))
            for (const Reward& reward : rewardsOf(row)) rewards.push_back(reward);
        showRewards(view("contentPanel"), rewards, "Label_shuliang");
        bringIn(view("contentPanel"));
        for (const char* name : {"btnClose", "mangban"})
            onClick(name, [this] {
                // Send returns false without a connection. The dialog then stays, so that the
                // player can tap again after reconnecting.
                if (Transport->Send(pb::SceGuideComplete())) close();
            });
    }
};

}  // namespace

// After a lost connection it may still be open.
void showNewcomersGift() {
    if (!DialogManager->find<NewhandGift>()) open<NewhandGift>();
}

}  // namespace korvalt
