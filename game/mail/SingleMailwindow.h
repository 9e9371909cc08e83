#pragma once

#include "state/MailData.h"
#include "ui/BaseWindow.h"

namespace korvalt {

// A letter that the player has got, or written himself.
class SingleMailwindow : public BaseWindow {
public:
    explicit SingleMailwindow(const WindowTarget& about);
    explicit SingleMailwindow(const SentMail& sent);

private:
    void postInit() override;
    void initPage(View page, int) override;
    void refresh();

    Mail mail_;  // null for one of his own
    SentMail letter_;
};

}  // namespace korvalt
