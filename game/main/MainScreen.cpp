/*
 * Puts together the main screen and leads the player from scene to scene. A login runs through
 * enter(), which builds the bars and then shows a scene; leave() takes both away. Scene changes
 * pass through show(), which swaps the widget, records the kind in Config->scene and updates the
 * button and the top bars from it. changeScene() is the way round that also informs the guide,
 * while change() goes straight to a scene and looks after the music. Chat events are handed on to
 * the preview.
 */
#include "game/main/MainScreen.h"

#include <utility>

#include "base/GameData.h"
#include "base/Language.h"
#include "base/Sound.h"
#include "base/Timers.h"
#include "engine/Picture.h"
#include "engine/Stage.h"
#include "game/main/LeftColumn.h"
#include "net/Events.h"
#include "state/ChatModel.h"
#include "state/UnionData.h"
#include "state/UserData.h"
#include "ui/AlertMsg.h"
#include "ui/DialogManager.h"
#include "ui/Guide.h"
#include "ui/Layers.h"
#include "ui/Scenes.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

constexpr int belowNotices = -2;

// Milliseconds for which the scene button waits: a short time, so that a double tap doesn't lead through two
// scenes, and the longest time for the map's answer, which may be lost.
constexpr double settles = 50, longestAnswer = 5000;

// Pictures that are loaded while the game server lets the player in, and kept, so that neither the inner nor
// the outer city is black at first.
constexpr const char* cityPictures[] = {"map/cityScene.png",
                                        "animation/scene/cityScene.png",
                                        "ui/main_screen0.png",
                                        "atlas/lords.png",
                                        "atlas/activities.png",
                                        "animation/gem.png",
                                        "map/resource.png",
                                        "atlas/map.png",
                                        "icon/common/huichenganniu.png"};

struct Sign {
    const char *name, *picture;
};
// The scene to which the button leads.
SceneKind sceneAfter(SceneKind scene) {
    // The way is inner city, outer city, world and back. A player below the level for the world
    // goes from the outer city straight home, so the same button has another sign for him.
    if (scene == SceneKind::City) return SceneKind::Resource;
    const bool toWorld = scene == SceneKind::Resource && UserData->level() >= GameDataWorldMap::unlocklevel;
    return toWorld ? SceneKind::World : SceneKind::City;
}

Sign signOf(SceneKind scene) {
    switch (scene) {
        case SceneKind::City:
            return {"KV_IN_CITY", "image/zhuUI/qieneicheng.png"};
        case SceneKind::Resource:
            return {"KV_OUT_CITY", "image/zhuUI/qiewaicheng.png"};
        case SceneKind::World:
            return {"KV_World", "image/zhuUI/qieshijie.png"};
    }
    return {};
}

}  // namespace

MainScreen::MainScreen() {
    watch(loginServerBegin, [this] {
        pictures_.clear();
        for (const char* picture : cityPictures)
            pictures_.push_back(engine::stage().pictures().prepare(picture));
    });
    watch(stateComing, [this] { enter(); });
    // A new level can open the world, and then the button in the outer city leads elsewhere.
    watch(UserData->risen, [this](const auto&...) {
        if (screen_) showSceneButton();
    });
    watch(sceneWanted,
          [this](SceneKind scene) { scene == SceneKind::World ? leadToWorld() : change(scene); });
    watch(LanguageManager->changed, [this] {
        if (screen_) showBars();
    });
    watch(ChatModel->arrived, [this](const ChatLine& line) {
        if (!line.isBroken) showChat(line);
    });
    watch(entryGameOk, [this] { chat_.clear(); });
    watch(UnionData->left, [this] { chat_.forget(ChatChannel::Union); });
    watch(ChatModel->takenBack, [this](const ChatLine& line) { chat_.forget(line); });
}

void MainScreen::enter() {
    // Without old bars, showBars() unfolds the queues, as a login should. The bars have to stand
    // before show(), which does nothing without a screen and uses the scene button.
    bars_.reset();
    showBars();
    // After a lost connection the player returns to the scene where he was, but the guide begins in the city.
    show(Config->guideStep ? SceneKind::City : Config->scene);
    playGameBackMusic();
}

void MainScreen::leave() {
    // Both subscriptions call back into the scene button, which goes with the screen, so they end
    // first.
    drawn_.reset();
    patience_.reset();
    bars_.reset();
    pictures_.clear();
    for (auto* shown : {&scene_, &screen_})
        if (*shown) (*shown)->remove();
}

