#include "engine/Column.h"

#include <algorithm>
#include <optional>
#include <utility>
#include <vector>

#include "engine/Painting.h"
#include "engine/ScrollView.h"

namespace engine {
namespace {

// Of a painting, as a part of its width.
constexpr float leastHeight = 0.5f;

// How high the widget has to be for what scrolls in it; none where nothing does.
std::optional<float> needs(const Widget& widget) {
    if (const auto* scroll = dynamic_cast<const ScrollView*>(&widget)) return std::max(0.f, scroll->needs());
    for (const auto& child : widget.children())
        if (const auto* inner = dynamic_cast<const Widget*>(child.get());
            inner && inner->stickUp() == Stick::Both)
            if (const auto height = needs(*inner))
                return widget.size().height - inner->size().height + *height;
    return std::nullopt;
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
    std::vector<Widget*> others;  // that don't say what they need
    Painting* painting = nullptr;
    const float room = size().height - 2 * edge_;
    float rest = room + gap_;
    for (const auto& child : children()) {
        auto* widget = dynamic_cast<Widget*>(child.get());
        if (auto* found = dynamic_cast<Painting*>(widget)) painting = found;
        if (widget == painting || !child->visible()) continue;
        rest -= gap_;
        if (!widget || widget->stickUp() != Stick::Both) {
            rest -= child->size().height;
        } else if (const auto needed = needs(*widget)) {
            parts.push_back({widget, std::min(*needed, room)});
            rest -= parts.back().height;
        } else {
            others.push_back(widget);
        }
    }
    for (Part& list : parts) {  // from the first one on, where they need more than there is
        const float lack = std::clamp(-rest, 0.f, list.height);
        list.height -= lack;
        rest += lack;
    }

    const bool isPainted = painting && others.empty() && rest - gap_ >= painting->size().width * leastHeight;
    if (painting) painting->setVisible(isPainted);
    if (isPainted) parts.push_back({painting, rest - gap_});
    for (Widget* other : others) parts.push_back({other, rest / static_cast<float>(others.size())});
    if (!isPainted && others.empty() && !parts.empty()) parts.back().height += rest;
    if (!parts.empty()) rest = 0;
    for (const auto& [widget, height] : parts) widget->setSize({widget->size().width, std::max(0.f, height)});

    float top = size().height - edge_;
    for (const auto& child : children()) {
        if (!child->visible()) continue;
        const auto* widget = dynamic_cast<Widget*>(child.get());
        if (widget && widget->stickUp() == Stick::Low) top -= std::exchange(rest, 0.f);
        child->setPosition(child->position() + Vec2{0, top - child->frame().top()});
        top -= child->size().height + gap_;
    }
}

}  // namespace engine
