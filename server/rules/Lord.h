#pragma once

#include "base/GameData.h"
#include "base/Table.h"
#include "server/Lists.h"
#include "server/Rules.h"

namespace korvalt::server {

// The player as a person: level and experience, title and prestige, gems, VIP level, and whether the guide is
// over.
void addLordRules(Rules& rules);

// Today's date for the player. A day that comes again, since he has travelled to another time zone, isn't a
// new one: until it is over, he still has the latest.
int dateOf(const Player& player);

// Refuses the request when the player has too few.
void payGems(Player& player, int gems);
// Ends work that is under way for gems, by the seconds that one of them buys.
template <class Action>
void hurry(Player& player, google::protobuf::RepeatedPtrField<Action>* actions, int id, int secondsPerGem) {
    Action* action = find(actions, id);
    require(action && action->time() > 0, Refusal::Impossible);
    payGems(player, GameDataSpeed::gems(action->time() - player.now(), secondsPerGem));
    action->set_time(player.now());
}

// What the player's VIP level allows.
Row vipRow(const Player& player);

// Gems that were bought for money count for the VIP level.
void raiseVip(Player& player, int gemsBought);

void gainExp(Player& player, int exp);
void gainPrestige(Player& player, int honor);

}  // namespace korvalt::server
