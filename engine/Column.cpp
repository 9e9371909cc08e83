#include "engine/Column.h"

#include <algorithm>
#include <optional>
#include <utility>
#include <vector>

#include "engine/Painting.h"
#include "engine/ScrollView.h"

namespace engine {
namespace {

// A painting is hidden if its height would be less than this part of its width.
constexpr float leastHeight = 0.5f;

// The height at which nothing in the widget would have to scroll. None if it has no list or scroll view.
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
    std::vector<Widget*> others;  // stretch, but have nothing that scrolls
    Painting* painting = nullptr;
    const float room = size().height - 2 * edge_;
    float rest = room + gap_;
    for (const auto& child : children()) {
        auto* widget = dynamic_cast<Widget*>(child.get());
        if (auto* found = dynamic_cast<Painting*>(widget)) painting = found;
        if (!widget || widget == painting || !widget->visible()) continue;
        rest -= gap_;
        if (widget->stickUp() != Stick::Both) {
            rest -= widget->size().height;
        } else if (const auto needed = needs(*widget)) {
            parts.push_back({widget, std::min(*needed, room)});
            rest -= parts.back().height;
        } else {
            others.push_back(widget);
        }
    }
    // If the lists need more height than there is, the first ones get less.
    for (Part& list : parts) {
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
        auto* widget = dynamic_cast<Widget*>(child.get());
        if (!widget || !widget->visible()) continue;
        if (widget->stickUp() == Stick::Low) top -= std::exchange(rest, 0.f);
        widget->setPosition(widget->position() + Vec2{0, top - widget->frame().top()});
        top -= widget->size().height + gap_;
    }
}

}  // namespace engine
