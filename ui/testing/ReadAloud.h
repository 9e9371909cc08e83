#pragma once

#include <algorithm>
#include <string>

#include "engine/Button.h"
#include "engine/ImageView.h"
#include "ui/View.h"

namespace korvalt {

// What a window tells, in the order of its layout: the words that it shows, and in between the names of its
// image widgets.
inline std::string readAloud(engine::Node& node) {
    if (!node.visible()) return {};
    auto* widget = dynamic_cast<Widget*>(&node);
    const auto* button = dynamic_cast<engine::Button*>(widget);
    std::string said = dynamic_cast<engine::ImageView*>(widget) ? node.name()
                       : widget                                 ? View(*widget).textOf("")
                                                                : "";
    for (const auto& child : node.children()) {
        const std::string more = button && button->places(*child) ? "" : readAloud(*child);
        said += (said.empty() || more.empty() ? "" : " ") + more;
    }
    std::ranges::replace(said, '\n', ' ');
    return said;
}

}  // namespace korvalt
