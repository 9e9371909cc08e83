#pragma once

#include <string>
#include <utility>
#include <vector>

#include "base/Table.h"
#include "server/Rules.h"
#include "server/alliances.pb.h"

namespace korvalt::server {

// Who belongs to which alliance, and what he may do there. What a player knows of his own follows from it.
void addAllianceRules(Rules& rules);

// The alliance of a lord, neighbours included; null when he has none.
const Alliance* allianceOf(const std::string& uid);
bool areAllies(const std::string& uid, const std::string& other);
// The player's alliance, for changes. Refuses the request when he has none.
Alliance& changeAllianceOf(const Player& player);
// The alliance with this id, for changes; null when there is none.
Alliance* changeAlliance(const std::string& id);

const Alliance::Member* memberOf(const Alliance& alliance, const std::string& uid);
const Alliance::Member& ownerOf(const Alliance& alliance);
// The row of the hall's level.
Row hallOf(const Alliance& alliance);

void noteContribution(Alliance& alliance, const std::string& uid, int contribution, int now);

// The log of an alliance, which all members read. An event is the key of a text that the client knows, and
// has places for these words: names, which are shown as they are, and keys of other texts.
struct LogWord {
    LogWord(std::string text) : text(std::move(text)) {}
    LogWord(int number) : text(std::to_string(number)) {}
    static LogWord known(const std::string& key) {
        LogWord word(key);
        word.isKey = true;
        return word;
    }

    std::string text;
    bool isKey = false;
};
void log(Alliance& alliance, int now, const std::string& event, const std::vector<LogWord>& words);
// If a player is away, a letter tells him what others have decided about him.
void inform(const std::string& uid, const std::string& key, const std::vector<LogWord>& words);

void found(Player& owner, const std::string& name);
// Refuses the request when there is no room.
void letIn(Alliance& alliance, const std::string& uid);
void turnAway(Alliance& alliance, const std::string& uid);

// What others know of a lord: a player, or a neighbour whom nobody has looked for yet.
struct Lord {
    std::string name;
    int level = 0, power = 0, x = 0, y = 0;
};
Lord lordOf(const std::string& uid);

}  // namespace korvalt::server
