#pragma once

#include <deque>
#include <string>
#include <string_view>

#include "engine/Handle.h"
#include "engine/Widget.h"

namespace korvalt {

// Tells the player something in a line, on a tag at the top. The tag hangs where the open window, or the
// scene, has room for it (DialogStyle::messagesAt), above everything else, and lets touches through. A text
// that is too long for it comes line by line.
class MessageTag {
public:
    // What answers the player's tap shows at once, in place of an earlier answer.
    void answer(std::string_view text);
    // News wait for each other. They make room for answers, and then begin again.
    void tell(std::string_view text);
    // Another login begins, which has nothing to do with all this.
    void forget();

private:
    void show(std::string_view text);
    void goOn();

    std::deque<std::string> news_;  // the first one is being told, unless an answer is
    bool answers_ = false;
    std::string rest_;  // of the text that is being told
    engine::Handle<engine::Widget> tag_;
};

}  // namespace korvalt
