/*
 * Shows one alliance and a single button that either applies to it or withdraws the application.
 * The texts are set once from the message, while refresh() keeps the button in step with
 * UnionData. After a tap, the dialog closes itself when the order for this alliance is no longer
 * under way.
 */
#include "game/union/UnionDetail.h"

#include <algorithm>

#include "base/Format.h"
#include "base/Strings.h"
#include "engine/Label.h"
#include "game/union/UnionRow.h"
#include "state/UnionData.h"

namespace korvalt {
namespace {

constexpr const char* applyButton = "apply";

}  // namespace

UnionDetail::UnionDetail(const pb::SseUnionDetail& alliance)
    : Dialog("2ji_lianmeng_xinxi"), id_(alliance.id()) {
    closeWith("close");
    text("name", alliance.name());
    text("Label _dengji", std::to_string(std::max(1, alliance.level())));
    text("Label _mengzhu", alliance.ownername());
    text("Label _renshu", memberCount(alliance.membernum(), alliance.level()));
    text("Label _paiming", std::to_string(alliance.rank()));
    text("Label _zhandouli", shortNumber(alliance.totalpower()));
    get<engine::Label>("message").setWrap(engine::Wrap::Anywhere);
    text("message", alliance.notice().empty() ? noticeOf(alliance) : plainPunctuation(alliance.notice()));
    onClick(applyButton, [this] {
        // A false result leaves decides_ false, so the dialog stays open.
        decides_ = UnionData->hasApplied(id_) ? UnionData->withdraw(id_) : UnionData->apply(id_);
    });
    watch(*UnionData, [this] { refresh(); });
}

void UnionDetail::refresh() {
    const bool isFree = UnionData->orders.free(UnionModel::keyOf(id_));
    // Joining closes the dialog too. postInit() also comes through here, and until the dialog is
    // opened it just sets up the button.
    if ((UnionData->isMember() || (decides_ && isFree)) && isOpened()) return close();
    const bool applied = UnionData->hasApplied(id_);
    text(applyButton,
         phrase(applied ? "KV_TEXTMARK_union_begin_exitapply" : "KV_TEXTMARK_union_begin_apply"));
    enable(applyButton, isFree);
}

}  // namespace korvalt
