/*
 * Fills two sub-pages, the log and the ranking, each with a list and a pager. A page is asked for
 * by the pager's start and size, the answer comes back through a signal of UnionData, and its
 * total goes to the pager before a row is drawn.
 */
#include "game/union/UnionNewsPanel.h"

#include <string>

#include "base/Dates.h"
#include "base/Format.h"
#include "game/union/UnionRow.h"

namespace korvalt {
namespace {

// Counted from 1, in the order in which the constructor names the sub-pages.
enum Page { Log = 1, Alliances };

}  // namespace

// The lists are built from pages_, and the pagers from pages_ and their lists. C++ initialises
// members in the order of their declaration, so the header has to keep that order.
UnionNewsPanel::UnionNewsPanel(const View& page)
    : pages_(page, {{phrase("KV_TEXTMARK_union_event"), "lianmeng_shijian"},
                    {phrase("KV_TEXTMARK_union_list"), "lianmeng_liebiao"}}),
      log_(pages_.page(Log).view("unionEventContainer"), "lianmeng_shijian_1", {.gap = 6}),
      alliances_(pages_.page(Alliances).view("unionList"), "d_lianmeng_xiangxi"),
      logPages_(pages_.page(Log), log_, [this] { askForLog(); }),
      alliancePages_(pages_.page(Alliances), alliances_, [this] { askForAlliances(); }) {
    watch(UnionData->logged,
          [this](const std::vector<LogEntry>& entries, int all) { showLog(entries, all); });
    watch(UnionData->listed,
          [this](const std::vector<Summary>& alliances, int all) { showAlliances(alliances, all); });
    log_.tells(UnionData->logAsked, [this] { askForLog(); });
    alliances_.tells(UnionData->alliancesAsked, [this] { askForAlliances(); });
}

void UnionNewsPanel::load() {
    // The pagers turn first, because the requests below read their start from them.
    logPages_.turnTo(1);
    alliancePages_.turnTo(1);
    askForLog();
    askForAlliances();
}

void UnionNewsPanel::askForLog() const { UnionData->askForLog(logPages_.start(), logPages_.size()); }

void UnionNewsPanel::askForAlliances() const {
    UnionData->askForAlliances(alliancePages_.start(), alliancePages_.size());
}

void UnionNewsPanel::showLog(const std::vector<LogEntry>& entries, int all) {
    // When the pager turns the total down, these entries are dropped and its present page is asked
    // for instead.
    if (!logPages_.setTotal(static_cast<size_t>(all))) return askForLog();
    // Set only once an answer is here, since before that nobody knows that the log is empty.
    log_.whenEmpty(phrase("KV_UNION_NO_EVENTS"));
    log_.show(
        entries,
        [](ListRow row, const LogEntry& entry) {
            row.text("tx_miaoshu", entry.text);
            row.textColor("tx_miaoshu", entry.isBad ? "rose700" : "leaf700");
            row.text("tx_shijian", dateAndMinute(entry.time));
        },
        logPages_.page());
}

void UnionNewsPanel::showAlliances(const std::vector<Summary>& alliances, int all) {
    if (!alliancePages_.setTotal(static_cast<size_t>(all))) return askForAlliances();
    alliances_.show(
        alliances,
        [](ListRow row, const Summary& alliance) {
            row.text("tx_pai_ming", std::to_string(alliance.rank()));
            row.text("tx_ming_cheng", alliance.name());
            row.text("tx_deng_ji", std::to_string(alliance.level()));
            row.text("tx_ren_shu", memberCount(alliance.membernum(), alliance.level()));
            row.text("tx_zhan_dou_li", shortNumber(alliance.totalpower()));
        },
        alliancePages_.page());
}

}  // namespace korvalt
