#include "game/world/Wilderness.h"

#include <algorithm>
#include <cstdint>
#include <string>
#include <vector>

#include "base/DBCManager.h"
#include "engine/Stage.h"
#include "game/world/Tiles.h"

namespace korvalt {
namespace {

using namespace engine;

Mosaic::Piece centred(const std::string& name, Vec2 middle) {
    const Picture picture = stage().pictures().get(name);
    const Size size = picture.size;
    return {picture, {middle.x - size.width / 2, middle.y - size.height / 2, size.width, size.height}};
}

// A random number from 0 to below - 1 that is always the same for a tile. Each question about the tile has a
// number of its own.
std::uint32_t chance(Tile tile, std::uint32_t question, std::uint32_t below) {
    std::uint32_t mixed = static_cast<std::uint32_t>(tile.x) * 0x9E3779B1u ^
                          static_cast<std::uint32_t>(tile.y) * 0x85EBCA77u ^ question * 0xC2B2AE3Du;
    mixed = (mixed ^ mixed >> 15) * 0x2C1B3C6Du;
    mixed = (mixed ^ mixed >> 12) * 0x297A2D39u;
    return (mixed ^ mixed >> 15) % below;
}

// Plants and other scenery from the table "world". The flat ones may lie under anything, the others grow only
// where nothing stands.
struct Growth {
    int first, kinds;  // the ids of the table
    std::uint32_t percent;
};
constexpr Growth cover{20001, 11, 70}, plants{40001, 7, 66};

// Each block of tiles has one large sight: hills, a lake or a wood, in turn, so that all three can be seen
// everywhere.
constexpr int firstSight = 10001, sights = 3;
constexpr int blockWidth = 3, blockHeight = 2;

Mosaic::Piece scenery(int id, Vec2 middle) {
    return centred(DBCManager->get("world", std::to_string(id)).text("icon"), middle);
}

Mosaic::Piece grown(const Growth& growth, Tile tile, Vec2 middle) {
    const auto question = static_cast<std::uint32_t>(growth.first);
    const auto kind = static_cast<int>(chance(tile, question + 1, static_cast<std::uint32_t>(growth.kinds)));
    return scenery(growth.first + kind, middle);
}

bool grows(const Growth& growth, Tile tile) {
    return chance(tile, static_cast<std::uint32_t>(growth.first), 100) < growth.percent;
}

Vec2 anywhereOn(Tile tile, const Growth& growth) {
    const auto question = static_cast<std::uint32_t>(growth.first);
    return cornerOf(tile) +
           Vec2{static_cast<float>(chance(tile, question + 2, static_cast<int>(tileWidth))),
                static_cast<float>(chance(tile, question + 3, static_cast<int>(tileHeight)))};
}

// The id of hills, a lake or a wood; 0 on most tiles.
int sightOn(Tile tile) {
    const Tile block{tile.x / blockWidth, tile.y / blockHeight};
    const int place = tile.y % blockHeight * blockWidth + tile.x % blockWidth;
    const bool isHere =
        chance(block, firstSight, blockWidth * blockHeight) == static_cast<std::uint32_t>(place);
    return isHere ? firstSight + (block.x + block.y) % sights : 0;
}

// One mountain of the range around the world. In front are mostly wooded hills, behind them two kinds of
// peaks, all a little out of line.
Mosaic::Piece mountain(Tile corner, int fromWorld) {
    const auto question = [corner](std::uint32_t number, std::uint32_t below) {
        return static_cast<float>(chance(corner, number, below));
    };
    const char* const peaks = question(1, 2) == 0 ? "stone1.png" : "stone2.png";
    Mosaic::Piece piece = centred(fromWorld > 1 || question(2, 4) == 0 ? peaks : "stone3.png",
                                  cornerOf(corner) + Vec2{question(3, 60) - 30, question(4, 40) - 20});
    const float grown = 0.85f + question(5, 40) / 100;
    piece.rect.width *= grown;
    piece.rect.height *= grown;
    return piece;
}

}  // namespace

Wilderness::Wilderness() {
    setAnchor({0, 0});
    pieces_ = &make<Mosaic>();
    pieces_->setAnchor({0, 0});
}

void Wilderness::show(const TileArea& inSight) {
    std::vector<Mosaic::Piece> flat, upright;
    for (int y = inSight.top; y >= inSight.bottom; --y)
        for (int x = inSight.left; x <= inSight.right; ++x) {
            const Tile tile{x, y};
            // Mountains stand on the corners of tiles, and leave the outermost tiles of the world free.
            const int beyond = std::max({-x, -y, x - WorldModel::size, y - WorldModel::size});
            if (beyond > 0) upright.push_back(mountain(tile, beyond));
            if (!WorldModel::contains(tile)) continue;
            if (grows(cover, tile)) flat.push_back(grown(cover, tile, anywhereOn(tile, cover)));
            if (WorldData->at(tile)) continue;
            if (const int sight = sightOn(tile))
                upright.push_back(scenery(sight, middleOf(tile)));
            else if (grows(plants, tile))
                upright.push_back(grown(plants, tile, anywhereOn(tile, plants)));
        }
    // From back to front.
    std::ranges::stable_sort(upright, std::greater(), [](const auto& piece) { return piece.rect.y; });
    flat.insert(flat.end(), upright.begin(), upright.end());
    pieces_->setPieces(std::move(flat));
}

}  // namespace korvalt
