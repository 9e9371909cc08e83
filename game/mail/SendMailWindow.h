#pragma once

#include <string>

#include "state/MailData.h"
#include "ui/BaseWindow.h"

namespace korvalt {

// A letter to another lord:
//     openWindow("SendMailWindow", {.player = uid, .name = name});
class SendMailWindow : public BaseWindow {
public:
    explicit SendMailWindow(const WindowTarget& about);

private:
    void initPage(View page, int) override;
    SentMail letter() const;
    void send();

    const std::string uid_, name_;
};

}  // namespace korvalt
