#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "ui/DialogManager.h"

namespace korvalt {

struct AlertOptions {
    std::optional<std::string> title = {};  // "Notice" by habit
    std::function<void()> ok = {};  // without one there is no Cancel either, and OK does what it would
    std::function<void()> cancel = {};
    std::string okText = {}, cancelText = {};
    bool cancelable = true;             // false: OK alone
    bool buttons = true;                // false: a tap on the box closes it
    std::function<void()> closed = {};  // however it was closed
    Layer layer = Layer::Upper;
};

// Tells and asks the player something above everything that is open.
//     AlertMsg->showDialog(text("KV_Really"), {.ok = [this] { … }});
//     AlertMsg->showFloatMsg(text("KV_Done"));
class Alerts {
public:
    Dialog& showDialog(std::string_view message, AlertOptions options = {});
    // Rises, fades and is gone after a moment. Nothing for an empty text.
    void showFloatMsg(std::string_view message);
    // Explains something at length: the rules of an event. Nothing without a message and a title.
    void showUnionDialog(std::string_view message, std::string_view title);

    // The newest message box while it is open, else null; and its OK, for the guide to point at.
    Dialog* getshowDialogLayer() const;
    Widget* getConfirm() const;
    Dialog* getUnionDialogLayer() const;
};

inline constinit Module<Alerts> AlertMsg;

}  // namespace korvalt
