/*
 * Keeps a column of buttons in step with the data of city, research, soldiers and VIP. refresh()
 * writes the counts and decides which buttons are shown, arrange() gives those their heights, and
 * open() changes between the stacked and the folded column. Entry, used as an index into buttons,
 * ties a button's name to its click handler and to shown_.
 */
#include "game/main/QueueMenu.h"

#include <algorithm>
#include <array>
#include <string>

#include "base/Language.h"
#include "base/Sound.h"
#include "engine/Action.h"
#include "engine/Button.h"
#include "state/CityData.h"
#include "state/SoilderData.h"
#include "state/TechnologyData.h"
#include "state/VipData.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

constexpr const char* column = "Panel_xiala";
constexpr const char* toggle = "Button_xiala";
// In the order of Entry: its values index this array, so both must change together.
constexpr std::array buttons{"Button_buff",     "Button_keji",    "Button_xunlian",
                             "Button_qianghua", "Button_jianzhu", "Button_jianzhu_duilie"};

// Heights of buttons in the column. Folded ones lie above it, where they are cut off.
constexpr float highest = 452, step = 73, folded = 560;
constexpr float restackAfter = 0.3f;
constexpr char restacking[] = "restack";

template <class Actions>
int underWay(const Actions& actions) {
    // Actions that still wait are left out: one running and two waiting give 1.
    return static_cast<int>(
        std::ranges::count_if(actions, [](const auto& action) { return !action.waits(); }));
}

// Opens the barracks that have room for another order.
void openTraining() {
    const auto hasRoom = [](Queue queue) {
        const auto [used, limit] = VipData->queue(queue);
        return used < limit;
    };
    // The second barracks is chosen only when the first is full and the second is built and has
    // room. If both are full, the first opens.
    const bool second =
        !hasRoom(Queue::Barrack) && CityData->level(Building::Barrack2) > 0 && hasRoom(Queue::Barrack2);
    openWindow(second ? "Camp2Window" : "CampWindow", {.tab = 2});
}

}  // namespace

// The parameter hides the method open(), which is why the handlers below call this->open().
QueueMenu::QueueMenu(View screen, bool open) : View(screen), open_(open) {
    const auto on = [this](Entry entry, auto handler) {
        onSafeClick(buttons[static_cast<size_t>(entry)], handler);
    };
    on(Entry::Buffs, [] { openWindow("CityInfoWindow", {.tab = 2}); });
    on(Entry::Research, [] { openWindow("CollegeWindow", {.tab = 2}); });
    on(Entry::Training, openTraining);
    on(Entry::Forge, [] { openWindow("SmithyWindow", {.tab = 2}); });
    on(Entry::Building, [] { openWindow("CityInfoWindow", {.tab = 3}); });
    on(Entry::BuyQueue, [] { VipData->offerBuilder(); });
    get(toggle).onClick([this] {
        playEffect("sound/4.mp3");
        this->open(!open_);
    });
    showToggle();

    watch(CityData->loaded, [this] { this->open(true); });
    watch({CityData->changed, TechnologyData->changed, SoilderData->changed, VipData->changed},
          [this] { refresh(); });
    // Must come before arrange(), which moves only the buttons that refresh() has put into shown_.
    refresh();
    arrange(false);
}

void QueueMenu::refresh() {
    const auto count = [this](const char* button, int used, int limit) {
        text(std::string(button) + "/textField", outOf(used, limit));
    };
    const VipModel::Usage camps = VipData->camps();
    count("Button_keji", underWay(TechnologyData->actions()), 1);
    count("Button_xunlian", camps.used, camps.limit);
    count("Button_qianghua", underWay(SoilderData->actions(Building::Forge)), 1);
    count("Button_jianzhu", underWay(CityData->actions()), CityData->queues());

    std::vector<Entry> shown{Entry::Buffs};
    if (CityData->unlocked(Building::Academy)) shown.push_back(Entry::Research);
    if (CityData->unlocked(Building::Barrack)) shown.push_back(Entry::Training);
    if (CityData->unlocked(Building::Forge)) shown.push_back(Entry::Forge);
    shown.push_back(Entry::Building);
    if (!CityData->hasAllQueues()) shown.push_back(Entry::BuyQueue);
    // The counts are written by now. With the same buttons as before, nothing has to move.
    if (shown == shown_) return;
    for (size_t i = 0; i < buttons.size(); ++i) {
        Widget& button = get(buttons[i]);
        const bool isShown = std::ranges::count(shown, static_cast<Entry>(i)) > 0;
        // A new button slides in from above.
        if (isShown && !button.visible()) button.setPosition(button.position().x, folded);
        button.setVisible(isShown);
    }
    shown_ = std::move(shown);
    get(column).every(
        [this] {
            get(column).endEvery(restacking);
            // every() repeats, so the timer is ended first and the column is stacked once, 0.3
            // seconds after the change.
            arrange(true);
        },
        restackAfter, restacking);
}

void QueueMenu::open(bool open) {
    open_ = open;
    showToggle();
    arrange(true);
}

void QueueMenu::showToggle() {
    get<engine::Button>(toggle).setPictures(open_ ? "image/zhuUI/shouqianniu.png"
                                                  : "image/zhuUI/xialaanniu.png");
}

void QueueMenu::arrange(bool slide) {
    for (size_t i = 0; i < shown_.size(); ++i) {
        Widget& button = get(buttons[static_cast<size_t>(shown_[i])]);
        const auto place = static_cast<float>(i);
        // The third button (i = 2) goes to 452 - 73 * 2 = 306. Folding puts them all at 560,
        // whatever their place.
        const engine::Vec2 to{button.position().x, open_ ? highest - step * place : folded};
        // A slide that is still running would go on pulling the button to its old place.
        button.stopActions();
        // Lower buttons take a little longer: 0.21 seconds for the first, 0.23 for the third.
        if (slide)
            button.run(engine::moveTo(0.21f + 0.01f * place, to));
        else
            button.setPosition(to);
    }
}

}  // namespace korvalt
