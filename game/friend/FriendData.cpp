#include "game/friend/FriendData.h"

#include "base/DBCManager.h"
#include "net/Transport.h"
#include "protocol/friends.pb.h"
#include "ui/Rewards.h"

namespace korvalt {

Row Guest::row() const { return DBCManager->get("Friend", reward); }

FriendModel::FriendModel() {
    hold(Transport->on([this](const pb::SseFriendsLoad& message) { keep(message); }));
    reloadAfter<pb::SseFriendsInviteCodeExchange>();
    reloadAfter<pb::SseFriendsLevelRewardTake>();
}

// The server tells what has changed only when it is asked.
template <class Answer>
void FriendModel::reloadAfter() {
    hold(Transport->on<Answer>([this](const Answer& answer) {
        if (answer.result() != 0) return;
        thank(phrase("KV_MAGIC_EXCHG_OK"));
        load();
    }));
}

void FriendModel::load() { asked.ask(pb::SceFriendsLoad()); }

bool FriendModel::enterCode(const std::string& code) {
    pb::SceFriendsInviteCodeExchange request;
    request.set_invitecode(code);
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
    // What it brings, is told as any other reward.
    return orders.send(request, Gift, [this] {
        thank(phrase("KV_MAGIC_EXCHG_OK"));
        redeemed.emit();
    });
}

void FriendModel::keep(const pb::SseFriendsLoad& message) {
    ownCode_ = message.selfinvitecode();
    if (!message.usedinvitecode().empty()) usedCode_ = message.usedinvitecode();  // for good
    guests_.clear();
    for (const auto& told : message.friend_())
        guests_.push_back({told.uid(), told.name(), told.level(), told.rewardid()});
    changed.emit();
}

void FriendModel::restoreOriginal() {
    ownCode_.clear();
    usedCode_.clear();
    guests_.clear();
}

}  // namespace korvalt
