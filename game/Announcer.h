#pragma once

#include <deque>
#include <string>

#include "base/Table.h"
#include "base/Watcher.h"
#include "state/MailData.h"
#include "state/UnionData.h"

namespace korvalt {

// Tells the player in a line or by a sound what has come to pass in the city, whatever is open.
class Announcements : Watcher {
public:
    Announcements();

private:
    // The text of a key, when the server grants the request.
    template <class Answer>
    void tellSuccess(const char* key);
    // A line that others follow soon: each has its moment.
    void tellInTurn(std::string line);
    void tellNext();
    void tellOfBattle(const Mail& report);
    void tellOfAlliance(UnionModel::News news);

    Row used_;                       // the item whose use the server has granted last
    std::deque<std::string> lines_;  // the first is the one that is told
    Subscription turn_;
};

}  // namespace korvalt
