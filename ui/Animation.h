#pragma once

#include <functional>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/Canvas.h"
#include "engine/Node.h"
#include "engine/Picture.h"
#include "ui/AnimationModel.h"

namespace korvalt {

// Plays a model frame by frame. The model's origin lies at its position. It repeats an action until it is
// told otherwise.
//     city.make<Animation>("animation/scene/Castle.xml").setPosition(place);
//     city.make<Animation>("animation/scene/LevelUp.xml").playOnce([] { … });
class Animation : public engine::Node {
public:
    // Begins with the model's first action, or with the one of that name. With a `twin`, the model looks the
    // other way: it then shows pictures that are drawn mirrored, whose names begin with `twin`.
    explicit Animation(std::string_view model, std::string_view action = {}, std::string_view twin = {});

    const char* kind() const override { return "Animation"; }

    // Plays an action from its first frame on. The function is called at the end of every round, and may
    // remove the animation. An end frame cuts each round short: with 40, the frames 1 to 39 are shown.
    void play(std::string_view action, std::function<void()> roundEnded = {}, int endFrame = 0);
    // Plays one round of the first action, or of the given one; then the animation removes itself and calls
    // the function.
    void playOnce(std::function<void()> ended = {}, std::string_view action = {});
    // stop() holds the frame that is shown, and resume() goes on from there.
    void stop();
    void resume();
    // Holds that frame of the action, counted from 1; shows nothing if there is none.
    void gotoAndStop(std::string_view action, int frame);
    // The number of the frame that is shown, 0 without any.
    int frame() const { return shown_ ? shown_->time + 1 : 0; }

protected:
    void draw(engine::Canvas& canvas, const engine::Placement& placement) override;
    engine::Rect reach() const override;

private:
    void begin(std::string_view action);
    void advance();

    std::shared_ptr<const AnimationModel> model_;
    std::vector<engine::Picture> pictures_;  // the model's, or its twin's
    bool isTwin_;
    const AnimationModel::Action* action_ = nullptr;
    const AnimationModel::Frame* shown_ = nullptr;
    size_t next_ = 0;
    int endFrame_ = 0;
    std::shared_ptr<const std::function<void()>> roundEnded_;
    std::vector<engine::Vertex> corners_;
};

}  // namespace korvalt
