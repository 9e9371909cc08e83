/*
 * Shows one ranking a page at a time. The pager decides which part is wanted, load() asks RankData
 * for it, and the answer comes back through RankData->changed to refresh(), which gives the pager
 * the new total before it draws the rows. The same row code serves lords and generals, with other
 * layouts and some other texts.
 */
#include "game/rank/RankPanel.h"

#include <string>

#include "base/Format.h"
#include "base/IconsConfig.h"
#include "game/general/GeneralCard.h"
#include "game/rank/RankGeneralInfoWindow.h"
#include "state/UserData.h"
#include "ui/AlertMsg.h"
#include "ui/Place.h"

namespace korvalt {
namespace {

constexpr const char *place = "widgetPanel", *ownRow = "ImageView_back", *frame = "icon_pinjie";
constexpr PagerWidgets pager{.back = "Button_qianfan",
                             .forward = "Button_houfan",
                             .number = "Label_yema",
                             .first = "Button_qianfan_zuiqian",
                             .last = "Button_houfan_zuihou",
                             .besides = 1};

// The headings of the second, the third and the last column.
struct Headings {
    const char *name, *more, *value;
};
constexpr Headings headings[] = {{"KV_RANK_TITLE_small2", "KV_LBL_UNION_NAME", "KV_Power"},
                                 {"KV_RANK_TITLE_small2", "KV_LBL_UNION_NAME", "KV_SHENGWNAGZHI"},
                                 {"KV_RANK_TITLE_small2", "KV_LBL_UNION_NAME", "KV_JUQINGDIAN"},
                                 {"KV_JIANG_LING", "KV_LBL_USER_NAME", "KV_RANK_GENERAL_FEN"}};

constexpr int leastScore = 20;  // score that is shown for a general whose own isn't known

// An entry counts as the player's own with or without a rank, so his row also stands out among the
// others on its page.
bool isOwn(const RankEntry& entry) { return entry.rank == 0 || entry.name == UserData->name(); }

const char* lordRow(const RankEntry& entry) {
    return isOwn(entry) ? "d_paihang_neirong_ziji" : "d_paihang_neirong";
}
const char* generalRow(const RankEntry& entry) {
    return isOwn(entry) ? "d_paihang_jiangling_ziji" : "d_paihang_jiangling";
}

}  // namespace

RankPanel::RankPanel(const View& page, Ranking ranking)
    : ranking_(ranking),
      page_(page.fillWith("paihang_banzi")),
      list_(page_.view(place), ranking == Ranking::Generals ? &generalRow : &lordRow,
            {.gap = ranking == Ranking::Generals ? 6.f : 10.f}),
      pages_(
          page_, list_, [this] { load(); }, pager) {
    // Ranking begins at 1, the table at 0.
    const Headings& heading = headings[static_cast<size_t>(ranking) - 1];
    page_.text("Label_paiming", phrase("KV_CFG_RANK"));
    page_.text("Label_mingcheng", phrase(heading.name));
    page_.text("Label_lianmengmingcheng", phrase(heading.more));
    page_.text("Label_zhandouli", phrase(heading.value));
    watch(RankData->changed, [this](Ranking changed) {
        if (changed == ranking_) refresh();
    });
    list_.tells(RankData->asked(ranking_), [this] { load(); });
    load();
}

void RankPanel::load() { RankData->load(ranking_, pages_.start(), pages_.size()); }

void RankPanel::refresh() {
    const RankModel::Page& told = RankData->page(ranking_);
    // The total can shrink between two answers. If the current page no longer exists, such as the
    // fourth of now two, the entries just told are useless, so another page is asked for and
    // nothing is drawn.
    if (!pages_.setTotal(static_cast<size_t>(told.ranked))) return load();
    list_.show(
        told.entries, [this](const ListRow& row, const RankEntry& entry) { showLord(row, entry); },
        pages_.page());
}

void RankPanel::showLord(const ListRow& row, const RankEntry& entry) {
    // Without a rank the place reads as the number of ranked lords and a plus, such as "12+".
    showPlace(row, entry.rank, std::to_string(RankData->page(ranking_).ranked) + "+");
    row.text("tx_name", entry.name);
    row.text("tx_detailtype", shortNumber(entry.value));
    if (ranking_ == Ranking::Generals)
        showGeneralOf(row, entry);
    else
        row.text("tx_unionName", entry.alliance.empty() ? phrase("KV_UNION_NO") : entry.alliance);
    if (!isOwn(entry)) return;
    // The rank is copied, since the next answer replaces the entries that this one belongs to.
    row.onClick(ownRow, [this, rank = entry.rank] {
        pages_.turnTo(pages_.pageOf(rank));
        load();
    });
    // Rank 0 is on no page, so there is nothing to turn to.
    row.get(ownRow).setTouchable(entry.rank > 0);
}

void RankPanel::showGeneralOf(const View& row, const RankEntry& entry) const {
    const bool hasOne = bool(entry.general.type());
    showGeneral(row, entry.general);
    // Replaces the shortened number from showLord() with the full score. A general whose score is
    // 0 shows 20, while a lord without a general keeps his 0.
    row.text("tx_detailtype", whole(hasOne && entry.value == 0 ? leastScore : entry.value));
    if (!hasOne) row.icon("icon", IconsConfig::prop("bailitiaoyizhaomuka"));
    // Takes a copy of the entry, because the tap may come after its page has been replaced.
    row.onSafeClick(frame, [entry, hasOne] {
        if (hasOne)
            open<RankGeneralInfoWindow>(entry);
        else
            AlertMsg->showFloatMsg(phrase("KV_RANK_GENERAL_NULL"));
    });
}

}  // namespace korvalt
