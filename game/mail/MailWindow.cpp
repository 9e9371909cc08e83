/*
 * Shows the mailbox on three pages and keeps it in step with MailData. The constructor picks the
 * first page, starts to watch the data and asks for the mails; from then on, any change and any
 * choice of a page end in refresh. That fills the list of the page in front and its counts, while
 * the unread marks on the tabs are set for both received boxes. Tab numbers start at 1, so the
 * arrays are read at tab - 1.
 */
#include "game/mail/MailWindow.h"

#include <algorithm>
#include <string>

#include "base/Dates.h"
#include "game/mail/Mails.h"
#include "game/mail/SingleMailwindow.h"
#include "ui/AlertMsg.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

constexpr const char *listPlace = "ScrollView_youjian", *clearButton = "qingkong",
                     *unreadCount = "weiduxinxi", *allCount = "zongxinxi";

// The widgets of a row.
constexpr const char *unreadIcon = "youjiantubianunreand", *readIcon = "youjiantubianreaded",
                     *caption = "youjianlaiyuan_Clone_Clone", *name = "youjianlaiyuan_Clone",
                     *time = "youjianshijian_Clone", *title = "youjiabiaoti_Clone";

// Every tab but the first gives the reports, so Sent has to be told apart before this is asked.
Mailbox boxOf(int tab) { return tab == 1 ? Mailbox::Letters : Mailbox::Reports; }

// Letters win unless they have nothing new and the reports do. With 0 unread letters and 8 unread
// reports the result is 2, with 3 and 8 it is 1. An empty box of letters gives way to any reports,
// read or not, and an empty mailbox opens on 1.
int firstTab() {
    const bool noLetters = MailData->mails(Mailbox::Letters).empty();
    const bool noReports = MailData->mails(Mailbox::Reports).empty();
    const bool newReports = MailData->unread(Mailbox::Reports) > 0;
    return noLetters ? 1 + !noReports : 1 + (newReports && MailData->unread(Mailbox::Letters) == 0);
}

const char* pictureOf(const pb::PB_Mail& mail) {
    switch (mail.type()) {
        case pb::PB_Mail::BattleReport:
            return "ui/sign/attack.png";
        case pb::PB_Mail::DetectReport:
            return "ui/sign/scout.png";
        case pb::PB_Mail::BackCityReport:
            return "icon/common/wjcaiji.png";
        default:
            // A letter whose gift was taken looks like any other one, since "Clear all" removes it, too. The
            // letter with a prize keeps its picture.
            return mail.type() == pb::PB_Mail::SystemReward || hasItems(mail) ? "image/zhuUI/Button_libao.png"
                                                                              : "ui/sign/letter.png";
    }
}

// Caption and name are written before the name is placed behind the caption, as the place depends
// on the text. An empty name leaves the caption alone, as reports with an outcome need it.
void showHead(const View& row, std::string_view from, const std::string& who, const std::string& when) {
    row.text(caption, phrase(from));
    row.text(name, who);
    row.placeBehind(caption, name, 6);
    row.text(time, when);
}

}  // namespace

MailWindow::MailWindow()
    : BaseWindow(WindowTabs{.captions = {phrase("KV_MailReceive"), phrase("KV_MailReports"),
                                         phrase("KV_MailSended")},
                            .first = firstTab()},
                 phrase("KV_MailBox")) {
    // The watch is set up before the request, so the change that an answer brings isn't missed.
    watch(MailData->changed, [this] { refresh(); });
    MailData->ask();
}

void MailWindow::initPage(View page, int tab) {
    // The page gets its widgets first, since the lists and the button are looked up in it by name.
    page.fillWith("youjian_youxiang");
    page.onSafeClick(clearButton, [this] { clearAll(); });
    if (tab == Sent) {
        sent_ = {page.view(listPlace), "d_youjianbiaoti", {.stepwise = true}};
        sent_.whenEmpty(phrase("KV_MAIL_NONE_SENT"));
        return;
    }
    List<Mail>& mails = mails_[tab - 1];
    mails = {page.view(listPlace), "d_youjianbiaoti", {.stepwise = true}};
    // Sent mail returns above and has no such line: only the received boxes are asked for from the
    // server.
    mails.tells(MailData->asked, [] { MailData->ask(); });
    if (tab == Letters)
        mails.whenEmpty(phrase("KV_MAIL_NONE"));
    else
        mails.whenEmpty(phrase("KV_MAIL_NO_REPORTS"), phrase("KV_MAIL_NO_REPORTS_MORE"));
}

