#pragma once

#include "engine/Geometry.h"
#include "state/WorldData.h"

namespace korvalt {

// Where the tiles of the world lie on the board, in units from its lower left corner.

inline constexpr float tileWidth = 128, tileHeight = 96;

constexpr engine::Vec2 cornerOf(Tile tile) {
    return {static_cast<float>(tile.x) * tileWidth, static_cast<float>(tile.y) * tileHeight};
}
inline engine::Vec2 middleOf(Tile tile) {
    return cornerOf(tile) + engine::Vec2{tileWidth / 2, tileHeight / 2};
}

// The plate with the name of a city. It reaches over the edges of the tile.
constexpr engine::Rect plateOf(Tile tile) {
    const engine::Vec2 corner = cornerOf(tile);
    return {corner.x - 8, corner.y - 14, 136, 40};
}

}  // namespace korvalt
