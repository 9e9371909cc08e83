/*
 * Puts a dialog on the screen, moves it and takes it away. Its root waits in waiting_ until
 * place() builds a shield as large as the screen, with the veil and the holder inside, and hands
 * the root to the holder. move() moves only the holder, so the veil fades where it is. place() has
 * to come before move(), which uses the holder unchecked.
 */
#include "ui/Dialog.h"

#include "base/Sound.h"
#include "engine/Action.h"
#include "engine/Panel.h"
#include "engine/Stage.h"
#include "engine/Touches.h"
#include "ui/DialogManager.h"

namespace korvalt {
namespace {

constexpr float slideTime = 0.3f, popTime = 0.2f, flipTime = 0.4f;

}  // namespace

// The base View is made before the members, so it still reads `root` before waiting_ takes it
// over.
Dialog::Dialog(std::unique_ptr<Widget> root, DialogStyle style)
    : View(*root), style_(style), waiting_(std::move(root)) {}

Dialog::Dialog(std::string_view layout, DialogStyle style) : Dialog(loadLayout(layout), style) {}

Dialog::~Dialog() {
    *life_ = false;
    // The veil, the holder and the root are inside the shield and go with it. A dialog that was
    // never placed has no shield, and waiting_ still owns its root.
    if (shield_) shield_->remove();
}

void Dialog::close() { DialogManager->close(*this); }

void Dialog::closeWith(std::string_view button) {
    leadOutWith(button, [this] {
        playEffect("sound/close.wav");
        close();
    });
}

void Dialog::goBackWith(std::string_view button) {
    leadOutWith(button, [this] {
        if (!mayGoBack()) return;
        playEffect("sound/close.wav");
        close();
        wentBack.emit();
    });
}

void Dialog::leadOutWith(std::string_view button, std::function<void()> leave) const {
    Widget* const widget = findWidget(button);
    // A layout may lack the button; BaseWindow asks for both of them whatever its layout holds.
    if (!widget) return;
    widget->setLeadsOut(true);
    widget->onClick(std::move(leave));
}

void Dialog::place() {
    const engine::Size screen = engine::stage().size();
    const auto cover = [&](engine::Widget& parent) -> Widget& {
        auto& widget = parent.make<Widget>();
        widget.setSize(screen);
        widget.setPosition(screen.width / 2, screen.height / 2);
        widget.setStick(engine::Stick::Both, engine::Stick::Both);
        return widget;
    };
    Widget& shield = cover((*Layers)[style_.layer]);
    shield.setTouchable(style_.modal);
    shield_ = shield;
    // The veil is added before the holder, so it lies behind the dialog.
    if (style_.veil) {
        auto& veil = shield.make<engine::Panel>();
        veil.setSkin("veil");
        veil.setSize(screen);
        veil.setStick(engine::Stick::Both, engine::Stick::Both);
        veil.setOpacity(0);
        veil.run(engine::fadeIn(popTime));
        veil_ = veil;
    }
    holder_ = cover(shield);
    if (style_.motion == Motion::Slide) {
        // It comes to rest at the same place, whatever becomes of the window's size meanwhile.
        holder_->setAnchor({0, 0});
        holder_->setPosition(0, 0);
    }
    if (style_.tapCloses) root().onClick([this] { close(); });
    holder_->add(std::move(waiting_));
}

void Dialog::shut() {
    if (!shield_) return;
    // Added last, the cover lies above the dialog and keeps new touches from its buttons while it
    // moves out.
    auto& cover = shield_->make<Widget>();
    cover.setAnchor({0, 0});
    cover.setSize(shield_->size());
    cover.setTouchable(style_.modal);
    if (style_.modal) engine::stage().touches().cancel();
    root().setTouchable(false);
    if (veil_) veil_->run(engine::fadeOut(popTime));
}

void Dialog::move(bool in, std::function<void()> done) {
    using namespace engine;
    const Vec2 rest, below{0, -stage().height()};
    // Closing may come while the dialog still opens. This drops the opening's movement together
    // with its pending `done`, and the way out starts from wherever the holder is.
    holder_->stopActions();
    ActionPtr movement;
    switch (style_.motion) {
        case Motion::None:
            // Here `done` has already run when move() returns.
            return done();
        case Motion::Slide:
            if (in) holder_->setPosition(below);
            movement = moveTo(slideTime, in ? rest : below);
            break;
        case Motion::Pop:
        case Motion::Flip: {
            if (in) holder_->setScale(0);
            // Opening a flip takes 0.4 seconds to grow, but the turn only 0.2, so it is over
            // halfway through. On the way out both take 0.2.
            const float time = style_.motion == Motion::Flip && in ? flipTime : popTime;
            movement = eased(in ? backOut : backIn, scaleTo(time, in ? 1.f : 0.f));
            if (style_.motion == Motion::Flip) movement = together(std::move(movement), flipX(popTime, 360));
            break;
        }
    }
    // `done` runs a frame after the movement, so that the last picture of it is seen.
    holder_->run(sequence(std::move(movement), delay(0), call(std::move(done))));
}

}  // namespace korvalt
