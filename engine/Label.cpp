/*
 * Shows text in two kept stages: layout() breaks it into lines, and place() turns the letters into
 * textured quads, grouped by atlas page. Changes that can affect the lines go through renew(),
 * which marks both stages as out of date; colours and alignment only clear placed_. draw() redoes
 * what is needed and hands the groups to the canvas. Since the quads outlive a frame, it has to
 * check first that their pages still exist.
 */
#include "engine/Label.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/Stage.h"
#include "engine/Text.h"

namespace engine {
namespace {

constexpr float secondsToRest = 0.1f;
constexpr float step = 0.05f;  // in which texts get smaller for their words

// Within a thousandth of the second value, which has to be positive; a mirrored, negative scale
// never matches.
bool same(float scale, float other) { return std::abs(scale - other) < other / 1000; }

int in64ths(float value) { return static_cast<int>(std::lround(value * 64)); }

// The longest beginning of the text that fits with an ellipsis behind it.
TextLayout cut(Fonts& fonts, const TextStyle& style, std::string_view text, float size, float width) {
    const auto cutAfter = [&](size_t count) {
        // The font is chosen again for each try, because the ellipsis may be missing from the one
        // that shows the text.
        const std::string shorter = std::string(firstCharacters(text, count)) + "…";
        return TextLayout(fonts.get(style.font, shorter), shorter, size);
    };
    // Halves the range between a count that fits and one that doesn't: of 10 characters, 5 are
    // tried first, then 2 or 7. The caller has found the whole text too wide. If nothing fits, the
    // ellipsis stands alone.
    size_t fits = 0, tooMany = countCharacters(text);
    while (tooMany - fits > 1) {
        const size_t count = (fits + tooMany) / 2;
        (cutAfter(count).width <= width ? fits : tooMany) = count;
    }
    return cutAfter(fits);
}

}  // namespace

Label::Label(std::string_view text, TextStyle style) : text_(cleanText(text)), style_(std::move(style)) {
    renew();
}

void Label::setText(std::string_view text) {
    // The same text still counts as a change after coloured pieces, whose colours have to go.
    if (text == text_ && paints_.empty()) return;
    paints_.clear();
    text_ = cleanText(text);
    renew();
}

void Label::setText(const std::vector<Piece>& pieces) {
    std::string text;
    std::vector<Paint> paints;
    for (const Piece& piece : pieces) {
        text += cleanText(piece.text);
        // Ends are counted in bytes of the cleaned text, as the places of the letters are: "Gold"
        // and "50" end at 4 and 6.
        paints.push_back({text.size(), piece.color});
    }
    if (text == text_ && paints == paints_) return;
    text_ = std::move(text);
    paints_ = std::move(paints);
    renew();
}

Color Label::colorAt(size_t place) const {
    // The ends never fall, so the first one beyond the place decides. An empty piece ends where
    // the one before it does and is never chosen.
    for (const Paint& paint : paints_)
        if (place < paint.end) return paint.color.value_or(style_.color);
    return style_.color;
}

void Label::setStyle(TextStyle style) {
    if (style == style_) return;
    // Compared before the old style is overwritten. Colours and outline don't affect the lines.
    const bool sameLetters = style.font == style_.font && style.size == style_.size;
    style_ = std::move(style);
    if (!sameLetters) return renew();
    placed_ = false;
    changed();
}

void Label::setAlign(Align across, Align down) {
    across_ = across;
    down_ = down;
    placed_ = false;
    changed();
}

void Label::setBox(Size box) {
    if (box == box_) return;
    box_ = box;
    renew();
}

void Label::setSize(Size size) {
    // A side that equals the present size keeps its old box value, so one that follows the text
    // goes on doing so: with a text of 80 by 20 and no box, setting 100 by 20 gives a box of 100
    // by 0.
    setBox({size.width == this->size().width ? box_.width : size.width,
            size.height == this->size().height ? box_.height : size.height});
}

void Label::setWrap(Wrap wrap, float least) {
    if (wrap == wrap_ && least == least_) return;
    wrap_ = wrap;
    least_ = least;
    renew();
}

Size Label::textSize() const { return {layout().width, layout().height()}; }

Vec2 Label::textStart(size_t line) const {
    // Counted downwards from the upper left corner. A line of 60 in a width of 100 with a share of
    // one half starts at 20; a line wider than the label starts left of it.
    return {(size().width - layout().lines[line].width) * share(across_),
            (size().height - layout().height()) * share(down_) +
                static_cast<float>(line) * layout().lineHeight()};
}

void Label::renew() {
    laidOut_ = placed_ = false;
    changed();
    // Most labels of a window get width and height from its layout. Their lines are worked out when they are
    // seen.
    Size size = box_;
    // A zero side of the box takes the size of the text, which needs the lines at once.
    if (size.width == 0) size.width = layout().width;
    if (size.height == 0) size.height = layout().height();
    // The label's own setSize() would turn a size taken from the text into a fixed box.
    Widget::setSize(size);
}

const TextLayout& Label::layout() const {
    if (laidOut_) return layout_;
    laidOut_ = true;
    Fonts& fonts = stage().fonts();
    const Font* font = text_.empty() ? nullptr : fonts.get(style_.font, text_);
    layout_ = TextLayout(font, text_, style_.size, wrap_ == Wrap::OneLine ? 0 : box_.width);
    // Half a step of tolerance keeps rounding errors from skipping the last size: with a least of
    // 0.8, the parts are 0.95, 0.9, 0.85 and 0.8.
    if (wrap_ == Wrap::WholeWords)
        // In steps, so that not every word needs letters of its own size.
        for (float part = 1 - step; layout_.breaksWord && part > least_ - step / 2; part -= step)
            layout_ = TextLayout(font, text_, style_.size * part, box_.width);
    if (wrap_ == Wrap::OneLine && box_.width > 0 && layout_.width > box_.width) {
        // A text of 125 in a box of 100 needs 0.8 of its size. With a least of 0.7 it gets that;
        // with 0.9 it stays 112.5 wide and is cut.
        const float size = style_.size * std::max(least_, box_.width / layout_.width);
        layout_ = TextLayout(font, text_, size);
        if (layout_.width > box_.width + 0.01f) layout_ = cut(fonts, style_, text_, size, box_.width);
    }
    return layout_;
}

void Label::prepare() {
    Canvas& canvas = stage().canvas();
    const float scale = canvas.pixelsPerUnit();
    // Placed only to get the letters into the atlas. Their keys depend on the scale and not on the
    // position, so a later draw at normal scale finds them. The quads themselves are for no real
    // place and are thrown away.
    place(canvas, {.world = {scale, 0, 0, -scale, 0, 0}, .tint = {255, 255, 255, 255}});
    batches_.clear();
    placed_ = false;
}

void Label::draw(Canvas& canvas, const Placement& placement) {
    GlyphAtlas& glyphs = stage().fonts().glyphs();
    const auto isGone = [](const Batch& batch) { return !batch.page->texture; };
    if (std::any_of(batches_.begin(), batches_.end(), isGone)) placed_ = false;
    if (placement.changed || !placed_) place(canvas, placement);
    for (const Batch& batch : batches_) {
        // Kept quads don't pass through the atlas's get(), so without this a page in view would
        // look unused and could be emptied.
        glyphs.use(*batch.page);
        canvas.quads(*batch.page->texture, batch.vertices);
    }
}

float Label::letterScale(const Canvas& canvas, const Affine& world) {
    const float normal = canvas.pixelsPerUnit(), across = std::hypot(world.a, world.b);
    // Unevenly stretched text has no single right size and uses letters of the normal one.
    if (same(across, normal) || !same(across, std::hypot(world.c, world.d))) return drawnScale_ = normal;
    // While the scale changes, the old letters are stretched. Letters of the right size are drawn when it
    // rests.
    const bool rests = std::exchange(scale_, across) == across || batches_.empty();
    // The scale rests when it is exactly that of the last call. With a normal scale of 2, letters
    // are drawn at 1 to 4 and stretched beyond that.
    if (rests) return drawnScale_ = std::clamp(across, normal / 2, normal * 2);
    every(
        [this] {
            changed();
            endEvery("rest");
        },
        secondsToRest, "rest");
    return drawnScale_;
}

// Moves the letters if only their place has changed, as in a list that scrolls. False if they must be made
// anew.
bool Label::moveLetters(const Affine& space, Color tint) {
    const Affine before = std::exchange(space_, space);
    // Only the offset may differ. The tint counts too, because it is part of the colours in the
    // vertices.
    const bool same = placed_ && tint == tint_ &&
                      space == Affine{before.a, before.b, before.c, before.d, space.x0, space.y0};
    // Already true here, as the caller makes all quads anew when this returns false.
    placed_ = true;
    tint_ = tint;
    if (!same) return false;
    const Vec2 way{space.x0 - before.x0, space.y0 - before.y0};
    for (Batch& batch : batches_)
        for (Vertex& vertex : batch.vertices) vertex.at = vertex.at + way;
    return true;
}

void Label::place(Canvas& canvas, const Placement& placement) {
    const TextLayout& text = layout();
    if (!text.font) return batches_.clear();
    GlyphAtlas& glyphs = stage().fonts().glyphs();
    // The old scale has to be read before letterScale() overwrites it.
    const float before = drawnScale_, scale = letterScale(canvas, placement.world);
    // Upright text has the same space at all scales but for its offset, so moveLetters() alone
    // wouldn't notice other letter sizes.
    if (scale != before) placed_ = false;
    const Affine& world = placement.world;
    // Upright text stands on whole pixels, its letters on quarters.
    const bool upright = world.straight() && same(world.a, scale) && same(-world.d, scale);
    // From the pixels of the letters, downwards from the upper left corner of the node, to the screen.
    Affine space = world * Affine{1 / scale, 0, 0, -1 / scale, 0, size().height};
    if (upright) space = {1, 0, 0, 1, std::round(space.x0), std::round(space.y0)};
    if (moveLetters(space, placement.tint)) return;
    batches_.clear();

    GlyphAtlas::Key key{nullptr, 0, in64ths(text.size * scale), 0, 0};
    const auto placeAll = [&](int outline) {
        key.outline = outline;
        Color color = (outline > 0 ? style_.outlineColor : style_.color) * placement.tint;
        for (size_t i = 0; i < text.lines.size(); ++i) {
            const TextLayout::Line& line = text.lines[i];
            const Vec2 start = textStart(i);
            Vec2 pen{start.x * scale, std::round((start.y + text.baseline()) * scale)};
            for (size_t j = line.first; j < line.last; ++j) {
                const Font::Letter& letter = text.letters[j];
                const float unit = text.size * scale;
                Vec2 at{pen.x + (letter.x + letter.moved) * unit, pen.y - std::round(letter.y * unit)};
                // Wide characters, such as Chinese ones, stand on whole pixels: between them nobody sees a
                // part of a pixel.
                const float steps = letter.advance < 0.99f ? 4 : 1;
                // At 10.3 the nearest quarter is 10.25: pixel 10, shift 1. At 10.9 it is 11, with
                // shift 0. Rounding down also keeps the shift from 0 to 3 left of zero.
                const float step = std::round(at.x * steps) / steps;
                at.x = std::floor(step);
                key.font = letter.font;
                key.glyph = letter.glyph;
                key.shift = static_cast<int>((step - at.x) * 4);
                if (outline == 0 && !paints_.empty()) color = colorAt(letter.at) * placement.tint;
                place(glyphs.get(canvas, key), at, space, color);
                // The pen itself isn't rounded, or the errors would add up along the line.
                pen.x += letter.advance * unit;
            }
        }
    };
    // All outlines come first, so that none covers the face of a neighbouring letter.
    if (style_.outline > 0) placeAll(in64ths(style_.outline * scale));
    placeAll(0);
}

void Label::place(const GlyphAtlas::Glyph& glyph, Vec2 pen, const Affine& space, Color color) {
    if (!glyph.page) return;
    // Keeps its own colours and takes over only the alpha, so that it still fades with the label.
    if (glyph.colored) color = {255, 255, 255, color.a};
    // Only the last batch is continued, which keeps the drawing order: letters on pages A, A, B, A
    // make three batches.
    if (batches_.empty() || batches_.back().page != glyph.page) batches_.push_back({glyph.page, {}});
    const Rect &to = glyph.pixels, &from = glyph.texels;
    const float left = pen.x + to.x, top = pen.y + to.y;
    auto& vertices = batches_.back().vertices;
    // Texels count downwards, so top() is the lower edge of the letter here.
    vertices.push_back({space({left, top + to.height}), color, {from.x, from.top()}});
    vertices.push_back({space({left + to.width, top + to.height}), color, {from.right(), from.top()}});
    vertices.push_back({space({left + to.width, top}), color, {from.right(), from.y}});
    vertices.push_back({space({left, top}), color, {from.x, from.y}});
}

}  // namespace engine
