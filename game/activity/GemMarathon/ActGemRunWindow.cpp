/*
 * Shows a row for days 1 to 3 of the gem run: the gems bought, a mark if the day was missed, and a
 * button that opens the charge window. The constructor fills in what stays the same and marks the
 * activity as seen. refresh() reads the rest anew from ActGemRunData, whose answers about gems and
 * days decide how a row looks.
 */
#include "base/Packages.h"
#include "game/activity/ActivityWindow.h"
#include "game/activity/GemMarathon/ActGemRunData.h"
#include "game/shop/ChargeWindow.h"
#include "ui/List.h"
#include "ui/Windows.h"

namespace korvalt {

// Three days on which to buy gems, how many the player has bought on each, and the way to buy them.
class ActGemRunWindow : public ActivityWindow {
public:
    ActGemRunWindow();

private:
    void refresh() override;

    List<int> days_;
};

ActGemRunWindow::ActGemRunWindow()
    : ActivityWindow(*ActGemRunData, phrase("KV_DAY_CHARGE_til"), "huodong_baoshimalasong"),
      days_(view("Root"), "huodong_baoshimalasong_0") {
    text("TextArea_shuoming", phrase("KV_GEM_RUN_1", marathonPercent));
    showTimeLeft(view("biaoqian"), "lblPrice_Clone", ActGemRunData->end());
    ActGemRunData->markSeen();
}

void ActGemRunWindow::refresh() {
    const bool isOver = ActGemRunData->isOver();
    text("biaoqian/lblPrice", phrase(isOver ? "KV_GEM_RUN_9" : "KV_GEM_RUN_10"));
    show("lblPrice_Clone", !isOver);
    // The days and their captions are written out below, so a changed number must stop the build
    // here.
    static_assert(marathonDays == 3);
    days_.show({1, 2, 3}, [](ListRow row, int day) {
        const int gems = ActGemRunData->gems(day);
        row.text("textField", phrase("KV_GEM_RUN_" + std::to_string(day + 1)));
        row.text("textField_baoshi", phrase("KV_GEM_RUN_8", gems));
        row.show("baoshi", gems > 0);
        row.show("missed", gems == 0 && ActGemRunData->isPast(day));
        row.text("btnDraw", phrase(ActGemRunData->state().bover() ? "KV_GEM_RUN_7"
                                   : gems > 0                     ? "KV_GEM_RUN_6"
                                                                  : "KV_GEM_RUN_5"));
        // With state().day() at 1, today is row 2; its button works until gems have been bought,
        // and the others stay grey.
        row.enable("btnDraw", gems == 0 && ActGemRunData->isToday(day));
        row.onSafeClick("btnDraw", [] { open<ChargeWindow>({}); });
    });
}

const NamedWindow named("ActGemRunWindow", opens<ActGemRunWindow>);

}  // namespace korvalt
