#include "game/mail/SendMailWindow.h"

#include "base/Strings.h"
#include "state/MailData.h"
#include "ui/AlertMsg.h"

namespace korvalt {
namespace {

constexpr const char *titleField = "biaotikuang", *contentField = "wenbenkuang", *receiver = "receiverTxt";

}  // namespace

SendMailWindow::SendMailWindow(const WindowTarget& about)
    : BaseWindow(WindowTabs(), text("KV_Mail")), uid_(about.player), name_(about.name) {}

void SendMailWindow::initPage(View page, int) {
    page.fillWith("youjian_xie");
    page.text(receiver, name_);
    page.placeBehind("shoujianren", receiver, 6);
    page.onClick("sendBtn", [this] { send(); });
}

void SendMailWindow::send() {
    const std::string title = textOf(titleField), content = textOf(contentField);
    if (words(title, " \n").empty() || words(content, " \n").empty())
        return void(AlertMsg->showDialog("KV_MailError"));
    if (MailData->send({.uid = uid_, .name = name_, .title = title, .content = content})) close();
}

}  // namespace korvalt
