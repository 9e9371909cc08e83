#include "engine/TextInput.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <limits>
#include <string>
#include <utility>

#include "engine/Stage.h"
#include "engine/Touches.h"

namespace engine {
namespace {

constexpr float blinkSeconds = 0.5f;

#if defined(__APPLE__)
constexpr int command = KMOD_GUI;
#else
constexpr int command = KMOD_CTRL;
#endif

// Some systems report AltGr, which writes signs, as Ctrl with Alt.
bool isCommand(int modifiers) { return (modifiers & command) && !(modifiers & (KMOD_ALT | KMOD_MODE)); }

// The Latin letter that a key writes. Where it writes another script, it counts as on a US keyboard.
SDL_Keycode latin(const SDL_Keysym& key) {
    constexpr SDL_Keycode otherScripts = 0x250;
    return key.sym < otherScripts ? key.sym : 'a' + key.scancode - SDL_SCANCODE_A;
}

constexpr std::pair<SDL_Keycode, EditKey> editKeys[] = {
    {SDLK_LEFT, EditKey::Left},           {SDLK_RIGHT, EditKey::Right},   {SDLK_UP, EditKey::Up},
    {SDLK_DOWN, EditKey::Down},           {SDLK_HOME, EditKey::Home},     {SDLK_END, EditKey::End},
    {SDLK_BACKSPACE, EditKey::Backspace}, {SDLK_DELETE, EditKey::Delete},
};

}  // namespace

TextInput::TextInput() {
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
    SDL_StopTextInput();  // some devices begin with it
}

void TextInput::begin(TextField& field) {
    if (field_.get() == &field) {
        SDL_StartTextInput();  // the player may have closed the keyboard
        return;
    }
    const Handle<TextField> before = std::exchange(field_, field);
    if (before) before->setEditing(false);
    if (field_.get() != &field) return;  // its handler has chosen another field
    if (blinking_ == 0) {
        touches_ = stage().touches().listen(std::numeric_limits<int>::max(), [this](TouchPhase phase,
                                                                                    const Touch& touch) {
            // Another field takes over by itself, and the keyboard stays.
            if (phase == TouchPhase::Began && !dynamic_cast<TextField*>(stage().touches().find(touch.point)))
                end();
            return false;
        });
        blinking_ = stage().scheduler().every(blinkSeconds, [this] { watch(); });
    }
    field.setEditing(true);
    SDL_StartTextInput();
    showCaret();
}

void TextInput::end() {
    if (blinking_ == 0) return;
    stage().scheduler().cancel(std::exchange(blinking_, 0));
    touches_ = {};
    SDL_StopTextInput();
    if (const Handle<TextField> field = std::exchange(field_, {})) field->setEditing(false);
}

void TextInput::watch() {
    if (field_ && field_->shown() && field_->onStage() && field_->enabled())
        field_->blink();
    else
        end();
}

// Tells the device where its list of suggestions may stand, and what the keyboard must not cover.
void TextInput::showCaret() {
    if (!field_) return;
    const Rect caret = field_->caretFrame();
    int width = 0, height = 0;
    if (SDL_Window* window = SDL_GetKeyboardFocus()) SDL_GetWindowSize(window, &width, &height);
    const Vec2 start = stage().toWindow({caret.x, caret.top()}),
               end = stage().toWindow({caret.right(), caret.y});
    const auto points = [](float part, int size) {
        return static_cast<int>(std::lround(part * static_cast<float>(size)));
    };
    const SDL_Rect rect{points(start.x, width), points(start.y, height), points(end.x - start.x, width),
                        points(end.y - start.y, height)};
    SDL_SetTextInputRect(&rect);
}

void TextInput::type(std::string_view text) {
    if (field_) field_->type(text);
    showCaret();
}

void TextInput::compose(std::string_view text, size_t caretCharacters) {
    if (field_) field_->compose(text, caretCharacters);
    showCaret();
}

void TextInput::finishComposing() {
    if (!field_ || !field_->composing()) return;
    SDL_ClearComposition();
    field_->finishComposing();
}

void TextInput::press(EditKey key, bool selecting) {
    if (field_) field_->press(key, selecting);
    showCaret();
}

void TextInput::enter() {
    if (!field_ || field_->composing()) return;
    if (field_->contentType() == TextField::Content::Lines) return type("\n");
    const Handle<TextField> field = field_;
    end();
    if (field) field->enter();
}

bool TextInput::copy() {
    // A password must not get into the clipboard.
    if (!field_ || field_->selected().empty() || field_->contentType() == TextField::Content::Hidden)
        return false;
    return SDL_SetClipboardText(std::string(field_->selected()).c_str()) == 0;
}

void TextInput::cut() {
    if (copy()) type("");
}

void TextInput::paste() {
    char* text = SDL_GetClipboardText();
    if (text) type(text);
    SDL_free(text);
}

void TextInput::take(const SDL_Event& event) {
    switch (event.type) {
        case SDL_TEXTINPUT:
            if (!muted_) type(event.text.text);
            return;
        case SDL_TEXTEDITING:
            return compose(event.edit.text, static_cast<size_t>(std::max(0, event.edit.start)));
        case SDL_TEXTEDITING_EXT:
            compose(event.editExt.text, static_cast<size_t>(std::max(0, event.editExt.start)));
            SDL_free(event.editExt.text);
            return;
        case SDL_KEYUP:
            muted_ = false;
            return;
        case SDL_KEYDOWN:
            break;
        default:
            return;
    }
    const SDL_Keycode key = event.key.keysym.sym;
    const int modifiers = event.key.keysym.mod;
    // With Ctrl, a key writes nothing. What an input method was composing still arrives, even when it has
    // kept that and the keys to itself: then only Ctrl was heard.
    muted_ = isCommand(modifiers) && event.key.keysym.scancode < SDL_SCANCODE_LCTRL &&
             !(field_ && field_->composing());
    if (isCommand(modifiers)) {
        const SDL_Keycode letter = latin(event.key.keysym);
        if (letter == SDLK_a) press(EditKey::SelectAll);
        if (letter == SDLK_c) copy();
        if (letter == SDLK_x) cut();
        if (letter == SDLK_v) paste();
    }
    if (key == SDLK_RETURN || key == SDLK_KP_ENTER) enter();
    if (key == SDLK_ESCAPE) end();
    for (const auto& [code, edit] : editKeys)
        if (key == code) press(edit, modifiers & KMOD_SHIFT);
}

}  // namespace engine
