/*
 * Fills the bar from the shared game data and keeps it current. The constructor connects the
 * buttons, sets up the gem's timer and ties each data signal to the method that redraws its part,
 * then draws everything once. The show methods read the data afresh on each call and keep no copy,
 * so they can be called at any time and in any order.
 */
#include "game/main/TopBar.h"

#include <algorithm>
#include <string>
#include <utility>

#include "base/Config.h"
#include "base/Format.h"
#include "base/GameData.h"
#include "base/IconsConfig.h"
#include "engine/Label.h"
#include "engine/Stage.h"
#include "engine/Theme.h"
#include "state/BattleData.h"
#include "state/ResourceData.h"
#include "state/UserData.h"
#include "ui/AlertMsg.h"
#include "ui/Animation.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

// The numbers in the label names don't follow the order of the resources, so go by this table.
constexpr std::pair<Resource, const char*> resourceLabels[] = {{Resource::Food, "Label_4"},
                                                               {Resource::Wood, "Label_5"},
                                                               {Resource::Stone, "Label_3"},
                                                               {Resource::Iron, "Label_2"},
                                                               {Resource::Gold, "Label_1"}};
constexpr const char *cityInfoButton = "Button_ziyuan", *powerButton = "Button_chengshi",
                     *gemButton = "Button_chongzhi", *lordButton = "btnPlayerInfo", *energyButton = "energy";
constexpr const char *gems = "Label_zuobiao_Clone", *plate = "plate", *name = "plate/Label",
                     *place = "plate/Label_zuobiao";
constexpr float plateEdge = 12;
// The gem turns only now and then: while anything moves, the whole screen must be drawn.
constexpr float secondsBetweenTurns = 6;

// The colour warns when a store is getting full.
const char* colorOf(const ResourceModel::Store& store) {
    // Divided as doubles, since whole numbers would give 0 until the store is full. A limit of 0
    // counts as 1, which avoids a division by zero.
    const double full =
        static_cast<double>(store.value) / static_cast<double>(std::max<std::int64_t>(1, store.full));
    // Tested from the fullest down: 960 of 1000 gives rose300, 700 gives brass300, 500 gives
    // paper100.
    return full >= 0.95 ? "rose300" : full >= 0.6 ? "brass300" : "paper100";
}

// Turns the gem once. It moves in the common steps of all animations that run by themselves; playOnce() would
// make the screen be drawn more often.
void turn(Animation& gem) {
    constexpr std::string_view turning = "turn";
    gem.play("normal");
    gem.everySeen(
        [&gem, last = 0]() mutable {
            // The frame number falls only when the animation starts over. Frames 0, 7, 14, 3 stop
            // it at the 3, since exchange() returns the 14 seen before. As last starts at 0, the
            // first look can't stop it.
            if (std::exchange(last, gem.frame()) <= gem.frame()) return;
            gem.gotoAndStop("normal", 1);
            gem.endEvery(turning);
        },
        engine::Scheduler::beat, turning);
}

}  // namespace

TopBar::TopBar(View screen) : View(screen) {
    onClick(cityInfoButton, [] { openWindow("CityInfoWindow"); });
    onSafeClick(powerButton, [] {
        // The stars are asked for only when the window really opened.
        if (openWindow("BattleCapacityWindow")) UserData->askForPowerStars();
    });
    onSafeClick(gemButton, [] { openWindow("ChargeWindow"); });
    for (const char* button : {lordButton, energyButton})
        onClick(button, [] { openWindow("PlayerInfoWindow"); });
    onClick(plate, [] { AlertMsg->showFloatMsg(phrase("KV_World_Limit", GameDataWorldMap::unlocklevel)); });

    const Widget& gem = get("gem");
    auto& animation = get("gem").make<Animation>("animation/anim_gem.xml");
    animation.setName("gemAnimation");
    animation.setPosition(gem.size().width / 2, gem.size().height / 2);
    animation.setScale(0.5f);
    animation.stop();
    animation.everySeen([&animation] { turn(animation); }, secondsBetweenTurns);

    watch(ResourceData->updated, [this] { showResources(); });
    watch(ResourceData->grown, [this] { showResources(); });
    watch(UserData->changed, [this] { showLord(); });
    watch(UserData->energyChanged, [this] { showEnergy(); });
    watch(BattleData->changed, [this] { showPlace(); });
    // showPlace() needs no call of its own here, since showLord() ends with it.
    showResources();
    showLord();
    showEnergy();
}

void TopBar::showResources() {
    for (const auto& [resource, name] : resourceLabels) {
        const ResourceModel::Store& store = (*ResourceData)[resource];
        auto& label = get<engine::Label>(name);
        // A store below zero is shown as 0.
        label.setText(shortNumber(static_cast<double>(std::max<std::int64_t>(0, store.value))));
        // The whole style is read, given a new colour and set again, so the rest of it stays as it
        // is.
        engine::TextStyle style = label.style();
        style.color = engine::stage().theme().colors[colorOf(store)];
        label.setStyle(style);
    }
}

void TopBar::showLord() {
    text("btnPlayerInfo/LabelAtlas_zhanli_lv", std::to_string(UserData->level()));
    icon("btnPlayerInfo/portrait", UserData->portrait());
    // Without a title (0) the badge is hidden, and rankBadge() isn't asked for a picture.
    show("ImageView_juewei", UserData->title() > 0);
    if (UserData->title() > 0)
        icon("ImageView_juewei", IconsConfig::rankBadge(UserData->title(), IconsConfig::Size::Large));
    text("Button_chengshi/textField", shortNumber(UserData->power()));
    text(gems, shortNumber(UserData->gems()));
    showPlace();
}

void TopBar::showEnergy() {
    progress("energy/LoadingBar", static_cast<double>(UserData->energy()) / GameDataEnergy::max);
    text("energy/textField", outOf(UserData->energy(), GameDataEnergy::max));
}

// Shows the lord's name, and behind it the city's place on the world map.
void TopBar::showPlace() {
    // Below this level the player sees (?, ?) instead of his coordinates.
    const bool known = UserData->level() >= GameDataWorldMap::unlocklevel;
    get<engine::Label>(name).setWrap(engine::Wrap::OneLine);
    text(name, UserData->name());
    text(place,
         known ? "(" + std::to_string(Config->mx) + ", " + std::to_string(Config->my) + ")" : "(?, ?)");
    // Both texts must be set before this: the place moves with the length of the name, and the
    // plate's width below depends on where the place ends.
    placeBehind(name, place);
    const auto& last = get<engine::Label>(place);
    Widget& around = get(plate);
    // With the place at x = 150 and its text 80 wide, the plate becomes 150 + 80 + 12 = 242 wide.
    // Its height stays.
    around.setSize({last.frame().x + last.textSize().width + plateEdge, around.size().height});
    around.setTouchable(!known);  // a tap tells when the place will be known
}

}  // namespace korvalt
