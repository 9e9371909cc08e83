#pragma once

#include <string_view>
#include <vector>

#include "base/Language.h"
#include "engine/Label.h"

namespace korvalt {

// A text whose words have colours of the look. The languages mark them:
//     KV_Robbed	[rose700]{1}[/] has taken [leaf700]{2} food[/].
//     row.text("news", ColoredText("KV_Robbed", name, amount));
// What is put into the places is shown as it is, so that no player can colour his name.
class ColoredText {
public:
    ColoredText() = default;
    template <class... Arguments>
    explicit ColoredText(std::string_view key, const Arguments&... arguments)
        : pieces_(readMarks(phrase(key))) {
        for (auto& piece : pieces_) piece.text = substitute(piece.text, arguments...);
    }

    // Adds words as they stand, by default in the colour of the label.
    ColoredText& add(std::string_view words, std::string_view color = {});
    ColoredText& add(const ColoredText& more);

    const std::vector<engine::Label::Piece>& pieces() const { return pieces_; }

private:
    static std::vector<engine::Label::Piece> readMarks(std::string_view text);

    std::vector<engine::Label::Piece> pieces_;
};

}  // namespace korvalt
