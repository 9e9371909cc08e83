#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace korvalt {

// The pieces between the separators, empty ones too: "a+b+" has three.
std::vector<std::string> split(std::string_view text, std::string_view separator = " ");

// The pieces that are not empty, between any of the separating characters: " a  b " has two.
std::vector<std::string> words(std::string_view text, std::string_view separators = " ");

// Removes all blanks, also those inside the text and the wide ones of Chinese keyboards.
std::string trim(std::string_view text);

// Whether all of it can be shown in one line: valid UTF-8 without control characters.
bool isShowable(std::string_view text);

// The whole number that the text begins with, or 0.
int numberOf(std::string_view text);

// Whether the text holds nothing but digits. True for an empty text.
bool isDigits(std::string_view text);

// Turns the wide punctuation of Chinese keyboards into the plain one.
std::string plainPunctuation(std::string_view text);

// Whether a name is short enough for cities, lords and alliances: 6 Chinese characters, 12 letters, or a mix.
bool isShortName(std::string_view name);

// Whether players would take two names for one: capital letters don't matter.
bool isSameName(std::string_view name, std::string_view other);

}  // namespace korvalt