void MailWindow::refresh() {
    // Both marks are set whichever page is in front, so new mail shows on the other tab, too.
    for (const int tab : {Letters, Reports}) setTabTip(tab, MailData->unread(boxOf(tab)));
    if (tab() == Sent)
        showSent();
    else
        showMails(tab());
}

void MailWindow::showMails(int tab) const {
    const Mailbox box = boxOf(tab);
    const auto& mails = MailData->mails(box);
    // Rows are reused or new, so either way both icons are set, one shown and one hidden.
    mails_[tab - 1].show(mails, [](ListRow row, const Mail& mail) {
        const bool isRead = MailData->isRead(*mail);
        row.show(unreadIcon, !isRead);
        row.show(readIcon, isRead);
        // Letters that still hold a gift don't fade when they are read.
        row.get(readIcon).setOpacity(hasItems(*mail) ? 255 : 120);
        row.icon(isRead ? readIcon : unreadIcon, pictureOf(*mail));
        row.text(title, titleOf(*mail));
        row.textColor(title, isAttack(*mail)                        ? "rose700"
                             : mailboxOf(*mail) == Mailbox::Reports ? "leaf700"
                                                                    : "ink800");
        const std::string outcome = outcomeOf(*mail);
        if (outcome.empty())
            showHead(row, "KV_COME_FROM", senderOf(*mail), dateAndTime(mail->time()));
        else
            showHead(row, outcome, "", dateAndTime(mail->time()));
        // The row keeps its own handle to the mail, so a tap doesn't rely on the list staying as
        // it is.
        row.onClick("", [mail] { openMail(*mail); });
    });
    showCounts(MailData->unread(box), mails.size(),
               std::ranges::any_of(mails, [](const Mail& mail) { return MailData->canClear(mail); }));
}

void MailWindow::showSent() const {
    const auto& sent = MailData->sent();
    // The copy runs backwards, so the entry stored last stands at the top.
    sent_.show({sent.rbegin(), sent.rend()}, [](ListRow row, const SentMail& mail) {
        row.hide(unreadIcon);
        row.icon(readIcon, "ui/sign/write.png");
        row.text(title, mail.title);
        showHead(row, "KV_MailReceiver", mail.name, mail.time);
        row.onClick("", [mail] { open<SingleMailwindow>(mail); });
    });
    // Sent mail has no unread state; the 0 only fills a label that showCounts hides on this page.
    showCounts(0, sent.size(), !sent.empty());
}

void MailWindow::showCounts(int unread, size_t all, bool canClear) const {
    // The counts go to the page in front, so the caller must have filled the list of that same
    // tab.
    const View page = this->page(tab());
    page.show(unreadCount, tab() != Sent);
    page.text(unreadCount, phrase("KV_MAIL_UNREAD_MSG", unread));
    page.text(allCount, phrase("KV_MAIL_MSG_COUNT", all));
    // The labels are lined up after both texts are set and the first is shown or hidden.
    page.flow("counts", 20);
    page.enable(clearButton, canClear);
}

void MailWindow::clearAll() {
    const int tab = this->tab();
    // In the order of the tabs: tab 2 reads index 1, the reports.
    constexpr const char* all[] = {"KV_MAIL_ALL_LETTERS", "KV_MAIL_ALL_REPORTS", "KV_MAIL_ALL_SENT"};
    // What comes before he answers isn't meant.
    const auto mails = MailData->mails(boxOf(tab));
    // The answer works on the tab and the mails that were copied here, not on the window, so a
    // change of page meanwhile can't redirect it.
    ask({"KV_ClearAll_Mail", phrase(all[tab - 1])},
        {.ok = [tab, mails] { tab == Sent ? MailData->clearSent() : MailData->clear(mails); },
         .destroys = true});
}

const NamedWindow named("MailWindow", opens<MailWindow>);

}  // namespace korvalt
