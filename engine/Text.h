#pragma once

#include <cstddef>
#include <string>
#include <string_view>

// Texts are UTF-8; places in them are counted in bytes and lie between characters.
namespace engine {

// The part of a text from outside that can be shown: invalid UTF-8 and control characters are dropped, a tab
// becomes a blank. Line breaks ("\n") stay unless the text is to be a single line.
std::string cleanText(std::string_view text, bool singleLine = false);

// Removes all blanks, also the wide ones of Chinese keyboards.
std::string withoutBlanks(std::string_view text);

size_t countCharacters(std::string_view text);
// The first characters of a text, at most that many.
std::string_view firstCharacters(std::string_view text, size_t count);

size_t nextCharacter(std::string_view text, size_t at);
size_t previousCharacter(std::string_view text, size_t at);
char32_t characterAt(std::string_view text, size_t at);

// Whether a line may end between two neighbours: at blanks and hyphens, and between Chinese characters unless
// one of them is a sign that begins or ends no line.
bool mayBreakBetween(char32_t before, char32_t after);

}  // namespace engine
