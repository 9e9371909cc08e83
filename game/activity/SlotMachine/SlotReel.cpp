/*
 * Draws an endless strip of digits with three pictures that are reused as the strip moves. spin()
 * starts a timer that calls roll(), which gains speed, holds it, brakes, picks the tile to end on
 * and moves way_ on; place() then lays out the pictures around the middle. stop() returns the reel
 * to rest through show(), plays the star and calls back.
 */
#include "game/activity/SlotMachine/SlotReel.h"

#include <cmath>
#include <string>

#include "engine/Action.h"
#include "ui/Animation.h"

namespace korvalt {
namespace {

constexpr const char *window = "_scrollPanel", *missed = "imgUnTake";
constexpr const char* rolling = "roll";
constexpr float tileHeight = 120, pitch = tileHeight + 2;

std::string faceOf(const std::string& sign) { return "image/huodong1/yaoyaole_" + sign + ".png"; }

}  // namespace

SlotReel::SlotReel(const View& view, int day) : view_(view), day_(day) {
    view_.text("Label", phrase("KV_THE_DAY", day));
    for (auto& tile : tiles_) tile = view_.get(window).make<engine::ImageView>();
}

void SlotReel::show(std::optional<int> digit, int today) {
    // A refresh during the spin must neither reset way_ nor uncover the result.
    if (isSpinning_) return;
    const bool isMissed = !digit && today > day_;
    view_.show(missed, isMissed);
    view_.show("imgGrayDay", isMissed);
    view_.show("imgDay", !isMissed);
    view_.textColor("Label", isMissed ? "paper700" : "paper100");
    view_.show(window, !isMissed);
    face_ = faceOf(digit ? std::to_string(*digit) : "wenhao");
    way_ = 0;
    place();
}

// The digit must be from 0 to 9, since roll() looks for a tile by its last digit, and the callback
// must not be empty, since stop() calls it unchecked.
void SlotReel::spin(int digit, std::function<void()> stopped) {
    if (isSpinning_) return;
    isSpinning_ = true;
    goal_ = digit;
    stopped_ = std::move(stopped);
    speed_ = 0.5f;
    runUp_ = 40;
    fullSteps_ = last_ = 0;
    // The timer holds this object's address, so the reel must stay where it is in memory while it
    // spins.
    view_.root().every([this] { roll(); }, 0, rolling);
}

void SlotReel::roll() {
    constexpr float lowSpeed = 13;
    const float top = view_.get(window).size().height / 2 + tileHeight / 2;
    const int next = static_cast<int>(std::ceil((way_ + top) / pitch));  // to come into the window
    // Each step gains a twentieth of what is left, and the last bit below 1 at once, so the speed
    // climbs from 0.5 to about 40.5.
    if (runUp_ > 0) {
        const float more = runUp_ < 1 ? runUp_ : runUp_ * 0.05f;
        speed_ += more;
        runUp_ -= more;
    } else if (fullSteps_ <= 120) {
        ++fullSteps_;
    } else if (speed_ >= lowSpeed) {
        speed_ -= 0.5f;
    } else if (last_ == 0 && next % 10 == goal_) {
        last_ = next;
    }
    way_ += speed_;
    // Set to the exact place once it is reached or passed, so that the test for a height of 0
    // below holds.
    if (last_ > 0 && height(last_) <= 0) way_ = static_cast<float>(last_) * pitch;
    place();
    if (last_ > 0 && height(last_) == 0) stop();
}

float SlotReel::height(int tile) const { return static_cast<float>(tile) * pitch - way_; }

void SlotReel::place() {
    const engine::Size size = view_.get(window).size();
    const int middle = static_cast<int>(std::lround(way_ / pitch));
    for (int tile = middle - 1; tile <= middle + 1; ++tile) {
        // Adding 3 keeps the index from going negative: tile -1 uses picture 2. Three neighbours
        // always get three different pictures.
        engine::ImageView& picture = *tiles_[static_cast<size_t>(tile + 3) % tiles_.size()];
        picture.setVisible(tile >= 0 && (isSpinning_ || tile == 0));
        picture.setPicture(tile > 0 ? faceOf(std::to_string(tile % 10)) : face_);
        picture.setPosition(size.width / 2, size.height / 2 + height(tile));
    }
}

void SlotReel::stop() {
    view_.root().endEvery(rolling);
    // Must come before show(), which does nothing while the reel spins. show() then puts the digit
    // on tile 0, which is why picture 0 is the one that grows.
    isSpinning_ = false;
    show(goal_, day_);
    constexpr float growth = 0.2f;
    tiles_[0]->run(engine::sequence(engine::scaleTo(growth, 1.4f), engine::scaleTo(growth, 1)));
    Widget& reel = view_.get(window);
    auto& star = view_.root().make<Animation>("animation/star/anim_star.xml");
    star.setPosition(reel.frame().x + reel.size().width / 2, reel.frame().y + reel.size().height / 2);
    star.playOnce();
    // Emptied before the call and called last, so the callback may start another spin.
    std::exchange(stopped_, {})();
}

}  // namespace korvalt
