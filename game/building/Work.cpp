/*
 * Binds a piece of timed work to a bar and two buttons. The makers of Work for buildings and
 * technologies supply functions that look the action up anew, and showWork calls these for as long
 * as the widgets are seen. Whether a request is under way and whether the work waits are read
 * once, so showWork has to be called again when either changes.
 */
#include "game/building/Work.h"

#include <string>

#include "engine/Button.h"
#include "state/CityData.h"
#include "ui/AlertMsg.h"
#include "ui/Countdown.h"
#include "ui/Player.h"
#include "ui/Price.h"

namespace korvalt {

bool showWork(const View& panel, const Work& work, const WorkWidgets& widgets) {
    const View bar = panel.view(widgets.bar), speedUp = panel.view(widgets.speedUp);
    const TimedAction* action = work.find();
    speedUp.show("", action);
    if (widgets.cancel) panel.show(widgets.cancel, action);
    // A countdown from an earlier call may still run on this bar. It has to end before the work is
    // found missing or waiting.
    endCountDown(bar);
    if (!action) return false;

    if (action->waits()) {
        bar.show("");
        bar.text("Label", phrase("KV_WAITING"));
        bar.progress("LoadingBar", 0);
    } else {
        countDown(bar, action->time, work.seconds);
    }

    // Looks the action up at each call instead of keeping the pointer, as the action may be gone
    // by then; the price is then 0.
    const auto price = [find = work.find, secondsPerGem = work.secondsPerGem] {
        const TimedAction* action = find();
        return action ? action->speedUpPrice(secondsPerGem) : 0;
    };
    // Whether there is still something to finish or to cancel. On a slow connection the server's news of the
    // end comes long after the time is up.
    const auto stands = [find = work.find] {
        const TimedAction* action = find();
        return action && (action->waits() || action->secondsLeft() > 0);
    };
    // Speeding up needs a price above 0, cancelling needs work that still stands. So waiting work
    // can be cancelled even while its price is 0, and it shows no price.
    const auto follow = [=, free = work.free, waits = action->waits()] {
        const int gems = price();
        speedUp.enable("", free && gems > 0);
        if (widgets.cancel) panel.enable(widgets.cancel, free && stands());
        showPrice(speedUp,
                  waits ? std::nullopt : std::optional(Price{Currency::Gem, static_cast<double>(gems)}));
    };
    // The first run is done at once, so the buttons are right before the first second has passed.
    follow();
    speedUp.root().everySeen(follow, 1, "price");
    speedUp.onClick("", [=] {
        // The price goes in as a function, so the question can follow it while the player
        // hesitates. The callbacks hold copies of the work, which may outlive the caller's.
        askForGems(panel, {work.speedUpQuestion, price}, price, {.ok = work.speedUp, .stands = stands});
    });
    if (widgets.cancel)
        panel.onClick(widgets.cancel, [=] {
            panel.ask(work.cancelQuestion, {.ok = work.cancel, .stands = stands, .destroys = true});
        });
    return true;
}

// The time and the free flag are those of this moment; the action itself is looked up by id later.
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

// The queue and the orders go by number, the other calls by the type itself.
Work researchOf(Technology type) {
    const int id = static_cast<int>(type);
    return {.find = [id] { return TechnologyData->actions().find(id); },
            .seconds = static_cast<double>(TechnologyData->researchTime(type)),
            .secondsPerGem = GameDataSpeed::techcost,
            .speedUpQuestion = "KV_Academy_Speed_Research",
            .cancelQuestion = "KV_Technology_Cancel",
            .speedUp = [type] { TechnologyData->speedUp(type); },
            .cancel = [type] { TechnologyData->cancel(type); },
            .free = TechnologyData->orders.free(id)};
}

std::string levelStep(int level) { return phrase("KV_LEVEL_STEP", level, level + 1); }

}  // namespace korvalt
