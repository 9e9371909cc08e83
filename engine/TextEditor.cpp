/*
 * Edits a text with a caret, a selection and a part that an input method is still composing. text_
 * holds what is settled; composed_ lies apart until finishComposing(), and shown() inserts it at
 * the caret. Typing and erasing go through type(), which replaces the selection and keeps to the
 * limit. Places in text_ and in the shown text differ by the composed part and the dots of hidden
 * content, so shownAt() and placeOf() translate between them.
 */
#include "engine/TextEditor.h"

#include <algorithm>
#include <utility>

#include "engine/Text.h"

namespace engine {
namespace {

constexpr std::string_view dot = "･";  // the narrow one: "•" is as wide as a Chinese character

}  // namespace

std::string TextEditor::allowed(std::string_view text) const {
    std::string clean = cleanText(text, content != Content::Lines);
    if (content == Content::Word) return withoutBlanks(clean);
    if (content != Content::Number) return clean;
    std::string digits;
    for (size_t at = 0; at < clean.size(); at = nextCharacter(clean, at)) {
        char32_t c = characterAt(clean, at);
        // Moves wide digits onto the plain ones: '５' is 0xFF15 and becomes '5'.
        if (c >= U'０' && c <= U'９') c -= U'０' - U'0';  // as Chinese input methods write them
        if (c >= '0' && c <= '9') digits += static_cast<char>(c);
    }
    return digits;
}

size_t TextEditor::count(std::string_view text) const {
    return countsLetters ? text.size() : countCharacters(text);
}

std::string_view TextEditor::cut(std::string_view text, size_t room) const {
    if (!countsLetters) return firstCharacters(text, room);
    // Steps back from one byte past the room, so a character that ends exactly there is kept. With
    // room 4 and two characters of three bytes, the cut falls at 3.
    return text.size() > room ? text.substr(0, previousCharacter(text, room + 1)) : text;
}

size_t TextEditor::left() const {
    // The room is told in characters as large as the last one: 4 free bytes after a character of
    // three bytes leave 1. An empty text counts in ones.
    const size_t last = count(std::string_view(text_).substr(previousCharacter(text_, text_.size())));
    return (most - std::min(most, count(text_))) / std::max<size_t>(1, last);
}

void TextEditor::setText(std::string_view text) {
    text_ = allowed(text);
    if (most > 0) text_ = std::string(cut(text_, most));
    composed_.clear();
    composedCaret_ = 0;
    start_ = caret_ = text_.size();
}

void TextEditor::moveTo(size_t place, bool selecting) {
    caret_ = std::min(place, text_.size());
    if (!selecting) start_ = caret_;
}

bool TextEditor::type(std::string_view text) {
    std::string typed = allowed(text);
    if (most > 0) {
        // The selection is about to be replaced, so its room is free again. The minimum below
        // keeps the unsigned difference from wrapping when the text is over the limit.
        const size_t kept = count(text_) - count(selected());
        typed = std::string(cut(typed, most - std::min(most, kept)));
    }
    const size_t at = low();
    // Has to be compared before the replacement, which overwrites the selected part.
    const bool changes = typed != selected();
    text_.replace(at, high() - at, typed);
    start_ = caret_ = at + typed.size();
    return changes;
}

bool TextEditor::eraseBefore() {
    // Without a selection, the character before the caret becomes one. At the start it stays
    // empty, and type() reports no change.
    if (start_ == caret_) start_ = previousCharacter(text_, caret_);
    return type("");
}

bool TextEditor::eraseAfter() {
    if (start_ == caret_) start_ = nextCharacter(text_, caret_);
    return type("");
}

bool TextEditor::compose(std::string_view text, size_t caret) {
    const bool changes = !text.empty() && low() != high() && type("");
    composed_ = cleanText(text, true);
    composedCaret_ = firstCharacters(composed_, caret).size();
    return changes;
}

bool TextEditor::finishComposing() {
    composedCaret_ = 0;
    const std::string composed = std::exchange(composed_, {});
    return !composed.empty() && type(composed);
}

std::string TextEditor::shown() const {
    std::string shown = text_;
    shown.insert(caret_, composed_);
    if (content != Content::Hidden) return shown;
    std::string dots;
    for (size_t count = countCharacters(shown); count > 0; --count) dots += dot;
    return dots;
}

size_t TextEditor::shownSize(std::string_view text) const {
    return content == Content::Hidden ? countCharacters(text) * dot.size() : text.size();
}

size_t TextEditor::shownAt(size_t place) const {
    return shownSize(std::string_view(text_).substr(0, place)) + (place > caret_ ? shownSize(composed_) : 0);
}

size_t TextEditor::shownCaret() const {
    return shownAt(caret_) + shownSize(std::string_view(composed_).substr(0, composedCaret_));
}

size_t TextEditor::placeOf(size_t shown) const {
    const size_t before = shownAt(caret_);
    // Takes the composed part out again, and places inside it become the caret. With "abcd", the
    // caret at 2 and "xy" composed, 3 gives 2 and 5 gives 3.
    if (shown > before) shown = std::max(before, shown - std::min(shown, shownSize(composed_)));
    return content == Content::Hidden ? firstCharacters(text_, shown / dot.size()).size() : shown;
}

}  // namespace engine
