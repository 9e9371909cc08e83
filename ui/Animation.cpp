/*
 * Steps through the frames of a shared AnimationModel and draws the tiles of the one that is due.
 * begin() picks the action, play() starts a round at its front and resume() chooses the timer,
 * which calls advance() to move shown_ and next_ on and to end the round. draw() shows whatever
 * shown_ points to. That pointer and action_ lead into the model, which model_ keeps alive even
 * after the cache forgets it.
 */
#include "ui/Animation.h"

#include <algorithm>
#include <filesystem>
#include <utility>

#include "engine/Sprite.h"
#include "engine/Stage.h"
#include "host/Device.h"
#include "host/Log.h"

namespace korvalt {
namespace {

constexpr std::string_view playing = "animation";

}  // namespace

Animation::Animation(std::string_view model, std::string_view action, std::string_view twin)
    : model_(Animations->load(model)), isTwin_(!twin.empty()) {
    setName(std::filesystem::path(model).stem());
    // Tile::picture is an index into this list too, so the model's order is kept and an empty
    // picture still takes its place.
    for (const std::string& name : model_->pictures)
        pictures_.push_back(engine::stage().pictures().get(std::string(twin) + name));
    play(action);
}

void Animation::begin(std::string_view action) {
    action_ = &model_->action(action);
    if (action_->frames.empty() && !model_->actions.empty())
        host::warn("The animation ", name(), " has no action ", action, "; nothing is shown.");
    shown_ = nullptr;
    changed();
}

void Animation::play(std::string_view action, std::function<void()> roundEnded, int endFrame) {
    begin(action);
    if (!action_->frames.empty()) shown_ = &action_->frames.front();
    next_ = 0;
    endFrame_ = endFrame;
    roundEnded_ = roundEnded ? std::make_shared<std::function<void()>>(std::move(roundEnded)) : nullptr;
    resume();
}

void Animation::resume() {
    using engine::Scheduler;
    // Android gets 45 frames a second at most, which leaves every other step.
    const bool slow = host::device().isAndroid();
    if (roundEnded_)
        every([this] { advance(); }, slow ? Scheduler::beat : 0, playing);  // somebody waits for the end
    else if (action_->frames.size() > 1)
        everySeen(
            [this, slow] {
                advance();
                // No function is called on this path, so the animation still exists for the second
                // call.
                if (!slow) advance();
            },
            Scheduler::beat, playing);
    else
        stop();
}

void Animation::playOnce(std::function<void()> ended, std::string_view action) {
    // After remove() this object may be gone. `ended` lives in the function that advance() holds
    // on to, so it can still be called.
    play(action, [this, ended = std::move(ended)] {
        stop();
        remove();
        if (ended) ended();
    });
}

void Animation::stop() { endEvery(playing); }

void Animation::gotoAndStop(std::string_view action, int frame) {
    stop();
    begin(action);
    const auto& frames = action_->frames;
    const auto wanted = std::ranges::find(frames, frame - 1, &AnimationModel::Frame::time);
    const bool found = wanted != frames.end();
    shown_ = found ? &*wanted : nullptr;
    // Held at the last of 3 frames, next_ becomes 3 % 3 = 0, and resume() begins a new round.
    next_ = found ? static_cast<size_t>(wanted - frames.begin() + 1) % frames.size() : 0;
}

void Animation::advance() {
    const auto& frames = action_->frames;
    if (next_ < frames.size()) {
        const auto* before = std::exchange(shown_, &frames[next_++]);
        // Frames that look alike share their tiles, so comparing the pointers is enough to skip a
        // needless drawing.
        if (!before || shown_->tiles != before->tiles) pictureChanged();
    }
    // With an end frame of 3, next_ is 2 after the second frame, and 2 + 1 ends the round. An end
    // frame of 1 never matches, since next_ is at least 1 after a frame.
    if (next_ < frames.size() && static_cast<int>(next_) + 1 != endFrame_) return;
    next_ = 0;
    // Without any frame the end comes once, for those who wait for it.
    if (frames.empty()) stop();
    // The copy keeps the function alive while it runs, even if it calls play() or removes the
    // animation. No member may be touched after the call.
    if (const auto ended = roundEnded_) (*ended)();
}

engine::Rect Animation::reach() const {
    engine::Rect reach = action_->reach;
    if (isTwin_) reach.x = -reach.right();
    return reach;
}

void Animation::draw(engine::Canvas& canvas, const engine::Placement& placement) {
    if (!shown_) return;
    if (placement.changed) {
        corners_.clear();
        for (const auto& tile : *shown_->tiles) {
            const engine::Picture& picture = pictures_[tile.picture];
            if (!picture) continue;
            // The pictures of a twin are drawn mirrored, so only their places are mirrored here. The software
            // renderer draws upright pictures ten times as fast as mirrored ones.
            const engine::Affine mirror{-1, 0, 0, 1, 0, 0}, back{-1, 0, 0, 1, tile.size.width, 0};
            // A tile 40 wide that spans x from 10 to 50 comes to span -50 to -10, with its left
            // edge still on the left.
            const engine::Affine space = isTwin_ ? mirror * tile.space * back : tile.space;
            const auto quad = engine::corners(
                picture, {0, 0, tile.size.width, tile.size.height},
                {placement.world * space, placement.tint * engine::Color{255, 255, 255, tile.opacity}});
            corners_.insert(corners_.end(), quad.begin(), quad.end());
        }
    }
    const engine::Vertex* quad = corners_.data();
    for (const auto& tile : *shown_->tiles) {
        const engine::Picture& picture = pictures_[tile.picture];
        // This must skip the same tiles as the loop above, or quad would point at another tile's
        // corners.
        if (!picture) continue;
        canvas.quads(*picture.texture, {quad, 4});
        quad += 4;
    }
}

}  // namespace korvalt
