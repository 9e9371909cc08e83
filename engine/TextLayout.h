#pragma once

#include <cstddef>
#include <string_view>
#include <vector>

#include "engine/Fonts.h"

namespace engine {

// A text in lines: which letters stand in which line. Its lengths are design units.
struct TextLayout {
    struct Line {
        size_t first, last;  // of the letters, the last one not included
        float width;         // without the blanks at its end
    };

    // Breaks the text at its line breaks, and where a line would be wider than the given width (0: never).
    // Without a font nothing shows, but the lines are there.
    TextLayout(const Font* font, std::string_view text, float size, float width = 0);
    TextLayout() = default;

    const Font* font = nullptr;
    float size = 0;
    float width = 0;  // of the widest line
    std::vector<Font::Letter> letters;
    std::vector<Line> lines;

    float lineHeight() const { return size * 1.4f; }
    float height() const { return static_cast<float>(lines.size()) * lineHeight(); }
    // From the top of a line down to where its letters stand. Capital letters are in the middle, in every
    // font.
    float baseline() const { return (lineHeight() + font->capitals() * size) / 2; }
};

}  // namespace engine
