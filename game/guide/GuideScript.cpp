/*
 * Holds the guide as a table: each entry names the widget to tap, the test for being done and the
 * reason for a delay, as functions without arguments. The guide calls them in each step of its
 * clock; they read windows and game state afresh and store nothing. A null target means "not yet",
 * after which the guide asks waits for a reason. sceneOf looks an entry up by its id, and
 * sceneAfter takes its neighbour, so the order of the table is the order of play.
 */
#include "game/guide/GuideScript.h"

#include <algorithm>
#include <ranges>

#include "base/DBCManager.h"
#include "engine/Button.h"
#include "game/academy/CollegeWindow.h"
#include "game/army/CampWindow.h"
#include "game/battle/BattleAccountWindow.h"
#include "game/battle/SceneBattle.h"
#include "game/challenge/CampaignWindow.h"
#include "game/challenge/FuBenWindow.h"
#include "game/challenge/Story.h"
#include "game/city/CityResource.h"
#include "game/city/CityScene.h"
#include "game/city/ResourceListWindow.h"
#include "game/general/AlehouseWindow.h"
#include "game/general/ObtainGeneralPanel.h"
#include "game/main/LeftColumn.h"
#include "game/main/MainScreen.h"
#include "game/march/Army2War.h"
#include "game/task/TaskData.h"
#include "game/task/TaskWindow.h"
#include "game/world/CityWorld.h"
#include "state/CityData.h"
#include "state/GeneralData.h"
#include "state/SoilderData.h"
#include "state/StorageData.h"
#include "state/TechnologyData.h"
#include "state/UserData.h"
#include "ui/AlertMsg.h"

