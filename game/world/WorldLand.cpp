#include "game/world/WorldLand.h"

#include <algorithm>
#include <cstdint>
#include <set>
#include <string_view>

#include "base/Config.h"
#include "base/DBCManager.h"
#include "engine/Stage.h"
#include "engine/Text.h"
#include "engine/Theme.h"

namespace korvalt {
namespace {

using namespace engine;
using Field = pb::SseBattleField;

Picture picture(const std::string& name) { return stage().pictures().get(name); }

// --- what grows there ---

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
    const Picture picture = korvalt::picture(row.text("icon"));
    const Size size = picture.size;
    return {picture, {middle.x - size.width / 2, middle.y - size.height / 2, size.width, size.height}};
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

// --- what stands there ---

constexpr float shrunk = 0.8f;
constexpr Rect plateOfName{-8, -12, 136, 40};  // from the corner of the tile
constexpr Size roomForName{122, 30};
constexpr float leastName = 0.8f;  // of its usual size
constexpr float flagSize = 40;
constexpr float besideBoss = 18;
constexpr size_t longestName = 20;  // bytes

std::string_view shortened(std::string_view name) {
    size_t end = 0;
    while (end < name.size() && nextCharacter(name, end) <= longestName) end = nextCharacter(name, end);
    return name.substr(0, end);
}

std::string pictureOf(const LandObject& object) {
    if (object.type() == Field::WORLDBOSS) return "HeroStatue.png";
    if (object.type() == Field::CITY)
        return "City" + std::to_string(std::min(object.level() / 10 + 1, 3)) + ".png";
    if (object.type() == Field::LANDSCAPE) return "landscape" + std::to_string(object.res() % 2 + 1) + ".png";
    constexpr const char* points[] = {"Farm", "Wood", "Stone", "Mine"};
    const Row point = DBCManager->get("Resource", object.res());
    const int type = point.integer("Type"), level = point.integer("Level");
    if (type == 5) return "landscape3.png";
    if (type < 1 || type > 5) return {};
    return std::string(points[type - 1]) + (level < 30 ? "1" : level < 40 ? "2" : "3") + ".png";
}

const char* flagOf(const LandObject& object) {
    if (!object.uid().empty() && object.uid() == Config->uid()) return "map/blue.png";
    return object.type() == Field::CITY && !object.name().empty() ? "map/red.png" : "map/green.png";
}

}  // namespace

WorldLand::WorldLand() {
    setAnchor({0, 0});
    const auto layer = [this](auto node, int z) -> auto& {
        node->setAnchor({0, 0});
        return add(std::move(node), z);
    };
    edge_ = &layer(std::make_unique<Mosaic>(), 0);
    scenery_ = &layer(std::make_unique<Mosaic>(), 0);
    objects_ = &layer(std::make_unique<Mosaic>(), onGround + 1);
    plates_ = &layer(std::make_unique<Mosaic>(), onGround + 1);
    names_ = &layer(std::make_unique<Node>(), onGround + 1);
    levels_ = &layer(std::make_unique<Node>(), onGround + 1);
    flags_ = &levels_->make<Mosaic>();
    flags_->setAnchor({0, 0});
}

void WorldLand::show(const TileArea& inSight) {
    // Pictures reach over the edges of their tiles.
    const TileArea wider = inSight.grownBy(1, 1);
    showScenery(wider);
    showObjects(wider);
}

void WorldLand::showScenery(const TileArea& inSight) {
    Pieces flat, upright, edge;
    const Picture stones = picture("map/stone.png");
    // From back to front.
    for (int y = inSight.top; y >= inSight.bottom; --y)
        for (int x = inSight.left; x <= inSight.right; ++x) {
            const Tile tile{x, y};
            if (!WorldModel::contains(tile)) {
                // They stand on the corners of tiles, and leave the outermost tiles free.
                if (x >= 0 && x <= WorldModel::size && y >= 0 && y <= WorldModel::size) continue;
                const Vec2 at = cornerOf(tile);
                const Size size = stones.size;
                edge.push_back(
                    {stones, {at.x - size.width / 2, at.y - size.height / 2, size.width, size.height}});
                continue;
            }
            if (grows(cover, tile)) flat.push_back(grown(cover, tile, anywhereOn(tile, cover)));
            if (WorldData->at(tile)) continue;
            if (grows(hills, tile))
                upright.push_back(grown(hills, tile, middleOf(tile)));
            else if (grows(plants, tile))
                upright.push_back(grown(plants, tile, anywhereOn(tile, plants)));
        }
    std::ranges::stable_sort(upright, std::greater(), [](const auto& piece) { return piece.rect.y; });
    flat.insert(flat.end(), upright.begin(), upright.end());
    scenery_->setPieces(std::move(flat));
    edge_->setPieces(std::move(edge));
}

void WorldLand::showObjects(const TileArea& inSight) {
    Pieces objects, plates, flags;
    std::set<Tile> shown, written;
    for (int y = inSight.top; y >= inSight.bottom; --y)
        for (int x = inSight.left; x <= inSight.right; ++x) {
            const LandObject* object = WorldData->at({x, y});
            if (!object) continue;
            const Tile place = placeOf(*object);
            const std::string name = pictureOf(*object);
            if (name.empty() || !shown.insert(place).second) continue;
            const Vec2 corner = cornerOf(place);
            const Picture looks = picture(name);
            Rect rect{corner.x, corner.y, looks.size.width * shrunk, looks.size.height * shrunk};
            if (object->type() == Field::WORLDBOSS) rect.x += besideBoss;
            objects.push_back({looks, rect});
            if (object->type() != Field::CITY && object->type() != Field::RESOURCE) continue;

            if (object->type() == Field::CITY) {
                if (object->protect()) objects.push_back({picture("NewplayerPotecte.png"), rect});
                plates.push_back({picture("map/chengbao_ming.png"),
                                  {corner.x + plateOfName.x, corner.y + plateOfName.y, plateOfName.width,
                                   plateOfName.height}});
            }
            const Vec2 flag = corner + (isLarge(*object) ? Vec2{tileWidth / 2, tileHeight * 1.5f - flagSize}
                                                         : Vec2{0, tileHeight - flagSize});
            flags.push_back({picture(flagOf(*object)), {flag.x, flag.y, flagSize, flagSize}});
            written.insert(place);
            write(place, targetOf(*object).level,
                  object->type() == Field::CITY ? object->name() : std::string());
            words_[place].level->setPosition(flag + Vec2{flagSize / 2, flagSize / 2});
        }
    std::erase_if(words_, [&](const auto& entry) {
        const auto& [place, words] = entry;
        if (written.contains(place)) return false;
        words.level->remove();
        words.name->remove();
        return true;
    });
    objects_->setPieces(std::move(objects));
    plates_->setPieces(std::move(plates));
    flags_->setPieces(std::move(flags));
}

void WorldLand::write(Tile place, int level, const std::string& name) {
    const auto styled = [](const char* type, const char* color) {
        TextStyle style = stage().theme().types[type].style;
        style.color = stage().theme().colors[color];
        return style;
    };
    Words& words = words_[place];
    if (!words.level) {
        words.level = &levels_->make<Label>("", styled("count", "paper50"));
        words.name = &names_->make<Label>("", styled("map_name", "ink800"));
        words.level->setName("level");
        words.name->setName("name");
        words.name->setAlign(Align::Middle, Align::Middle);
        words.name->setBox(roomForName);
        words.name->setShrinks(leastName);
        words.name->setPosition(cornerOf(place) + plateOfName.centre());
    }
    words.level->setText(std::to_string(level));
    words.name->setText(shortened(name));
}

}  // namespace korvalt
