/*
 * Runs the window of the slot machine on top of YoyoModel. A click on the crank sends the request;
 * the answer comes back through the signal pulled and sets the reel of its day spinning, and the
 * show ends when that reel stops. refresh() brings reels and buttons in line with the model, but
 * leaves hint and crank alone during a show.
 */
#include <string>
#include <vector>

#include "game/activity/DrawWindow.h"
#include "game/activity/SlotMachine/SlotReel.h"
#include "game/activity/SlotMachine/YoyoModel.h"
#include "protocol/activity.pb.h"
#include "ui/AlertMsg.h"
#include "ui/Animation.h"
#include "ui/Rewards.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

constexpr const char *crank = "Panel_yangan/Button", *takeButton = "TextButton";

// What there is to do, or to wait for.
const char* hint() {
    // The order matters: canPull() is also false once the gems are taken, so that case has to be
    // told first.
    if (YoyoModel->isTaken()) return "KV_YOYO_IS_TOOK";
    if (YoyoModel->canPull()) return "KV_YOYO_PULL";
    return YoyoModel->currentDay() >= SlotMachine::reels ? "KV_YOYO_UNROCKED" : "KV_YOYO_ROCKED";
}

}  // namespace

// The slot machine: a crank, a reel for each of three days, and the gems that they are worth.
class Yoyo : public DrawWindow {
public:
    Yoyo();

private:
    void refresh() override;
    void pull();
    void take();

    std::vector<SlotReel> reels_;
    engine::Handle<Animation> crank_;
};

Yoyo::Yoyo() : DrawWindow(*YoyoModel, phrase("Activity_name_17"), "huodong_yaoyaole") {
    YoyoModel->markSeen();
    // The vector may move its reels while it grows, so all are made here, before one can spin.
    for (int day = 1; day <= SlotMachine::reels; ++day)
        reels_.emplace_back(view("yaoyaole" + std::to_string(day)), day);
    Widget& button = get(crank);
    crank_ = button.make<Animation>("animation/star/anim_yaogan.xml");
    crank_->setPosition(button.size().width / 2, button.size().height / 2);
    crank_->gotoAndStop("normal", 1);
    onClick(crank, [this] { pull(); });
    onClick(takeButton, [this] { take(); });
    onDrawn(YoyoModel->pulled, [this](const pb::SseActivityGemRockStart& answer) {
        // A day without a reel would index outside the vector. The show is ended here, as no reel
        // will stop to do it.
        if (answer.day() < 1 || answer.day() > SlotMachine::reels) return endShow();
        reels_[static_cast<size_t>(answer.day() - 1)].spin(answer.value(), [this] { endShow(); });
    });
}

void Yoyo::refresh() {
    const int today = YoyoModel->currentDay();
    for (int day = 1; day <= SlotMachine::reels; ++day)
        reels_[static_cast<size_t>(day - 1)].show(YoyoModel->digitOf(day), today);
    enable(crank, YoyoModel->canPull() && canDraw());
    const bool isTaken = YoyoModel->isTaken();
    show(takeButton, !isTaken);
    showCollected(*this, takeButton, isTaken);
    enable(takeButton, today >= SlotMachine::reels && canDraw());
    // During the show the model may hold the new digit already, and the hint would tell of the
    // result too early.
    if (isShowing()) return;
    text("hint", phrase(hint()));
    const bool rests = !YoyoModel->canPull();
    crank_->setTint(rests ? engine::dimmed : engine::Color{255, 255, 255, 255});
}

void Yoyo::pull() {
    if (!YoyoModel->pull()) return;
    // Back to the first frame after playing, ready for the next pull.
    crank_->play("normal", [this] { crank_->gotoAndStop("normal", 1); });
}

void Yoyo::take() {
    // The button works from day 3. On that day the third reel may still be unspun, so the player
    // is told to pull first; on day 4 canPull() is false and the request goes out.
    if (YoyoModel->canPull())
        AlertMsg->showFloatMsg(phrase("KV_YOYO_CAN_TAKE_ROCK"));
    else
        YoyoModel->take();
}

const NamedWindow named("Yoyo", opens<Yoyo>);

}  // namespace korvalt
