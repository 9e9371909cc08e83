#pragma once

#include "server/Rules.h"
#include "server/rules/Battle.h"

namespace korvalt::server {

// Armies: they are put together, go out, gather, help or come home, or defend the own city. What happens when
// one arrives somewhere stands in Arrivals.h.
void addMarchRules(Rules& rules);

using March = pb::SseMarch::March;

pb::SseGeneral::General& leaderOf(Player& player, const March& march);
// Tells who he is in another message, which has the same fields for him.
template <class Message>
void nameLeader(const March& march, Message& told) {
    told.set_generaltypeid(march.generaltypeid());
    told.set_generalnameid(march.generalnameid());
    told.set_generallevel(march.generallevel());
    told.set_generalslevel(march.generalslevel());
}

// Refuses an army that isn't all at home, or more than its general can lead. Returns him.
pb::SseGeneral::General& requireAtHome(Player& player, int general, const Formation& formation);
// Takes a general and soldiers, all of them at home, for an army of that id.
March& muster(Player& player, int id, int general, const Formation& formation);
// For one that goes to another lord's city.
March& sendArmy(Player& player, pb::SseMarch::State state, const Player& lord, int general,
                const Formation& formation);
// Leaves soldiers at home to defend it, in place of those who did so far.
void setDefence(Player& player, int general, const Formation& formation);

// From where it is, with all that it carries.
void goHome(Player& player, March& march);
// On request: from where it stays, or in the middle of its way.
void callBack(Player& player, int march);
// It arrives now, for gems.
void hurryMarch(Player& payer, March& march);
// The general and his soldiers are free again.
void disband(Player& player, int march);

}  // namespace korvalt::server
