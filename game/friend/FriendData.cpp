/*
 * Keeps the invite codes and guests as the server last told them, and sends the orders that change
 * them. Each loaded state passes through keep(), which replaces the guests and emits changed.
 * Collecting rewards spans two messages: the answer to the order saves the guests in untold_ and
 * asks for a load, and the next keep() compares the saved list with the new one to tell what has
 * come.
 */
#include "game/friend/FriendData.h"

#include <algorithm>
#include <utility>

#include "base/DBCManager.h"
#include "game/reward/TaskCompleteWindow.h"
#include "net/Transport.h"
#include "protocol/friends.pb.h"
#include "ui/Rewards.h"

namespace korvalt {

Row Guest::row() const { return DBCManager->get("Friend", reward); }

FriendModel::FriendModel() {
    hold(Transport->on([this](const pb::SseFriendsLoad& message) { keep(message); }));
    // The server sends the new state only when asked, so the answers to these two orders ask for it.
    hold(Transport->on([this](const pb::SseFriendsInviteCodeExchange& answer) {
        if (answer.result() != 0) return;
        thank(phrase("KV_MAGIC_EXCHG_OK"));
        load();
    }));
    hold(Transport->on([this](const pb::SseFriendsLevelRewardTake& answer) {
        if (answer.result() != 0) return;
        // Must be saved before the load replaces guests_, since the rewards are worked out from
        // the difference between the two.
        untold_ = guests_;
        load();
    }));
}

void FriendModel::load() { asked.ask(pb::SceFriendsLoad()); }

bool FriendModel::enterCode(const std::string& code) {
    pb::SceFriendsInviteCodeExchange request;
    request.set_invitecode(code);
    // Sends nothing and returns false once a code is known. The callback stores the code without
    // waiting for the next load, so a second one is refused from then on.
    return usedCode_.empty() && orders.send(request, Invite, [this, code] {
        usedCode_ = code;
        changed.emit();
    });
}

bool FriendModel::takeReward(const std::string& uid) {
    pb::SceFriendsLevelRewardTake request;
    request.set_type(pb::SceFriendsLevelRewardTake::TakeType_Single);
    request.set_uid(uid);
    return orders.send(request, Rewards);
}

bool FriendModel::takeAll() {
    pb::SceFriendsLevelRewardTake request;
    request.set_type(pb::SceFriendsLevelRewardTake::TakeType_All);
    return orders.send(request, Rewards);
}

bool FriendModel::redeem(const std::string& giftCode) {
    pb::SceCdKeyExchange request;
    request.set_cdkey(giftCode);
    // The server sends the gifts themselves like any other reward.
    return orders.send(request, Gift, [this] {
        thank(phrase("KV_MAGIC_EXCHG_OK"));
        redeemed.emit();
    });
}

void FriendModel::keep(const pb::SseFriendsLoad& message) {
    ownCode_ = message.selfinvitecode();
    if (!message.usedinvitecode().empty()) usedCode_ = message.usedinvitecode();  // a used code never goes
    guests_.clear();
    for (const auto& told : message.friend_())
        guests_.push_back({told.uid(), told.name(), told.level(), told.rewardid()});
    // Runs after guests_ is filled, because tellRewards() searches it. The exchange empties
    // untold_, so a later load doesn't tell the same rewards again.
    if (!untold_.empty()) tellRewards(std::exchange(untold_, {}));
    changed.emit();
}

// A guest whose reward was taken now stands for the next one, so all that lie between have just come.
void FriendModel::tellRewards(const std::vector<Guest>& before) const {
    std::vector<Reward> brought;
    for (Guest guest : before) {
        // With reward 10002 before and 10004 now, rows 10002 and 10003 are added up. The loop
        // counts up in its own copy of the guest, and stops early at a row that the table lacks. A
        // guest who is no longer in the list adds nothing.
        const auto now = std::ranges::find(guests_, guest.uid, &Guest::uid);
        for (; now != guests_.end() && guest.reward < now->reward && guest.row(); ++guest.reward)
            add(brought, rewardsOf(guest.row()));
    }
    if (brought.empty())
        thank(phrase("KV_MAGIC_EXCHG_OK"));
    else
        TaskCompleteWindow::tellRewards(brought);
}

void FriendModel::restoreOriginal() {
    untold_.clear();
    ownCode_.clear();
    usedCode_.clear();
    guests_.clear();
}

}  // namespace korvalt
