#pragma once

#include <gmock/gmock.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <ranges>
#include <string>
#include <string_view>

#include "engine/CheckBox.h"
#include "engine/DigitLabel.h"
#include "engine/ImageView.h"
#include "engine/Label.h"
#include "engine/ProgressBar.h"
#include "engine/Stage.h"

namespace korvalt {

// What a window tells, in the order of its layout: its words, the names of its pictures, how full its bars
// are, and what is pressed in or grey.
inline std::string readAloud(const engine::Node& node) {
    if (!node.visible()) return {};
    std::string said;
    const auto say = [&](const std::string& more) {
        said += (said.empty() || more.empty() ? "" : " ") + more;
    };
    if (const auto* image = dynamic_cast<const engine::ImageView*>(&node)) {
        const std::filesystem::path picture = engine::stage().pictures().nameOf(image->picture());
        if (picture.parent_path() != "ui/skin") say(picture.stem());
    }
    if (const auto* label = dynamic_cast<const engine::Label*>(&node)) say(label->text());
    if (const auto* digits = dynamic_cast<const engine::DigitLabel*>(&node)) say(digits->text());
    if (const auto* bar = dynamic_cast<const engine::ProgressBar*>(&node))
        say(std::to_string(std::lround(bar->percent())) + "%");
    for (const auto& child : node.children()) say(readAloud(*child));
    if (const auto* box = dynamic_cast<const engine::CheckBox*>(&node); box && box->selected()) say("(on)");
    if (const auto* widget = dynamic_cast<const engine::Widget*>(&node); widget && !widget->bright())
        if (!said.ends_with("(grey)")) say("(grey)");  // the icon of a button is grey with it
    std::ranges::replace(said, '\n', ' ');
    return said;
}

// Whether a text contains these words, each of them whole. A "…" stands for anything between them. What is
// grey has to be called so, also where the words end.
MATCHER_P(Says, words, "") {
    const std::string said = " " + arg + " ", wanted = " " + std::string(words) + " ";
    size_t place = 0;
    for (const auto part : std::views::split(wanted, std::string_view("…"))) {
        const std::string_view next(part.begin(), part.end());
        do {
            place = said.find(next, place);
            if (place == said.npos) {
                *result_listener << "which has no \"" << next << '"';
                return false;
            }
            place += next.size() - 1;  // the next part begins with this blank
        } while (next.size() > 1 && said.compare(place, 7, " (grey)") == 0);
    }
    return true;
}

}  // namespace korvalt
