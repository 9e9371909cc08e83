#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/Value.h"

namespace korvalt {

// Keeps a text that ends the game from ending it again at each start. What others write is drawn for the
// first time while its id stands in a file; an id that is still there at the next start never got through.
class ChatCrashTempHandler {
public:
    // For the player who has just come in.
    void init();
    bool exist(const std::string& id) const { return broken_[id].truth(); }
    // Calls what draws these texts.
    void render(const std::vector<std::string>& ids, const std::function<void()>& draw) const;

private:
    Value broken_ = Value::Record();
};

}  // namespace korvalt
