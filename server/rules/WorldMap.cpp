/*
 * Draws the map afresh whenever it is asked for. look copies the land, then lays over it the
 * cities, the holders of resource points and the boss; nothing of this is stored, as a city's
 * place is kept in its lord's march alone. tileAt, isFree and the requests for a field or a city
 * read the map through look, while settle and relocate move a city just by writing new
 * coordinates.
 */
#include "server/rules/WorldMap.h"

#include <algorithm>

#include "base/ItemId.h"
#include "server/Chance.h"
#include "server/Lists.h"
#include "server/World.h"
#include "server/rules/Alliances.h"
#include "server/rules/Buffs.h"
#include "server/rules/Items.h"
#include "server/rules/activities/GiantHunt.h"

namespace korvalt::server {

namespace {

using pb::SseBattleField;
using pb::SseMarch;

// Levels 1 and 2 are protected, level 3 no longer is.
constexpr int firstLevelWithoutProtection = 3;

bool isIn(const Area& area, int x, int y) {
    return x >= area.left && x <= area.right && y >= area.bottom && y <= area.top;
}

void showCity(const Player& lord, Land::Tile& tile) {
    tile.clear_res();
    tile.clear_respartialindex();
    tile.set_type(SseBattleField::CITY);
    tile.set_level(lord.user().level());
    tile.set_name(lord.user().name());
    tile.set_uid(lord.uid());
    tile.set_honor(lord.user().honorlevel());
    tile.set_protect(isBeginner(lord) || secondsOfShield(lord) > 0);
}

// The border is checked first, since tileAt gives an empty tile for a place outside, whose type
// says nothing about the land. Cities and the boss change a tile's type in look, so SPACE excludes
// them too.
bool isFree(const Player& player, int x, int y) {
    return Land::isInside(x, y) && tileAt(player, x, y).type() == SseBattleField::SPACE;
}

void loadField(Player& player, const pb::SceLoadBattleField& request, SseBattleField& answer) {
    constexpr int most = 40;  // tiles to a side, more than any screen shows
    // Clamped before the size is limited, so that adding to a huge left can't overflow. The
    // request's top is the lower row: top 10 and bottom 20 ask for rows 10 to 20, counted upward.
    const int left = std::clamp(request.left(), 0, Land::size - 1);
    const int bottom = std::clamp(request.top(), 0, Land::size - 1);
    const Area area{left, bottom, std::min(request.right(), left + most),
                    std::min(request.bottom(), bottom + most)};
    for (Land::Tile& tile : look(player.region(), area)) {
        if (tile.type() == SseBattleField::SPACE) continue;
        if (const Alliance* alliance = allianceOf(tile.uid())) tile.set_unionname(alliance->name());
        *answer.add_grid() = std::move(tile);
    }
}

void tellCity(Player& player, const pb::SceLoadBattleGrid& request, pb::SseBattleGrid& answer) {
    const Land::Tile tile = tileAt(player, request.x(), request.y());
    if (tile.type() != SseBattleField::CITY) return;  // the lord has left, so nobody is named
    const Player* lord = world().find(tile.uid());
    answer.set_userid(lord->uid());
    answer.set_username(lord->user().name());
    answer.set_userlevel(lord->user().level());
    answer.set_userhead(lord->user().head());
    answer.set_userpower(lord->user().power());
    if (const Alliance* alliance = allianceOf(lord->uid())) {
        answer.set_userunionid(alliance->id());
        answer.set_userunionname(alliance->name());
    }
    // A beginner without a shield is protected with a duration of 0, so the duration alone doesn't
    // tell whether the city can be attacked.
    answer.set_protect(isBeginner(*lord) || secondsOfShield(*lord) > 0);
    answer.set_newplayerprotect(isBeginner(*lord));
    answer.set_duration(secondsOfShield(*lord));
}

void locate(Player&, const pb::SceLocateBattleGrid& request, pb::SseLocateBattleGrid& answer) {
    const Player* lord = world().find(request.uid());
    require(lord, Refusal::Gone);
    answer.set_uid(lord->uid());
    answer.set_x(lord->march().x());
    answer.set_y(lord->march().y());
}

void relocate(Player& player, const pb::SceMarchRelocate& request, pb::SseMarchRelocate& answer) {
    SseMarch& place = *player.mutable_march();
    // A list without marches passes as well.
    require(std::ranges::all_of(place.march(), [](const auto& march) { return march.id() == homeDefence; }),
            Refusal::Impossible);
    // Taken before the place is checked. When isFree then refuses, the whole request has to be
    // undone for the player to keep his item.
    takeItem(player, request.rand() ? ItemId::BlindMap : ItemId::TrueMap);
    if (request.rand()) {
        settle(player);
    } else {
        require(isFree(player, request.x(), request.y()), Refusal::Impossible);
        place.set_x(request.x());
        place.set_y(request.y());
    }
    // place refers to the player's own march, so it also shows what settle has just written.
    answer.set_x(place.x());
    answer.set_y(place.y());
}

}  // namespace

void addWorldMapRules(Rules& rules) {
    rules.begin([](Player& player, SseMarch&) { settle(player); });
    rules.mend([](Player& player) {
        if (!Land::isInside(player.march().x(), player.march().y())) settle(player);
    });
    rules.on(loadField);
    rules.on(tellCity);
    rules.on(locate);
    rules.on(relocate);
}

std::vector<Land::Tile> look(int region, Area area) {
    area = {std::max(area.left, 0), std::max(area.bottom, 0), std::min(area.right, Land::size - 1),
            std::min(area.top, Land::size - 1)};
    std::vector<Land::Tile> tiles;
    for (int y = area.bottom; y <= area.top; ++y)
        for (int x = area.left; x <= area.right; ++x) tiles.push_back(world().land(region).at(x, y));
    for (const auto& [uid, player] : world().players()) {
        // Someone without coordinates has no city yet, as is the case while settle seeks his first
        // place.
        if (player.region() != region || !player.march().has_x()) continue;
        const auto& home = player.march();
        // Tiles lie row by row: in columns 10 to 15 and rows 10 to 20, the city at (15, 20) is at
        // 10 * 6 + 5 = 65, the last of 66.
        if (isIn(area, home.x(), home.y()))
            showCity(player,
                     tiles[(home.y() - area.bottom) * (area.right - area.left + 1) + home.x() - area.left]);
        // Done also for lords whose city is outside the area, since their armies may gather inside
        // it.
        for (const auto& march : home.march())
            for (Land::Tile& tile : tiles)
                if (isGatheringAt(march, tile)) tile.set_uid(uid);
    }
    // Comes last, so that the boss replaces the type and res of whatever was drawn there.
    for (Land::Tile& tile : tiles)
        if (const Boss* boss = bossAt(region, tile.x(), tile.y())) {
            tile.set_type(SseBattleField::WORLDBOSS);
            tile.set_res(boss->id());
        }
    return tiles;
}

Land::Tile tileAt(const Player& player, int x, int y) {
    const auto tiles = look(player.region(), {x, y, x, y});
    return tiles.empty() ? Land::Tile() : tiles[0];
}

bool isGatheringAt(const SseMarch::March& march, const Land::Tile& tile) {
    // The index runs from 1 to 4 over the quarters of a mine, and 0 means a point of one tile. For
    // index 4 at (51, 61), quarter 3 leads back to (50, 60), the corner that the march names.
    const int quarter = std::max(0, tile.respartialindex() - 1);
    return march.state() == SseMarch::AttackResourceDig && march.x() == tile.x() - quarter % 2 &&
           march.y() == tile.y() - quarter / 2;
}

bool isBeginner(const Player& player) { return player.user().level() < firstLevelWithoutProtection; }

int secondsOfShield(const Player& player) {
    const auto* shield = find(player.buff().buff(), pb::SseBuff::AttackImunity);
    // A shield that has run out may still be in the list; it counts as 0 and not as negative time.
    return shield ? std::max(0, shield->expire() - player.now()) : 0;
}

void settle(Player& player) {
    constexpr int edge = 20;  // nobody settles so close to the edge
    SseMarch& place = *player.mutable_march();
    int x, y;
    // The old coordinates stay in place during the rolls, so a city already on the map blocks its
    // own tile and does move.
    do {
        x = edge + roll(player, Land::size - 2 * edge);
        y = edge + roll(player, Land::size - 2 * edge);
    } while (!isFree(player, x, y));
    place.set_x(x);
    place.set_y(y);
}

}  // namespace korvalt::server
