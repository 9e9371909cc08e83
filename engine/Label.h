#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Canvas.h"
#include "engine/GlyphAtlas.h"
#include "engine/TextLayout.h"
#include "engine/Widget.h"

namespace engine {

enum class Align { Start, Middle, End };  // left, centre, right; or top, middle, bottom

// What becomes of a text that is too wide for its box.
enum class Wrap {
    Anywhere,    // it wraps, and a word that no line has room for breaks
    WholeWords,  // it wraps, and gets smaller before a word breaks
    OneLine,     // it gets smaller, and ends in "…" if it is still too wide
};

// How much of the free space lies before something with this alignment.
constexpr float share(Align align) {
    return align == Align::Start ? 0.f : align == Align::Middle ? 0.5f : 1.f;
}

// How a text looks: a font by its name in the look, its size in design units, and its colours.
struct TextStyle {
    std::string font = "text";
    float size = 22;
    Color color;
    float outline = 0;  // width around the letters
    Color outlineColor{24, 34, 56, 255};

    bool operator==(const TextStyle&) const = default;
};

// Shows a text, which is wrapped if the label has a fixed width. Its size is known right after every change.
class Label : public Widget {
public:
    explicit Label(std::string_view text = {}, TextStyle style = {});

    const char* kind() const override { return "Label"; }
    const std::string& text() const { return text_; }
    // Drops invalid UTF-8, and all control characters except line breaks.
    void setText(std::string_view text);
    // A text whose pieces have colours of their own; those without one have the label's.
    struct Piece {
        std::string text;
        std::optional<Color> color;
    };
    void setText(const std::vector<Piece>& pieces);
    const TextStyle& style() const { return style_; }
    void setStyle(TextStyle style);
    void setAlign(Align across, Align down);
    // The box that the text wraps and aligns in; a height of 0 grows with the text. Without a box (the
    // default) the label is as large as its text, which only breaks where it has line breaks.
    void setBox(Size box);
    // Sets the box too. A width or height that stays the same still follows the text, if it did so before.
    void setSize(Size size) override;
    // Anywhere by default. Letters get no smaller than the given part of their size.
    void setWrap(Wrap wrap, float least = 1);
    // The room that the text really takes.
    Size textSize() const;
    // Where a line begins, rightwards and downwards from the upper left corner.
    Vec2 textStart(size_t line = 0) const;
    const TextLayout& layout() const;
    // Draws its letters into the atlas, so that the label is quicker to show later.
    void prepare();

protected:
    void draw(Canvas& canvas, const Placement& placement) override;

private:
    struct Paint {
        size_t end;  // of its piece of the text
        std::optional<Color> color;

        bool operator==(const Paint&) const = default;
    };
    Color colorAt(size_t place) const;

    // Letters of one page of the atlas.
    struct Batch {
        std::shared_ptr<GlyphAtlas::Page> page;
        std::vector<Vertex> vertices;
    };

    void renew();
    // How many pixels the letters are drawn with for each unit.
    float letterScale(const Canvas& canvas, const Affine& world);
    void place(Canvas& canvas, const Placement& placement);
    bool moveLetters(const Affine& space, Color tint);
    void place(const GlyphAtlas::Glyph& glyph, Vec2 pen, const Affine& space, Color color);

    std::string text_;
    std::vector<Paint> paints_;
    TextStyle style_;
    Align across_ = Align::Start, down_ = Align::Middle;
    Size box_;
    Wrap wrap_ = Wrap::Anywhere;
    float least_ = 1;
    mutable TextLayout layout_;
    mutable bool laidOut_ = false;
    std::vector<Batch> batches_;
    bool placed_ = false;  // whether batches_ are up to date, in this space and tint:
    Affine space_;
    Color tint_;
    float scale_ = 0, drawnScale_ = 1;  // of the label when last drawn, and of its letters
};

}  // namespace engine
