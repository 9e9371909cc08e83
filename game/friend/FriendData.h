#pragma once

#include <string>
#include <vector>

#include "base/Module.h"
#include "base/Table.h"
#include "base/Watcher.h"
#include "net/OneAtATime.h"
#include "net/Question.h"

namespace pb {
class SseFriendsLoad;
}

namespace korvalt {

// Somebody who has joined the game with the player's invite code.
struct Guest {
    std::string uid, name;
    int level = 0;
    int reward = 0;  // the row of "Friend" with the next reward that he brings

    Row row() const;
    // The level that he must reach for it.
    int neededLevel() const { return row().integer("RewardTerm"); }
    bool isDue() const { return row() && level >= neededLevel(); }
};
inline const std::string& keyOf(const Guest& guest) { return guest.uid; }

// Invite codes and gift codes.
class FriendModel : public Watcher {
public:
    FriendModel();

    // Empty until the server has told it, or when the player has none.
    const std::string& ownCode() const { return ownCode_; }
    // The one that the player has entered; each player can do so once.
    const std::string& usedCode() const { return usedCode_; }
    const std::vector<Guest>& guests() const { return guests_; }

    void load();
    Question asked;
    bool enterCode(const std::string& code);
    bool takeReward(const std::string& uid);
    bool takeAll();
    bool redeem(const std::string& giftCode);
    Signal<> redeemed;

    Signal<> changed;
    OneAtATime orders{changed};
    enum Order { Invite, Rewards, Gift };

    void restoreOriginal();

private:
    void keep(const pb::SseFriendsLoad& message);
    void tellRewards(const std::vector<Guest>& before) const;

    std::string ownCode_, usedCode_;
    std::vector<Guest> guests_;
    std::vector<Guest> untold_;  // the guests before their rewards were taken, until the player is told
};

inline constinit Module<FriendModel> FriendData;

}  // namespace korvalt
