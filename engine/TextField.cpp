/*
 * Keeps text, caret and selection in a TextEditor and shows them through child nodes: a clipping
 * pane holds the label, and the label holds the marks for selection, underline and caret, so that
 * they scroll with the text. What the TextInput passes on changes the editor and ends in edited(),
 * which lets refresh() lay everything out anew before the change handler is called. Setters that
 * affect the layout call refresh() alone, so no handler hears of them. rectOf() and placeAt()
 * translate between places and points by the label's layout, which must be up to date by then.
 */
#include "engine/TextField.h"

#include <algorithm>
#include <limits>

#include "engine/Canvas.h"
#include "engine/Stage.h"
#include "engine/Text.h"
#include "engine/TextInput.h"

namespace engine {
namespace {

constexpr Insets padding{10, 16, 10, 16};  // between the text and the sides
constexpr float caretWidth = 2;
constexpr int placeholderOpacity = 130, selectionOpacity = 70;
// The writer is told when so many characters or fewer still fit.
constexpr size_t fewLeft = 20;
constexpr float leftSize = 18;
// The caret stands still after so many blinks without a key, to let the device rest.
constexpr int mostBlinks = 20;

// Where the text starts in its room, in one direction. It only moves as far as it must to show the caret, and
// leaves no gap behind its end.
float follow(float start, float caret, float caretSize, float length, float room) {
    // In a room of 100, with the caret at 120 and 2 wide, a start of 0 becomes 100 - 120 - 2 =
    // -22, which brings the caret just inside the far edge. If the caret is in view already, the
    // start stays.
    start = std::min(std::max(start, -caret), room - caret - caretSize);
    // For a text shorter than the room, the inner bound is positive, so the 0 has to be applied
    // last.
    return std::min(0.f, std::max(start, room - length));
}

}  // namespace

// Plain rectangles over or under the text.
class TextField::Marks : public Node {
public:
    Marks() { setAnchor({0, 0}); }
    void set(std::vector<Rect> rects) {
        rects_ = std::move(rects);
        changed();
    }

protected:
    void draw(Canvas& canvas, const Placement& placement) override {
        // White leaves the colour to the tint, which setStyle() sets.
        for (const Rect& rect : rects_) canvas.fill(placement, rect, white);
    }

private:
    std::vector<Rect> rects_;
};

// Members are initialised in the order of their declaration, which must keep a parent before its
// children. left_ hangs on the field itself, so the pane doesn't clip it.
TextField::TextField()
    : pane_(make<Node>()),
      label_(pane_.make<Label>()),
      selection_(label_.add(std::make_unique<Marks>(), -1)),
      underline_(label_.make<Marks>()),
      caret_(label_.make<Marks>()),
      left_(make<Label>()) {
    setTouchable(true);
    pane_.setAnchor({0, 0});
    pane_.setClips(true);
    label_.setAnchor({0, 0});
    label_.setAlign(Align::Start, Align::Start);
    left_.setAnchor({0, 0});
    selection_.setOpacity(selectionOpacity);
    caret_.setVisible(false);
    // Comes last, since it runs refresh(), which uses all of these nodes.
    setStyle({});
}

void TextField::setText(std::string_view text) {
    editor_.setText(text);
    refresh();
}

void TextField::setPlaceholder(std::string_view text) {
    placeholder_ = text;
    refresh();
}

void TextField::setContent(Content content) {
    editor_.content = content;
    // Puts the present text in again, so that it is held to the new rules at once.
    setText(text());
}

void TextField::setMaxLength(size_t characters) {
    editor_.most = characters;
    // Both kinds of limit share one number, so the later call of setMaxLength() and
    // setMaxLetters() decides.
    editor_.countsLetters = false;
    setText(text());
}

void TextField::setMaxLetters(size_t letters) {
    editor_.most = letters;
    editor_.countsLetters = true;
    setText(text());
}

void TextField::setStyle(TextStyle style) {
    style_ = std::move(style);
    for (Marks* marks : {&selection_, &underline_, &caret_}) marks->setTint(style_.color);
    refresh();
}

void TextField::setAlign(Align across) {
    across_ = across;
    refresh();
}

void TextField::setSkin(std::string_view skin) {
    face_ = Face(skin);
    changed();
}

void TextField::setSize(Size size) {
    Widget::setSize(size);
    refresh();
}

// The number stands behind a single line, or below several.
Size TextField::showLeft() {
    const bool lines = contentType() == Content::Lines;
    // left() may only be asked if there is a limit.
    const size_t left = editor_.most > 0 ? editor_.left() : 0;
    // For small limits a quarter counts as few: of 24 that is 6, while of 200 it is 20 and not 50.
    const bool isFew = left <= std::min(fewLeft, editor_.most / 4);
    left_.setVisible(editing_ && editor_.most > 0 && isFew && (lines || contentType() == Content::Line));
    if (!left_.visible()) return {};
    TextStyle style = style_;
    style.size = leftSize;
    if (left > 0) style.color.a = placeholderOpacity;
    left_.setStyle(style);
    left_.setText(std::to_string(left));
    const Size taken = left_.textSize();
    left_.setPosition(size().width - padding.right - taken.width,
                      lines ? padding.bottom / 2 : (size().height - taken.height) / 2);
    // Below several lines, the number already stands half a padding deep in the bottom margin, so
    // the text moves up only by the rest. Behind a single line, half a padding keeps the two
    // apart.
    return lines ? Size{0, taken.height - padding.bottom / 2} : Size{taken.width + padding.right / 2, 0};
}

void TextField::refresh() {
    const bool lines = contentType() == Content::Lines, empty = text().empty() && !editor_.composing();
    // Has to come first, because the number takes room from the text.
    const Size taken = showLeft();
    const Size room{std::max(0.f, size().width - padding.left - padding.right - taken.width),
                    std::max(0.f, size().height - padding.top - padding.bottom - taken.height)};
    pane_.setPosition(padding.left, padding.bottom + taken.height);
    pane_.setSize(room);
    TextStyle style = style_;
    if (empty) style.color.a = placeholderOpacity;
    label_.setStyle(style);
    // Several lines and the placeholder get the room's width, less the caret's. A typed single
    // line doesn't, as start_.x scrolls it sideways.
    label_.setBox({lines || empty ? room.width - caretWidth : 0, 0});
    label_.setWrap(empty && !lines ? Wrap::OneLine : Wrap::Anywhere, 0.7f);
    label_.setText(empty ? placeholder_ : editor_.shown());

    // Reads the layout of the text set just before, so it can't move further up.
    const Rect caret = rectOf(empty ? 0 : editor_.shownCaret());
    const Size size = label_.textSize();
    // start_ is measured from the top, but the label's y grows upwards. So the caret's top becomes
    // a depth here, and the position below turns the result back.
    const float caretDepth = size.height - caret.top();
    const float spare = room.width - size.width - caretWidth;
    // Only a single line that fits is aligned. The caret's width counts as part of the text, which
    // leaves room for the caret behind the last character.
    start_.x = !lines && spare > 0
                   ? spare * share(across_)
                   : follow(start_.x, caret.x, caretWidth, size.width + caretWidth, room.width);
    start_.y = lines ? follow(start_.y, caretDepth, caret.height, size.height, room.height)
                     : (room.height - size.height) / 2;
    // In a room of 100, a text 160 high with a start of -60 gets y = 0, so its last line stands on
    // the pane's lower edge.
    label_.setPosition(start_.x, room.height - start_.y - size.height);

    caret_.set({caret});
    selection_.set(rectsBetween(editor_.shownAt(editor_.low()), editor_.shownAt(editor_.high())));
    auto composed = rectsBetween(editor_.shownAt(editor_.caret()), editor_.shownComposed());
    for (Rect& rect : composed) rect.height = caretWidth;
    underline_.set(std::move(composed));
}

Rect TextField::rectOf(size_t shown) const {
    const TextLayout& layout = label_.layout();
    const float height = layout.lineHeight(), line = static_cast<float>(layout.lineAt(shown));
    return {std::max(0.f, layout.xAt(shown) - caretWidth / 2), layout.height() - (line + 1) * height,
            caretWidth, height};
}

std::vector<Rect> TextField::rectsBetween(size_t low, size_t high) const {
    std::vector<Rect> rects;
    if (low == high) return rects;
    const TextLayout& layout = label_.layout();
    // Gives one rectangle per line. Lines after the first begin at their own first place, and
    // those before the last reach to their full width.
    for (size_t line = layout.lineAt(low); line <= layout.lineAt(high); ++line) {
        Rect rect = rectOf(std::max(low, layout.lines[line].at));
        const bool goesOn = line < layout.lineAt(high);
        rect.width = (goesOn ? layout.lines[line].width : layout.xAt(high)) - rect.x;
        // With x = 50 and a width of -30, this makes x = 20 and a width of 30. A width of 0, as
        // when the range ends at the start of a line, is left out.
        if (rect.width < 0) rect = {rect.right(), rect.y, -rect.width, rect.height};  // written to the left
        if (rect.width > 0) rects.push_back(rect);
    }
    return rects;
}

Rect TextField::caretFrame() const {
    const Rect caret = rectOf(editor_.shownCaret());
    const Vec2 low = label_.toScreen({caret.x, caret.y}),
               high = label_.toScreen({caret.right(), caret.top()});
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

size_t TextField::placeAt(Vec2 own) const {
    const TextLayout& layout = label_.layout();
    const float line = (layout.height() - own.y) / layout.lineHeight();
    const float last = static_cast<float>(layout.lines.size() - 1);
    return editor_.placeOf(layout.placeAt(static_cast<size_t>(std::clamp(line, 0.f, last)), own.x));
}

void TextField::type(std::string_view text) {
    // What is typed takes the place of the composition, so that goes first.
    editor_.compose({}, 0);
    edited(editor_.type(text));
}

void TextField::compose(std::string_view text, size_t caretCharacters) {
    edited(editor_.compose(text, caretCharacters));
}

void TextField::press(EditKey key, bool selecting) {
    // Until its text is finished, the keys belong to the input method.
    if (editor_.composing()) return;
    const size_t caret = editor_.caret();
    // Aims at the middle of a neighbouring line, at the caret's x. Beyond the first or last line,
    // placeAt() stays in that line.
    const auto beside = [&](float lines) {
        const Rect here = rectOf(editor_.shownCaret());
        return placeAt({here.x, here.centre().y + lines * here.height});
    };
    const auto lineEnd = [&](float x) { return placeAt({x, rectOf(editor_.shownCaret()).centre().y}); };
    // Without selecting, Left and Right only collapse a selection to its end on that side; they
    // don't step further.
    const bool selected = !selecting && editor_.low() != editor_.high();
    bool changes = false;
    switch (key) {
        case EditKey::Left:
            editor_.moveTo(selected ? editor_.low() : previousCharacter(text(), caret), selecting);
            break;
        case EditKey::Right:
            editor_.moveTo(selected ? editor_.high() : nextCharacter(text(), caret), selecting);
            break;
        case EditKey::Up:
            editor_.moveTo(beside(1), selecting);
            break;
        case EditKey::Down:
            editor_.moveTo(beside(-1), selecting);
            break;
        case EditKey::Home:
            editor_.moveTo(lineEnd(0), selecting);
            break;
        case EditKey::End:
            editor_.moveTo(lineEnd(std::numeric_limits<float>::max()), selecting);
            break;
        case EditKey::SelectAll:
            // Drops the old selection, so that the next call selects from the very start.
            editor_.moveTo(0);
            editor_.moveTo(text().size(), true);
            break;
        case EditKey::Backspace:
            changes = editor_.eraseBefore();
            break;
        case EditKey::Delete:
            changes = editor_.eraseAfter();
            break;
    }
    edited(changes);
}

// Leaving types what was still composed, drops the selection and calls the change handler before
// the end handler. The change handler may remove the field, so the handle is checked before any
// member is used again.
void TextField::setEditing(bool editing) {
    editing_ = editing;
    const bool changes = editor_.finishComposing();
    if (!editing) editor_.moveTo(editor_.caret());
    const Handle<TextField> self = *this;
    edited(changes);
    if (!self || editing) return;
    // Calls a copy, because the handler may remove the field and the stored function with it.
    if (const auto end = end_) end();
}

void TextField::enter() {
    if (const auto enter = enter_) enter();
}

void TextField::edited(bool changes) {
    blinks_ = 0;
    caret_.setVisible(editing_);
    refresh();
    if (!changes) return;
    // The handler comes after everything else, as the field may be gone when it returns.
    if (const auto change = change_) change();
}

void TextField::blink() {
    // Odd blinks hide the caret and even ones show it. mostBlinks must stay even, or the caret
    // would come to rest hidden.
    if (blinks_ < mostBlinks) caret_.setVisible(++blinks_ % 2 == 0);
}

void TextField::touched(TouchKind kind, const Touch& touch) {
    // Finishing changes the text and its layout, so it must happen before the point is looked up.
    if (editing_) stage().textInput().finishComposing();
    const size_t place = placeAt(label_.fromScreen(touch.point));
    // While editing, a touch sets the caret when it goes down and selects from there as it moves.
    // Otherwise typing begins only when the finger is lifted inside the field.
    if (editing_ && kind != TouchKind::UpInside && kind != TouchKind::UpOutside) {
        editor_.moveTo(place, kind != TouchKind::Down);
        edited(false);
    } else if (!editing_ && kind == TouchKind::UpInside) {
        editor_.moveTo(place);
        stage().textInput().begin(*this);
        if (contentType() == Content::Number)
            press(EditKey::SelectAll, false);  // so that the next key replaces the number
    }
}

void TextField::draw(Canvas& canvas, const Placement& placement) {
    face_.draw(canvas, placement, {0, 0, size().width, size().height});
}

}  // namespace engine
