/*
 * Hangs an effect on a widget and takes it off again. Most effects are a layout added as a child,
 * whose name is the only record that the effect is there: create() looks for it before adding, and
 * destroy() finds it the same way. Pulse has no child and is a named repeating step on the widget
 * itself. Sizes are read once, so a widget needs its final size before its effect.
 */
#include "ui/EffectFactory.h"

#include <algorithm>
#include <utility>

#include "engine/Action.h"
#include "engine/Scheduler.h"
#include "ui/View.h"

namespace korvalt::EffectFactory {
namespace {

using engine::Scheduler;
using engine::Vec2;

constexpr std::string_view pulsing = "pulse";
// From 255 it takes seven beats down: six steps lead to 111, and the seventh is held at 100.
constexpr int leastOpacity = 100, pulseSpeed = 24;  // the opacity changes by this with each beat

constexpr std::string_view bobbing = "bob";
constexpr int bobBeats = 9;  // each way
constexpr float bobWay = 30;

std::string_view layoutOf(Effect effect) {
    switch (effect) {
        case Effect::Flash:
            return "flash_effect";
        case Effect::Reward:
            return "effect_2";
        case Effect::Glow:
            return "effect_4";
        case Effect::Arrow:
            return "arrow-down";
        case Effect::Pulse:
            break;
    }
    return {};
}

Widget* find(std::string_view layout, Widget& target) {
    for (auto& child : target.children())
        if (child->name() == layout) return dynamic_cast<Widget*>(child.get());
    return nullptr;
}

// Stretches the effect over the target: one of 142 by 66 on a button of 284 by 66 gets the scale 2
// by 1.
void cover(Widget& effect, Widget& target) {
    effect.setAnchor({0, 0});
    effect.setPosition(0, 0);
    effect.setScale({target.size().width / effect.size().width, target.size().height / effect.size().height});
}

void pointAt(Widget& arrow, Widget& target) {
    const float distance = arrow.size().width / 2 + 30;
    arrow.setAnchor({0.5f, 0.5f});
    arrow.setScale(0.7f);
    arrow.setRotation(90);
    const Vec2 start{target.size().width / 2 + distance, target.size().height / 2};
    arrow.setPosition(start);
    arrow.everySeen(
        [&arrow, start, beat = 0]() mutable {
            beat = (beat + 1) % (2 * bobBeats);
            // Goes up to 9 and back within 18 beats: beat 3 gives 3, and so does beat 15. The
            // arrow is then 10 to the left of its start, and 30 at the turn.
            const int away = std::min(beat, 2 * bobBeats - beat);
            arrow.setPosition(start - Vec2{bobWay * static_cast<float>(away) / bobBeats, 0});
        },
        Scheduler::beat, bobbing);
}

void pulse(Widget& target) {
    target.everySeen(
        [&target, change = -pulseSpeed]() mutable {
            target.setOpacity(std::max(target.opacity() + change, leastOpacity));
            // The way up has no limit of its own here: 244 + 24 is 268, and the turn relies on
            // opacity() reading 255 then.
            if (target.opacity() == leastOpacity || target.opacity() == 255) change = -change;
        },
        Scheduler::beat, pulsing);
}

}  // namespace

void create(Effect effect, Widget& target) {
    if (effect == Effect::Pulse) return pulse(target);
    const std::string_view layout = layoutOf(effect);
    if (find(layout, target)) return;
    const int z = effect == Effect::Glow ? -1 : 0;  // below 0 is behind the target's own picture
    Widget& added = target.add(loadLayout(layout), z);
    effect == Effect::Arrow ? pointAt(added, target) : cover(added, target);
}

void destroy(Effect effect, Widget& target) {
    if (effect == Effect::Pulse) {
        target.endEvery(pulsing);
        // The pulse may end at any point of its fade, so the full opacity is set outright.
        target.setOpacity(255);
    } else if (Widget* made = find(layoutOf(effect), target)) {
        made->remove();
    }
}

void zoomIn(Widget& target) {
    const Vec2 place = target.position(), anchor = target.anchor();
    const engine::Size size = target.size();
    const auto grow = [=](engine::Node& node, float scale) {
        node.setScale(scale);
        if (anchor == Vec2{0.5f, 0.5f}) return;  // it grows from its middle anyway, and may move meanwhile
        // Keeps the middle in place. A row of 400 by 80 at (100, 300) with its anchor at (0, 0)
        // begins at (300, 340), is at (200, 320) at half size, and ends exactly where it was.
        node.setPosition(place +
                         Vec2{(0.5f - anchor.x) * size.width, (0.5f - anchor.y) * size.height} * (1 - scale));
    };
    // At once, or the widget could be seen at full size before the tween begins.
    grow(target, 0);
    target.run(engine::eased(engine::backOut, engine::tween(0.3f, grow)));
}

}  // namespace korvalt::EffectFactory
