#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/Config.h"
#include "base/Module.h"
#include "base/Watcher.h"
#include "engine/Button.h"
#include "engine/Handle.h"
#include "engine/Picture.h"
#include "engine/ScrollView.h"
#include "game/main/BottomMenu.h"
#include "game/main/ChatPreview.h"
#include "game/main/QueueMenu.h"
#include "game/main/TopBar.h"
#include "game/world/WorldPanel.h"

namespace korvalt {

// What the player sees between windows: one scene at a time, and above it the bars and menus. All of it is
// made anew when the game server lets the player in.
class MainScreen : Watcher {
public:
    MainScreen();

    // Adds a scene. Kinds that were never added are left out on the way round.
    template <class T>
    void addScene(SceneKind kind) {
        scenes_[kind] = [](Widget& layer) -> Widget& { return layer.make<T>(); };
    }

    // Goes on from the given scene to the next: from the inner city to the outer city, from there to the
    // world map, and from there back to the inner city.
    void changeScene(SceneKind left);
    void toResource() { changeScene(SceneKind::City); }
    void toWorld() { changeScene(SceneKind::Resource); }
    // The inner city, from wherever the player is.
    void toCity() { change(SceneKind::City); }
    bool isInWorld() const { return Config->scene == SceneKind::World; }
    bool isInResource() const { return Config->scene == SceneKind::Resource; }

    // Removes the whole screen, since the player goes back to the login.
    void leave();

    void showChat(const ChatLine& line) { chat_.add(line); }

    // What the guide points at, once the player is in.
    engine::Button& getSceneButton() const { return *sceneButton_; }
    engine::ScrollView& getMenuContainer() const { return bars_->menu.container(); }
    // Also scrolls the menu to this button and holds it there, until the guide lets getMenuContainer() scroll
    // again.
    Widget& getCampaignButton() const;

    void restoreOriginal();

private:
    struct Bars {
        Bars(View screen, bool queuesOpen)
            : top(screen), world(screen), queues(screen, queuesOpen), menu(screen) {}
        TopBar top;
        WorldPanel world;
        QueueMenu queues;
        BottomMenu menu;
    };

    void enter();
    void leadToWorld();
    void showBars();
    void showSceneButton();
    void showTop();
    void change(SceneKind scene);
    void show(SceneKind scene);
    // Disables the button until the scene is ready.
    void holdSceneButton(SceneKind scene);

    std::map<SceneKind, std::function<Widget&(Widget& layer)>> scenes_;
    engine::Handle<Widget> scene_, screen_;
    engine::Handle<engine::Button> sceneButton_;
    std::optional<Bars> bars_;
    std::vector<engine::Picture> pictures_;
    ChatPreview chat_;
    bool knowsOfWorld_ = false;      // the player has read, since the login, at which level the world opens
    Subscription drawn_, patience_;  // each ends the scene button's wait: map drawn, time up
};

inline constinit Module<MainScreen> Ui;

}  // namespace korvalt
