/*
 * Runs the start of the game on a screen of its own in the bottom layer: first the logo, then the
 * castle with a progress bar, then the update. Each step starts the next through a callback, from
 * the logo's last action to showCastle(), from the arrived trees to update(), and from the end of
 * the update to updated(). Only an update that is done calls ready_; the other ends ask the player
 * and then try or ask again. The bar follows the status and progress that the update publishes.
 */
#include "game/login/Startup.h"

#include <algorithm>

#include "base/Format.h"
#include "base/Language.h"
#include "engine/Action.h"
#include "engine/Label.h"
#include "engine/Panel.h"
#include "engine/Sprite.h"
#include "engine/Stage.h"
#include "engine/Theme.h"
#include "game/login/Scenery.h"
#include "host/Device.h"
#include "host/Settings.h"
#include "net/statisticsManager.h"
#include "ui/AlertMsg.h"
#include "ui/Layers.h"

namespace korvalt {
namespace {

// A progress bar with a star at its end, and a line above it that says what is going on.
class UpdateBar : public Widget {
public:
    UpdateBar() {
        setName("UpdateBar");
        setAnchor({0.5f, 0});
        setStick(engine::Stick::Middle, engine::Stick::Low);
        bar_.setPosition(0, barHeight);
        words_.setAnchor({0.5f, 0.5f});
        words_.setPosition(0, wordsHeight);
        show(0);
    }

    // The status doubles as the end of the phrase's key, so a new status needs a phrase
    // "KV_UPDATE_" with its name. The bar stays where it is, except that success fills it.
    void say(std::string_view status) {
        words_.setName(std::string(status));
        words_.setText(phrase("KV_UPDATE_" + std::string(status)));
        if (status == "updateSuc") show(1);
    }

    void say(const SelfUpdate::Progress& progress) {
        std::string count = outOf(progress.pack, progress.packs);
        // While the total isn't known, only the count of packs is shown.
        if (progress.total > 0)
            count += " (" + shortNumber(static_cast<double>(progress.bytes)) + "/" +
                     shortNumber(static_cast<double>(progress.total)) + ")";
        words_.setName("resourcing");
        words_.setText(phrase("KV_UPDATE_resourcing", count));
        // The 1 avoids a division by zero while the total is 0. With no bytes either, the bar then
        // stays at its first frame.
        show(static_cast<double>(progress.bytes) /
             static_cast<double>(std::max<std::int64_t>(1, progress.total)));
    }

private:
    static constexpr int frames = 150;
    static constexpr float length = 580, barHeight = 150, wordsHeight = 184;

    // Takes a part from 0 to 1; anything beyond is clamped to the frames 1 to 150. Half gives
    // frame 75 and puts the star at (0.5 - 0.5) * 580 = 0, the middle of the bar, and the full bar
    // puts it at 290. The star is placed by the frame and not by the part, so it stays at the
    // bar's end.
    void show(double part) {
        const int frame = std::clamp(static_cast<int>(part * frames), 1, frames);
        bar_.gotoAndStop("normal", frame);
        star_.setPosition((static_cast<float>(frame) / frames - 0.5f) * length, barHeight);
    }

    Animation& bar_ = make<Animation>("animation/login/anim_loginloading.xml");
    Animation& star_ = make<Animation>("animation/login/anim_loginbarstar.xml");
    engine::Label& words_ = make<engine::Label>("", engine::stage().theme().types["title_on_board"].style);
};

}  // namespace

Startup::Startup(std::function<void()> ready) : ready_(std::move(ready)) {
    Widget& layer = (*Layers)[Layer::Bottom];
    screen_ = layer.make<Widget>();
    screen_->setName("startup");
    screen_->setAnchor({0, 0});
    screen_->setSize(layer.size());
    screen_->setStick(engine::Stick::Both, engine::Stick::Both);
    showLogo();
}

// The layer holds the screen, so it wouldn't go away along with this object.
Startup::~Startup() {
    if (screen_) screen_->remove();
}

void Startup::showLogo() {
    using namespace engine;
    const Size size = screen_->size();
    auto& cloth = screen_->make<Panel>();
    cloth.setSkin("cloth");
    cloth.setAnchor({0, 0});
    cloth.setSize(size);
    if (const std::string& store = host::settings().store; store.empty() || store == "TX") {
        const Vec2 place{size.width / 2, size.height * 0.2f};
        cloth.make<Sprite>("logo/yingyongbao.png").setPosition(place + Vec2{0, 24});
        cloth.make<Label>(phrase("KV_STORE_EDITION"), stage().theme().types["title_on_board"].style)
            .setPosition(place - Vec2{0, 28});
    }
    auto& logo = cloth.make<Sprite>("logo/logo.png");
    logo.setPosition(size.width / 2, size.height / 1.7f);
    logo.setOpacity(0);
    constexpr float comes = 0.51f, stays = 0.42f, goes = 0.24f;
    // The logo fades in while it rises by 8, stays, and fades out while it rises by 4 more. The
    // castle comes after 0.51 + 0.42 + 0.24 = 1.17 seconds.
    logo.run(sequence(together(fadeIn(comes), moveBy(comes, {0, 8})), delay(stays),
                      together(fadeOut(goes), moveBy(goes, {0, 4})), call([this] { showCastle(); })));
}

void Startup::showCastle() {
    statisticsManager->startup("startupUiInitBegin");
    // Takes away the cloth with the logo and all else on it.
    screen_->removeChildren();
    auto& scenery = screen_->make<Scenery>();
    scenery.setSize(screen_->size());
    auto& bar = screen_->make<UpdateBar>();
    bar.setPosition(screen_->size().width / 2, 0);
    // Both handlers keep a reference to the bar, so it has to stay on the screen as long as they
    // can be called. They are set up before the update starts, so that its first status is shown.
    watch(update_.status, [&bar](std::string_view status) { bar.say(status); });
    watch(update_.progress, [&bar](const SelfUpdate::Progress& progress) { bar.say(progress); });
    // The update begins only when the trees have come up.
    scenery.arrive([this] { update(); });
    statisticsManager->startup("startupUiInitEnd");
}

void Startup::update() {
    update_.start([this](SelfUpdate::End end) { updated(end); });
}

void Startup::updated(SelfUpdate::End end) {
    // The given function is the only one that the dialog gets, and it goes in as its cancel
    // action.
    const auto ask = [](const char* question, std::function<void()> confirmed) {
        AlertMsg->showDialog(question, {.cancel = std::move(confirmed)});
    };
    switch (end) {
        case SelfUpdate::End::Done:
            // Nothing of this object is used after the call.
            return ready_();
        case SelfUpdate::End::Failed:
            return ask("checkNet", [this] { update(); });
        case SelfUpdate::End::NoRoom:
            return ask("KV_NO_ROOM", [this] { update(); });
        case SelfUpdate::End::TooOld:
            // For the store "TX" the page is downloadTX.html under the download address.
            return ask("downloadnew", [this, end] {
                host::device().openAddress(host::settings().downloadUrl + "download" +
                                           host::settings().store + ".html");
                updated(end);  // asks again: the game can't go on without the new version
            });
    }
}

}  // namespace korvalt
