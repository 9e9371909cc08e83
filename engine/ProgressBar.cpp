#include "engine/ProgressBar.h"

#include <algorithm>

#include "engine/Stage.h"
#include "engine/Theme.h"

namespace engine {
namespace {

constexpr float knobSize = 40;
constexpr float tapStrays = 6;

// A skin of the look, if it has one of that name.
Face habitual(std::string_view skin) { return Face(stage().theme().skins.find(skin) ? skin : ""); }

}  // namespace

ProgressBar::ProgressBar() : back_(habitual("bar_back")), fill_(habitual("bar_fill")) {
    if (const Color* leaf = stage().theme().colors.find("leaf500")) color_ = *leaf;
}

void ProgressBar::setPercent(float percent) {
    percent = std::clamp(percent, 0.f, 100.f);
    if (percent == percent_) return;
    percent_ = percent;
    changed();
}

void ProgressBar::setSkin(std::string_view back) {
    back_ = Face(back);
    changed();
}

void ProgressBar::setFill(std::string_view skin) {
    fill_ = Face(skin);
    changed();
}

void ProgressBar::setFillColor(Color color) {
    color_ = color;
    changed();
}

void ProgressBar::draw(Canvas& canvas, const Placement& placement) {
    back_.draw(canvas, placement, {0, 0, size().width, size().height});
    if (percent_ <= 0) return;
    const Skin& skin = fill_.skin();
    const float ends = skin.insets.left + skin.insets.right;
    // The fill is a little smaller than the bar, since its pad is negative, and ends at this part of its own
    // width.
    const float end = -skin.pad + (size().width + 2 * skin.pad) * percent_ / 100;
    fill_.cutAt = end;
    fill_.draw(canvas, placement, {0, 0, std::max(end - skin.pad, ends), size().height}, color_);
}

Slider::Slider() : knob_(habitual("knob")) {
    setTouchable(true);
    if (const Color* brass = stage().theme().colors.find("brass500")) setFillColor(*brass);
}

bool Slider::takesOver(const Touch& touch) {
    // A finger that moves sideways drags the slider. Up and down it may scroll a list around it.
    const Vec2 way = touch.point - touch.start;
    return std::abs(way.x) > tapStrays && std::abs(way.x) > std::abs(way.y);
}

void Slider::touched(TouchKind kind, const Touch& touch) {
    const bool tapped = kind == TouchKind::UpInside;
    const bool dragged = (kind == TouchKind::DragInside || kind == TouchKind::DragOutside) &&
                         std::abs(touch.point.x - touch.start.x) > tapStrays;
    if (!tapped && !dragged) return;
    const float way = std::max(1.f, size().width - knobSize);
    setPercent((fromScreen(touch.point).x - knobSize / 2) / way * 100);
    if (const auto change = change_) change(percent());
}

void Slider::draw(Canvas& canvas, const Placement& placement) {
    ProgressBar::draw(canvas, placement);
    const float x = (size().width - knobSize) * percent() / 100;
    knob_.draw(canvas, placement, {x, (size().height - knobSize) / 2, knobSize, knobSize},
               bright() ? white : dimmed);
}

}  // namespace engine
