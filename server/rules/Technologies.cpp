/*
 * Keeps the levels of a lord's technologies and a queue of research, in which the first action
 * runs and the others wait. A request is checked and paid for before it joins the queue with time
 * 0. beginResearch gives the first action its end, and finishResearch raises the level when that
 * has come. Queue and levels are both looked up by the type of the technology, so a type may stand
 * in the queue only once.
 */
#include "server/rules/Technologies.h"

#include "base/GameData.h"
#include "server/Lists.h"
#include "server/Tables.h"
#include "server/rules/Affairs.h"
#include "server/rules/Buildings.h"
#include "server/rules/Lord.h"
#include "server/rules/Resources.h"

namespace korvalt::server {

namespace {

using pb::SseCity;
using pb::SseTechnology;

Row rowOf(int type, int level) {
    // Rows are numbered by type and level, so level 2 of type 3 is row 302. Types come from
    // clients, and a number that is none of the enum gets an empty row before it can reach the
    // table.
    return SseTechnology::Type_IsValid(type) ? tables().get("Technology", type * 100 + level) : Row();
}

void know(Player&, SseTechnology& technology) {
    for (int type = SseTechnology::Type_MIN; type <= SseTechnology::Type_MAX; ++type) {
        SseTechnology::Technology& known = *technology.add_tech();
        known.set_type(static_cast<SseTechnology::Type>(type));
        known.set_level(0);
    }
}

int researched(const Player& player, int type) {
    const auto* known = find(player.technology().tech(), type);
    return known ? known->level() : 0;
}

void research(Player& player, const pb::SceTechnologyDevelop& request) {
    const int type = request.techid(), level = researched(player, type);
    const Row next = rowOf(type, level + 1);
    auto& actions = *player.mutable_technology()->mutable_action();
    // There is no next row for an unknown type or at the highest level. A type already in the
    // queue is refused too, because its next level would be paid for twice at the same price.
    require(next && !find(actions, type), Refusal::Impossible);
    // The number from the table counts only those that wait. With 0, an empty queue still takes
    // one action, and the second is refused.
    require(actions.size() <= vipRow(player).integer("DevelopWaitNum"), Refusal::Queue);
    // A row says which level of the academy the technology's next level needs. For the first level, the first
    // row counts too.
    const int academy = rowOf(type, std::max(1, level)).integer("AcademyLevel");
    require(levelOf(player, SseCity::Academy) >= academy, Refusal::Level);
    require(player.user().honorlevel() >= next.integer("UpgradePrestigeLevel"), Refusal::Level);
    pay(player, next);
    SseTechnology::Action& action = *actions.Add();
    action.set_type(type);
    action.set_time(0);
}

void beginResearch(Player& player) {
    beginFirst(player.mutable_technology()->mutable_action(), player.now(), [&](const auto& action) {
        const int faster = tables().get("Academy", levelOf(player, SseCity::Academy)).integer("AddSpeed");
        // Whole-number division drops the rest: 12 seconds with an academy of 2 % are 1200 / 102 =
        // 11.
        return rowOf(action.type(), researched(player, action.type()) + 1).integer("UpgradeSec") * 100 /
               (100 + faster);
    });
}

void finishResearch(Player& player, const SseTechnology::Action& action) {
    auto* known = find(player.mutable_technology()->mutable_tech(), action.type());
    if (!known) return;
    known->set_level(known->level() + 1);
    // The level has been raised by now, so reaching level 3 brings 9 points.
    gainExp(player, known->level() * known->level());
    countDeed(player, Deed::Research);
}

void cancel(Player& player, const pb::SceTechnologyCancel& request) {
    auto* actions = player.mutable_technology()->mutable_action();
    require(find(actions, request.id()), Refusal::Impossible);
    // The level can't have risen while the action was in the queue, so level + 1 still names the
    // row that was paid.
    refund(player, rowOf(request.id(), researched(player, request.id()) + 1));
    remove(actions, request.id());
}

void speedUp(Player& player, const pb::SceTechnologySpeed& request) {
    hurry(player, player.mutable_technology()->mutable_action(), request.actionid(), GameDataSpeed::techcost);
}

}  // namespace

void addTechnologyRules(Rules& rules) {
    rules.begin(know);
    rules.on(research);
    rules.on(cancel);
    rules.on(speedUp);
    rules.finish([](Player& player) { return player.mutable_technology()->mutable_action(); },
                 finishResearch);
    rules.always(beginResearch);
}

int technologyBonus(const Player& player, SseTechnology::Type type) {
    // The row of the present level holds the whole effect, so lower levels are not added up.
    return rowOf(type, researched(player, type)).integer("Effect");
}

}  // namespace korvalt::server
