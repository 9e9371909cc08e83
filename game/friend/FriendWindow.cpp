/*
 * Shows the player's own code with his guests, a field for another player's code, and one for gift
 * codes. A page's View is set in initPage(), so refresh(), which runs whenever FriendData changes,
 * fills only the pages that exist. The buttons just pass orders to the model and change nothing
 * here; whether they are enabled is read back from the model, where an order under way keeps its
 * button grey.
 */
#include "game/friend/FriendWindow.h"

#include <algorithm>
#include <functional>
#include <string>
#include <utility>

#include "base/DBCManager.h"
#include "base/Strings.h"
#include "net/PlatformUtils.h"
#include "ui/AlertMsg.h"
#include "ui/Rewards.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

constexpr const char *button = "TextButton", *field = "shurukuang", *copyButton = "topPanel/TextButton",
                     *takeAllButton = "bottomPanel/TextButton";
constexpr int gifts = 8, giftsOfCode = 10001;  // the row of "Friend"

// Orders something with the code that stands in the field, or tells what is missing.
void useCode(const View& page, const char* missing, const std::function<void(const std::string&)>& order) {
    // Blanks at the ends are dropped, so " ABCD2345 " is sent as "ABCD2345", and a field with
    // nothing but blanks counts as empty.
    const std::string code = trim(page.textOf(field));
    if (code.empty())
        AlertMsg->showFloatMsg(phrase(missing));
    else
        order(code);
}

}  // namespace

// Whether a code has been used decides the first tab, and wasInvited_ keeps the same fact so that
// refresh() can notice the moment when a code becomes known.
FriendWindow::FriendWindow()
    : BaseWindow({.captions = {phrase("KV_FRIEND_CODE"), phrase("KV_INPUT_CODE"), phrase("KV_CDKEY")},
                  .first = FriendData->usedCode().empty() ? Invitation : Own},
                 phrase("KV_FRIEND")),
      wasInvited_(!FriendData->usedCode().empty()) {
    watch(*FriendData, [this] { refresh(); });
    watch(FriendData->redeemed, [this] {
        if (gift_) gift_.text(field, "");
    });
}

// Asks again when the last answer was lost.
void FriendWindow::tabChosen(int, int) {
    // While the window is still opening it loads in any case, so that it doesn't rest on an older
    // state. Later a change of tab asks only if no answer has been told.
    if (!isFullOpened() || FriendData->asked.answer() != Answer::Told) FriendData->load();
}

void FriendWindow::initPage(View page, int tab) {
    if (tab == Own) {
        own_ = page.fillWith("huodong_haoyouyaoqing2");
        guests_ =
            List<Guest>(own_.view("ScrollView"), "huodong_haoyouyaoqing2_1", {.gap = 8, .stepwise = true});
        guests_.whenEmpty(phrase("KV_FRIEND_NONE"), phrase("KV_FRIEND_NONE_MORE"));
        guests_.tells(FriendData->asked, [] { FriendData->load(); });
        own_.onClick(copyButton, [] {
            PlatformUtils->setPasteboard(FriendData->ownCode());
            AlertMsg->showFloatMsg(phrase("KV_COPY_UID"));
        });
        own_.onClick(takeAllButton, [] { FriendData->takeAll(); });
    } else if (tab == Invitation) {
        invitation_ = page.fillWith("huodong_haoyouyaoqing1");
        const auto rewards = rewardsOf(DBCManager->get("Friend", giftsOfCode));
        // The places are named from Panel1 to Panel8 while the rewards count from 0. With five
        // rewards, Panel6 to Panel8 are hidden; a ninth reward would have no place.
        for (size_t i = 0; i < gifts; ++i) {
            const View place = invitation_.view("Panel" + std::to_string(i + 1));
            place.show("", i < rewards.size());
            if (i < rewards.size()) showRewards(place, {rewards[i]}, "Label");
        }
        invitation_.onClick(button, [this] {
            useCode(invitation_, "KV_FRIEND_CODE_ALERT",
                    [](const std::string& code) { FriendData->enterCode(code); });
        });
        invitation_.onEnter(field, [this] { invitation_.press(button); });
    } else {
        gift_ = page.fillWith("huodong_haoyouyaoqing3");
        // Ignores a second quick tap: the answer may have emptied the field already, and the tap would only
        // bring a complaint.
        gift_.onSafeClick(button, [this] {
            useCode(gift_, "KV_CDKEY_CODE_ALERT", [](const std::string& code) { FriendData->redeem(code); });
        });
        gift_.onEnter(field, [this] { gift_.press(button); });
    }
    // A page that has just been made has missed the earlier changes, so it is filled at once.
    refresh();
}

void FriendWindow::refresh() {
    if (own_) showOwn();
    if (invitation_) showInvitation();
    if (gift_) gift_.enable(button, FriendData->orders.free(FriendModel::Gift));
    const bool isInvited = !FriendData->usedCode().empty();
    // The exchange comes before the test of the tab, so the code is marked as seen whichever page
    // is open. If the tab were tested first, a player who turned to the invitation page later
    // would be thrown back to his own page at the next change. As it stands, the window turns by
    // itself at most once.
    if (isInvited && !std::exchange(wasInvited_, true) && tab() == Invitation) changeTabWithIndex(Own);
}

void FriendWindow::showOwn() const {
    const auto& guests = FriendData->guests();
    own_.text("shareCode", FriendData->ownCode());
    own_.enable(copyButton, !FriendData->ownCode().empty());
    // Collecting for one guest and for all are the same kind of order, so either one under way
    // greys this button and those in the rows.
    own_.enable(takeAllButton,
                std::ranges::any_of(guests, &Guest::isDue) && FriendData->orders.free(FriendModel::Rewards));
    guests_.show(guests, [this](const ListRow& row, const Guest& guest) { showGuest(row, guest); });
}

void FriendWindow::showGuest(const ListRow& row, const Guest& guest) const {
    // A reward that isn't in the table means that the guest has no more to bring: the needed level
    // stays blank and the mark replaces the button. Otherwise his level decides, so level 12 with
    // 10 needed can be collected, and level 3 with 5 needed stays grey.
    row.text("Label_name", guest.name);
    row.text("Label_lv0", std::to_string(guest.level));
    row.text("Label_lv", guest.row() ? std::to_string(guest.neededLevel()) : "");
    row.text("Button", phrase("KV_MC_GET"));
    row.show("Button", bool(guest.row()));
    showCollected(row, "Button", !guest.row());
    row.enable("Button", guest.isDue() && FriendData->orders.free(FriendModel::Rewards));
    // The handler holds a copy of the uid, because the guest belongs to the model's list, which
    // the next load clears.
    row.onClick("Button", [uid = guest.uid] { FriendData->takeReward(uid); });
}

void FriendWindow::showInvitation() const {
    const std::string& used = FriendData->usedCode();
    // As long as no code is used the field is left alone, or a refresh would wipe out what the
    // player is typing.
    if (!used.empty()) invitation_.text(field, used);
    invitation_.enable(field, used.empty());
    invitation_.enable(button, used.empty() && FriendData->orders.free(FriendModel::Invite));
}

const NamedWindow named("FriendWindow", opens<FriendWindow>);

}  // namespace korvalt
