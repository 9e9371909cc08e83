#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Geometry.h"
#include "engine/Widget.h"

namespace engine {

struct LayoutKind;

// A tree of widgets as a layout file describes it (see docs/layouts.md), read once and built as often as
// needed. A mistake is reported with its line and costs that widget or that attribute only.
class Layout {
public:
    // Reports of mistakes name the source.
    Layout(std::string_view text, std::string source);

    // Makes a tree of widgets that is as high as the screen. Null for a text without widgets.
    std::unique_ptr<Widget> build() const;

    using Setting = std::function<void(Widget&)>;
    // One widget.
    struct Part {
        const LayoutKind* kind = nullptr;
        std::string name;
        int parent = -1;
        Rect place;  // from the upper left corner of the parent
        int z = 0;
        Stick across = Stick::Low, up = Stick::High;
        Color textColor;  // of texts that lie on it
        std::vector<Setting> settings;
    };

private:
    std::vector<Part> parts_;  // each after the one around it
};

// The layout files, each read once: stage().layouts().build("harbour").
class Layouts {
public:
    // The layout in ui/NAME.layout. Null, and one line in the log, when there is none.
    const Layout* get(std::string_view name);
    std::unique_ptr<Widget> build(std::string_view name);

    // Gives the text for a key of a layout. Until it is set, keys show as they are.
    std::function<std::string(std::string_view key)> text;
    // Reads the files anew from now on, as after a pack was mounted.
    void forget() { layouts_.clear(); }

private:
    std::map<std::string, std::unique_ptr<Layout>, std::less<>> layouts_;
};

}  // namespace engine
