/*
 * Walks through UTF-8 for cleaning, counting, cutting and breaking lines. cleanText() and
 * characterAt() decode each character through validLength(), while counting and stepping merely
 * look for bytes that continue a character. Those are exact for valid text, so text from outside
 * should pass cleanText() first.
 */
#include "engine/Text.h"

#include <algorithm>
#include <iterator>

namespace engine {
namespace {

bool continues(char byte) { return (byte & 0xC0) == 0x80; }

// The length of the valid character that begins here, or 0.
size_t validLength(std::string_view text, char32_t& character) {
    // The text must not be empty. The byte is made unsigned because char may be signed, and 0xC3
    // would then compare as negative.
    const auto first = static_cast<unsigned char>(text[0]);
    const size_t length = first < 0x80   ? 1
                          : first < 0xC2 ? 0
                          : first < 0xE0 ? 2
                          : first < 0xF0 ? 3
                          : first < 0xF5 ? 4
                                         : 0;
    if (length == 0 || length > text.size()) return 0;
    // The mask keeps the payload of the first byte, and each further byte adds six bits. For C3
    // A9, 0xC3 & 0x1F is 3, and 3 << 6 | 0x29 is 0xE9, "é".
    character = length == 1 ? first : first & (0x7F >> length);
    for (size_t i = 1; i < length; ++i) {
        if (!continues(text[i])) return 0;
        character = character << 6 | (text[i] & 0x3F);
    }
    // The smallest character that needs each length, with the length as index. E0 80 80 decodes to
    // 0, below 0x800, and is refused as too long a spelling.
    constexpr char32_t least[] = {0, 0, 0x80, 0x800, 0x10000};
    const bool surrogate = character >= 0xD800 && character < 0xE000;
    return character < least[length] || character > 0x10FFFF || surrogate ? 0 : length;
}

bool isControl(char32_t c) {
    // Line breaks count as control characters here; cleanText() lets them through by itself. The
    // last test finds the two final codes of each plane, such as 0xFFFF and 0x1FFFE, which are no
    // characters.
    return c < 0x20 || (c >= 0x7F && c < 0xA0) || c == 0x2028 || c == 0x2029  // line and paragraph separators
           || (c >= 0x202A && c <= 0x202E) ||
           (c >= 0x2066 && c <= 0x2069)  // changes of the writing direction
           || c == 0xFEFF || (c & 0xFFFE) == 0xFFFE;
}

bool isIn(std::u32string_view set, char32_t c) { return set.find(c) != set.npos; }

constexpr std::u32string_view beginsNoLine =
    U"!%),.:;?]}¢°·»’”‰′″℃–—…‥、。々〉》」』】〕〗〞︰﹐﹑﹒﹔﹕﹖﹗﹚﹜﹞！％），．：；？］｝～｡｣､･ー";
constexpr std::u32string_view endsNoLine = U"$([{£¥«‘“〈《「『【〔〖〝﹙﹛﹝＄（［｛｢￡￥#＃";

// 0x2007 is left out because it is a blank at which no line may break.
bool isBlank(char32_t c) { return c == ' ' || c == 0x3000 || (c >= 0x2000 && c <= 0x200B && c != 0x2007); }

// Written without blanks: Chinese characters, kana and their signs.
bool isIdeographic(char32_t c) {
    return (c >= 0x2E80 && c < 0xA4D0) || (c >= 0xAC00 && c < 0xD7A4) || (c >= 0xF900 && c < 0xFB00) ||
           (c >= 0xFE30 && c < 0xFE70) || (c >= 0xFF00 && c < 0xFFEF) || (c >= 0x1F000 && c < 0x3FFFF);
}

// Setting bit 0x20 turns capitals into small letters. From 0xC0 on, everything counts as a letter.
bool isLetter(char32_t c) { return (c | 0x20) >= 'a' && ((c | 0x20) <= 'z' || c >= 0xC0); }

}  // namespace

std::string cleanText(std::string_view text, bool singleLine) {
    std::string clean;
    clean.reserve(text.size());
    while (!text.empty()) {
        char32_t character = 0;
        const size_t length = validLength(text, character);
        if (character == '\t' || (character == '\n' && singleLine))
            clean += ' ';
        else if (length > 0 && (character == '\n' || !isControl(character)))
            clean += text.substr(0, length);
        // An invalid byte has length 0; skipping one byte keeps the loop moving and finds the next
        // valid character.
        text.remove_prefix(std::max<size_t>(length, 1));
    }
    return clean;
}

std::string withoutBlanks(std::string_view text) {
    std::string rest;
    for (size_t at = 0, next; at < text.size(); at = next) {
        next = nextCharacter(text, at);
        const std::string_view character = text.substr(at, next - at);
        if (character != " " && character != "　") rest += character;
    }
    return rest;
}

size_t countCharacters(std::string_view text) {
    return static_cast<size_t>(
        std::count_if(text.begin(), text.end(), [](char byte) { return !continues(byte); }));
}

std::string_view firstCharacters(std::string_view text, size_t count) {
    size_t end = 0;
    for (; count > 0 && end < text.size(); --count) end = nextCharacter(text, end);
    return text.substr(0, end);
}

size_t nextCharacter(std::string_view text, size_t at) {
    if (at >= text.size()) return text.size();
    do ++at;
    while (at < text.size() && continues(text[at]));
    return at;
}

size_t previousCharacter(std::string_view text, size_t at) {
    at = std::min(at, text.size());
    if (at == 0) return 0;
    do --at;
    while (at > 0 && continues(text[at]));
    return at;
}

char32_t characterAt(std::string_view text, size_t at) {
    char32_t character = 0;
    return at < text.size() && validLength(text.substr(at), character) > 0 ? character : 0;
}

bool mayBreakBetween(char32_t before, char32_t after) {
    if (isBlank(after)) return false;  // blanks stay with what stands before them
    if (isBlank(before)) return true;
    if (isIn(beginsNoLine, after) || isIn(endsNoLine, before)) return false;
    // "well-known" may break after its hyphen, but "-5" stays whole, as a digit is no letter.
    if (before == '-') return isLetter(after);
    return isIdeographic(before) || isIdeographic(after);
}

}  // namespace engine
