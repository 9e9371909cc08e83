#pragma once

#include <functional>

#include "engine/Face.h"
#include "engine/Widget.h"

namespace engine {

// How much of something is done, in percent. The round ends of the fill are never squeezed: if little is
// done, only the beginning of the left one is shown.
class ProgressBar : public Widget {
public:
    ProgressBar();

    const char* kind() const override { return "ProgressBar"; }
    float percent() const { return percent_; }
    void setPercent(float percent);
    void setSkin(std::string_view back);
    void setFill(std::string_view skin);
    // The picture of the fill is white, and gets this colour.
    void setFillColor(Color color);

protected:
    void draw(Canvas& canvas, const Placement& placement) override;

private:
    Face back_, fill_;
    Color color_;
    float percent_ = 0;
};

// A bar that the player sets, by dragging its knob or by tapping a place of it.
class Slider : public ProgressBar {
public:
    Slider();

    const char* kind() const override { return "Slider"; }
    // Called while a finger moves it, not after setPercent(). The handler may set another percent.
    void onChange(std::function<void(float percent)> handler) { change_ = std::move(handler); }

    bool pressable() const override { return true; }
    bool takesOver(const Touch& touch) override;
    void touched(TouchKind kind, const Touch& touch) override;

protected:
    void draw(Canvas& canvas, const Placement& placement) override;

private:
    Face knob_;
    std::function<void(float)> change_;
};

}  // namespace engine
