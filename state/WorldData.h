#pragma once

#include <compare>
#include <functional>
#include <map>
#include <string>

#include "base/Module.h"
#include "base/Table.h"
#include "base/Watcher.h"
#include "net/OneAtATime.h"
#include "net/Question.h"
#include "protocol/world.pb.h"

namespace korvalt {

// A place on the world map: columns grow to the right, rows upward.
struct Tile {
    int x = 0, y = 0;

    auto operator<=>(const Tile&) const = default;
};

// Its corners are in it.
struct TileArea {
    int left = 0, bottom = 0, right = 0, top = 0;

    bool contains(Tile tile) const {
        return tile.x >= left && tile.x <= right && tile.y >= bottom && tile.y <= top;
    }
    TileArea grownBy(int columns, int rows) const {
        return {left - columns, bottom - rows, right + columns, top + rows};
    }
    bool operator==(const TileArea&) const = default;
};

// What the server tells of a tile on which something stands.
using LandObject = pb::SseBattleField::Grid;

// A gold mine or a mountain takes four tiles, each of which is told. Its place is the lower left one; that of
// all else is the tile itself.
Tile placeOf(const LandObject& object);
bool isLarge(const LandObject& object);

// "Farm, level 3": a resource point or the world boss, by its row.
std::string placeName(const Row& place);

// What the player may scout, attack or mark: a city or, with its row of "Resource", a resource point.
struct WorldTarget {
    Tile tile;
    std::string uid, name;  // of the lord whose city it is; both may be empty for a resource point
    int level = 0;
    int res = 0;

    bool isBoss = false;  // who is attacked only

    bool isCity() const { return res == 0 && !isBoss; }
    // Somebody's army gathers there.
    bool isHeld() const { return res != 0 && !uid.empty() && uid != "0"; }
    // Gold for a scout.
    int scoutCost() const;
};
WorldTarget targetOf(const LandObject& object);

std::string coordinate(Tile tile);
// Whose city or what it is, with its level.
std::string titleOf(const WorldTarget& target);

// The land around the place that the player looks at, as the server last told it, and what he does with it
// but for sending armies.
class WorldModel {
public:
    static constexpr int size = 300;  // columns, and rows
    static bool contains(Tile tile) { return TileArea{0, 0, size - 1, size - 1}.contains(tile); }

    // Asks what stands there. Each answer takes the place of all that was known of its area.
    void look(const TileArea& area);
    // The area that was asked for last, and whether the server has yet to tell of it since.
    const TileArea& area() const { return area_; }
    bool waits() const { return waits_; }
    // It has told last what stands there, or that nothing does.
    bool isTold(Tile tile) const { return toldArea_.contains(tile); }
    bool isTold(const TileArea& area) const { return toldArea_ == area; }
    // Null where nothing stands, or nothing is known.
    const LandObject* at(Tile tile) const;

    // The server has told of the area. Also when nothing is new there.
    Signal<> told;
    // The player was led to a place, from wherever he looked at.
    Signal<Tile> visited;

    // Asks about a city's lord. He has no name when nobody lives there any more.
    void askForLord(Tile city, std::function<void(const pb::SseBattleGrid&)> told);
    Question lordAsked;
    // Sends a scout, whose report opens by itself.
    bool scout(const WorldTarget& target);
    // Moves the player's own city, to a place of chance or to this one.
    bool relocate();
    bool relocate(Tile tile);
    OneAtATime orders;

    void restoreOriginal();

private:
    static constexpr TileArea nowhere{0, 0, -1, -1};

    void keep(const TileArea& area, const pb::SseBattleField& answer);

    std::map<Tile, LandObject> land_;
    TileArea area_, toldArea_ = nowhere;
    bool waits_ = false;
    Question landAsked_;
    int query_ = 0;  // never begins anew, so that no late answer passes for another
    Tile city_;      // whose lord was asked about last
};

inline constinit Module<WorldModel> WorldData;

}  // namespace korvalt
