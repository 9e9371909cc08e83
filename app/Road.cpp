/*
 * Drives the game through its widgets, by taps, drags and typing, and waits on what the screen or
 * the client's data shows. The small steps, such as open, agree and closeWindow, rest on
 * waitUntil, which turns a condition that stays false into an exception; the long walks are put
 * together from them. Pictures share one counter, so their names keep the order of the run. The
 * walks build on each other: enterAsNewPlayer starts at the logo and ends in the city, where
 * followGuide, takeGift and playFirstHour find their widgets.
 */
#include "app/Road.h"

#include <stdexcept>

#include "base/Config.h"
#include "base/Dates.h"
#include "engine/Touches.h"
#include "game/activity/ActivitiesManager.h"
#include "game/challenge/Story.h"
#include "game/guide/newHandWindow.h"
#include "net/Events.h"
#include "state/CityData.h"
#include "ui/AlertMsg.h"
#include "ui/DialogManager.h"

namespace korvalt {

void Road::waitUntil(std::string_view what, const std::function<bool()>& condition, float most) {
    if (!pilot.until(condition, most)) throw std::runtime_error("Road: " + std::string(what) + " never came");
    pilot.wait(0.5f);  // until it has moved in
}

void Road::waitFor(std::string_view widget, float most) {
    waitUntil(
        widget, [&] { return pilot.sees(widget); }, most);
}

void Road::open(std::string_view widget, std::string_view opened) {
    pilot.tap(widget);
    waitFor(opened);
}

void Road::closeWindow() {
    pilot.tap("Button_guanbi");
    waitUntil("the end of a window", [&] { return !pilot.sees("Button_guanbi"); });
}

// The question serves as the name of the picture and of the error; the words in the box aren't
// compared with it.
void Road::agree(const std::string& question) {
    waitUntil(question, [] { return AlertMsg->openBox(); });
    // The handle goes empty with the button, so the wait below ends with this very box, even if
    // another one opens right after it.
    const engine::Handle<Widget> yes(AlertMsg->getConfirm());
    picture(question);
    pilot.tap(yes.get());
    waitUntil("the end of a box", [&] { return !yes; });
}

void Road::picture(const std::string& step) {
    pilot.picture("road_" + std::to_string(++steps_) + "_" + step + suffix_);
}

void Road::enterAsNewPlayer(std::string_view name) {
    // The news of the day would open and be in the way.
    const auto entering =
        Config->dispather.watch(entryGameOk, [] { markSeenToday(ActivityManager::dailyNews); });
    pilot.wait(0.6f);
    picture("logo");
    waitFor("UpdateBar");
    picture("update");
    waitFor("loadingPanel");
    picture("title");
    waitFor("TextButton_jinru");
    picture("login");
    pilot.tap("TextButton_jinru");
    waitFor("tiName");
    picture("name");
    pilot.type("tiName", name);
    pilot.tap("TextButton_queren");
    waitFor("sceneloading");
    picture("entering");
    waitFor("zhuUI_neicheng");
    // The city's widgets can be there while the login's loading screen still lies over them, so
    // its end is waited for as well.
    if (!pilot.until([&] { return !pilot.sees("dengluloading_1"); }))
        throw std::runtime_error("Road: the login screen never closed");
    pilot.wait(0.5f);
    picture("city");
}

// What the guide shows goes before words, and a story's words before the steward's. Words that
// were touched a moment ago give no place, so that one tap isn't followed by another before they
// change.
std::optional<engine::Vec2> Road::askedTap() {
    const GuideSight* sight = newHandWindow->sight();
    if (sight && sight->opening) return sight->opening->centre();
    const auto* story = DialogManager->find<Story>();
    const Widget* words = story ? story->find("ImageView_duihuakuang") : newHandWindow->words();
    if (!words || engine::stage().touches().hasJustCome(words->screenFrame().centre())) return {};
    return words->screenFrame().centre();
}

void Road::followGuide(const std::function<void()>& before) {
    constexpr float longest = 60;  // a battle is played meanwhile, or something is built
    constexpr int most = 1000;
    for (int taps = 0; Config->guideStep; ++taps) {
        // The end of the guide counts as well, or the wait after its last tap would run out and
        // throw.
        const auto comes = [] { return !Config->guideStep || askedTap(); };
        if (!pilot.until(comes, longest)) throw std::runtime_error("Road: the guide asks for nothing");
        if (taps == most) throw std::runtime_error("Road: the guide never ends");
        if (before) before();
        // Asked anew, since the function called before may have taken time or changed the screen;
        // without a place this round passes with no tap.
        if (const auto place = askedTap()) pilot.tap(*place);
        pilot.wait(0.1f);
    }
}

void Road::takeGift() {
    // It is followed by the news of the next one.
    for (const std::string gift : {"libao_xinshou", "libao_ciridl"}) {
        waitFor(gift);
        picture("gift");
        pilot.tap(gift + "/btnClose");
        waitUntil("the end of a gift", [&] { return !pilot.sees(gift); });
    }
}

void Road::playFirstHour() {
    // Building takes longer than the usual ten seconds.
    constexpr float aWhile = 300;
    const auto reaches = [&](Building building, int level) {
        waitUntil(
            titleOf(building), [=] { return CityData->level(building) == level; }, aWhile);
    };

    pilot.drag("CityScene", {0, 260});
    open("Barrack", "anniu2");
    picture("barracks");
    open("anniu2", "btnSpeedUp");
    picture("barracks_begun");
    reaches(Building::Barrack, 1);
    picture("barracks_done");
    closeWindow();
    picture("barracks_stand");

    // The same way back as above, 260 down and 260 up, so the castle is looked for where the city
    // stood at first.
    pilot.drag("CityScene", {0, -260});
    open("Castle", "anniu2");
    picture("castle");
    open("anniu2", "btnSpeedUp");
    reaches(Building::Castle, 2);
    open("anniu2", "btnSpeedUp");
    picture("castle_begun");
    pilot.tap("anniu1");
    agree("stop_the_work");
    waitFor("anniu2");
    open("anniu2", "btnSpeedUp");
    pilot.tap("btnSpeedUp");
    agree("hurry_with_gems");
    reaches(Building::Castle, 3);
    picture("castle_done");
    closeWindow();
    picture("castle_stands");

    open("Button_qiehuan", "plot_101");
    picture("outside");
    pilot.drag("CityResource", {400, 0});
    open("plot_101", "anniu2");
    picture("farm_choice");
    pilot.tap("anniu2");
    // The order is known to the client once an action is listed, so the picture shows the work and
    // not the empty plot.
    waitUntil("the work on the farm", [] { return !CityData->actions().empty(); });
    picture("farm_begun");
    reaches(Building::Farm, 1);
    picture("farm_stands");
    open("plot_101", "anniu3");
    picture("farm");
    pilot.tap("anniu3");
    agree("tear_it_down");
    waitUntil("the end of the farm", [] { return CityData->count(Building::Farm) == 0; });
    picture("farm_gone");
}

}  // namespace korvalt
