#pragma once

#include <span>

#include "engine/Geometry.h"
#include "engine/Node.h"

namespace korvalt {

// The land between the two cities. An army has six slots, counted from 0: the first three stand in front, the
// others behind them.

bool isInFront(int slot);

// Paints all of the screen.
void addGround(engine::Node& field);
// Lets trees, water and stones lie where an army has nobody, so that they never stand between squads.
void addScenery(engine::Node& field, bool attacks, std::span<const int> taken);

// Where the middle of a squad stands.
engine::Vec2 placeOf(bool attacks, int slot);
// What the other squads of the army and the bars leave to the squad in a slot: to each side, and upwards.
engine::Size roomOf(int slot, std::span<const int> taken);
// 0 for the farthest row, 1 for the nearest one.
float nearness(engine::Vec2 place);
// How much longer the screen is than the shortest phones: 0 for those, 1 for the long ones.
float spare();

}  // namespace korvalt
