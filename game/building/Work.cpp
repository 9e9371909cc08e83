#include "game/building/Work.h"

#include <string>

#include "state/CityData.h"
#include "ui/AlertMsg.h"
#include "ui/Countdown.h"

namespace korvalt {

bool showWork(const View& panel, const Work& work, const WorkWidgets& widgets) {
    const View bar = panel.view(widgets.bar), speedUp = panel.view(widgets.speedUp);
    const TimedAction* action = work.find();
    speedUp.show("", action);
    panel.show(widgets.cancel, action);
    endCountDown(bar);
    if (!action) return false;

    if (action->waits()) {
        bar.show("");
        bar.text("Label", text("KV_WAITING"));
        bar.progress("LoadingBar", 0);
    } else {
        countDown(bar, action->time, work.seconds);
    }
    speedUp.enable("", work.free && !action->waits());
    panel.enable(widgets.cancel, work.free);

    const auto price = [find = work.find, secondsPerGem = work.secondsPerGem] {
        const TimedAction* action = find();
        return action ? action->speedUpPrice(secondsPerGem) : 0;
    };
    if (speedUp.find("price")) {
        const auto showPrice = [=] { speedUp.text("price", std::to_string(price())); };
        showPrice();
        speedUp.root().everySeen(showPrice, 1, "price");
        speedUp.show("price", !action->waits());
    }
    const auto stands = [find = work.find] { return find() != nullptr; };
    speedUp.onClick("", [=] {
        panel.ask({work.speedUpQuestion, price}, {.ok = work.speedUp, .stands = stands});
    });
    panel.onClick(widgets.cancel, [=] {
        panel.ask(work.cancelQuestion, {.ok = work.cancel, .stands = stands, .destroys = true});
    });
    return true;
}

Work upgradeOf(int building) {
    return {.find = [building] { return CityData->actions().find(building); },
            .seconds = static_cast<double>(CityData->upgradeTime(building)),
            .secondsPerGem = GameDataSpeed::buildcost,
            .speedUpQuestion = "KV_BUILD_SPEED_UP",
            .cancelQuestion = "KV_BUILD_CANCEL_UPGRADE",
            .speedUp = [building] { CityData->speedUp(building); },
            .cancel = [building] { CityData->cancel(building); },
            .free = CityData->orders.free(building)};
}

std::string levelStep(int level) { return "LV." + std::to_string(level) + " → " + std::to_string(level + 1); }

}  // namespace korvalt
