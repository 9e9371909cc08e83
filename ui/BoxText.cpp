/*
 * Finds the text for a box or one of its parts, and asks every argument anew for its value at each
 * call.
 */
#include "ui/BoxText.h"

namespace korvalt {

std::string BoxText::sentence() const { return filled(findPhrase(key_).value_or(key_)); }

std::string BoxText::part(std::string_view name, std::string_view otherwise) const {
    const auto found = findPhrase(key_ + "." + std::string(name));
    return found ? filled(*found) : std::string(otherwise);
}

std::string BoxText::filled(std::string pattern) const {
    std::vector<std::string> values;
    for (const auto& argument : arguments_) values.push_back(argument());
    // Without arguments the pattern skips fill() and stays as written.
    return values.empty() ? pattern : fill(std::move(pattern), values);
}

}  // namespace korvalt
