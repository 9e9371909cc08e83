/*
 * Drives a real field on a stage through its TextInput and Touches, then checks the text, the
 * handlers, the clipboard and the caret. Keys arrive either as direct calls to the TextInput or as
 * SDL events given to take(), which adds the rules for modifiers and muted text. The tables reuse
 * one field for all their cases, so each case sets text and clipboard first and ends the typing
 * last.
 */
#include "engine/TextField.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <functional>
#include <string>
#include <vector>

#include "engine/Fonts.h"
#include "engine/Stage.h"
#include "engine/TextInput.h"
#include "engine/Touches.h"

namespace engine {
namespace {

// Handlers write into heard_, so a test can compare both which were called and in what order.
class TextFieldTest : public testing::Test {
protected:
    TextFieldTest() {
        field_.setPosition(320, 500);
        field_.setSize({300, 64});
        field_.onChange([this] { heard_ += "changed "; });
        field_.onEnd([this] { heard_ += "ended "; });
    }

    // Both halves matter: a touch going down outside any field ends the typing, and one lifted
    // inside a field begins it.
    void tap(Vec2 point) {
        stage_.touches().down(0, point);
        stage_.touches().up(0, point);
    }

    // The device tells of a pressed key first, then what it writes.
    void press(SDL_Keycode writes, SDL_Scancode place, int modifiers, const char* text) {
        SDL_Event event{};
        event.type = SDL_KEYDOWN;
        event.key.keysym = {place, writes, static_cast<Uint16>(modifiers), 0};
        keys_.take(event);
        // An empty text stands for a key that writes nothing, so no text event follows.
        if (*text) write(text);
    }
    void release() {
        SDL_Event event{};
        event.type = SDL_KEYUP;
        keys_.take(event);
    }
    void write(const char* text) {
        SDL_Event event{};
        event.type = SDL_TEXTINPUT;
        // The event holds a fixed array, so a longer text would be cut here.
        SDL_strlcpy(event.text.text, text, sizeof event.text.text);
        keys_.take(event);
    }

