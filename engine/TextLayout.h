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
        size_t at;           // its first byte in the text
        float width;         // without the blanks at its end
    };

    // Breaks the text at its line breaks, and where a line would be wider than the given width (0: never).
    // Without a font nothing shows, but the lines are there.
    TextLayout(const Font* font, std::string_view text, float size, float width = 0);
    TextLayout() = default;

    // The line with that place of the text, and how far right in the line the place is.
    size_t lineAt(size_t place) const;
    float xAt(size_t place) const;
    // The place of the text that is nearest to a point of a line.
    size_t placeAt(size_t line, float x) const;

    const Font* font = nullptr;
    float size = 0;
    size_t length = 0;  // of the text
    float width = 0;    // of the widest line
    std::vector<Font::Letter> letters;
    std::vector<Line> lines;
    bool breaksWord = false;  // since a line is too short for it

    float lineHeight() const { return size * 1.4f; }
    float height() const { return static_cast<float>(lines.size()) * lineHeight(); }
    // From the top of a line down to where its letters stand. Capital letters are in the middle, in every
    // font.
    float baseline() const { return (lineHeight() + font->capitals() * size) / 2; }

private:
    // Where the caret stands before or after a letter. In the order of the text, the letter would begin at
    // `pen`.
    float edge(const Font::Letter& letter, float pen, bool after) const;
};

}  // namespace engine
