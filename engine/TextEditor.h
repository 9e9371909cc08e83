#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace engine {

// A text that somebody is writing: with a caret, a selection, and rules for what may be typed. Places are
// counted in bytes.
class TextEditor {
public:
    enum class Content {
        Line,
        Lines,
        Word,    // no blanks, as in names
        Hidden,  // shown as dots
        Number,  // digits only
    };

    Content content = Content::Line;
    size_t most = 0;  // characters; 0 for any number
    // `most` counts letters instead of characters: a Chinese character says as much as three letters, and
    // counts as three.
    bool countsLetters = false;

    const std::string& text() const { return text_; }
    void setText(std::string_view text);
    // How many more characters fit that are as long as the last one. Only to be called if there is a limit.
    size_t left() const;

    // The caret is where the selection ends; it may lie before its start.
    size_t caret() const { return caret_; }
    size_t low() const { return caret_ < start_ ? caret_ : start_; }
    size_t high() const { return caret_ < start_ ? start_ : caret_; }
    std::string_view selected() const { return std::string_view(text_).substr(low(), high() - low()); }
    void moveTo(size_t place, bool selecting = false);

    // These replace what is selected, and return whether the text has changed.
    bool type(std::string_view text);
    bool eraseBefore();
    bool eraseAfter();

    // What an input method is making of the keys so far: it is shown at the caret, but isn't part of the text
    // yet.
    bool compose(std::string_view text, size_t caretCharacters);
    bool composing() const { return !composed_.empty(); }
    // Types what was composed.
    bool finishComposing();

    // The text as the reader sees it, and places in it.
    std::string shown() const;
    size_t shownAt(size_t place) const;
    size_t shownCaret() const;
    size_t shownComposed() const { return shownAt(caret_) + shownSize(composed_); }  // where it ends
    size_t placeOf(size_t shown) const;

private:
    std::string allowed(std::string_view text) const;
    size_t count(std::string_view text) const;
    // What fits into so much room.
    std::string_view cut(std::string_view text, size_t room) const;
    size_t shownSize(std::string_view text) const;

    std::string text_, composed_;
    size_t start_ = 0, caret_ = 0, composedCaret_ = 0;
};

}  // namespace engine
