/*
 * Shows one letter, either received or sent by the player, on the same page. letter_ holds the
 * texts in both cases, while mail_ is set only for received mail and decides the labels, the kind
 * of removal and whether items can be taken. Changes in MailData lead to refresh(), which looks
 * the mail up again and sets the buttons.
 */
#include "game/mail/SingleMailwindow.h"

#include "base/Dates.h"
#include "base/Format.h"
#include "game/mail/Mails.h"
#include "game/mail/SendMailWindow.h"
#include "state/ToldRewards.h"
#include "ui/Rewards.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

constexpr const char *removeButton = "shanchuyoujian", *writeButton = "zaixieyifeng", *body = "neirongPanel",
                     *enclosure = "fujian", *takeButton = "fujian/shanchuyoujian";
constexpr float enclosureHeight = 118;  // without the button below it

SentMail letterOf(const pb::PB_Mail& mail) {
    const bool byPlayer = mail.type() == pb::PB_Mail::Text;
    // A system mail has no text part, so its sender reads as an empty string. That empty uid later
    // hides the button to answer.
    return {.uid = mail.text().sender(),
            .name = senderOf(mail),
            .title = titleOf(mail),
            .content = byPlayer ? mail.text().text() : toldText(mail.systemtext().text()),
            .time = dateAndTime(mail.time())};
}

}  // namespace

SingleMailwindow::SingleMailwindow(const WindowTarget& about)
    : BaseWindow(WindowTabs(), phrase("KV_Mail")), mail_(MailData->find(about.letter)) {
    if (mail_) letter_ = letterOf(*mail_);
    // Only received mail is watched, since refresh() works on mail_, which a sent letter doesn't
    // have.
    watch(*MailData, [this] { refresh(); });
}

SingleMailwindow::SingleMailwindow(const SentMail& sent)
    : BaseWindow(WindowTabs(), phrase("KV_Mail")), letter_(sent) {}

void SingleMailwindow::postInit() {
    // Without a mail, an id of 0 means there is no sent letter to show either.
    if (!mail_ && letter_.id == 0) return close();
    BaseWindow::postInit();
}

void SingleMailwindow::initPage(View page, int) {
    page.fillWith("youjian_chakan");
    text("youjianbiaoti_wenzi", letter_.title);
    text("fajianren", phrase(mail_ ? "KV_COME_FROM" : "KV_MailReceiver"));
    text("fajianren_mingzi", letter_.name);
    // Has to follow the label's text, whose length differs between received and sent letters.
    placeBehind("fajianren", "fajianren_mingzi", 6);
    text("fajianren_time", letter_.time);
    text("TextArea_neirong", letter_.content);

    // For a sent letter the uid is the receiver's, so the button then offers to write to that lord
    // again.
    const bool canAnswer = !letter_.uid.empty();
    const bool hasButtonBeside = canAnswer || (mail_ && mail_->systemtext().item_size() > 0);
    show(writeButton, canAnswer);
    // With no button beside it, the delete button is stretched to the width of the letter.
    if (!hasButtonBeside)
        get(removeButton).setSize({get(body).size().width, get(removeButton).size().height});
    text(writeButton, phrase(mail_ ? "KV_MailReplay" : "KV_MailAgain"));
    onSafeClick(writeButton, [this] {
        open<SendMailWindow>({.player = letter_.uid, .name = letter_.name});
        close();
    });
    const auto remove = [this] {
        mail_ ? MailData->remove(mail_->id()) : MailData->removeSent(letter_.id);
        close();
    };
    // Letters from other lords can't be got back, and the button to answer is next to this one, so the player
    // is asked first.
    onClick(removeButton,
            [=, this] { canAnswer ? ask("KV_DEL_MAIL_ASK", {.ok = remove, .destroys = true}) : remove(); });

    if (!mail_) return;
    const auto items = reportedRewards(mail_->systemtext().item());
    if (!items.empty()) {
        Widget& paper = get(body);
        // Height and position change by the same 118, which makes room for the items below: a body
        // 500 high at y 40 becomes 382 high at y 158, and both add up to 540.
        paper.setSize({paper.size().width, paper.size().height - enclosureHeight});
        paper.setPosition(paper.position() + engine::Vec2{0, enclosureHeight});
        showRewards(view(enclosure).fillWith("youjian_chakan_fujian"), items);
        // Only sends the request. The buttons change in refresh() once MailData reports a change.
        onClick(takeButton, [id = mail_->id()] { MailData->take(id); });
    }
    refresh();
}

void SingleMailwindow::refresh() {
    mail_ = MailData->find(mail_->id());
    if (!mail_) return close();
    // The buttons for taking and deleting lie side by side, so that a second tap on one never hits the other.
    const bool canTake = hasItems(*mail_);
    // Mail with items can't be deleted until they have been taken.
    enable(removeButton, !canTake);
    // The take button exists only if initPage() filled the enclosure.
    if (!find(takeButton)) return;
    show(takeButton, canTake);
    enable(takeButton, MailData->canTake(mail_->id()));
    showCollected(*this, takeButton, !canTake);
}

// The lower-case w matters: windowOf() in Mails.cpp opens the window by exactly this name.
const NamedWindow named("SingleMailwindow", opens<SingleMailwindow>);

}  // namespace korvalt
