#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/Face.h"
#include "engine/Label.h"
#include "engine/TextEditor.h"
#include "engine/Widget.h"

namespace engine {

enum class EditKey { Left, Right, Up, Down, Home, End, SelectAll, Backspace, Delete };

// A box to type in. The typing starts with a tap on it; stage().textInput() then passes the keys on to it.
class TextField : public Widget {
public:
    using Content = TextEditor::Content;

    TextField();

    const char* kind() const override { return "TextField"; }
    const std::string& text() const { return editor_.text(); }
    // A text longer than the field takes is cut.
    void setText(std::string_view text);
    // Shown in the empty field.
    void setPlaceholder(std::string_view text);
    void setContent(Content content);
    Content contentType() const { return editor_.content; }
    // The most characters that it takes; 0 for any number. It tells the writer when there is room for a few
    // only.
    void setMaxLength(size_t characters);
    // The same in letters: a Chinese character takes the room of three.
    void setMaxLetters(size_t letters);
    void setStyle(TextStyle style);
    // Where a line stands in a wider field.
    void setAlign(Align across);
    void setSkin(std::string_view skin);
    void setSize(Size size) override;
    // Called after the player has changed the text, and when the typing has ended; not after setText().
    void onChange(std::function<void()> handler) { change_ = std::move(handler); }
    void onEnd(std::function<void()> handler) { end_ = std::move(handler); }
    // Called when the enter key has ended the typing.
    void onEnter(std::function<void()> handler) { enter_ = std::move(handler); }

    // What TextInput calls while the field has the keys.
    void type(std::string_view text);
    void compose(std::string_view text, size_t caretCharacters);
    bool composing() const { return editor_.composing(); }
    void finishComposing() { edited(editor_.finishComposing()); }
    void press(EditKey key, bool selecting);
    void setEditing(bool editing);
    void enter();
    void blink();
    std::string_view selected() const { return editor_.selected(); }
    // On the screen.
    Rect caretFrame() const;

    bool pressable() const override { return true; }
    void touched(TouchKind kind, const Touch& touch) override;

protected:
    void draw(Canvas& canvas, const Placement& placement) override;

private:
    class Marks;

    void refresh();
    // Shows how many characters still fit, if they are few. Returns the room that the number takes.
    Size showLeft();
    void edited(bool changes);
    // In the label's space: the caret at a place of the shown text, what lies between two places, and the
    // place of the text at a point.
    Rect rectOf(size_t shown) const;
    std::vector<Rect> rectsBetween(size_t low, size_t high) const;
    size_t placeAt(Vec2 own) const;

    TextEditor editor_;
    std::function<void()> change_, end_, enter_;
    std::string placeholder_;
    TextStyle style_;
    Align across_ = Align::Start;
    Face face_;
    Vec2 start_;  // of the text in its pane, from the upper left corner
    bool editing_ = false;
    int blinks_ = 0;
    Node& pane_;  // cuts off what doesn't fit
    Label& label_;
    Marks& selection_;
    Marks& underline_;
    Marks& caret_;
    Label& left_;
};

}  // namespace engine
