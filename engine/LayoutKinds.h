#pragma once

#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "engine/Label.h"
#include "engine/Layout.h"
#include "engine/Words.h"

namespace engine {

// What the attributes of one line have said so far.
struct LayoutScope {
    Layout::Part& part;
    Color around;      // of texts in the widget around
    std::string type;  // of its texts
    std::optional<Color> color;
    Align across = Align::Start, down = Align::Middle;
    bool hasSkin = false;

    template <class T, class Function>
    void set(Function function) {
        part.settings.push_back(
            [function = std::move(function)](Widget& widget) { function(static_cast<T&>(widget)); });
    }
};

struct LayoutAttribute {
    std::string_view name;
    const char* expected;
    // False when the value isn't what is expected. A word alone comes as its attribute with the value "yes".
    bool (*read)(LayoutScope& scope, const Word& value);
};

// How layouts make one kind of widget, and what may be said about it besides what holds for all.
struct LayoutKind {
    std::string_view name;
    std::unique_ptr<Widget> (*make)();
    std::span<const LayoutAttribute> attributes;
    std::span<const LayoutAttribute> more = {};  // those that it has in common with other kinds
    // What the kind's habits add when the line has been read.
    void (*finish)(LayoutScope& scope) = nullptr;
    // What is left to do when the children are there.
    void (*filled)(Widget& widget) = nullptr;

    const LayoutAttribute* attribute(std::string_view name) const;
};

const LayoutKind* findLayoutKind(std::string_view name);
// "panel, image, label …", for reports.
std::string layoutKindNames();

}  // namespace engine
