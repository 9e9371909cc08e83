#pragma once

#include <string>

#include "base/Table.h"
#include "state/Buildings.h"
#include "ui/WindowTarget.h"

namespace korvalt {

// Where the player can work on a mission.
struct MissionPlace {
    enum Kind { None, World, Fields, Window } kind = None;
    const char* window = "";
    WindowTarget target = {};
    Building field = Building::None;  // the kind of field, and the level that it shall reach
    int level = 0;
};

// The player's progress with a mission.
struct MissionState {
    bool done = false;
    std::string progress = {};  // such as "Level 3", or nothing
    MissionPlace place = {};
};

// Compares what a row of "GrowMission" asks for with the present state of the models. A mission of an unknown
// kind is never done.
MissionState missionState(const Row& mission);

// The texts that the player reads.
std::string missionName(const Row& mission);
std::string missionText(const Row& mission);

}  // namespace korvalt
