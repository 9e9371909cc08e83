#include "engine/TextLayout.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <span>

#include "engine/Text.h"

namespace engine {
namespace {

// The letters stay in the order of the text. Those that are written to the left get an offset, which moves
// them to where readers expect them.
void arrange(std::span<Font::Letter> line) {
    int highest = 0;
    for (const Font::Letter& letter : line) highest = std::max(highest, letter.level);
    if (highest == 0) return;
    std::vector<Font::Letter*> shown;
    for (Font::Letter& letter : line) shown.push_back(&letter);
    for (int level = highest; level > 0; --level) {
        const auto isHigher = [level](const Font::Letter* letter) { return letter->level >= level; };
        for (auto first = shown.begin(); first != shown.end();) {
            first = std::find_if(first, shown.end(), isHigher);
            const auto last = std::find_if_not(first, shown.end(), isHigher);
            std::reverse(first, last);
            first = last;
        }
    }
    float x = 0;
    for (Font::Letter* letter : shown) {
        letter->moved = x;
        x += letter->advance;
    }
    x = 0;
    for (Font::Letter& letter : line) {
        letter.moved -= x;
        x += letter.advance;
    }
}

}  // namespace

TextLayout::TextLayout(const Font* font, std::string_view text, float size, float most)
    : font(font), size(size), length(text.size()) {
    if (font) letters = font->shape(text);
    // A box that is exactly as wide as its text must not break it.
    const float limit = most > 0 ? most + 0.01f : 0;
    // The first letter of this line, and of the next one if this line ends at the last place where it may.
    size_t start = 0, allowed = 0;
    float x = 0;
    char32_t before = 0;
    const auto endLine = [&](size_t end, size_t next) {
        float visible = 0, all = 0;
        for (size_t i = start; i < end; ++i) {
            all += letters[i].advance * size;
            if (characterAt(text, letters[i].at) != ' ') visible = all;
        }
        arrange(std::span(letters).subspan(start, end - start));
        lines.push_back({start, end, start < letters.size() ? letters[start].at : text.size(), visible});
        width = std::max(width, visible);
        start = allowed = next;
        x = 0;
        before = 0;
    };
    const auto at = [&](size_t letter) {
        return letter < letters.size() ? characterAt(text, letters[letter].at) : U'\n';
    };
    // Most Chinese words have two characters. The second one would look lost in a last line of its own.
    const auto leavesOneAlone = [&](size_t next) {
        const size_t end = at(next + 1) == '\n' ? next + 1 : next + 2;
        return at(end) == '\n' && (end == next + 1 || !mayBreakBetween(at(next), at(next + 1))) &&
               next > start + 2 && at(next - 1) != ' ' && mayBreakBetween(at(next - 2), at(next - 1));
    };
    // A short remark in brackets, such as "(Level 40)", stays together.
    const auto isInRemark = [&](size_t next) {
        constexpr size_t longest = 12;
        size_t first = next - 1;
        while (first > start && next - first < longest && at(first) != '(' && at(first) != ')') --first;
        for (size_t last = next; at(first) == '(' && last < first + longest; ++last)
            if (at(last) == ')') return true;
        return false;
    };
    for (size_t i = 0; i < letters.size(); ++i) {
        const char32_t character = at(i);
        if (character == '\n') {
            endLine(i, i + 1);
            continue;
        }
        const bool begins = i > start && letters[i].at != letters[i - 1].at;
        if (begins && mayBreakBetween(before, character) && !isInRemark(i)) allowed = i;
        x += letters[i].advance * size;
        before = character;
        if (limit > 0 && x > limit && begins && character != ' ') {
            // A word longer than the line breaks where the line ends.
            size_t next = allowed > start ? allowed : i;
            breaksWord = breaksWord || allowed <= start;
            if (leavesOneAlone(next)) --next;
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

float TextLayout::edge(const Font::Letter& letter, float pen, bool after) const {
    const bool leftwards = letter.level % 2 != 0;
    return pen + (letter.moved + (after != leftwards ? letter.advance : 0)) * size;
}

float TextLayout::xAt(size_t place) const {
    const Line& line = lines[lineAt(place)];
    float pen = 0, end = 0;
    for (size_t i = line.first; i < line.last; ++i) {
        if (letters[i].at >= place) return edge(letters[i], pen, false);
        end = edge(letters[i], pen, true);
        pen += letters[i].advance * size;
    }
    return end;
}

size_t TextLayout::placeAt(size_t number, float x) const {
    const Line& line = lines[number];
    size_t nearest = line.last;
    float pen = 0, least = std::numeric_limits<float>::max();
    const auto consider = [&](size_t letter, float at) {
        if (std::abs(at - x) > least) return;
        least = std::abs(at - x);
        nearest = letter;
    };
    for (size_t i = line.first; i < line.last; ++i) {
        consider(i, edge(letters[i], pen, false));
        if (i + 1 == line.last) consider(line.last, edge(letters[i], pen, true));
        pen += letters[i].advance * size;
    }
    if (nearest < line.last) return letters[nearest].at;
    if (number + 1 == lines.size()) return length;
    const bool broken = lines[number + 1].first > line.last;  // by a line break, before which the place lies
    return letters[broken || line.last == line.first ? line.last : line.last - 1].at;
}

}  // namespace engine
