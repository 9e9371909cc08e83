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
// To change; refuses the request without one.
Alliance& changeAllianceOf(const Player& player);
// By its id.
Alliance* changeAlliance(const std::string& id);

const Alliance::Member* memberOf(const Alliance& alliance, const std::string& uid);
const Alliance::Member& ownerOf(const Alliance& alliance);
// The row of the hall's level.
Row hallOf(const Alliance& alliance);

void noteContribution(Alliance& alliance, const std::string& uid, int contribution, int now);

// Everybody reads it. The client knows the texts by these keys, and puts the words into them: names as they
// are, others in its own language.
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
// What others have decided about a player while he is away, a letter tells him.
void inform(const std::string& uid, const std::string& key, const std::vector<LogWord>& words);

void found(Player& owner, const std::string& name);
// Refuses the request when there is no room.
void letIn(Alliance& alliance, const std::string& uid);
void turnAway(Alliance& alliance, const std::string& uid);

// Whoever is asked by name: a player, or a neighbour whom nobody has looked for yet.
struct Lord {
    std::string name;
    int level = 0, power = 0, x = 0, y = 0;
};
Lord lordOf(const std::string& uid);

}  // namespace korvalt::server
