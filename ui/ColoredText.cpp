/*
 * Splits a marked text into pieces with a colour of the theme or none, and appends further ones.
 * The constructor calls readMarks() before it fills the places, so marks within the arguments are
 * never read.
 */
#include "ui/ColoredText.h"

#include <optional>
#include <string>

#include "engine/Stage.h"
#include "engine/Theme.h"

namespace korvalt {

std::vector<engine::Label::Piece> ColoredText::readMarks(std::string_view text) {
    // One piece without colour stands ready for text before the first mark. "[rose700]{1}[/] has"
    // gives an empty piece, a coloured "{1}" and a plain " has".
    std::vector<engine::Label::Piece> pieces(1);
    while (!text.empty()) {
        const size_t end = text.find(']');
        if (text.front() == '[' && end != text.npos) {
            const std::string_view mark = text.substr(1, end - 1);
            const engine::Color* color = engine::stage().theme().colors.find(mark);
            if (color || mark == "/") {
                pieces.push_back({{}, color ? std::optional(*color) : std::nullopt});
                text.remove_prefix(end + 1);
                continue;
            }
        }
        // A bracket that opens no known mark is text, as in "[all]". Searching from 1 takes at
        // least that bracket along, so the loop always moves on.
        const size_t next = text.find('[', 1);
        pieces.back().text += text.substr(0, next);
        text.remove_prefix(std::min(next, text.size()));
    }
    return pieces;
}

ColoredText& ColoredText::add(std::string_view words, std::string_view color) {
    std::optional<engine::Color> paint;
    if (!color.empty()) paint = engine::stage().theme().colors[color];
    pieces_.push_back({std::string(words), paint});
    return *this;
}

ColoredText& ColoredText::add(const ColoredText& more) {
    const auto pieces = more.pieces_;  // it may be the same text
    pieces_.insert(pieces_.end(), pieces.begin(), pieces.end());
    return *this;
}

}  // namespace korvalt
