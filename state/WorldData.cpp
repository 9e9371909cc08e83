/*
 * Keeps the land around the place that the player looks at, and turns what stands there into
 * tiles, names and targets. look() sends a numbered query and remembers its area; keep() finds
 * that area again by the number in the answer, replaces its land and emits `told`, after which
 * at() reads the new state. Scouting and relocating send their requests through `orders`, under
 * keys that tell them apart.
 */
#include "state/WorldData.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "base/DBCManager.h"
#include "base/GameData.h"
#include "base/Language.h"
#include "host/Log.h"
#include "net/Transport.h"
#include "state/CollectData.h"

namespace korvalt {
namespace {

// Keys of `orders`: each tile has one of its own, and moving the player's city has this one.
constexpr int moving = -1;
// Differs for each tile of the map, since x stays below the size: {5, 2} gives 2 * 300 + 5 = 605.
// The smallest key is 0, so none meets `moving`.
int keyOf(Tile tile) { return tile.y * WorldModel::size + tile.x; }

constexpr int gold = 5;  // "Type" of a resource point

}  // namespace

bool isLarge(const LandObject& object) {
    return object.type() == pb::SseBattleField::LANDSCAPE ||
           (object.type() == pb::SseBattleField::RESOURCE &&
            DBCManager->get("Resource", object.res()).integer("Type") == gold);
}

Tile placeOf(const LandObject& object) {
    // Quarter 1 is the lower left tile, 2 lies to its right, 3 above it and 4 across from it. So
    // quarter 4 at {11, 21} leads to {10, 20}. Anything small counts as quarter 1 and keeps its
    // own tile.
    const int quarter = isLarge(object) ? object.respartialindex() : 1;
    return {object.x() - (quarter == 2 || quarter == 4), object.y() - (quarter == 3 || quarter == 4)};
}

std::string placeName(const Row& place) {
    const std::string boss = place.text("BossName");
    return boss.empty()
               ? phrase("KV_LEVEL_OF", phrase(worldResource(place.integer("Type"))), place.integer("Level"))
               : phrase("KV_LEVEL_OF", phrase(boss), place.integer("BossLevel"));
}

std::string pointPicture(const Row& point) {
    const int type = point.integer("Type"), level = point.integer("Level");
    if (type == gold) return "landscape3.png";
    if (itemResource(type).empty()) return {};
    // A level of 29 still gets picture 1 and 39 picture 2; 40 is the first with picture 3.
    return std::string(itemResource(type)) + (level < 30 ? "1" : level < 40 ? "2" : "3") + ".png";
}

int WorldTarget::scoutCost() const { return DBCManager->reached("detect", level).integer("Gold"); }

WorldTarget targetOf(const LandObject& object) {
    const Row point = DBCManager->get("Resource", object.res());
    // A resource point has its level in its row, while anything without a row brings it in the
    // message.
    return {.tile = placeOf(object),
            .uid = object.uid(),
            .name = object.name(),
            .level = point ? point.integer("Level") : object.level(),
            .res = object.res()};
}

std::string coordinate(Tile tile) { return phrase("KV_Coordinate", tile.x, tile.y); }

std::string titleOf(const WorldTarget& target) {
    if (target.isCity()) return phrase("KV_LEVEL_OF", target.name, target.level);
    return placeName(DBCManager->get("Resource", target.res));
}

WorldModel::WorldModel() {
    hold(Transport->on([this](const pb::SseBattleField& answer) { keep(answer); }));
}

void WorldModel::look(const TileArea& area) {
    area_ = area;
    waits_ = true;
    pb::SceLoadBattleField request;
    request.set_left(area.left);
    request.set_top(area.bottom);
    request.set_right(area.right);
    request.set_bottom(area.top);
    // Raised before use, so the first query is 1 and an answer numbered 0 matches nothing.
    request.set_queryindex(++query_);
    asked_[query_] = area;
    Transport->Send(request);
}

// Answers may overtake each other. One that comes after a later one is out of date.
void WorldModel::keep(const pb::SseBattleField& answer) {
    const auto asked = asked_.find(answer.queryindex());
    if (asked == asked_.end()) return;
    const TileArea area = toldArea_ = asked->second;
    // Drops this query and those before it, as the map is sorted by number. With 4, 5 and 6 under
    // way, answer 5 removes 4 and 5; a late 4 is then ignored above, and 6 is still awaited.
    asked_.erase(asked_.begin(), std::next(asked));
    // An answer about an area that he has since left still brings land, but doesn't end the
    // waiting for the current one.
    if (area == area_) waits_ = false;
    // Land next to the area that the player looks at is kept, since it may come into sight before it is asked
    // for again. But a city that stood there and is in this answer has moved.
    const TileArea around = area_.grownBy(area_.right - area_.left, area_.top - area_.bottom);
    const auto isHere = [&](const std::string& uid) {
        // Without the check for an empty uid, cities that have none would all pass for the same
        // one.
        return !uid.empty() && std::ranges::any_of(answer.grid(), [&](const LandObject& object) {
            return object.type() == pb::SseBattleField::CITY && object.uid() == uid;
        });
    };
    // Has to come before the new land is stored, or it would erase that too, since it lies in the
    // area.
    std::erase_if(land_, [&](const auto& entry) {
        const auto& [tile, object] = entry;
        return area.contains(tile) || !around.contains(tile) ||
               (object.type() == pb::SseBattleField::CITY && isHere(object.uid()));
    });
    for (const LandObject& object : answer.grid()) {
        // Nothing needs storing for an empty tile: what stood there was erased above.
        if (object.type() == pb::SseBattleField::SPACE) continue;
        if (object.type() == pb::SseBattleField::RESOURCE && !DBCManager->get("Resource", object.res()))
            host::warn("WARINNG::CityWorld.showViewItem cant get data with ", object.res());
        else
            land_[{object.x(), object.y()}] = object;
    }
    told.emit();
}

// The pointer leads into land_. It is good only until an answer replaces or drops the tile, or
// restoreOriginal() clears the land, so look it up again after `told`.
const LandObject* WorldModel::at(Tile tile) const {
    const auto found = land_.find(tile);
    return found == land_.end() ? nullptr : &found->second;
}

void WorldModel::restoreOriginal() {
    land_.clear();
    area_ = {};
    // The right edge of `nowhere` is left of its left one, so it contains no tile. A default area
    // would contain {0, 0} and make that tile look told.
    toldArea_ = nowhere;
    waits_ = false;
    asked_.clear();
}

void WorldModel::askForLord(Tile city, std::function<void(const pb::SseBattleGrid&)> told) {
    // exchange() stores the new city and returns the old one, so the question is forgotten only
    // when the city differs.
    if (std::exchange(city_, city) != city) lordAsked.forget();
    pb::SceLoadBattleGrid request;
    request.set_x(city.x);
    request.set_y(city.y);
    lordAsked.ask(request, std::move(told));
}

bool WorldModel::scout(const WorldTarget& target) {
    // Generic because the two requests are different types that share a tile. A city is also named
    // by its uid.
    const auto send = [&](auto request) {
        request.set_x(target.tile.x);
        request.set_y(target.tile.y);
        return orders.send(request, keyOf(target.tile), {}, CollectData->missIfGone(target));
    };
    if (!target.isCity()) return send(pb::SceDetectBattleGrid());
    pb::SceDetectUserCity request;
    request.set_uid(target.uid);
    return send(request);
}

bool WorldModel::relocate() {
    pb::SceMarchRelocate request;
    request.set_rand(true);
    return orders.send(request, moving);
}

bool WorldModel::relocate(Tile tile) {
    pb::SceMarchRelocate request;
    request.set_rand(false);
    request.set_x(tile.x);
    request.set_y(tile.y);
    return orders.send(request, moving);
}

}  // namespace korvalt
