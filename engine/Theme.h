#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "engine/Geometry.h"
#include "engine/Label.h"
#include "engine/Sprite.h"

namespace engine {

struct TextType {
    TextStyle style;
    bool colored = false;  // has a colour of its own; else it takes that of the skin that it lies on
};

// A skin before its picture is loaded.
struct SkinType {
    std::string picture;
    Insets insets;
    float pad = 0;
    bool tiles = false;
    std::optional<Color> text;
    std::string down, disabled;  // the skins that take its place, if any

    Skin load() const;
};

// Things by name. A wrong name is reported as a fault, and gives a plain thing.
template <class T>
class Named {
public:
    explicit Named(const char* what) : what_(what) {}
    const T* find(std::string_view name) const {
        const auto found = things_.find(name);
        return found == things_.end() ? nullptr : &found->second;
    }
    const T& operator[](std::string_view name) const {
        const T* thing = find(name);
        return thing ? *thing : missing(name);
    }
    void set(std::string_view name, T thing) {
        things_.insert_or_assign(std::string(name), std::move(thing));
    }

private:
    const T& missing(std::string_view name) const;

    const char* what_;
    std::map<std::string, T, std::less<>> things_;
};

// The colours, text styles and skins that layouts and code name: stage().theme().colors["ink800"].
class Theme {
public:
    Named<Color> colors{"color"};
    Named<TextType> types{"type"};
    Named<SkinType> skins{"skin"};

    // Reads a look file, whose first lines explain its form. Its fonts are added to the stage's. A line that
    // can't be read is reported and left out. False when there is no such file.
    bool load(const std::string& path);
    void read(std::string_view text, std::string_view source);

    // The colour of a text that lies on no skin.
    Color textColor() const;
};

}  // namespace engine
