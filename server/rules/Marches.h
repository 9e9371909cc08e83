#pragma once

#include "server/Rules.h"
#include "server/rules/Battle.h"

namespace korvalt::server {

// Armies: they are put together, go out, gather, help or come home, or defend the own city. What happens when
// one arrives somewhere stands in Arrivals.h.
void addMarchRules(Rules& rules);

using March = pb::SseMarch::March;

pb::SseGeneral::General& leaderOf(Player& player, const March& march);
// Copies the general of a march to another message, which has the same fields for him.
template <class Message>
void nameLeader(const March& march, Message& told) {
    told.set_generaltypeid(march.generaltypeid());
    told.set_generalnameid(march.generalnameid());
    told.set_generallevel(march.generallevel());
    told.set_generalslevel(march.generalslevel());
}

// Refuses the request unless the general and all soldiers are at home, and he can lead so many. Returns him.
pb::SseGeneral::General& requireAtHome(Player& player, int general, const Formation& formation);
// Takes a general and soldiers, all of them at home, for an army of that id.
March& muster(Player& player, int id, int general, const Formation& formation);
// Sends an army to another lord's city.
March& sendArmy(Player& player, pb::SseMarch::State state, const Player& lord, int general,
                const Formation& formation);
// Lets soldiers defend the city, in place of those who did so until now.
void setDefence(Player& player, int general, const Formation& formation);

// Sends an army home from where it is, with all that it carries.
void goHome(Player& player, March& march);
// Calls an army home, from where it stays or in the middle of its way.
void callBack(Player& player, int march);
// Lets an army arrive now, for gems.
void hurryMarch(Player& payer, March& march);
// Ends a march: the general and his soldiers are free again.
void disband(Player& player, int march);

}  // namespace korvalt::server
