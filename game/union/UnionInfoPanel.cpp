/*
 * Shows the player's alliance, lets its owner edit the notice, and offers to leave or dissolve it.
 * Changes in UnionData and typing both lead to refresh(), which ends in showNotice(). A typed
 * notice waits in written_ until no order is under way and is then sent from there. The leave
 * button serves both purposes, with the owner's role and the number of members deciding which.
 */
#include "game/union/UnionInfoPanel.h"

#include <utility>

#include "engine/Label.h"
#include "engine/Stage.h"
#include "engine/TextInput.h"
#include "game/union/UnionRow.h"
#include "state/UnionData.h"
#include "ui/AlertMsg.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

constexpr const char *noticeField = "shurukuang", *notice = "noticeText", *noticePaper = "ImageView_ditu",
                     *leaveButton = "tuichuBtn", *helpButton = "gethelpBtn";

bool isOwner() { return UnionData->job() == pb::SseUnion::Owner; }
bool isAlone() { return UnionData->own().membernum() == 1; }

}  // namespace

UnionInfoPanel::UnionInfoPanel(const View& page) : View(page.fillWith("lianmeng_gonggao")) {
    get<engine::Label>(notice).setWrap(engine::Wrap::Anywhere);
    onSafeClick(helpButton, [] { openWindow("UnionHelpWindow"); });
    onClick(leaveButton, [this] { leave(); });
    onTyped(noticeField, [this](const std::string& text) {
        // Text typed while an order is under way replaces what was waiting, so just the latest
        // notice is sent. It is taken out of written_ before setNotice() runs and can't go out
        // twice.
        written_ = text;
        refresh();
    });
    watch(*UnionData, [this] { refresh(); });
    refresh();
}

void UnionInfoPanel::refresh() {
    if (!UnionData->isMember()) return;  // the window is about to close
    const auto& alliance = UnionData->own();
    text("unionNameText", alliance.name());
    text("creatorNameText", alliance.ownername());
    text("levelText", std::to_string(UnionData->level()));
    text("memberCountText", memberCount(alliance.membernum(), alliance.level()));
    text("helpSentNumText", outOf(UnionData->helpRequestsLeft(), UnionData->hallRow().integer("HelpAskNum")));
    text(leaveButton, phrase(isOwner() && isAlone() ? "KV_UNION_DISSOLUTION" : "KV_TEXTMARK_union_exit"));
    const bool free = UnionData->orders.free(UnionModel::keyOf(alliance.id()));
    enable(leaveButton, free);
    get(leaveButton).setBright(free && (!isOwner() || isAlone()));  // when grey, a tap tells why
    showNotice();
}

void UnionInfoPanel::showNotice() {
    show(noticeField, isOwner());
    show(noticePaper, !isOwner());
    const std::string& told = UnionData->own().notice();
    text(notice, noticeOf(UnionData->own()));

    // A notice that the owner has written stays in the field until the server has answered.
    if (UnionData->orders.free() && written_) UnionData->setNotice(*std::exchange(written_, {}));
    // The field takes over the server's notice only while the owner isn't typing in it, as his
    // text would be lost otherwise. The order just sent also holds this back until it is answered.
    const bool types = engine::stage().textInput().field() == find(noticeField);
    if (!types && UnionData->orders.free()) text(noticeField, told);
}

void UnionInfoPanel::leave() const {
    const bool dissolves = isOwner();
    // An owner can't leave members behind. With one member, himself, he may go on, and the
    // alliance is dissolved.
    if (dissolves && !isAlone()) return void(AlertMsg->showDialog("KV_UNION_LEADER_STAYS"));
    ask(dissolves ? "KV_UNINON_DISMISS_UNION" : "KV_UNION_QUIT_UNION",
        {.ok = [] { UnionData->leave(); },
         .stands =
             [dissolves] {
                 // The question holds only for the situation it was asked in. If the player
                 // becomes owner meanwhile, or somebody joins an alliance about to be dissolved,
                 // it no longer fits.
                 return UnionData->isMember() && isOwner() == dissolves && (!dissolves || isAlone());
             },
         .destroys = true});
}

}  // namespace korvalt
