/*
 * Runs the row of menu buttons at the bottom of the main screen. Each button opens a window by
 * name, the page button scrolls the row to its other end, and a badge follows the number of unread
 * mails.
 */
#include "game/main/BottomMenu.h"

#include <string>
#include <utility>

#include "base/Sound.h"
#include "engine/Button.h"
#include "state/MailData.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

constexpr std::pair<const char*, const char*> windows[] = {
    {"Button_renwu", "TaskWindow"},      {"Button_zhengzhan", "AlehouseWindow"},
    {"Button_jiangling", "EquipWindow"}, {"Button_daoju", "ItemWindow"},
    {"Button_youjian", "MailWindow"},    {"Button_lianmeng", "UnionManager"},
    {"Button_paiming", "RankWindow"},    {"Button_shezhi", "SettingWindow"}};
constexpr const char *pageButton = "Button_fanye", *mailBadge = "Button_youjian/numBg";
constexpr float turning = 0.3f;

}  // namespace

BottomMenu::BottomMenu(View screen) : View(screen), menu_(get<engine::ScrollView>("ScrollView_xitong")) {
    for (const auto& [button, window] : windows)
        onSafeClick(button, [window = window] { openWindow(window); });
    get(pageButton).onClick([this] {
        playEffect("sound/4.mp3");
        menu_.scrollTo({atEnd() ? 0 : menu_.contentSize().width, 0}, turning);
    });
    // Scrolling reports many positions, so shown remembers the last state and the pictures change
    // only when atEnd() flips.
    watch(menu_.scrolled(), [this, shown = false]() mutable {
        if (std::exchange(shown, atEnd()) == atEnd()) return;
        get<engine::Button>(pageButton)
            .setPictures(atEnd() ? "image/zhuUI/fanyezuo.png" : "image/zhuUI/fanyeyou.png");
    });
    watch(MailData->changed, [this] { countMails(); });
    // The watch reports only later changes, so the first count is made here.
    countMails();
}

bool BottomMenu::atEnd() const {
    // The row counts as at its end past half of the scrollable way: with a content 1000 wide in a
    // view of 600, that is beyond 200 of 400.
    return menu_.offset().x > (menu_.contentSize().width - menu_.size().width) / 2;
}

void BottomMenu::countMails() const {
    show(mailBadge, MailData->unread() > 0);
    text("Button_youjian/mailCount", std::to_string(MailData->unread()));
}

}  // namespace korvalt
