/*
 * Helpers that cut, clean and compare texts in UTF-8. Those that go through a text character by
 * character step with engine::nextCharacter(), so that a character of several bytes is never cut
 * apart. The pieces returned are copies and may outlive the text.
 */
#include "base/Strings.h"

#include <locale.h>
#include <wctype.h>

#include <algorithm>
#include <cctype>
#include <charconv>

#include "engine/Text.h"

namespace korvalt {

namespace {

// Works alike in every language of the device.
wint_t lower(char32_t letter) {
    // Made at the first call and kept for good. If the system lacks this locale, the current one
    // of the program decides.
    static const locale_t unicode = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    return unicode ? towlower_l(letter, unicode) : towlower(letter);
}

}  // namespace

std::vector<std::string> split(std::string_view text, std::string_view separator) {
    std::vector<std::string> pieces;
    // For "a+b+" the loop takes "a" and "b", and the empty rest is added after it. The separator
    // must not be empty: it would be found at 0 each time, and the loop would not end.
    for (size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + separator.size()))
        pieces.emplace_back(text.substr(0, end));
    pieces.emplace_back(text);
    return pieces;
}

std::vector<std::string> words(std::string_view text, std::string_view separators) {
    std::vector<std::string> pieces;
    while (true) {
        // find_first_not_of() gives npos if only separators are left; the minimum turns that into
        // the whole length, which empties the text and ends the loop.
        text.remove_prefix(std::min(text.find_first_not_of(separators), text.size()));
        if (text.empty()) return pieces;
        const size_t end = std::min(text.find_first_of(separators), text.size());
        pieces.emplace_back(text.substr(0, end));
        text.remove_prefix(end);
    }
}

std::string trim(std::string_view text) { return engine::withoutBlanks(text); }

bool isShowable(std::string_view text) { return engine::cleanText(text, true) == text; }

// "12ab" gives 12 and "-3" gives -3. The number stays 0 if the text begins with a blank or a plus
// sign, or if the value doesn't fit into an int.
int numberOf(std::string_view text) {
    int number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

bool isDigits(std::string_view text) {
    return std::all_of(text.begin(), text.end(), [](char c) { return c >= '0' && c <= '9'; });
}

std::string plainPunctuation(std::string_view text) {
    std::string result;
    for (size_t at = 0, next; at < text.size(); at = next) {
        next = engine::nextCharacter(text, at);
        // The wide comma U+FF0C less 0xFEE0 is 0x2C, the plain one. The 'a' marks a character to
        // keep, because it isn't punctuation.
        const char32_t character = engine::characterAt(text, at);
        // The wide characters have the same order as ASCII. Wide digits and letters are kept.
        const char plain = character == U'。'                         ? '.'
                           : character > 0xFF00 && character < 0xFF5F ? static_cast<char>(character - 0xFEE0)
                                                                      : 'a';
        if (std::ispunct(static_cast<unsigned char>(plain)))
            result += plain;
        else
            result += text.substr(at, next - at);
    }
    return result;
}

bool isShortName(std::string_view name) {
    size_t width = 0;
    // The first byte tells the width: below 128 it is ASCII and counts 1, any other character
    // counts 2. Five Chinese characters and two letters make 12 and still fit.
    for (size_t at = 0; at < name.size(); at = engine::nextCharacter(name, at))
        width += static_cast<unsigned char>(name[at]) < 128 ? 1 : 2;
    return width <= 12;
}

// Compares whole characters, since a capital and its small letter may differ in their number of
// bytes.
bool isSameName(std::string_view name, std::string_view other) {
    size_t at = 0, otherAt = 0;
    while (at < name.size() && otherAt < other.size()) {
        if (lower(engine::characterAt(name, at)) != lower(engine::characterAt(other, otherAt))) return false;
        at = engine::nextCharacter(name, at);
        otherAt = engine::nextCharacter(other, otherAt);
    }
    // Both must end together, or "Ann" would equal "Anna".
    return at == name.size() && otherAt == other.size();
}

}  // namespace korvalt
