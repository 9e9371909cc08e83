#include "ui/Loading.h"

#include <algorithm>

#include "engine/Panel.h"
#include "ui/Animation.h"
#include "ui/Layers.h"
#include "ui/View.h"

namespace korvalt {
namespace {

constexpr float secondsUntilSpinner = 0.4f;
// In seconds. An answer that takes longer than `longestMask` won't come any more, and connecting gives up by
// itself before `longestCover`.
constexpr float longestMask = 15, longestCover = 30;
constexpr char masking[] = "mask";

// One thing that moves is enough: the small spinners are hidden while a swordsman runs.
void showSpinners() {
    const auto& overlays = (*Layers)[Layer::Waiting].children();
    const bool runs =
        std::ranges::any_of(overlays, [](auto& overlay) { return overlay->find("anim_sword"); });
    for (const auto& overlay : overlays)
        if (engine::Node* spinner = overlay->find("anim_itemb")) spinner->setVisible(!runs);
}

void end(const engine::Handle<Widget>& overlay) {
    if (!overlay) return;  // its time was over
    overlay->remove();
    showSpinners();
}

void endAfter(float seconds, Widget& overlay) {
    overlay.every([&overlay] { end(overlay); }, seconds, masking);
}

// The origin of both models is the upper left corner of their pictures.
void play(std::string_view model, float size, Widget& overlay) {
    const engine::Vec2 middle{overlay.size().width / 2, overlay.size().height / 2};
    overlay.make<Animation>(model).setPosition(middle + engine::Vec2{-size / 2, size / 2});
}

}  // namespace

void RequestLoading::show(bool masked) {
    if (!overlay_) {
        Widget& overlay = (*Layers)[Layer::Waiting].make<Widget>();
        overlay.setAnchor({0, 0});
        overlay.setSize((*Layers)[Layer::Waiting].size());
        overlay.setStick(engine::Stick::Both, engine::Stick::Both);
        overlay.after(secondsUntilSpinner, [&overlay] {
            play("animation/anim_itemb.xml", 64, overlay);
            showSpinners();
        });
        overlay_ = overlay;
    }
    if (!masked) return;
    overlay_->setTouchable(true);
    endAfter(longestMask, *overlay_);
}

void RequestLoading::hide() {
    if (overlay_) overlay_->remove();
}

Sceneloading::Sceneloading() {
    Widget& layer = (*Layers)[Layer::Waiting];
    auto& overlay = layer.make<engine::Panel>();
    overlay.setName("sceneloading");
    overlay.setSkin("veil");
    overlay.setSize(layer.size());
    overlay.setStick(engine::Stick::Both, engine::Stick::Both);
    overlay.setTouchable(true);
    play("animation/anim_sword.xml", 192, overlay);
    endAfter(longestCover, overlay);
    overlay_ = overlay;
    showSpinners();
}

Sceneloading::~Sceneloading() { end(overlay_); }

FullScreenloading::FullScreenloading() {
    overlay_ = (*Layers)[Layer::Waiting].add(loadLayout("request_loading_1"));
    overlay_->make<Animation>("animation/login/anim_loginfront.xml").setPosition(0, 0);
    play("animation/anim_sword.xml", 192, *overlay_);
    endAfter(longestCover, *overlay_);
    showSpinners();
}

FullScreenloading::~FullScreenloading() { end(overlay_); }

}  // namespace korvalt
