#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Geometry.h"

// How the text files of this layer are read: one thing a line, its words parted by blanks, "#" begins a
// comment line, and what holds blanks itself stands in double quotes.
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

// Takes the next line with words off the text; false at its end.
bool nextLine(std::string_view& text, Line& line);

std::optional<float> toNumber(std::string_view text);
// As many numbers as the array holds, parted by commas.
bool toNumbers(std::string_view text, float* numbers, int count);
std::optional<Color> toColor(std::string_view text);  // #RRGGBB or #RRGGBBAA

}  // namespace engine
