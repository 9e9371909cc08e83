/*
 * Opens the gift dialog when the server sends SseNextDayReward. Both days show the same row of
 * ReLoginRewards; the flag only chooses the texts and whether the gifts are brought in.
 */
#include "game/reward/MorrowReward.h"

#include "base/DBCManager.h"
#include "game/Listener.h"
#include "net/Transport.h"
#include "protocol/reward.pb.h"
#include "ui/DialogManager.h"
#include "ui/Rewards.h"

namespace korvalt {

MorrowReward::MorrowReward(bool rewarded) : Dialog("libao_ciridl", {.layer = Layer::Top}) {
    text("contentPanel/Label", phrase("KV_Reinforcements"));
    showRewards(view("contentPanel"), rewardsOf(DBCManager->get("ReLoginRewards", 1)), "Label_shuliang");
    if (rewarded) bringIn(view("contentPanel"));
    text("lblSubTitle", phrase(rewarded ? "KV_TodayReward_Value" : "KV_MorrowReward_Value"));
    text("TextArea", phrase(rewarded ? "KV_MorrowReward_Get_Text" : "KV_MorrowReward_Text"));
    text("btnClose", phrase(rewarded ? "KV_RECEIVE" : "KV_OK_LONG"));
    closeWith("btnClose");
}

// No window has to be open for this: the message itself opens the dialog.
const Listener gifts([] {
    return Transport->on([](const pb::SseNextDayReward& gift) { open<MorrowReward>(gift.rewarded()); });
});

}  // namespace korvalt
