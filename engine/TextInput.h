#pragma once

#include <cstddef>
#include <string_view>

#include "engine/Handle.h"
#include "engine/Signal.h"
#include "engine/TextField.h"

union SDL_Event;

namespace engine {

// Passes the keys on to the one text field that is being edited, and shows the device's keyboard meanwhile. A
// touch beside the field ends the editing.
class TextInput {
public:
    TextInput();
    TextInput(const TextInput&) = delete;

    TextField* field() const { return field_.get(); }
    void begin(TextField& field);
    void end();

    // These are called for the events of the device, and by tests. While no field is edited, they do nothing.
    void type(std::string_view text);
    void compose(std::string_view text, size_t caretCharacters);
    // Types what is being composed.
    void finishComposing();
    void press(EditKey key, bool selecting = false);
    void enter();
    bool copy();
    void cut();
    void paste();
    void take(const SDL_Event& event);

private:
    void watch();
    void showCaret();

    Handle<TextField> field_;
    Subscription touches_;
    int blinking_ = 0;
    bool muted_ = false;  // what the pressed key writes isn't meant for the text
};

}  // namespace engine
