#pragma once

#include <deque>
#include <string>

#include "base/Table.h"
#include "base/Watcher.h"
#include "state/MailData.h"
#include "state/UnionData.h"

namespace korvalt {

// Tells the player in a line or by a sound what has happened, whichever window is open.
class Announcements : Watcher {
public:
    Announcements();

private:
    // Tells the text of this key whenever the server grants such a request.
    template <class Answer>
    void tellSuccess(const char* key);
    // For lines that may come several at once: each stays for a moment before the next one.
    void tellInTurn(std::string line);
    void tellNext();
    void tellOfBattle(const Mail& report);
    void tellOfAlliance(UnionModel::News news);

    Row used_;                       // the item whose use the server has granted last
    std::deque<std::string> lines_;  // the first one is being shown
    Subscription turn_;
};

}  // namespace korvalt
