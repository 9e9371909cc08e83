#include "game/activity/NoticeWindow.h"

#include "game/activity/ActivitiesManager.h"
#include "game/activity/ActivityData.h"
#include "game/activity/ActivityWindow.h"
#include "ui/EffectFactory.h"
#include "ui/Windows.h"

namespace korvalt {

NoticeWindow::NoticeWindow(DialogStyle style)
    : BaseWindow(WindowTabs{{text("KV_Activity"), text("KV_Notice")}}, text("KV_Notice_Activity_title"),
                 style) {
    watch(ActivitiesManager->changed, [this] { refresh(); });
}

void NoticeWindow::initPage(View page, int tab) {
    if (tab == News) {
        page.fillWith("gonggao_xiangqing");
        page.text("youjianbiaoti", text("KV_NoticeTitle"));
        page.text("fajianren_mingzi", text("KV_NoticeTime"));
        page.text("TextArea_neirong", text("KV_NoticeText"));
        return;
    }
    page.fillWith("huodonggonggao");
    activities_ = {page.view("ScrollView_huodonggonggao"), "d_huodonggonggao"};
    activities_.whenEmpty(text("KV_NOTICE_EMPTY_TIP"));
    refresh();
    revealFirst(activities_, ActivityData->getUnOverDates(), ActivityManager::getItemFlash);
}

void NoticeWindow::refresh() const {
    activities_.show(ActivityData->getUnOverDates(), [](ListRow row, const Row& activity) {
        row.icon("icon", "icon/res/" + activity.text("Picture"));
        row.text("name", text(activity.text("Name")));
        row.text("txtDesc", text(activity.text("Describe")));
        row.effect("btnReward", Effect::Reward, ActivityManager::getItemFlash(activity));
        row.onSafeClick("btnReward", [activity] { ActivityManager::openActivity(activity); });
    });
}

const NamedWindow named("NoticeWindow", opens<NoticeWindow>);

}  // namespace korvalt
