/*
 * Searches the map one screen at a time. The constructor centres on the city, and each answer from
 * the server leads to look(), which either ends at the best point or lets goOn() move to the next
 * screen. The node removes itself at the end.
 */
#include "game/world/PointSearch.h"

#include <algorithm>
#include <cstdlib>
#include <tuple>

#include "ui/AlertMsg.h"

namespace korvalt {
namespace {

// The screens around that of the city, in the order in which they are searched.
constexpr struct {
    int columns, rows;
} places[] = {{1, 0},  {1, 1},  {0, 1},   {-1, 1},  {-1, 0},  {-1, -1}, {0, -1}, {1, -1},
              {2, -1}, {2, 0},  {2, 1},   {2, 2},   {1, 2},   {0, 2},   {-1, 2}, {-2, 2},
              {-2, 1}, {-2, 0}, {-2, -1}, {-2, -2}, {-1, -2}, {0, -2},  {1, -2}, {2, -2}};

}  // namespace

PointSearch::PointSearch(CityWorld& world, int level) : world_(world), level_(level) {
    world_.centreOn({Config->mx, Config->my}, true);
    asked_ = WorldData->area();
    watch(WorldData->told, [this] { look(); });
}

void PointSearch::look() {
    // The area differs from the one set by this search, so the player has moved the map.
    if (WorldData->area() != asked_) return remove();
    if (WorldData->waits()) return;  // this answer was about another place
    const Tile home{Config->mx, Config->my};
    const LandObject* best = nullptr;
    const auto worth = [&](const LandObject& point) {
        // Pairs compare the level first, then the distance: level 3 at 9 tiles beats level 4 at 2.
        return std::pair(targetOf(point).level, std::abs(point.x() - home.x) + std::abs(point.y() - home.y));
    };
    for (int x = asked_.left; x <= asked_.right; ++x)
        for (int y = asked_.bottom; y <= asked_.top; ++y) {
            const LandObject* object = WorldData->at({x, y});
            if (object && object->type() == pb::SseBattleField::RESOURCE && !targetOf(*object).isHeld() &&
                targetOf(*object).level >= level_ && (!best || worth(*object) < worth(*best)))
                best = object;
        }
    if (!best) return goOn();
    const Tile found = placeOf(*best);
    // Watching stops first, so that the move to the point can't start another look().
    stopWatching();
    world_.centreOn(found);
    remove();
}

void PointSearch::goOn() {
    // Both bounds are inclusive, so neighbouring screens share one column or row: 10 to 20 is
    // followed by 20 to 30.
    const int columns = asked_.right - asked_.left, rows = asked_.top - asked_.bottom;
    while (place_ < static_cast<int>(std::size(places))) {
        const auto& [right, up] = places[place_++];
        const Tile next{Config->mx + right * columns, Config->my + up * rows};
        if (!WorldModel::contains(next)) continue;
        world_.centreOn(next, true);
        // Without this, the next look() would take the search's own move for the player's.
        asked_ = WorldData->area();
        return;
    }
    AlertMsg->showFloatMsg(phrase("KV_NO_FREE_POINT", level_));
    stopWatching();
    world_.centreOn();
    remove();
}

}  // namespace korvalt
