/*
 * Lets a lord send an army into another's city to help defend it, and lets the lord of that city
 * put the helpers in order, hurry them or see them listed. The marches themselves belong to their
 * senders. The lists in march_help are derived from them by noteHelp, which runs as a standing
 * rule, while the order of the helpers lives in that list alone and is carried over each time it
 * is built anew.
 */
#include "server/rules/Allies.h"

#include <algorithm>

#include "protocol/attack.pb.h"
#include "server/Lists.h"
#include "server/World.h"
#include "server/rules/Alliances.h"
#include "server/rules/Marches.h"
#include "server/rules/WorldMap.h"

namespace korvalt::server {

namespace {

using pb::SseMarch;
using Help = pb::SseMarchHelpDefendLoad;

// Counts armies on the way as well as those that have arrived, since noteHelp lists both.
constexpr int mostHelpers = 5;

bool isHelp(const March& march) {
    return march.state() == SseMarch::HelpDefendForward || march.state() == SseMarch::HelpDefend;
}

// The lord of a city, if the player may help to defend it. Only allies may help a member of an alliance.
const Player& cityToHelp(const Player& player, const std::string& uid) {
    const Player* lord = world().find(uid);
    require(lord && lord->region() == player.region(), Refusal::Gone);
    require(!allianceOf(uid) || areAllies(uid, player.uid()), Refusal::Impossible);
    // A lord without an alliance passes the check above even for his own city, so he is ruled out
    // here.
    require(lord != &player && lord->march_help().unionhelpmarch_size() < mostHelpers, Refusal::Impossible);
    return *lord;
}

void check(Player& player, const pb::SceMarchHelpDefendCheck& request) { cityToHelp(player, request.uid()); }

void help(Player& player, const pb::SceMarchHelpDefend& request) {
    const Player& lord = cityToHelp(player, request.uid());
    // The city must still stand where the client saw it.
    require(lord.march().x() == request.x() && lord.march().y() == request.y(), Refusal::Gone);
    sendArmy(player, SseMarch::HelpDefendForward, lord, request.general(), request.soilder());
}

void tellHelp(Player& player, const pb::SceMarchHelpDefendLoad&, Help& answer) {
    answer = player.march_help();
}

void moveToTop(Player& player, const pb::SceMarchHelpDefendSort& request) {
    auto& helpers = *player.mutable_march_help()->mutable_unionhelpmarch();
    // March ids are counted per sender and may coincide, so the place that the army came from has
    // to match too.
    const auto chosen = std::ranges::find_if(helpers, [&](const March& march) {
        return march.id() == request.marchid() && march.srcx() == request.srcx() &&
               march.srcy() == request.srcy();
    });
    require(chosen != helpers.end(), Refusal::Impossible);
    // The others keep their order: A, B, C becomes C, A, B when C is chosen.
    std::rotate(helpers.begin(), chosen, chosen + 1);
}

void speedUp(Player& player, const pb::SceMarchHelpDefendSpeed& request) {
    Player* ally = world().find(request.uid());
    March* march = ally ? find(ally->mutable_march()->mutable_march(), request.marchid()) : nullptr;
    // The uid of a march is that of its target. So it is the defended lord who hurries the ally's
    // army, and he can't touch one that goes elsewhere.
    require(march && march->state() == SseMarch::HelpDefendForward && march->uid() == player.uid(),
            Refusal::Impossible);
    hurryMarch(player, *march);
}

void callHome(Player& player, const pb::SceMarchHelpDefendCallBack& request) {
    const March* march = find(player.march().march(), request.marchid());
    require(march && isHelp(*march), Refusal::Impossible);
    callBack(player, request.marchid());
}

// Who helps the player, and whom he helps, follows from everybody's marches. Helpers keep their order, new
// ones come last.
void noteHelp(Player& player) {
    // Built apart from the old list, because the old list is still needed for the order.
    Help help;
    for (const auto& [uid, other] : world().players())
        for (const March& march : other.march().march()) {
            if (!isHelp(march)) continue;
            if (&other == &player) *help.add_selfhelpmarch() = march;
            if (march.uid() == player.uid()) *help.add_unionhelpmarch() = march;
        }
    const auto& order = player.march_help().unionhelpmarch();
    // The index in the old list, or its size for a new helper. With C, D before and D, E, C found
    // now, the places are 1, 2, 0, and the result is C, D, E. New helpers tie, so the sort must be
    // stable.
    const auto place = [&](const March& march) {
        return std::ranges::find_if(order,
                                    [&](const March& known) {
                                        return known.srcuid() == march.srcuid() && known.id() == march.id();
                                    }) -
               order.begin();
    };
    std::ranges::stable_sort(*help.mutable_unionhelpmarch(), {}, place);
    *player.mutable_march_help() = help;
}

}  // namespace

void addAllyRules(Rules& rules) {
    rules.on(check);
    rules.on(help);
    rules.on(tellHelp);
    rules.on(moveToTop);
    rules.on(speedUp);
    rules.on(callHome);
    rules.always(noteHelp);
}

}  // namespace korvalt::server
