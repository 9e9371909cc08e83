#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Geometry.h"

// How the text files of this layer are read: each line holds one thing, in words with blanks between them.
// "#" begins a comment line, and a word that contains blanks stands in double quotes.
namespace engine {

struct Word {
    std::string_view key;  // of key=value, else empty
    std::string text;      // the word itself, or the value
    bool quoted = false;
};

struct Line {
    int number = 0;
    int indent = 0;
    std::vector<Word> words;
};

// Reads the next line that has words, and removes it from the text. False at the end.
bool nextLine(std::string_view& text, Line& line);

std::optional<float> toNumber(std::string_view text);
// Reads `count` numbers with commas between them.
bool toNumbers(std::string_view text, float* numbers, int count);
std::optional<Color> toColor(std::string_view text);  // #RRGGBB or #RRGGBBAA

}  // namespace engine
