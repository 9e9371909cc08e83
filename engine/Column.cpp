#include "engine/Column.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>
#include <vector>

#include "engine/Painting.h"
#include "engine/ScrollView.h"

namespace engine {
namespace {

// A painting is hidden if its height would be less than this part of its width.
constexpr float leastHeight = 0.5f;

// The height at which nothing in a widget would have to scroll.
struct Needs {
    float closed = 0, open = 0;  // while all rows are closed, and while one is open
    float openness = 0;          // how far that one is
};

// None if it has no list or scroll view.
std::optional<Needs> needs(const Widget& widget) {
    if (const auto* scroll = dynamic_cast<const ScrollView*>(&widget)) {
        const float closed = std::max(0.f, scroll->needs());
        const auto [open, openness] = scroll->openRow();
        return Needs{closed, openness > 0 ? open : closed, openness};
    }
    std::optional<Needs> most;  // of those that stand side by side
    for (const auto& child : widget.children())
        if (const auto* inner = dynamic_cast<const Widget*>(child.get());
            inner && inner->stickUp() == Stick::Both)
            if (const auto needed = needs(*inner)) {
                const float around = widget.size().height - inner->size().height;
                if (!most) most.emplace();
                most->closed = std::max(most->closed, needed->closed + around);
                most->open = std::max(most->open, needed->open + around);
                most->openness = std::max(most->openness, needed->openness);
            }
    return most;
}

}  // namespace

void Column::setGap(float gap) {
    gap_ = gap;
    roomChanged();
}

void Column::setEdge(float edge) {
    edge_ = edge;
    roomChanged();
}

void Column::setMost(float most) {
    most_ = most;
    roomChanged();
}

void Column::setBottom(bool bottom) {
    bottom_ = bottom;
    roomChanged();
}

float Column::roomFor(const Widget& child) const {
    float room = size().height - 2 * edge_;
    for (const auto& other : children())
        if (other.get() != &child && other->visible() && !dynamic_cast<const Painting*>(other.get()))
            room -= other->size().height + gap_;
    return room;
}

void Column::begin() {
    sharing_ = false;
    roomChanged();
}

void Column::roomChanged() {
    again_ = true;
    if (std::exchange(sharing_, true)) return;
    while (std::exchange(again_, false)) share();
    sharing_ = false;
}

void Column::share() {
    struct Part {
        Widget* widget;
        float height;
    };
    std::vector<Part> parts;
    std::vector<Widget*> others;  // stretch, but have nothing that scrolls
    Painting* painting = nullptr;
    const float room = size().height - 2 * edge_;
    // What is left over while all rows are closed, and while one is open.
    float closed = room + gap_, open = closed, openness = 0;
    for (const auto& child : children()) {
        auto* widget = dynamic_cast<Widget*>(child.get());
        if (auto* found = dynamic_cast<Painting*>(widget)) painting = found;
        if (!widget || widget == painting || !widget->visible()) continue;
        Needs needed;
        if (widget->stickUp() != Stick::Both) {
            needed.closed = needed.open = widget->size().height;
        } else if (const auto list = needs(*widget)) {
            needed = {std::min(list->closed, room), std::min(list->open, room), list->openness};
            parts.push_back({widget, std::lerp(needed.closed, needed.open, needed.openness)});
        } else {
            others.push_back(widget);
        }
        closed -= needed.closed + gap_;
        open -= needed.open + gap_;
        openness = std::max(openness, needed.openness);
    }

    const auto sharing = static_cast<float>(others.size());
    // While a row opens or closes, the painting grows or shrinks with it.
    float rest = std::lerp(closed, open, openness);
    if (painting) {
        const auto heightIn = [&](float rest) {
            const float height = rest - gap_ - (others.empty() ? 0 : sharing * most_);
            return height >= painting->size().width * leastHeight ? height : 0;
        };
        const float height = std::lerp(heightIn(closed), heightIn(open), openness);
        painting->setVisible(height > 0);
        painting->setSize({painting->size().width, height});
        if (height > 0) rest -= height + gap_;
    }
    // If the lists need more height than there is, the first ones get less.
    for (Part& list : parts) {
        const float lack = std::clamp(-rest, 0.f, list.height);
        list.height -= lack;
        rest += lack;
    }
    if (others.empty() && !parts.empty()) parts.back().height += std::exchange(rest, 0.f);
    const float share = others.empty() ? 0 : std::min(most_, rest / sharing);
    for (Widget* other : others) parts.push_back({other, share});
    rest -= sharing * share;
    for (const auto& [widget, height] : parts) widget->setSize({widget->size().width, std::max(0.f, height)});

    float top = size().height - edge_ - (bottom_ ? std::exchange(rest, 0.f) : 0);
    for (const auto& child : children()) {
        auto* widget = dynamic_cast<Widget*>(child.get());
        if (!widget || !widget->visible()) continue;
        if (widget->stickUp() == Stick::Low) top -= std::exchange(rest, 0.f);
        widget->setPosition(widget->position() + Vec2{0, top - widget->frame().top()});
        top -= widget->size().height + gap_;
    }
}

}  // namespace engine
