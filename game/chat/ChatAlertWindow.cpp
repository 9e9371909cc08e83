/*
 * Fills a lord's card from the server's answer. Its two buttons close the card and lead on to the
 * private chat or to a letter, with the lord already chosen.
 */
#include "game/chat/ChatAlertWindow.h"

#include "base/Format.h"
#include "base/IconsConfig.h"
#include "game/chat/NChatWindow.h"
#include "ui/Windows.h"

namespace korvalt {

ChatAlertWindow::ChatAlertWindow(const pb::SseLoadUserInfo& lord) : Dialog("liaotian_juesexinxi") {
    closeWith("close");
    text("title", phrase("KV_Chat_Card"));
    text("nameText", lord.name());
    // The server counts VIP levels one higher than they are shown: 8 means level 7. An unset field
    // gives -1, which showVip treats like 0.
    const int vip = lord.vip() - 1;
    showVip(*this, vip);
    flow("who", 10);
    icon("jueweiImage",
         IconsConfig::rankBadge(IconsConfig::rankOfLevel(lord.level()), IconsConfig::Size::Large));
    text("levelText", levelText(lord.level()));
    text("powerText", phrase("KV_Chat_Power", shortNumber(lord.power())));
    text("lianmeng_text", lord.union_().empty() ? phrase("KV_UNION_NO") : lord.union_());
    flow("Panel", 20);
    // The handlers keep their own copies of what they need, since lord is only a reference.
    onSafeClick("TextButton_siliao", [this, partner = ChatPartner{lord.uid(), lord.name(), vip}] {
        close();
        open<NChatWindow>().chatWith(partner);
    });
    onSafeClick("TextButton_xiexin", [this, about = WindowTarget{.player = lord.uid(), .name = lord.name()}] {
        close();
        openWindow("SendMailWindow", about);
    });
}

void showVip(const View& view, int level) {
    view.show("vipImage", level > 0);
    if (level > 0) view.icon("vipImage", IconsConfig::vipBadge(level));
}

}  // namespace korvalt
