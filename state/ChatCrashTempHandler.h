#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/Value.h"

namespace korvalt {

// Some text in the chat may crash the game, and would do so again at each start. So the ids of new texts are
// written to a file while they are drawn for the first time. An id that is still there at the next start
// belongs to a text that crashed the game, which isn't drawn again.
class ChatCrashTempHandler {
public:
    // Reads the file of the player who has just logged in.
    void init();
    bool exist(const std::string& id) const { return broken_[id].truth(); }
    // Calls `draw`, which draws the texts with these ids.
    void render(const std::vector<std::string>& ids, const std::function<void()>& draw) const;

private:
    Value broken_ = Value::Record();
};

}  // namespace korvalt
