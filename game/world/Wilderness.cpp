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

// Always the same number from 0 on for a tile, another one for each question about it.
std::uint32_t chance(Tile tile, std::uint32_t question, std::uint32_t below) {
    std::uint32_t mixed = static_cast<std::uint32_t>(tile.x) * 0x9E3779B1u ^
                          static_cast<std::uint32_t>(tile.y) * 0x85EBCA77u ^ question * 0xC2B2AE3Du;
    mixed = (mixed ^ mixed >> 15) * 0x2C1B3C6Du;
    mixed = (mixed ^ mixed >> 12) * 0x297A2D39u;
    return (mixed ^ mixed >> 15) % below;
}

// Scenery by the table "world". What lies flat may lie under anything, the rest grows where nothing stands.
struct Growth {
    int first, kinds;  // the ids of the table
    std::uint32_t percent;
};
constexpr Growth hills{10001, 3, 6}, cover{20001, 11, 70}, plants{40001, 7, 66};

Mosaic::Piece grown(const Growth& growth, Tile tile, Vec2 middle) {
    const auto question = static_cast<std::uint32_t>(growth.first);
    const auto kind = static_cast<int>(chance(tile, question + 1, static_cast<std::uint32_t>(growth.kinds)));
    const Row row = DBCManager->get("world", std::to_string(growth.first + kind));
    return centred(row.text("icon"), middle);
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

}  // namespace

Wilderness::Wilderness() {
    setAnchor({0, 0});
    for (Mosaic** layer : {&edge_, &plants_}) {
        *layer = &make<Mosaic>();
        (*layer)->setAnchor({0, 0});
    }
}

void Wilderness::show(const TileArea& inSight) {
    // They stand on the corners of tiles, and leave the outermost tiles free.
    constexpr TileArea corners{0, 0, WorldModel::size, WorldModel::size};
    std::vector<Mosaic::Piece> flat, upright, edge;
    // From back to front.
    for (int y = inSight.top; y >= inSight.bottom; --y)
        for (int x = inSight.left; x <= inSight.right; ++x) {
            const Tile tile{x, y};
            if (!corners.contains(tile)) edge.push_back(centred("map/stone.png", cornerOf(tile)));
            if (!WorldModel::contains(tile)) continue;
            if (grows(cover, tile)) flat.push_back(grown(cover, tile, anywhereOn(tile, cover)));
            if (WorldData->at(tile)) continue;
            if (grows(hills, tile))
                upright.push_back(grown(hills, tile, middleOf(tile)));
            else if (grows(plants, tile))
                upright.push_back(grown(plants, tile, anywhereOn(tile, plants)));
        }
    std::ranges::stable_sort(upright, std::greater(), [](const auto& piece) { return piece.rect.y; });
    flat.insert(flat.end(), upright.begin(), upright.end());
    plants_->setPieces(std::move(flat));
    edge_->setPieces(std::move(edge));
}

}  // namespace korvalt
