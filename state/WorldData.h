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

// An area of tiles, with those at its edges.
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

// The tile on which something stands. A gold mine or a mountain takes four tiles, and the server sends each
// of them; their place is the lower left one.
Tile placeOf(const LandObject& object);
bool isLarge(const LandObject& object);

// "Farm, level 3": a resource point or the world boss, by its row.
std::string placeName(const Row& place);
// What a resource point looks like on the map.
std::string pointPicture(const Row& point);

// What the player may scout, attack or mark: a city or, with its row of "Resource", a resource point.
struct WorldTarget {
    Tile tile;
    std::string uid, name;  // of the lord whose city it is; both may be empty for a resource point
    int level = 0;
    int res = 0;

    bool isBoss = false;  // the world boss, which can only be attacked

    bool isCity() const { return res == 0 && !isBoss; }
    // Somebody's army gathers there.
    bool isHeld() const { return res != 0 && !uid.empty() && uid != "0"; }
    // The gold that a scout costs.
    int scoutCost() const;
};
WorldTarget targetOf(const LandObject& object);

std::string coordinate(Tile tile);
// The name of the lord or of the place, with its level.
std::string titleOf(const WorldTarget& target);

// The land around the place that the player looks at, as the server last sent it, and what he can do there
// except sending armies.
class WorldModel : public Watcher {
public:
    WorldModel();

    static constexpr int size = 300;  // columns, and rows
    static bool contains(Tile tile) { return TileArea{0, 0, size - 1, size - 1}.contains(tile); }

    // Asks the server what stands in an area. Its answer replaces all that was known of that area.
    void look(const TileArea& area);
    // The area that was asked for last, and whether its answer is still to come.
    const TileArea& area() const { return area_; }
    bool waits() const { return waits_; }
    // Whether the last answer was about this tile or exactly this area.
    bool isTold(Tile tile) const { return toldArea_.contains(tile); }
    bool isTold(const TileArea& area) const { return toldArea_ == area; }
    // Null where nothing stands, or nothing is known.
    const LandObject* at(Tile tile) const;

    // An answer has come, even if nothing in it is new.
    Signal<> told;
    // Moves the map to a place that the player was led to.
    Signal<Tile> visited;

    // Asks about a city's lord. He has no name when nobody lives there any more.
    void askForLord(Tile city, std::function<void(const pb::SseBattleGrid&)> told);
    Question lordAsked;
    // Sends a scout, whose report opens by itself.
    bool scout(const WorldTarget& target);
    // Moves the player's city, to a random tile or to this one.
    bool relocate();
    bool relocate(Tile tile);
    OneAtATime orders;

    void restoreOriginal();

private:
    static constexpr TileArea nowhere{0, 0, -1, -1};

    void keep(const pb::SseBattleField& answer);

    std::map<Tile, LandObject> land_;
    TileArea area_, toldArea_ = nowhere;
    bool waits_ = false;
    int query_ = 0;                  // never reset, so that no late answer is taken for another
    std::map<int, TileArea> asked_;  // by their queries, without those before the last answer
    Tile city_;                      // whose lord was asked about last
};

inline constinit Module<WorldModel> WorldData;

}  // namespace korvalt
