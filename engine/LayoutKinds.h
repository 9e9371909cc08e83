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
    Color around;      // the colour of texts in the parent
    std::string type;  // the type of its texts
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
    // False when the value isn't what is expected. A word without a value is passed as "yes".
    bool (*read)(LayoutScope& scope, const Word& value);
};

// How layouts make one kind of widget, and which attributes it has besides those that all have.
struct LayoutKind {
    std::string_view name;
    std::unique_ptr<Widget> (*make)();
    std::span<const LayoutAttribute> attributes;
    std::span<const LayoutAttribute> more = {};  // those that it has in common with other kinds
    // Called when the line has been read, to add what is usual for this kind.
    void (*finish)(LayoutScope& scope) = nullptr;
    // What is left to do when the children are there.
    void (*filled)(Widget& widget) = nullptr;

    const LayoutAttribute* attribute(std::string_view name) const;
};

const LayoutKind* findLayoutKind(std::string_view name);
// "panel, image, label …", for reports.
std::string layoutKindNames();

}  // namespace engine