    Stage stage_{{"", 640, 960, true}};
    // A member only for its place in the order: the font is added before the next members are
    // made, and the field lays out its label in its constructor.
    const bool fonts_ = (stage_.fonts().add("text", "NotoSansCJK-Bold.ttc", 2), true);
    TextInput& keys_ = stage_.textInput();
    TextField& field_ = stage_.root().make<TextField>();
    std::string heard_;
};

// Typing before the first tap and after the second reaches no field. "changed" is heard once, for
// the typed character, as setText() calls no handler.
TEST_F(TextFieldTest, ATapBeginsAndOneElsewhereEnds) {
    keys_.type("not heard");
    tap(field_.position());
    keys_.type("城");
    field_.setText("堡");
    tap({320, 100});
    keys_.type("not heard");
    EXPECT_EQ(field_.text(), "堡");
    EXPECT_EQ(heard_, "changed ended ");
}

TEST_F(TextFieldTest, Edits) {
    using Content = TextField::Content;
    using Keys = std::vector<std::function<void(TextInput&)>>;
    const auto type = [](const char* text) { return [text](TextInput& keys) { keys.type(text); }; };
    const auto compose = [](const char* text) { return [text](TextInput& keys) { keys.compose(text, 1); }; };
    const auto press = [](EditKey key) { return [key](TextInput& keys) { keys.press(key); }; };
    const auto select = [](EditKey key) { return [key](TextInput& keys) { keys.press(key, true); }; };
    const auto left = press(EditKey::Left), back = press(EditKey::Backspace), all = press(EditKey::SelectAll);
    // std::function also takes pointers to members and calls them on the TextInput; the bool that
    // copy() returns is dropped.
    const auto enter = &TextInput::enter, cut = &TextInput::cut, paste = &TextInput::paste;
    const auto copy = &TextInput::copy;
    // In "and makes room", four characters fill the limit, so "x" is refused. Selecting the last
    // one frees a single place, which "a" takes and "b" no longer gets. In the number case,
    // begin() is called without a tap, so nothing is selected and "1" is extended to "123".
    const struct {
        const char* what;
        Content content;
        size_t most;
        const char* before;
        Keys keys;
        const char* after;
    } cases[] = {
        {"whole characters go",
         Content::Line,
         0,
         "a城堡",
         {back, left, press(EditKey::Delete), type("b")},
         "ab"},
        {"what is selected is replaced",
         Content::Line,
         0,
         "abcd",
         {left, select(EditKey::Home), type("x")},
         "xd"},
        {"and makes room",
         Content::Line,
         4,
         "城堡城堡",
         {type("x"), select(EditKey::Left), type("ab")},
         "城堡城a"},
        {"one line", Content::Line, 0, "a", {type("\nb\x01"), enter, type("c")}, "a b"},
        {"several lines", Content::Lines, 0, "ab", {left, enter, press(EditKey::Up), type("c")}, "ca\nb"},
        {"a word", Content::Word, 5, "a b", {type("c　d e"), type(" f")}, "abcde"},
        {"numbers", Content::Number, 3, "x1", {type("-２a3"), type("4")}, "123"},
        {"clipboard", Content::Line, 0, "abc", {all, cut, paste, paste}, "abcabc"},
        {"a password isn't copied",
         Content::Hidden,
         0,
         "pass",
         {all, copy, cut, press(EditKey::End), paste},
         "pass城"},
        {"composing",
         Content::Line,
         0,
         "ab",
         {left, compose("ni"), back, compose("ni h"), compose(""), type("你")},
         "a你b"},
        {"a composed text isn't lost",
         Content::Line,
         3,
         "ab",
         {all, compose("nihao"), &TextInput::end},
         "nih"},
    };
    for (const auto& [what, content, most, before, keys, after] : cases) {
        // The password case pastes this at the end, which shows that neither copy nor cut has
        // replaced it.
        SDL_SetClipboardText("城");
        field_.setContent(content);
        field_.setMaxLength(most);
        // Comes after content and limit, so that the starting text is held to them: "a b" as a
        // word becomes "ab".
        field_.setText(before);
        keys_.begin(field_);
        for (const auto& key : keys) key(keys_);
        EXPECT_EQ(field_.text(), after) << what;
        // Without this, the next begin() would find the same field still active and return early,
        // keeping what was being composed.
        keys_.end();
    }
}

TEST_F(TextFieldTest, ObeysCommandsOnEveryKeyboard) {
    constexpr int ctrl = KMOD_LCTRL, altGr = KMOD_RALT;
    // Key codes from 0x250 on count by their place: 0x441 at the place of C acts as "c", while 'j'
    // at that place stays "j" and copies nothing. A clipboard that still holds "城" means that
    // nothing was copied or cut.
    const struct {
        const char* what;
        SDL_Keycode writes;
        SDL_Scancode place;
        int modifiers;
        const char* text;  // that the device says the key has written
        const char *after, *clipboard;
    } cases[] = {
        {"a US keyboard copies", 'c', SDL_SCANCODE_C, ctrl, "", "ab", "ab"},
        {"a Russian one, too", 0x441, SDL_SCANCODE_C, ctrl, "с", "ab", "ab"},
        {"cuts", 0x447, SDL_SCANCODE_X, ctrl, "ч", "", "ab"},
        {"and pastes", 0x43C, SDL_SCANCODE_V, ctrl, "м", "城", "城"},
        {"a Dvorak one has its own places", 'c', SDL_SCANCODE_I, ctrl, "", "ab", "ab"},
        {"and other letters where a US one copies", 'j', SDL_SCANCODE_C, ctrl, "", "ab", "城"},
        {"or signs", ',', SDL_SCANCODE_C, ctrl, ",", "ab", "城"},
        {"AltGr writes", 'q', SDL_SCANCODE_Q, altGr, "@", "@", "城"},
        {"also as Ctrl with Alt", 'c', SDL_SCANCODE_C, ctrl | altGr, "ć", "ć", "城"},
    };
    for (const auto& [what, writes, place, modifiers, text, after, clipboard] : cases) {
        SCOPED_TRACE(what);
        SDL_SetClipboardText("城");
        field_.setText("ab");
        keys_.begin(field_);
        // With everything selected, each outcome shows: copying takes "ab", cutting leaves
        // nothing, and a written sign replaces the whole text.
        keys_.press(EditKey::SelectAll);
        press(writes, place, modifiers, text);
        EXPECT_EQ(field_.text(), after);
        // SDL hands over this memory, so it has to be freed with SDL_free().
        char* copied = SDL_GetClipboardText();
        EXPECT_STREQ(copied, clipboard);
        SDL_free(copied);
        keys_.end();
    }
}

// Ctrl with the space bar switches it off, and it hands over what it has. Long texts come in pieces.
TEST_F(TextFieldTest, LosesNothingThatAnInputMethodWrites) {
    keys_.begin(field_);
    press(SDLK_a, SDL_SCANCODE_A, KMOD_LCTRL, "");
    // Ctrl with A has muted the text events, and letting go of a key ends that. Otherwise the next
    // character would be swallowed.
    release();
    write("城");  // it has kept the keys to itself
    // Ctrl alone doesn't mute, so the text that comes with it is written.
    press(SDLK_LCTRL, SDL_SCANCODE_LCTRL, KMOD_LCTRL, "堡");
    keys_.compose("ni", 2);
    // Ctrl with the space bar would mute, but not while something is composed. "n" then replaces
    // the composition, and "i" arrives as a second piece.
    press(SDLK_SPACE, SDL_SCANCODE_SPACE, KMOD_LCTRL, "n");
    write("i");
    EXPECT_EQ(field_.text(), "城堡ni");
}

TEST_F(TextFieldTest, TellsWhenFewCharactersStillFit) {
    // The number is the last child that the field makes.
    const auto& told = dynamic_cast<const Label&>(*field_.children().back());
    const auto left = [&] { return told.visible() ? told.text() : ""; };
    field_.setMaxLetters(24);
    keys_.begin(field_);
    // These are 19 letters of 24, so 5 are left, which is within the quarter of 6. Of the next
    // text, "side," fills the limit exactly.
    keys_.type("Meet me at the lake");
    EXPECT_EQ(left(), "5");
    keys_.type("side, friends");
    EXPECT_EQ(field_.text(), "Meet me at the lakeside,");
    EXPECT_EQ(left(), "0");
    // Six Chinese characters count as 18 letters and the seventh makes 21. The 3 that are left are
    // told as 1, since they hold one more character of that kind. After "ab" only 1 is left, too
    // little for "城".
    field_.setText("今晚在湖边见");
    keys_.type("面");
    EXPECT_EQ(left(), "1");
    keys_.type("ab城");
    EXPECT_EQ(field_.text(), "今晚在湖边见面ab") << "a whole character or none";
    keys_.end();
    EXPECT_EQ(left(), "");
}

TEST_F(TextFieldTest, ATouchPlacesTheCaret) {
    for (const auto content :
         {TextField::Content::Line, TextField::Content::Hidden, TextField::Content::Lines}) {
        field_.setContent(content);
        field_.setText("城堡城堡城堡城堡城堡城堡城堡城堡城堡");
        tap({200, 500});
        // caretFrame() leads from a place to the screen, and the tap leads back. An equal frame
        // afterwards shows that the two agree and that the tap hasn't scrolled the text.
        for (int i = 0; i < 12; ++i) {
            keys_.press(EditKey::Left);
            const Rect caret = field_.caretFrame();
            EXPECT_TRUE(field_.screenFrame().contains(caret.centre()));
            tap(caret.centre());
            EXPECT_EQ(field_.caretFrame(), caret);
        }
        keys_.end();
    }
}

TEST_F(TextFieldTest, TheCaretStopsBlinkingToLetTheDeviceRest) {
    keys_.begin(field_);
    const auto drawn = [&] {
        int count = 0;
        // At 60 steps a second this is 15 seconds, more than the 10 that 20 blinks of half a
        // second take. Each blink costs one drawing, and the second run finds the caret at rest.
        for (int i = 0; i < 15 * 60; ++i) {
            stage_.step();
            count += stage_.draw();
        }
        return count;
    };
    EXPECT_NEAR(drawn(), 20, 2);
    EXPECT_EQ(drawn(), 0);
}

TEST_F(TextFieldTest, MayVanishWhileItIsEdited) {
    // The field goes while its own type() is still running, so nothing after the handler may touch
    // it.
    field_.onChange([this] { field_.remove(); });
    keys_.begin(field_);
    keys_.type("a");
    EXPECT_FALSE(keys_.field());
    keys_.type("b");
    auto& other = stage_.root().make<TextField>();
    other.onEnd([&] { other.remove(); });
    keys_.begin(other);
    // Beginning with a third field ends the typing in the second, whose handler removes it in the
    // middle of begin().
    keys_.begin(stage_.root().make<TextField>());
    keys_.end();
    for (int i = 0; i < 60; ++i) stage_.step();
    EXPECT_EQ(stage_.scheduler().idle(9), 9) << "something still waits for them";
}

}  // namespace
}  // namespace engine
