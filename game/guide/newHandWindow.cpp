#include "game/guide/newHandWindow.h"

#include <algorithm>

#include "base/GameData.h"
#include "base/LocalStore.h"
#include "base/Strings.h"
#include "base/Timers.h"
#include "engine/Button.h"
#include "engine/Stage.h"
#include "engine/Touches.h"
#include "game/academy/CollegeWindow.h"
#include "game/army/CampWindow.h"
#include "game/challenge/CampaignData.h"
#include "game/challenge/CampaignWindow.h"
#include "game/city/CityBuilding.h"
#include "game/city/CityMap.h"
#include "game/main/MainScreen.h"
#include "game/reward/NewhandGift.h"
#include "game/task/TaskData.h"
#include "game/world/GuideLand.h"
#include "net/Events.h"
#include "net/Transport.h"
#include "net/statisticsManager.h"
#include "protocol/session.pb.h"
#include "state/BattleData.h"
#include "state/CityData.h"
#include "state/GeneralData.h"
#include "state/Requirements.h"
#include "state/SoilderData.h"
#include "state/TechnologyData.h"
#include "state/UserData.h"
#include "ui/AlertMsg.h"
#include "ui/DialogManager.h"
#include "ui/Guide.h"

namespace korvalt {
namespace {

using engine::Rect;
using engine::stage;
using engine::Vec2;

// The guide hears touches before all other listeners.
constexpr int first = 1;

// Times, in steps of the game. A widget must stand still for `settles` before it can be tapped. When there is
// nothing to tap, the player learns the reason after `untilReason`. When there is no reason, the guide begins
// anew after `patience`.
constexpr int settles = 3, untilReason = 40, patience = 120;

// The steps of the guide to the world that happen in the world; the others lead home.
constexpr GuideStep firstInWorld{worldChain, 3}, lastInWorld{worldChain, 6};

// Entries of the local store: the players on this device who have finished or left a guide, joined by "+".
constexpr const char *guidedPlayers = "exitHandtable", *laterGuides = "ReladyTriggerGuide";

bool isNoted(const char* list, const std::string& entry) {
    const auto entries = split(LocalStore->getString(list), "+");
    return std::ranges::count(entries, entry) > 0;
}
void note(const char* list, const std::string& entry) {
    if (!isNoted(list, entry)) LocalStore->put(list, LocalStore->getString(list) + "+" + entry);
}

std::string nameOf(const GuideStep& step, const char* between = "") {
    return std::to_string(step.chain) + between + std::to_string(step.step);
}
std::string markOf(int chain) { return ownKey(chain == worldChain ? "worldGuide" : "collegeGuide"); }

// Whether a box or a talk is open that the player should read first. The window with the step's own target
// doesn't count.
bool isToldSomething(const Widget* target) {
    const Dialog* own = target ? DialogManager->around(*target) : nullptr;
    return DialogManager->find<Dialog>([own](const Dialog& dialog) {
        return &dialog != own && dialog.style().modal && dialog.style().layer >= Layer::Upper;
    });
}

// Whether the server has answered every order on which the next step may depend.
bool isAnswered() {
    return CityData->orders.rests() && SoilderData->orders.rests() && BattleData->orders.rests() &&
           GeneralData->orders.rests() && TaskData->orders.rests();
}

CityMap* boardOf(const Widget& target) {
    for (engine::Node* node = target.parent(); node; node = node->parent())
        if (auto* board = dynamic_cast<CityMap*>(node)) return board;
    return nullptr;
}

// The visible part of the widget, on the screen.
Rect placeOf(const Widget& target) {
    const Rect area = target.area();
    const Vec2 low = target.toScreen({area.x, area.y}), high = target.toScreen({area.right(), area.top()});
    Rect place{low.x, low.y, high.x - low.x, high.y - low.y};
    for (const engine::Node* node = target.parent(); node; node = node->parent())
        if (node->clips()) place = place.cut(node->screenFrame());
    return place.cut({0, 0, stage().size().width, stage().size().height});
}

void bringIntoSight(const Widget& target) {
    if (CityMap* board = boardOf(target)) return board->lookAt(target);
    for (engine::Node* node = target.parent(); node; node = node->parent())
        if (auto* list = dynamic_cast<engine::ScrollView*>(node);
            list && !list->screenFrame().contains(target.screenFrame().centre()))
            list->reveal(target);
}

bool rests(const Rect& now, const Rect& before) {
    constexpr float close = 0.5f;
    return (Vec2{now.x, now.y} - Vec2{before.x, before.y}).length() < close &&
           (Vec2{now.width, now.height} - Vec2{before.width, before.height}).length() < close;
}

// The nameplate of a building belongs to it; null for other widgets.
const Widget* plateOf(const Widget& target) {
    const auto* building = dynamic_cast<const CityBuilding*>(&target);
    return building ? &building->plate() : nullptr;
}

// Whether a tap on the one does the same as a tap on the other. The row around a button does something else:
// it closes.
bool isOneWith(const Widget& met, const Widget& target) {
    const bool isButton = dynamic_cast<const engine::Button*>(&target);
    return &met == &target || met.isInside(target) || &met == plateOf(target) ||
           (!isButton && target.isInside(met) && met.pressable());
}

std::int64_t soldiers() {
    std::int64_t all = 0;
    for (const auto* some : {&SoilderData->idle(), &SoilderData->hurt()})
        for (const auto& [kind, number] : *some) all += number;
    return all;
}
bool isArmyAsAtFirst() {
    return soldiers() == GameDataInit::soilders && SoilderData->actions(Building::Barrack).empty() &&
           SoilderData->actions(Building::Barrack2).empty();
}

// Whether the academy is built, nothing was ever researched, and the player can pay for the first research.
bool isReadyForResearch() {
    constexpr int castle = 4;
    const auto all = TechnologyData->all();
    if (CityData->level(Building::Castle) != castle || CityData->level(Building::Academy) == 0 ||
        !TechnologyData->actions().empty() || all.empty())
        return false;
    const auto needs = requirementsOf(TechnologyData->nextLevel(all.front()));
    return std::ranges::all_of(all, [](Technology type) { return TechnologyData->level(type) == 0; }) &&
           std::ranges::all_of(needs, &Requirement::met);
}

}  // namespace

Guide::Guide() {
    watch(stateComing, [this] { awaitsState_ = true; });
    hold(Transport->on([this](const pb::SseInit& message) {
        guideComplete_ = message.guidecomplete();
        // The server sends this message again when the newcomers' gift is taken; only the first one after a
        // login counts.
        if (std::exchange(awaitsState_, false)) decide();
        Config->dispather.send(newplayerInit);
    }));
    watch(disconnected, [this] { stop(); });
    watch(guideMoment, [this](GuideMoment moment) { hear(moment); });
    watch(hideNewHandMark, [this] { shut(); });
    watch(guideTargetTapped, [this] {
        if (scene_ && scene_->target && !scene_->done) next();
    });
    watch(collegeGuide, [this] {
        if (isReadyForResearch()) beginLater({researchChain, 1});
    });
    watch(worldGuide, [this] {
        constexpr int opensAt = 3;
        if (UserData->level() == opensAt)
            beginLater(Ui->isInWorld() ? firstInWorld : GuideStep{worldChain, 1});
    });
    hold(stage().touches().listen(first, [this](engine::TouchPhase phase, const engine::Touch& touch) {
        const Widget* met =
            phase == engine::TouchPhase::Began ? stage().touches().find(touch.point) : nullptr;
        if (!met || lets(*met)) return false;
        const bool looksAlive =
            met->enabled() && met->pressable() && !stage().touches().hasJustCome(touch.point);
        if (target_ && looksAlive) AlertMsg->showFloatMsg(phrase("KV_GUIDE_FIRST"));
        return true;
    }));
}

void Guide::restoreOriginal() { stop(); }

std::optional<GuideStep> Guide::firstStep() {
    constexpr int grown = 3, firstReward = 209001, sawmill = 204, mine = 201;
    const int barracks = idOf(Building::Barrack);
    if (CityData->level(Building::Castle) >= grown || TaskData->isRewarded(firstReward)) return {};
    if (!isBegun(barracks)) return GuideStep{1, 1};
    if (CityData->at(barracks).level == 0 || isArmyAsAtFirst()) return GuideStep{1, 3};
    if (!CampaignData->hasFoughtFirst()) return GuideStep{2, 1};
    if (GeneralData->count() == 1 && canRecruitSecond()) return GuideStep{3, 1};
    if (!isBegun(sawmill)) return GuideStep{5, 1};
    return isBegun(mine) ? GuideStep{6, 1} : GuideStep{5, 6};
}

void Guide::decide() {
    const bool wasLed = Config->guideStep.has_value();
    stop();
    const auto step = guideComplete_ || isNoted(guidedPlayers, Config->prefix()) ? std::nullopt : firstStep();
    if (step) {
        DialogManager->closeAll();
        if (step->chain == 5 && step->step > 1 && Config->scene == SceneKind::City) Ui->toResource();
        return begin(*step);
    }
    Config->guideStep.reset();
    if (wasLed) {
        Config->dispather.send(intoGuide);
        Config->dispather.send(finishNewplayer);
    }
    if (!guideComplete_) showNewcomersGift();
}

void Guide::beginLater(const GuideStep& step) {
    if (scene_ || awaitsState_ || starting_ || isNoted(laterGuides, markOf(step.chain))) return;
    starting_ = setTimeout(
        [this, step] {
            starting_.reset();
            // The finger that has started this is still on the city; its touch must do nothing more there.
            stage().touches().cancel();
            if (Config->scene != SceneKind::City && step != firstInWorld) Ui->toCity();
            begin(step);
        },
        0);
}

void Guide::begin(const GuideStep& step) {
    first_ = step;
    overlay_.emplace([this] { askToLeave(); });
    following_ = addEnterFrame([this] { follow(); });
    show(*sceneOf(step));
    Config->dispather.send(intoGuide);
}

void Guide::show(const GuideScene& scene) {
    scene_ = &scene;
    Config->guideStep = scene.id;
    idle_ = waited_ = 0;
    shut();
    statisticsManager->web("newhand_" + nameOf(scene.id, "_"));
}

void Guide::next() {
    const GuideStep done = scene_->id;
    // A player who was in the world already wants to stay there, so the guide ends without leading him home.
    const bool stays = first_ == firstInWorld && done == lastInWorld;
    const GuideScene* scene = stays ? nullptr : sceneAfter(done);
    if (!scene) return end(done.chain == lastChain ? "newhand_beginGame" : "newhand_touchend");
    // At the end of a chain, the next one depends on what the player has already.
    if (const auto step =
            scene->id.chain == done.chain || scene->id.chain == lastChain ? std::nullopt : firstStep())
        scene = sceneOf(*step);
    show(*scene);
}

void Guide::end(const std::string& event) {
    const int chain = scene_->id.chain;
    stop();
    Config->guideStep.reset();
    statisticsManager->web(event);
    if (chain <= lastChain) {
        note(guidedPlayers, Config->prefix());
        showNewcomersGift();
    } else {
        note(laterGuides, markOf(chain));
    }
    Config->dispather.send(intoGuide);
    Config->dispather.send(finishNewplayer);
}

void Guide::stop() {
    awaitsState_ = false;
    starting_.reset();
    if (!scene_) return;
    scene_ = nullptr;
    target_ = {};
    following_.reset();
    overlay_.reset();
    letScroll();
}

// Lets the lists scroll again that were fixed for the guide.
void Guide::letScroll() {
    Ui->getMenuContainer().setDirection(engine::ScrollView::Direction::Horizontal);
    if (const auto* camp = DialogManager->find<CampWindow>(); camp && camp->getCampPanel())
        camp->getCampPanel()->setScrollEnabled(true);
    if (const auto* campaign = DialogManager->find<CampaignWindow>(); campaign && campaign->getContentView())
        campaign->getContentView()->setScrollEnabled(true);
    if (const auto* college = DialogManager->find<CollegeWindow>(); college && college->getCollegePanel())
        college->getCollegePanel()->setScrollEnabled(true);
}

void Guide::hear(GuideMoment moment) {
    if (!scene_) return;
    if (scene_->done ? scene_->done() : moment == GuideMoment::NewHand) next();
}

void Guide::follow() {
    if (scene_->done && scene_->done()) return next();
    overlay_->show(look());
    if (idle_ > patience) giveUpStep();
}

GuideSight Guide::look() {
    Widget* target = scene_->target ? scene_->target() : nullptr;
    target_ = {};
    aside_ = isToldSomething(target);
    if (aside_) {
        idle_ = 0;
        return {};
    }
    GuideSight sight{.canLeave = scene_->id.chain != worldChain};
    if (target && canBeTapped(*target)) {
        target_ = *target;
        const Widget* plate = plateOf(*target);
        sight.opening = plate ? place_.with(placeOf(*plate)) : place_;
        sight.arrow = scene_->arrow;
        sight.shaded = scene_->shaded;
    }
    if (target_ || (!scene_->target && !scene_->done)) {
        idle_ = waited_ = 0;
        sight.words = phrase("KV_NEWHAND" + nameOf(scene_->id));
        const Dialog* window = target_ ? DialogManager->around(*target_) : DialogManager->topDialog();
        const Widget* about = window && scene_->about ? window->find(scene_->about) : nullptr;
        if (about) sight.about = placeOf(*about);
        if (!scene_->done)
            sight.goesOn = phrase(scene_->id.chain == lastChain ? "KV_GUIDE_BEGIN" : "KV_GUIDE_CONTINUE");
        return sight;
    }
    const char* reason = scene_->waits ? scene_->waits() : nullptr;
    if (!reason && !isAnswered()) reason = "KV_GUIDE_ANSWER";
    if (!reason) {
        ++idle_;
        return {};
    }
    idle_ = 0;
    if (*reason && ++waited_ > untilReason) sight.words = phrase(reason);
    sight.canLeave &= waited_ > untilReason || !*reason;
    return sight;
}

bool Guide::canBeTapped(const Widget& target) {
    const Dialog* window = DialogManager->around(target);
    if (!target.onStage() || !target.shown() || (window && !window->isFullOpened())) return false;
    bringIntoSight(target);
    const Rect place = placeOf(target);
    rested_ = rests(place, place_) ? rested_ + 1 : 0;
    if (rested_ == 0) place_ = place;
    const CityMap* board = boardOf(target);
    if (rested_ < settles || (board && !board->takesTaps())) return false;
    const engine::Touches& touches = stage().touches();
    const Widget* met = touches.find(place_.centre());
    return met && isOneWith(*met, target) && met->enabled() && met->pressable() &&
           !touches.hasJustCome(place_.centre());
}

bool Guide::lets(const Widget& met) const {
    if (!scene_) return !awaitsState_ || isToldSomething(nullptr);
    return aside_ || overlay_->has(met) || (target_ && isOneWith(met, *target_));
}

void Guide::shut() {
    target_ = {};
    rested_ = 0;
    if (overlay_) overlay_->show({});
}

// The step can't be done any more: a request was refused, say, or a window closed too early.
void Guide::giveUpStep() {
    const int chain = scene_->id.chain;
    DialogManager->closeAll();
    if (Config->scene != SceneKind::City) Ui->toCity();
    if (chain == worldChain)
        end("newhand_touchend");
    else
        decide();
}

void Guide::askToLeave() {
    AlertMsg->showDialog(scene_->id.chain <= lastChain ? "KV_ISEXIT_NEWHAND" : "KV_ISEXIT_LATER",
                         {.ok = [this] { end("newhandexit_" + nameOf(scene_->id, "_")); },
                          .stands = [this, scene = scene_] { return scene_ == scene; },
                          .invitesToCancel = true});
}

}  // namespace korvalt