void MainScreen::showBars() {
    // This must be read before the bars are dropped. After a change of language the queues stay
    // folded or open as the player left them.
    const bool queuesOpen = !bars_ || bars_->queues.isOpen();
    bars_.reset();
    if (screen_) screen_->remove();
    const View screen = View((*Layers)[Layer::Middle]).fillWith("zhuUI_neicheng");
    screen_ = screen.root();
    screen_->setZ(belowNotices);
    bars_.emplace(screen, queuesOpen);
    UILeftLayer->show(screen);
    chat_.show(screen.view("chatText"));
    screen.onSafeClick("Button_liaotian",
                       [this] { openWindow("NChatWindow", {.tab = static_cast<int>(chat_.channel())}); });
    sceneButton_ = screen.get<engine::Button>("Button_qiehuan");
    sceneButton_->onClick([this] { changeScene(Config->scene); });
    showSceneButton();
    showTop();
}

// The world map has a bar of its own.
void MainScreen::showTop() {
    View(*screen_).show("Panel_shangbu", !isInWorld());
    bars_->world.show(isInWorld());
}

void MainScreen::showSceneButton() {
    const Sign leads = signOf(sceneAfter(Config->scene));
    sceneButton_->setPictures(leads.picture);
    View(*sceneButton_).text("Label", phrase(leads.name));
}

void MainScreen::changeScene(SceneKind left) {
    const SceneKind next = sceneAfter(left);
    // Going from the outer city to the inner one means that the world is still closed. The
    // exchange comes last in the condition, so the flag is set only when the message is really
    // shown.
    if (left == SceneKind::Resource && next == SceneKind::City && !std::exchange(knowsOfWorld_, true))
        AlertMsg->showFloatMsg(phrase("KV_World_Limit", GameDataWorldMap::unlocklevel));
    change(scenes_.contains(next) ? next : SceneKind::City);
    tellGuide(GuideMoment::ChangeScene);
}

void MainScreen::leadToWorld() {
    // Here the player has asked for the world, so he is told each time, whatever knowsOfWorld_
    // says.
    if (UserData->level() < GameDataWorldMap::unlocklevel)
        return AlertMsg->showFloatMsg(phrase("KV_World_Limit", GameDataWorldMap::unlocklevel));
    DialogManager->closeAll();
    if (!isInWorld()) toWorld();
}

void MainScreen::change(SceneKind scene) {
    const bool wasInWorld = isInWorld();
    show(scene);
    // The inner and the outer city have the same music, which goes on.
    if (isInWorld() != wasInWorld) playGameBackMusic();
}

void MainScreen::show(SceneKind scene) {
    if (!screen_) return;
    // The wait begins before the scene is made, so that a battleFieldFinish sent during the making
    // is heard too.
    holdSceneButton(scene);
    playEffect("sound/1.mp3");
    if (scene_) scene_->remove();
    // The kind is set before the scene is made and before the two calls below, which read it. A
    // kind without a maker leaves the layer without a scene.
    Config->scene = scene;
    if (const auto made = scenes_.find(scene); made != scenes_.end())
        scene_ = made->second((*Layers)[Layer::Bottom]);
    showSceneButton();
    showTop();
}

void MainScreen::holdSceneButton(SceneKind scene) {
    const bool world = scene == SceneKind::World;
    const auto free = [this] {
        sceneButton_->setTouchable(true);
        sceneButton_->comeAnew();  // it leads to another scene now
        drawn_.reset();
        patience_.reset();
    };
    sceneButton_->setTouchable(false);
    // For the world, whichever comes first, the drawn map or the 5 seconds, frees the button and
    // ends the other wait. For a city the empty subscription drops a watch left over from the
    // world, and 50 milliseconds are enough.
    drawn_ = world ? Config->dispather.watch(battleFieldFinish, free) : Subscription();
    patience_ = setTimeout(free, world ? longestAnswer : settles);
}

Widget& MainScreen::getCampaignButton() const {
    getMenuContainer().setDirection(engine::ScrollView::Direction::None);
    getMenuContainer().scrollTo({0, 0});
    return View(*screen_).get("Button_zhengzhan");
}

void MainScreen::restoreOriginal() {
    chat_.clear();
    knowsOfWorld_ = false;
}

}  // namespace korvalt
