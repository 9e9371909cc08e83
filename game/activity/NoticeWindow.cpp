/*
 * Shows the running activities on one page and the news on another. initPage() builds a page when
 * it is needed; the news are fixed texts, while the list of activities is filled by refresh().
 * That runs again whenever ActivitiesManager reports a change, so the effects on the buttons
 * follow the state of the activities.
 */
#include "game/activity/NoticeWindow.h"

#include "game/activity/ActivitiesManager.h"
#include "game/activity/ActivityData.h"
#include "game/activity/ActivityWindow.h"
#include "ui/EffectFactory.h"
#include "ui/Windows.h"

namespace korvalt {

NoticeWindow::NoticeWindow(DialogStyle style)
    : BaseWindow(WindowTabs{{phrase("KV_Activity"), phrase("KV_Notice")}}, phrase("KV_Notice_Activity_title"),
                 style) {
    watch(ActivitiesManager->changed, [this] { refresh(); });
}

void NoticeWindow::initPage(View page, int tab) {
    if (tab == News) {
        page.fillWith("gonggao_xiangqing");
        page.text("youjianbiaoti", phrase("KV_NoticeTitle"));
        page.text("fajianren_mingzi", phrase("KV_NoticeTime"));
        page.text("TextArea_neirong", phrase("KV_NoticeText"));
        // The news have no list, so the rest is only for the activities.
        return;
    }
    // The list has to exist before refresh() fills it, and its rows before revealFirst() can look
    // for the first activity that flashes.
    activities_ = {addItemsPanel(page, "ui/image/belfry.png"), "d_huodonggonggao"};
    activities_.whenEmpty(phrase("KV_NOTICE_EMPTY_TIP"));
    refresh();
    revealFirst(activities_, ActivityData->running(), ActivityManager::flashesFor);
}

void NoticeWindow::refresh() const {
    activities_.show(ActivityData->running(), [](ListRow row, const Row& activity) {
        row.icon("icon", "icon/res/" + activity.text("Picture"));
        row.text("name", phrase(activity.text("Name")));
        row.text("txtDesc", phrase(activity.text("Describe")));
        row.effect("btnReward", Effect::Reward, ActivityManager::flashesFor(activity));
        // The row is copied into the handler, which outlives this callback.
        row.onSafeClick("btnReward", [activity] { ActivityManager::openActivity(activity); });
    });
}

const NamedWindow named("NoticeWindow", opens<NoticeWindow>);

}  // namespace korvalt
