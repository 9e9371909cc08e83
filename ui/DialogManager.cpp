/*
 * Takes each dialog from waiting through opening, open and closing to closed, and owns it on the
 * way. A shown dialog passes through add() to open(), at once or when openNext() picks it; close()
 * starts its way out, and finish() ends it and asks openNext() for another. state_ changes before
 * the dialog's own callbacks run, because these may open or close dialogs themselves. What is
 * closed stays in gone_ until the scheduler runs the burial, so references to it outlast the call
 * that closed it.
 */
#include "ui/DialogManager.h"

#include <algorithm>
#include <utility>

#include "engine/Stage.h"
#include "host/Protect.h"
#include "ui/BaseWindow.h"
#include "ui/Guide.h"

namespace korvalt {
namespace {

// A dialog's own mistake must not leave the manager's lists half done.
template <class Callback>
void guarded(Callback callback) {
    host::protect(callback, "A dialog that opens or closes");
}

}  // namespace

Dialogs::Dialogs() = default;
// The burial refers to this manager and must not run after it.
Dialogs::~Dialogs() { engine::stage().scheduler().cancel(burial_); }

void Dialogs::add(std::unique_ptr<Dialog> added) {
    Dialog& dialog = *added;
    dialogs_.push_back(std::move(added));
    if (dialog.style_.stacked)
        open(dialog);
    else
        openNext();
}

void Dialogs::openNext() {
    Dialog* next = nullptr;
    for (auto& dialog : dialogs_) {
        // One that is still closing also holds back the queue, as it stays in dialogs_ until
        // finish().
        if (dialog->state_ != Dialog::State::Waiting) return;
        // The smallest priority comes first, -1 before 2. Among equals the one made first wins,
        // since only a smaller number replaces it.
        if (!next || dialog->style_.priority < next->style_.priority) next = dialog.get();
    }
    if (next) open(*next);
}

void Dialogs::open(Dialog& dialog) {
    dialog.state_ = Dialog::State::Opening;
    dialog.order_ = ++lastOrder_;
    dialog.place();
    guarded([&] { dialog.postInit(); });
    if (dialog.state_ != Dialog::State::Opening) return;  // it closed itself
    const bool isWindow = dynamic_cast<BaseWindow*>(&dialog) != nullptr;
    if (isWindow) Config->dispather.send(hideNewHandMark);
    // Without motion this runs before move() returns. A dialog closed on its way in never gets
    // here.
    dialog.move(true, [&dialog, isWindow] {
        dialog.state_ = Dialog::State::Open;
        DialogManager->restWhatIsCovered();
        guarded([&] { dialog.openedCallback(); });
        dialog.opened.emit();
        if (isWindow) tellGuide(GuideMoment::WindowOpen);
        if (dialog.style_.motion == Motion::Pop || dialog.style_.motion == Motion::Flip)
            tellGuide(GuideMoment::Prompt);
    });
}

void Dialogs::raise(Dialog& dialog) {
    const auto covers = [&](const auto& other) {
        return other->isOpened() && other->order_ > dialog.order_ &&
               other->style_.layer == dialog.style_.layer;
    };
    if (!dialog.isOpened() || std::ranges::none_of(dialogs_, covers)) return;
    dialog.order_ = ++lastOrder_;
    Widget& shield = *dialog.shield_;
    // As the last child, the shield lies above its siblings. The parent is looked up before the
    // argument is evaluated, so detach() cannot take it away too early.
    shield.parent()->add(shield.detach());
    // The callback is empty, so that nobody hears a second time that the dialog is open.
    if (dialog.isFullOpened()) dialog.move(true, [] {});
}

void Dialogs::close(Dialog& dialog) {
    // This counts on Closing and Closed being the last states. A second close(), even from
    // preCloseCallback(), ends here.
    if (dialog.state_ >= Dialog::State::Closing) return;
    const bool wasShown = dialog.state_ != Dialog::State::Waiting;
    dialog.state_ = Dialog::State::Closing;
    // What lay under the dialog must be drawn again from the first frame of its leaving.
    restWhatIsCovered();
    dialog.stopWatching();
    dialog.shut();
    guarded([&] { dialog.preCloseCallback(); });
    if (auto* window = dynamic_cast<BaseWindow*>(&dialog)) {
        window->loading.hide();  // nobody waits any more
        tellGuide(GuideMoment::Close);
    }
    if (wasShown)
        dialog.move(false, [this, &dialog] { finish(dialog); });
    else
        finish(dialog);
}

void Dialogs::finish(Dialog& dialog) {
    dialog.state_ = Dialog::State::Closed;
    const auto place =
        std::find_if(dialogs_.begin(), dialogs_.end(), [&](auto& other) { return other.get() == &dialog; });
    // It moves to gone_ before the erase, so `dialog` stays valid below. The first to arrive
    // orders the burial, and later ones share it.
    gone_.push_back(std::move(*place));
    dialogs_.erase(place);
    if (gone_.size() == 1)
        burial_ = engine::stage().scheduler().after(0, [this] { std::exchange(gone_, {}); });
    *dialog.life_ = false;
    guarded([&] { dialog.closeCallback(); });
    dialog.closed.emit();
    if (dialog.shield_) dialog.shield_->remove();
    openNext();
}

// Picks the highest covering dialog that is fully open, by layer first and then by order_. The
// root is given its layer as the cover, and that layer its shield; null lifts an earlier cover
// from the others.
void Dialogs::restWhatIsCovered() const {
    const Dialog* top = nullptr;
    const auto height = [](const Dialog& dialog) { return std::pair(dialog.style_.layer, dialog.order_); };
    for (const auto& dialog : dialogs_)
        if (dialog->style_.covers && dialog->isFullOpened() && (!top || height(*dialog) > height(*top)))
            top = dialog.get();
    engine::stage().root().coverWith(top ? &(*Layers)[top->style_.layer] : nullptr);
    for (const Layer layer : {Layer::Middle, Layer::Upper, Layer::Highest, Layer::Top})
        (*Layers)[layer].coverWith(top && top->style_.layer == layer ? top->shield_.get() : nullptr);
}

void Dialogs::closeAll(bool force) {
    const auto swept = [&](const auto& dialog) { return force || dialog->style_.sweepable; };
    // Those that wait go first, without a callback; otherwise finish() would bring them up while
    // the others close.
    std::erase_if(dialogs_,
                  [&](auto& dialog) { return dialog->state_ == Dialog::State::Waiting && swept(dialog); });
    // close() changes dialogs_, so the loop below needs its own list. If a callback has closed one
    // of these already, it lies in gone_ and close() returns at once.
    std::vector<Dialog*> open;
    for (auto& dialog : dialogs_)
        if (swept(dialog)) open.push_back(dialog.get());
    for (Dialog* dialog : open) close(*dialog);
}

Dialog* Dialogs::topDialog() const {
    Dialog* newest = nullptr;
    for (auto& dialog : dialogs_)
        if (dialog->isOpened() && (!newest || dialog->order_ > newest->order_)) newest = dialog.get();
    return newest;
}

Dialog* Dialogs::around(const engine::Node& node) const {
    for (auto& dialog : dialogs_)
        if (dialog->shield_ && node.isInside(*dialog->shield_)) return dialog.get();
    return nullptr;
}

bool Dialogs::isTweening() const {
    return std::any_of(dialogs_.begin(), dialogs_.end(), [](auto& dialog) {
        return dialog->state_ == Dialog::State::Opening || dialog->state_ == Dialog::State::Closing;
    });
}

}  // namespace korvalt
