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
    Building field = Building::None;  // of which kind, and how high it shall be
    int level = 0;
};

// How far he is with it.
struct MissionState {
    bool done = false;
    std::string progress = {};  // such as "Level 3", or nothing
    MissionPlace place = {};
};

// What a row of "GrowMission" asks for, compared with what the models know now. One of a kind that the game
// doesn't know is never done.
MissionState missionState(const Row& mission);

// What the player reads.
std::string missionName(const Row& mission);
std::string missionText(const Row& mission);

}  // namespace korvalt
