#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "ui/BoxText.h"
#include "ui/DialogManager.h"

namespace korvalt {

struct AlertOptions {
    // Where the text has none of its own.
    std::string title = {}, okText = {};
    std::function<void()> ok = {};  // without one there is no Cancel either, and OK does what it would
    std::function<void()> cancel = {};
    // What the box is about is still there. When it isn't, the box closes, and a late answer does nothing.
    std::function<bool()> stands = {};
    bool destroys = false;              // OK is red: what it ends doesn't come back
    bool invitesToCancel = false;       // Cancel is the golden one, and OK looks like the other way out
    bool cancelable = true;             // false: OK alone
    bool buttons = true;                // false: a tap on the box closes it
    std::function<void()> closed = {};  // however it was closed
    Layer layer = Layer::Upper;
};

// Tells the player something above everything that is open.
//     AlertMsg->showDialog("KV_KICKED");
//     AlertMsg->showFloatMsg(phrase("KV_Done"));
// A question of a window, or of a part of one, is its own and ends with it:
//     ask({"KV_BUILD_SPEED_UP", price}, {.ok = [this] { … }, .stands = [id] { return … }});
class Alerts {
public:
    // A question without a window can be asked here. Its answer may come at any time.
    Dialog& showDialog(BoxText text, AlertOptions options = {});
    // Rises, fades and is gone after a moment. Nothing for an empty text.
    void showFloatMsg(std::string_view message);
    // Explains something at length: the rules of an event. Nothing without a message and a title.
    void showExplanation(std::string_view message, std::string_view title);

    // The newest message box while it is open, else null; and its OK, for the guide to point at.
    Dialog* openBox() const;
    // The same for a box that says the text of this key.
    Dialog* openBox(std::string_view key) const;
    Widget* getConfirm() const;
    Dialog* openExplanation() const;
};

inline constinit Module<Alerts> AlertMsg;

}  // namespace korvalt
