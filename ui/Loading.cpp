#include "ui/Loading.h"

#include <algorithm>

#include "engine/Panel.h"
#include "ui/Animation.h"
#include "ui/Layers.h"
#include "ui/View.h"

namespace korvalt {
namespace {

constexpr float secondsUntilSpinner = 0.4f;

int swordsmen = 0;

// One thing that moves tells enough: the small spinner rests while a swordsman runs.
void showSpinners() {
    for (const auto& overlay : (*Layers)[Layer::Top].children())
        if (engine::Node* spinner = overlay->find("anim_itemb")) spinner->setVisible(swordsmen == 0);
}

void endSwordsman(const engine::Handle<Widget>& overlay) {
    --swordsmen;
    if (!overlay) return;  // the whole screen has gone
    overlay->remove();
    showSpinners();
}

// The origin of both models is the upper left corner of their pictures.
void play(std::string_view model, float size, Widget& overlay) {
    const engine::Vec2 middle{overlay.size().width / 2, overlay.size().height / 2};
    overlay.make<Animation>(model).setPosition(middle + engine::Vec2{-size / 2, size / 2});
}

}  // namespace

void RequestLoading::show(bool masked) {
    if (!overlay_) {
        Widget& overlay = (*Layers)[Layer::Top].make<Widget>();
        overlay.setAnchor({0, 0});
        overlay.setSize((*Layers)[Layer::Top].size());
        overlay.setStick(engine::Stick::Both, engine::Stick::Both);
        overlay.after(secondsUntilSpinner, [&overlay] {
            play("animation/anim_itemb.xml", 64, overlay);
            showSpinners();
        });
        overlay_ = overlay;
    }
    if (masked) overlay_->setTouchable(true);
}

void RequestLoading::hide() {
    if (overlay_) overlay_->remove();
}

Sceneloading::Sceneloading() {
    Widget& layer = (*Layers)[Layer::Upper];
    auto& overlay = layer.make<engine::Panel>();
    overlay.setName("sceneloading");
    overlay.setSkin("veil");
    overlay.setSize(layer.size());
    overlay.setStick(engine::Stick::Both, engine::Stick::Both);
    overlay.setTouchable(true);
    play("animation/anim_sword.xml", 192, overlay);
    overlay_ = overlay;
    ++swordsmen;
    showSpinners();
}

Sceneloading::~Sceneloading() { endSwordsman(overlay_); }

FullScreenloading::FullScreenloading() {
    overlay_ = (*Layers)[Layer::Highest].add(loadLayout("request_loading_1"));
    Widget& background = View(*overlay_).get("bg");
    background.setScale(std::max(1.f, overlay_->size().height / background.size().height));
    overlay_->make<Animation>("animation/login/anim_loginfront.xml").setPosition(0, 0);
    play("animation/anim_sword.xml", 192, *overlay_);
    ++swordsmen;
    showSpinners();
}

FullScreenloading::~FullScreenloading() { endSwordsman(overlay_); }

}  // namespace korvalt
