/*
 * Keeps the help requests of an alliance and shortens the work they are about. A member's request
 * points to an action in his own city or research, and stays open while that action runs at the
 * same level; a neighbour's request carries its own end instead. Players and neighbours both help
 * through the same function, which checks the request, notes the helper and moves the end of the
 * work. The list of requests that a player may help with is rebuilt from this state.
 */
#include "server/rules/AllianceHelp.h"

#include <algorithm>
#include <functional>

#include "server/Lists.h"
#include "server/World.h"
#include "server/rules/Affairs.h"
#include "server/rules/AllianceNeighbours.h"
#include "server/rules/Alliances.h"

namespace korvalt::server {

namespace {

using Help = pb::SseUnionHelpList::Help;
using pb::SceUnionHelpRequest;

// Five helps of 300 seconds take at most 25 minutes off one piece of work.
constexpr int mostHelps = 5, secondsOfHelp = 300;

// When the work that a request is about is done; 0 when there is none under way.
int endOf(const Player& player, int type, int id) {
    const auto end = [id](const auto& actions) {
        const auto* action = find(actions, id);
        return action ? action->time() : 0;
    };
    return type == SceUnionHelpRequest::City ? end(player.city().action())
                                             : end(player.technology().action());
}

// The action must exist, as find's result is used unchecked. An open request of a player
// guarantees that.
void setEnd(Player& player, int type, int id, int time) {
    if (type == SceUnionHelpRequest::City)
        find(player.mutable_city()->mutable_action(), id)->set_time(time);
    else
        find(player.mutable_technology()->mutable_action(), id)->set_time(time);
}

// A building or technology that the player doesn't have counts as level 0.
int levelOf(const Player& player, int type, int id) {
    if (type == SceUnionHelpRequest::City) {
        const auto* building = find(player.city().construction(), id);
        return building ? building->level() : 0;
    }
    const auto* known = find(player.technology().tech(), id);
    return known ? known->level() : 0;
}

bool isOpen(const Alliance::Request& request) {
    const int now = world().now();
    const Help& help = request.help();
    // With an end of its own, a request is either a neighbour's or one that listRequests has
    // closed. In the second case the end has been reached, so it can't open again.
    if (request.has_end()) return request.end() > now;
    const Player* asker = world().known(help.uid());
    // The level tells one piece of work from the next on the same building: a request made at
    // level 3 is over once the building has level 4, even if a new action with the same id is
    // running.
    return asker && levelOf(*asker, help.type(), help.actionid()) == help.level() &&
           endOf(*asker, help.type(), help.actionid()) > now;
}

bool mayHelp(const Alliance::Request& request, const std::string& helper) {
    return request.help().uid() != helper && request.helper_size() < mostHelps &&
           std::ranges::count(request.helper(), helper) == 0 && isOpen(request);
}

void ask(Player& player, const SceUnionHelpRequest& request) {
    Alliance& alliance = changeAllianceOf(player);
    // The work may have just ended, and needs no help.
    if (endOf(player, request.type(), request.id()) == 0) return;
    // follow in Alliances.cpp works out this number from the hall and from help_asked, which is
    // raised below.
    require(player.alliance().helpsentnum() > 0, Refusal::Impossible);
    // Adding comes before the check for duplicates because it also drops requests that are over,
    // which would otherwise block a new one. The new request is still blank in that loop, so it
    // can't match the player; fill it in only afterwards.
    Help& help = *addRequest(alliance).mutable_help();
    for (const Alliance::Request& open : alliance.request())
        require(open.help().uid() != player.uid() || open.help().type() != request.type() ||
                    open.help().actionid() != request.id(),
                Refusal::Impossible);
    player.set_help_asked(player.help_asked() + 1);
    help.set_uid(player.uid());
    help.set_name(player.user().name());
    help.set_type(request.type());
    help.set_actionid(request.id());
    help.set_level(levelOf(player, request.type(), request.id()));
    if (request.type() == SceUnionHelpRequest::City)
        help.set_targetid(find(player.city().construction(), request.id())->type());
    awaitHelp(player);
}

// Each request has a result of its own, since somebody else may have been faster.
void helpOthers(Player& player, const pb::SceUnionHelp& request, pb::SseUnionHelp& answer) {
    Alliance& alliance = changeAllianceOf(player);
    for (const auto& wanted : request.unionhelp()) {
        auto& told = *answer.add_unionhelp();
        told.set_uid(wanted.uid());
        told.set_type(wanted.type());
        told.set_id(wanted.id());
        told.set_level(wanted.level());
        // Impossible stands until a request has taken the help. If the same one is named twice,
        // the second entry keeps it, as the player is by then among the helpers.
        told.set_result(static_cast<int>(Refusal::Impossible));
        for (Alliance::Request& open : *alliance.mutable_request()) {
            const Help& about = open.help();
            if (about.uid() == wanted.uid() && about.type() == wanted.type() &&
                about.actionid() == wanted.id() && about.level() == wanted.level() &&
                help(open, player.uid())) {
                told.set_result(0);
                countDeed(player, Deed::AllianceHelp);
            }
        }
    }
}

// Requests end with the work, so that the player can ask for help with the next. They stay in the list, since
// this is also called while another rule goes through it.
void listRequests(Player& player) {
    auto& told = *player.mutable_alliance_help();
    told.Clear();
    const Alliance* alliance = allianceOf(player.uid());
    if (!alliance) return;
    // Closing comes before listing. The alliance is opened for changes only when there is a
    // request to close.
    for (int i = 0; i < alliance->request_size(); ++i)
        if (!alliance->request(i).has_end() && !isOpen(alliance->request(i)))
            changeAllianceOf(player).mutable_request(i)->set_end(world().now());
    for (const Alliance::Request& request : alliance->request())
        if (mayHelp(request, player.uid())) *told.add_help() = request.help();
}

}  // namespace

void addAllianceHelpRules(Rules& rules) {
    rules.on(ask);
    rules.on(helpOthers);
    rules.always(listRequests);
}

Alliance::Request& addRequest(Alliance& alliance) {
    // Removing moves the remaining requests, so don't call this while going through the list or
    // holding one of them.
    removeIf(alliance.mutable_request(), std::not_fn(isOpen));
    return *alliance.add_request();
}

// Everything is checked before the helper is noted, so a refused help changes nothing.
bool help(Alliance::Request& request, const std::string& helper) {
    if (!mayHelp(request, helper)) return false;
    request.add_helper(helper);
    Help& about = *request.mutable_help();
    about.set_helpnum(request.helper_size());
    if (request.has_end()) return true;  // a neighbour's work exists only in his request
    Player& asker = *world().find(about.uid());
    const int end = endOf(asker, about.type(), about.actionid());
    // The end never falls before the asker's present: with 1000 seconds left, 700 remain, and with
    // 200 left the work ends now.
    setEnd(asker, about.type(), about.actionid(), std::max(asker.now(), end - secondsOfHelp));
    pb::SseUnionHelpResultNotice notice;
    notice.set_type(about.type());
    notice.set_actionid(about.actionid());
    notice.set_level(about.level());
    notice.set_supplier(lordOf(helper).name);
    world().tell(about.uid(), notice);
    return true;
}

}  // namespace korvalt::server
