/*
 * Lists arena fights with their age, outcome and changes, and offers to watch or to avenge them.
 * Opening the window asks for the reports; their arrival changes PvpData, whose signal fills the
 * list again. The rows read what they show from PvpData and from the battle as told to the player.
 */
#include "game/challenge/BattleReport.h"

#include "base/ServerTimeData.h"
#include "game/battle/SceneBattle.h"
#include "game/battle/ToldBattle.h"
#include "game/challenge/ArenaFight.h"

namespace korvalt {
namespace {

// The age in the largest unit that has passed at least once.
std::string ageOf(std::int64_t time) {
    const std::int64_t seconds = ServerTimeData->serverNowTimeS() - time;
    constexpr struct {
        int seconds;
        const char* key;
    } units[] = {{24 * 3600, "KV_PVP_AGO_DAY"}, {3600, "KV_PVP_AGO_H"}, {60, "KV_PVP_AGO_M"}};
    // The units run from large to small, and the first that fits wins; the division drops the
    // rest. 90,000 seconds give 1 day, 7,300 give 2 hours, and anything below 60 gets the last
    // phrase, without a number.
    for (const auto& unit : units)
        if (seconds >= unit.seconds) return phrase(unit.key, seconds / unit.seconds);
    return phrase("KV_PVP_AGO_S");
}

// A gain gets its plus sign here, while a loss brings its own minus: 12 becomes "+12" and -5 stays
// "-5". Zero has a phrase without a number.
std::string changeOf(int change, const char* none, const char* some) {
    return change == 0 ? phrase(none) : phrase(some, (change > 0 ? "+" : "") + std::to_string(change));
}

}  // namespace

BattleReport::BattleReport() : Dialog("pvp_battle_info_ui", {.messagesAt = aboveBoxes}) {
    closeWith("btn_close");
    reports_.whenEmpty(phrase("KV_PVP_NO_REPORT"), phrase("KV_PVP_NO_REPORT_MORE"));
    watch(PvpData->reportsChanged, [this] { refresh(); });
    reports_.tells(PvpData->reportsAsked, [] { PvpData->askForReports(); });
}

void BattleReport::openedCallback() { PvpData->askForReports(); }

void BattleReport::refresh() {
    reports_.show(PvpData->reports(),
                  [this](const ListRow& row, const ArenaReport& report) { showReport(row, report); });
}

void BattleReport::showReport(const ListRow& row, const ArenaReport& report) {
    const ToldBattle told(report->battle());
    const char* sentence = told.attacked() ? (told.won() ? "KV_PVP_ATTACK_WIN" : "KV_PVP_ATTACK_FAIL")
                                           : (told.won() ? "KV_PVP_DEFENCE_FAIL" : "KV_PVP_DEFENCE_WIN");
    row.show("success_panel", told.won());
    row.show("fail_panel", !told.won());
    row.text("time", ageOf(report->time()));
    row.text("tf_content", phrase(sentence, told.opponent()));
    row.text("change", changeOf(report->score(), "KV_PVP_SCORE_NO_CHANGE", "KV_PVP_SCORE_CHANGE") +
                           phrase("KV_COMMA") +
                           changeOf(report->rankchange(), "KV_PVP_RANK_NO_CHANGE", "KV_PVP_RANK_CHANGE"));
    // The button keeps its own copy of the report, because the reference ends with this call.
    row.onSafeClick("btn_look", [report] { playBattle(report->battle()); });
    // Offered for a fight that the player neither won nor started, and that isn't avenged yet.
    row.show("btn_revenge", !told.won() && !told.attacked() && !PvpData->isAvenged(report));
    row.onSafeClick("btn_revenge", [this, report] {
        // The rival is the attacker of that battle. The report's id marks the new fight as its
        // revenge.
        fightInArena(*this, report->battle().attacker().player().uid(), report->id());
    });
}

}  // namespace korvalt
