#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "ui/BoxText.h"
#include "ui/DialogManager.h"
#include "ui/MessageTag.h"

namespace korvalt {

struct AlertOptions {
    // Used if the languages have none for this text.
    std::string title = {}, okText = {};
    std::function<void()> ok = {};  // without it there is no Cancel, and OK calls `cancel`
    std::function<void()> cancel = {};
    // Whether what the box is about is still there. If not, the box closes, and a late answer does nothing.
    std::function<bool()> stands = {};
    bool destroys = false;              // OK is red: what it ends doesn't come back
    bool invitesToCancel = false;       // Cancel is golden, as OK usually is
    bool cancelable = true;             // false: OK alone
    bool buttons = true;                // false: a tap on the box closes it
    std::function<void()> closed = {};  // however it was closed
    Layer layer = Layer::Upper;
};

// Tells the player something above everything that is open.
//     AlertMsg->showDialog("KV_KICKED");
//     AlertMsg->showFloatMsg(phrase("KV_Done"));
// A window, or a part of one, asks its questions by itself, and they end with it:
//     ask({"KV_BUILD_SPEED_UP", price}, {.ok = [this] { … }, .stands = [id] { return … }});
class Alerts {
public:
    // A question without a window can be asked here. Its answer may come at any time.
    Dialog& showDialog(BoxText text, AlertOptions options = {});
    // Answers the player's tap in a line that is gone after a moment. An empty text shows nothing.
    void showFloatMsg(std::string_view message) { tag_.answer(message); }
    // The same for what has come to pass by itself.
    void showNews(std::string_view message) { tag_.tell(message); }
    // Explains something at length, such as the rules of an event. Without a message or a title it shows
    // nothing.
    void showExplanation(std::string_view message, std::string_view title);

    // The newest message box that is open; null without any.
    Dialog* openBox() const;
    // The same for a box that says the text of this key.
    Dialog* openBox(std::string_view key) const;
    // The OK of the newest one, for the guide to point at.
    Widget* getConfirm() const;
    Dialog* openExplanation() const;

    void restoreOriginal() { tag_.forget(); }

private:
    MessageTag tag_;
};

inline constinit Module<Alerts> AlertMsg;

}  // namespace korvalt
