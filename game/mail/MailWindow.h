#pragma once

#include "state/MailData.h"
#include "ui/BaseWindow.h"
#include "ui/List.h"

namespace korvalt {

// The mailbox: letters, reports, and what the player has sent. It opens on a page with unread mail, if there
// is any.
class MailWindow : public BaseWindow {
public:
    MailWindow();

private:
    enum Tab { Letters = 1, Reports, Sent };

    void initPage(View page, int tab) override;
    void tabChosen(int, int) override { refresh(); }
    void refresh();
    void showMails(int tab) const;
    void showSent() const;
    void showCounts(int unread, size_t all, bool canClear) const;
    void clearAll();

    List<Mail> mails_[2];
    List<SentMail> sent_;
};

}  // namespace korvalt