namespace korvalt {
namespace {

using enum Building;

// asksForGem finds the box by this key, so it must be the key under which the question is opened.
constexpr const char* trainingQuestion = "KV_Barrack_TRAIN_SPEED";
// Names of widgets for GuideScene::about. The guide looks them up in the window around the target,
// or in the topmost dialog when there is no target.
constexpr const char *leader = "card", *waysToRecruit = "ImageView_dt";
constexpr int secondTier = 2;
// When the guide comes to these missions, the player has done them, and they are the last in their list.
constexpr int firstMission = 209001, secondMission = 210101;

template <class Window>
bool isThere() {
    return DialogManager->find<Window>() != nullptr;
}
template <class Window>
bool isGone() {
    return !isThere<Window>();
}
template <class Window>
bool isOpen() {
    const auto* window = DialogManager->find<Window>();
    // Being found isn't enough: a step that ends with isOpen waits until the window is fully
    // opened.
    return window && window->isFullOpened();
}
// Answers what this getter of a window returns, or null while the window isn't open.
template <auto getter>
Widget* in() {
    // Deduces the window's class from the type of the getter. The lambda is named only inside
    // decltype and never runs; its null pointer just carries the type, so
    // in<&CampWindow::getCloseBtn> yields CampWindow.
    constexpr auto windowOf = []<class Window, class Result>(Result (Window::*)() const) {
        return static_cast<Window*>(nullptr);
    };
    using Window = std::remove_pointer_t<decltype(windowOf(getter))>;
    const auto* window = DialogManager->find<Window>();
    // The getter may itself answer null, for a button that isn't there yet. Whether the window is
    // fully opened is left to the guide, which checks it before it offers the target.
    return window ? (window->*getter)() : nullptr;
}

Widget* inTheCity(Building type) {
    const CityScene* city = CityScene::getCityScene();
    return city ? &city->building(type) : nullptr;
}

template <SceneKind scene>
bool isSeen() {
    return Config->scene == scene;
}
Widget* sceneButton() { return &Ui->getSceneButton(); }

// The level is still 0 during the first construction, so barracks answers null until it has ended.
bool stands() { return CityData->level(Barrack) > 0; }
Widget* barracks() { return stands() ? inTheCity(Barrack) : nullptr; }
bool isTraining() { return !SoilderData->actions(Barrack).empty(); }
// Also true before any training has begun. The steps that use it come after {1, 4}, which ends
// only when training runs.
bool hasTrained() { return !isTraining(); }
bool asksForGem() { return AlertMsg->openBox(trainingQuestion) != nullptr; }

// The number is a template argument because the table takes plain functions without parameters;
// each plot gets a function of its own.
template <int plot>
Widget* plotOutside() {
    const CityResource* land = CityResource::getResourceLayer();
    return land ? land->plot(plot) : nullptr;
}
template <int plot>
bool isTaken() {
    return isBegun(plot);
}
// An order that is still under way counts as well, so the guide goes on without waiting for the
// answer. If it is refused, step {1, 3} finds neither a barracks nor a reason, and the guide
// starts anew after its patience.
bool isOrdered() { return isBegun(idOf(Barrack)) || !CityData->orders.free(idOf(Barrack)); }
bool hasBuilder() { return static_cast<int>(CityData->actions().size()) < CityData->queues(); }
// Hidden from the guide while all builders are busy; untilBuilder then gives the reason.
// offersField asks for the same button without that condition, so opening the list ends its step
// in either case.
Widget* buildButton() { return hasBuilder() ? in<&ResourceListWindow::getFirstBuildBtn>() : nullptr; }
bool offersField() { return in<&ResourceListWindow::getFirstBuildBtn>() != nullptr; }
const char* untilBuilder() { return hasBuilder() ? nullptr : "KV_GUIDE_BUILDERS"; }

// A mission that is still listed has not been rewarded. One that is missing counts as rewarded
// only when isTold agrees, or an empty list would pass for a finished one.
template <int mission>
bool isRewarded() {
    for (const auto& group : TaskData->missionGroups())
        for (const Row& open : group.missions)
            if (open.integer("Id") == mission) return false;
    return TaskData->isTold();
}

template <Widget& (GuideLand::*getter)() const>
Widget* onTheLand() {
    const CityWorld* world = CityWorld::getWorld();
    // Null outside the world, and also while the world has no drawing to point at.
    const GuideLand* land = world ? world->getDrawing() : nullptr;
    return land ? &(land->*getter)() : nullptr;
}

// Entries of a chain must stand together and in order. Chains may skip numbers: {3, 5} is followed
// by {5, 1}. Without done, a step goes on by a tap on the words or, if it has a target, on that
// target. The empty reason in {2, 7} shows no words, but keeps the guide from losing patience
// during a battle, however long it lasts.
const GuideScene scenes[] = {
    {.id = {1, 1}, .target = [] { return inTheCity(Barrack); }, .done = isOpen<CampWindow>, .shaded = true},
    {.id = {1, 2},
     .target = in<&CampWindow::getUpgradeButton>,
     .done = isOrdered,
     .arrow = Arrow::Right,
     .about = "jianzhu_cailiao"},
    {.id = {1, 3},
     .target = barracks,
     .done = isOpen<CampWindow>,
     .waits = []() -> const char* {
         // Gives a reason only while the building is under construction. If it isn't even begun,
         // null lets the guide name an unanswered order instead, or count towards its patience.
         return !stands() && isBegun(idOf(Barrack)) ? "KV_NEWHAND13.wait" : nullptr;
     },
     .shaded = true},
    {.id = {1, 4}, .target = in<&CampWindow::getFirstUpgradeBtn>, .done = isTraining, .arrow = Arrow::Below},
    {.id = {1, 5},
     .target = in<&CampWindow::getSpeedUpBtn>,
     .done = [] { return asksForGem() || hasTrained(); },
     .arrow = Arrow::Below},
    {.id = {1, 6},
     .target = [] { return asksForGem() ? AlertMsg->getConfirm() : nullptr; },
     .done = hasTrained,
     .arrow = Arrow::Below,
     .about = "contentPanel"},
    {.id = {1, 7}, .target = in<&CampWindow::getCloseBtn>, .done = isGone<CampWindow>, .arrow = Arrow::Below},

    {.id = {2, 1}, .target = [] { return inTheCity(Pata); }, .done = isOpen<FuBenWindow>, .shaded = true},
    {.id = {2, 2},
     .target = in<&FuBenWindow::getFightButton>,
     .done = isOpen<CampaignWindow>,
     .arrow = Arrow::Below,
     .shaded = true},
    {.id = {2, 3}, .done = isGone<Story>},
    {.id = {2, 4},
     .target = in<&CampaignWindow::getFirstWarBtn>,
     .done = isOpen<Army2War>,
     .arrow = Arrow::Below},
    {.id = {2, 5},
     .target = in<&Army2War::getStrongestButton>,
     .done =
         [] {
             // Looks at the effect and not at the tap: the step is also done when the player has
             // made the attack possible in another way.
             const Widget* attack = in<&Army2War::getAttackButton>();
             return attack && attack->enabled();
         },
     .about = leader},
    {.id = {2, 6}, .target = in<&Army2War::getAttackButton>, .done = isThere<SceneBattle>, .about = leader},
    {.id = {2, 7},
     .done = isThere<BattleAccountWindow>,
     .waits = [] { return isThere<SceneBattle>() ? "" : nullptr; }},
    {.id = {2, 8},
     .target = in<&BattleAccountWindow::getConfirmButton>,
     .done = isGone<SceneBattle>,
     .arrow = Arrow::Below,
     .about = "rewardTxt"},
    {.id = {2, 9},
     .target = in<&CampaignWindow::closeBtn>,
     .done = isGone<CampaignWindow>,
     .arrow = Arrow::Below},
    {.id = {2, 10}, .target = in<&FuBenWindow::closeBtn>, .done = isGone<FuBenWindow>, .arrow = Arrow::Below},

    {.id = {3, 1},
     .target = [] { return &Ui->getCampaignButton(); },
     .done = isOpen<AlehouseWindow>,
     .shaded = true},
    {.id = {3, 2}, .about = waysToRecruit},
    {.id = {3, 3},
     .target = in<&AlehouseWindow::getSecondRecruit>,
     .done = isThere<ObtainGeneralPanel>,
     .shaded = true,
     .about = waysToRecruit},
    {.id = {3, 4},
     .target = ObtainGeneralPanel::shownPicture,
     .done = isGone<ObtainGeneralPanel>,
     .arrow = Arrow::None},
    {.id = {3, 5},
     .target = in<&AlehouseWindow::closeBtn>,
     .done = isGone<AlehouseWindow>,
     .arrow = Arrow::Below},

    {.id = {5, 1}, .target = sceneButton, .done = isSeen<SceneKind::Resource>},
    {.id = {5, 2}, .target = plotOutside<204>, .done = offersField, .shaded = true},
    {.id = {5, 3}, .target = buildButton, .done = isTaken<204>, .waits = untilBuilder, .arrow = Arrow::Below},
    {.id = {5, 4}, .target = plotOutside<203>, .done = offersField, .shaded = true},
    {.id = {5, 5}, .target = buildButton, .done = isTaken<203>, .waits = untilBuilder, .arrow = Arrow::Below},
    {.id = {5, 6}, .target = plotOutside<201>, .done = offersField, .shaded = true},
    {.id = {5, 7}, .target = buildButton, .done = isTaken<201>, .waits = untilBuilder, .arrow = Arrow::Below},
    {.id = {5, 8},
     .target = []() -> Widget* {
         // The layer exists only at times, so its button must be fetched anew on each call.
         const CityResource* land = CityResource::getResourceLayer();
         return land ? &land->getHomeButton() : nullptr;
     },
     .done = isSeen<SceneKind::City>,
     .shaded = true},

    {.id = {6, 1},
     .target = [] { return &UILeftLayer->getTaskButton(); },
     .done = isOpen<TaskWindow>,
     .arrow = Arrow::Right,
     .shaded = true},
    {.id = {6, 2},
     .target = in<&TaskWindow::getLastCollectBtn>,
     .done = isRewarded<firstMission>,
     .shaded = true},
    {.id = {6, 3},
     .target = in<&TaskWindow::getLastCollectBtn>,
     .done = isRewarded<secondMission>,
     .shaded = true},
    {.id = {6, 4}, .target = in<&TaskWindow::getCloseBtn>, .done = isGone<TaskWindow>, .arrow = Arrow::Below},
    {.id = {7, 1}},

    {.id = {10, 1}, .target = sceneButton, .done = isSeen<SceneKind::Resource>, .shaded = true},
    {.id = {10, 2}, .target = sceneButton, .done = isSeen<SceneKind::World>, .shaded = true},
    {.id = {10, 3}},
    {.id = {10, 4}, .target = onTheLand<&GuideLand::getMyCity>, .arrow = Arrow::None, .shaded = true},
    {.id = {10, 5}, .target = onTheLand<&GuideLand::getFarm>, .arrow = Arrow::None, .shaded = true},
    {.id = {10, 6}, .target = onTheLand<&GuideLand::getOtherCity>, .arrow = Arrow::None, .shaded = true},
    {.id = {10, 7}, .target = sceneButton, .done = isSeen<SceneKind::City>, .shaded = true},

    {.id = {11, 1},
     .target = [] { return inTheCity(Academy); },
     .done = isOpen<CollegeWindow>,
     .shaded = true},
    {.id = {11, 2},
     .target = in<&CollegeWindow::getResearchTab>,
     .done = [] { return in<&CollegeWindow::getFirstToggleBtn>() != nullptr; },
     .arrow = Arrow::Below},
    {.id = {11, 3},
     .target = in<&CollegeWindow::getFirstToggleBtn>,
     .done = [] { return in<&CollegeWindow::getFirstResearch>() != nullptr; },
     .arrow = Arrow::Below},
    {.id = {11, 4},
     .target = in<&CollegeWindow::getFirstResearch>,
     .done = [] { return !TechnologyData->actions().empty(); },
     .arrow = Arrow::None},
};

}  // namespace

// Takes the id of a site, such as idOf(Barrack) or plot 204. The level covers finished buildings,
// the action a first construction, whose level is still 0.
bool isBegun(int construction) {
    return CityData->at(construction).level > 0 || CityData->actions().find(construction);
}

// Asks for the same three payments as the recruit page: a free turn, a card, or gems. Having
// exactly the price is enough.
bool canRecruitSecond() {
    const Row price = DBCManager->get("Recruit", secondTier);
    return GeneralData->freeRecruits(secondTier) > 0 || StorageData->count(price.integer("PropID")) > 0 ||
           UserData->gems() >= price.integer("GemPrice");
}

// The pointer leads into the constant table and stays valid, so the guide may keep it.
// Guide::begin uses the answer unchecked; any step it starts with needs an entry here.
const GuideScene* sceneOf(const GuideStep& step) {
    const auto found = std::ranges::find(scenes, step, &GuideScene::id);
    return found == std::end(scenes) ? nullptr : found;
}

const GuideScene* sceneAfter(const GuideStep& step) {
    // The step must be in the table, since the answer of sceneOf is not checked for null.
    const GuideScene* next = sceneOf(step) + 1;
    // The end of the table is tested first, as there is no entry to read there. Then the next step
    // must be of the same chain or still belong to the newcomers: {6, 4} leads to {7, 1}, but {7,
    // 1} gives null because 10 > 7, and so does {10, 7} because 11 > 7.
    const bool goesOn =
        next != std::end(scenes) && (next->id.chain == step.chain || next->id.chain <= lastChain);
    return goesOn ? next : nullptr;
}

}  // namespace korvalt
