/*
 * Lets the player write a letter to one lord and keeps it as a draft until it is sent. The draft
 * for the receiver's uid fills the fields at the start, and typing in either field stores both
 * again through letter().
 */
#include "game/mail/SendMailWindow.h"

#include "base/Strings.h"
#include "ui/AlertMsg.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

constexpr const char *titleField = "biaotikuang", *contentField = "wenbenkuang", *receiver = "receiverTxt";

}  // namespace

SendMailWindow::SendMailWindow(const WindowTarget& about)
    : BaseWindow(WindowTabs(), phrase("KV_Mail")), uid_(about.player), name_(about.name) {}

void SendMailWindow::initPage(View page, int) {
    page.fillWith("youjian_xie");
    page.text(receiver, name_);
    page.placeBehind("shoujianren", receiver, 6);
    const SentMail draft = MailData->draftTo(uid_);
    page.text(titleField, draft.title);
    page.text(contentField, draft.content);
    for (const char* field : {titleField, contentField})
        page.onType(field, [this](const std::string&) { MailData->keepDraft(letter()); });
    page.onClick("sendBtn", [this] { send(); });
}

SentMail SendMailWindow::letter() const {
    return {.uid = uid_, .name = name_, .title = textOf(titleField), .content = textOf(contentField)};
}

void SendMailWindow::send() {
    const SentMail letter = this->letter();
    // A field of nothing but spaces and line breaks has no words and counts as empty.
    if (words(letter.title, " \n").empty() || words(letter.content, " \n").empty())
        return void(AlertMsg->showDialog("KV_MailError"));
    // If sending fails, the window stays open with the text still in its fields.
    if (MailData->send(letter)) close();
}

const NamedWindow named("SendMailWindow", opens<SendMailWindow>);

}  // namespace korvalt
