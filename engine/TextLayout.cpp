#include "engine/TextLayout.h"

#include <algorithm>

#include "engine/Text.h"

namespace engine {

TextLayout::TextLayout(const Font* font, std::string_view text, float size, float most)
    : font(font), size(size), length(text.size()) {
    if (font) letters = font->shape(text);
    // A box made to measure must not break its own text.
    const float limit = most > 0 ? most + 0.01f : 0;
    size_t start = 0,
           allowed = 0;  // first letters: of this line, and of the next one if it ends at the last chance
    float x = 0;
    char32_t before = 0;
    const auto endLine = [&](size_t end, size_t next) {
        float visible = 0, all = 0;
        for (size_t i = start; i < end; ++i) {
            all += letters[i].advance * size;
            if (characterAt(text, letters[i].at) != ' ') visible = all;
        }
        lines.push_back({start, end, start < letters.size() ? letters[start].at : text.size(), visible});
        width = std::max(width, visible);
        start = allowed = next;
        x = 0;
        before = 0;
    };
    for (size_t i = 0; i < letters.size(); ++i) {
        const char32_t character = characterAt(text, letters[i].at);
        if (character == '\n') {
            endLine(i, i + 1);
            continue;
        }
        const bool begins = i > start && letters[i].at != letters[i - 1].at;
        if (begins && mayBreakBetween(before, character)) allowed = i;
        x += letters[i].advance * size;
        before = character;
        if (limit > 0 && x > limit && begins && character != ' ') {
            // A word longer than the line breaks where the line ends.
            const size_t next = allowed > start ? allowed : i;
            endLine(next, next);
            i = next - 1;
        }
    }
    endLine(letters.size(), letters.size());
}

size_t TextLayout::lineAt(size_t place) const {
    const auto next = std::upper_bound(lines.begin(), lines.end(), place,
                                       [](size_t place, const Line& line) { return place < line.at; });
    return static_cast<size_t>(std::max<ptrdiff_t>(0, next - lines.begin() - 1));
}

float TextLayout::xAt(size_t place) const {
    const Line& line = lines[lineAt(place)];
    float x = 0;
    for (size_t i = line.first; i < line.last && letters[i].at < place; ++i) x += letters[i].advance * size;
    return x;
}

size_t TextLayout::placeAt(size_t number, float x) const {
    const Line& line = lines[number];
    for (size_t i = line.first; i < line.last; ++i) {
        const float advance = letters[i].advance * size;
        if (x < advance / 2) return letters[i].at;
        x -= advance;
    }
    if (number + 1 == lines.size()) return length;
    const bool broken = lines[number + 1].first > line.last;  // by a line break, before which the place lies
    return letters[broken || line.last == line.first ? line.last : line.last - 1].at;
}

}  // namespace engine
