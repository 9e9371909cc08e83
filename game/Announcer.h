#pragma once

#include "base/Table.h"
#include "base/Watcher.h"

namespace korvalt {

// Tells the player in a line or by a sound what has happened, whichever window is open.
class Announcements : Watcher {
public:
    Announcements();

private:
    // Tells the text of this key whenever the server grants such a request.
    template <class Answer>
    void tellSuccess(const char* key);

    Row used_;  // the item whose use the server has granted last
};

}  // namespace korvalt
