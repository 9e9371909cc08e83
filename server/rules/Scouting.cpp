/*
 * Answers two requests to scout, one for a city and one for a resource point. Both look up the
 * tile, refuse what can't be scouted, take the gold and only then write a letter whose report they
 * fill in. The two describe overloads add what is known of a lord and of an army, so a city and a
 * held point are told in the same form. A point without a holder is described from the table of
 * its guard instead.
 */
#include <algorithm>

#include "server/Lists.h"
#include "server/Rules.h"
#include "server/Tables.h"
#include "server/World.h"
#include "server/rules/Battle.h"
#include "server/rules/Mail.h"
#include "server/rules/Marches.h"
#include "server/rules/Resources.h"
#include "server/rules/WorldMap.h"

namespace korvalt::server {

namespace {

using pb::PB_Mail;
using pb::SseMarch;

void payScout(Player& player, int level) {
    constexpr int highestPrice = 70;
    // Levels above 70 cost as much as level 70: a lord of level 85 is looked up in row 70.
    payGold(player, tables().get("detect", std::min(level, highestPrice)).integer("Gold"));
}

PB_Mail::Mail_DetectReport& report(Player& player, const Land::Tile& tile) {
    auto& report = *write(player, PB_Mail::DetectReport).mutable_detectreport();
    report.set_x(tile.x());
    report.set_y(tile.y());
    report.set_restype(tile.res());
    // This stands for nobody until describe puts a lord's uid in its place; an unheld point keeps
    // it.
    report.set_uid("0");
    return report;
}

void addResource(PB_Mail::Mail_DetectReport& report, pb::SseResource::Type type, std::int64_t number) {
    auto& resource = *report.add_resource();
    resource.set_type(type);
    resource.set_num(number);
}

void describe(const Player& lord, PB_Mail::Mail_DetectReport& report) {
    report.set_uid(lord.uid());
    report.set_name(lord.user().name());
    report.set_level(lord.user().level());
}

// Adds to the soldiers already in the report rather than replacing them, and leaves out the load
// the army carries.
void describe(const SseMarch::March& army, PB_Mail::Mail_DetectReport& report) {
    for (const auto& soldiers : army.soilder()) {
        auto& seen = *report.add_soilder();
        seen.set_index(soldiers.index());
        seen.set_num(soldiers.num());
    }
    nameLeader(army, report);
    *report.mutable_general() = army.general();
}

void scoutCity(Player& player, const pb::SceDetectUserCity& request, pb::SseDetect&) {
    const Land::Tile tile = tileAt(player, request.x(), request.y());
    // The client names the lord it means, as the tile may hold another city or none by the time
    // the request arrives.
    require(tile.type() == pb::SseBattleField::CITY && tile.uid() == request.uid(), Refusal::Gone);
    require(tile.uid() != player.uid(), Refusal::Impossible);
    const Player& lord = *world().find(tile.uid());
    // Paying comes before the letter, so a lord without enough gold is refused before anything is
    // written.
    payScout(player, lord.user().level());
    // The qualifier is needed because the new variable hides the function of the same name.
    auto& report = server::report(player, tile);
    describe(lord, report);
    for (const auto& resource : lord.resource().res())
        addResource(report, resource.type(), unprotected(lord, resource.type()));
    // A lord without a home defence is still reported, just without soldiers or a leader.
    if (const auto* defence = find(lord.march().march(), homeDefence)) describe(*defence, report);
    report.set_helpdefendnum(
        static_cast<int>(std::ranges::count_if(lord.march_help().unionhelpmarch(), [](const auto& march) {
            return march.state() == SseMarch::HelpDefend;
        })));
}

void scoutResource(Player& player, const pb::SceDetectBattleGrid& request, pb::SseDetect&) {
    const Land::Tile tile = tileAt(player, request.x(), request.y());
    require(tile.type() == pb::SseBattleField::RESOURCE && tile.uid() != player.uid(), Refusal::Impossible);
    const Row point = tables().get("Resource", tile.res());
    // The price follows the level of the point, not that of the lord who holds it.
    payScout(player, point.integer("Level"));
    auto& report = server::report(player, tile);
    const Player* holder = world().find(tile.uid());
    if (!holder) {  // the client knows the soldiers from the table
        const auto guard = guardOf(point).told.general();
        report.set_generaltypeid(guard.typeid_());
        report.set_generalnameid(guard.nameid());
        report.set_generallevel(guard.level());
        return;
    }
    describe(*holder, report);
    // Scouts don't see what the army has gathered.
    for (const auto& march : holder->march().march())
        if (isGatheringAt(march, tile)) describe(march, report);
}

}  // namespace

// Scouts tell at once, in a letter, what waits at a city or a resource point.
const Feature feature([](Rules& rules) {
    rules.on(scoutCity);
    rules.on(scoutResource);
});

}  // namespace korvalt::server
