/*
 * Cuts text into lines and words, and turns words into numbers and colours. The caller's view
 * serves as the cursor: nextLine() takes a line off its front, and takeWord() does the same with
 * each word of that line. The conversions accept a text only if all of it fits.
 */
#include "engine/Words.h"

#include <charconv>

namespace engine {
namespace {

// The line must not be empty or begin with a blank; nextLine() strips blanks before each call.
Word takeWord(std::string_view& line) {
    Word word;
    if (line.front() != '"') {
        const size_t end = std::min(line.find_first_of(" \t"), line.size());
        const size_t equals = line.substr(0, end).find('=');
        if (equals == std::string_view::npos) {
            word.text = line.substr(0, end);
            line.remove_prefix(end);
            return word;
        }
        // In "size=10,20 x" equals is 4 and end is 10, so the value has 5 characters.
        word.key = line.substr(0, equals);
        line.remove_prefix(equals + 1);
        if (line.empty() || line.front() != '"') {
            word.text = line.substr(0, end - equals - 1);
            line.remove_prefix(end - equals - 1);
            return word;
        }
    }
    word.quoted = true;
    // Without a closing quote the word takes the rest of the line.
    const size_t end = std::min(line.find('"', 1), line.size());
    word.text = line.substr(1, end - 1);
    line.remove_prefix(std::min(end + 1, line.size()));
    return word;
}

}  // namespace

bool nextLine(std::string_view& text, Line& line) {
    while (!text.empty()) {
        std::string_view rest = text.substr(0, text.find('\n'));
        text.remove_prefix(std::min(rest.size() + 1, text.size()));
        // Skipped lines count too, so the caller must pass the same Line again. The keys are views
        // into the text, which has to outlive them.
        ++line.number;
        if (rest.ends_with('\r')) rest.remove_suffix(1);
        const size_t indent = rest.find_first_not_of(" \t");
        // Only a "#" at the start makes a comment, so a colour can stand further on.
        if (indent == std::string_view::npos || rest[indent] == '#') continue;
        line.indent = static_cast<int>(indent);
        line.words.clear();
        rest.remove_prefix(indent);
        while (!rest.empty()) {
            line.words.push_back(takeWord(rest));
            rest.remove_prefix(std::min(rest.find_first_not_of(" \t"), rest.size()));
        }
        return true;
    }
    return false;
}

std::optional<float> toNumber(std::string_view text) {
    float number;
    // "12px" and an empty text both give nothing.
    const char* end = text.data() + text.size();
    const auto [last, error] = std::from_chars(text.data(), end, number);
    if (error != std::errc() || last != end) return std::nullopt;
    return number;
}

bool toNumbers(std::string_view text, float* numbers, int count) {
    for (int i = 0; i < count; ++i) {
        const bool last = i == count - 1;
        // The last number takes all that remains, so "1,2,3" fails for a count of 2. By then the
        // first number has been written.
        const size_t comma = last ? text.size() : text.find(',');
        if (comma == std::string_view::npos) return false;
        const auto number = toNumber(text.substr(0, comma));
        if (!number) return false;
        numbers[i] = *number;
        if (!last) text.remove_prefix(comma + 1);
    }
    return true;
}

std::optional<Color> toColor(std::string_view text) {
    if ((text.size() != 7 && text.size() != 9) || text.front() != '#') return std::nullopt;
    // Opaque unless the text has a fourth pair: "#FF8000" gives 255, 128, 0, 255.
    uint8_t bytes[] = {0, 0, 0, 255};
    for (size_t i = 1; i < text.size(); i += 2) {
        const char* end = text.data() + i + 2;
        if (std::from_chars(text.data() + i, end, bytes[i / 2], 16).ptr != end) return std::nullopt;
    }
    return Color{bytes[0], bytes[1], bytes[2], bytes[3]};
}

}  // namespace engine
