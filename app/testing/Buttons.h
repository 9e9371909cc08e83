#pragma once

#include <functional>
#include <vector>

#include "engine/Stage.h"
#include "engine/Widget.h"

namespace korvalt {

// Visits a node and all that is visible in it.
inline void each(const engine::Node& node, const std::function<void(const engine::Node&)>& visit) {
    if (!node.visible()) return;
    visit(node);
    for (const auto& child : node.children()) each(*child, visit);
}

// Where a finger can press something now.
inline std::vector<engine::Vec2> buttons(const engine::Node& around) {
    std::vector<engine::Vec2> places;
    const engine::Size screen = engine::stage().size();
    each(around, [&](const engine::Node& node) {
        const auto* widget = dynamic_cast<const engine::Widget*>(&node);
        const engine::Vec2 middle = node.screenFrame().centre();
        if (widget && widget->pressable() && engine::Rect{0, 0, screen.width, screen.height}.contains(middle))
            places.push_back(middle);
    });
    return places;
}

}  // namespace korvalt
