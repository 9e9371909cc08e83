/*
 * Turns the known land of an area into pictures, flags and labels. show walks over the tiles,
 * drawObject gathers the pieces in three lists, and each list then replaces the content of its
 * Mosaic. Labels are not rebuilt: words_ keeps them by the place of their object until it leaves
 * the area. ownerOf gives city, flag and name their matching looks.
 */
#include "game/world/WorldLand.h"

#include <algorithm>
#include <set>
#include <string_view>

#include "base/Config.h"
#include "base/DBCManager.h"
#include "base/GameData.h"
#include "engine/Stage.h"
#include "engine/Text.h"
#include "engine/Theme.h"
#include "game/world/Tiles.h"
#include "state/UnionData.h"

namespace korvalt {
namespace {

using namespace engine;
using Field = pb::SseBattleField;

constexpr float shrunk = 0.8f;
constexpr Size roomForName{122, 30};
constexpr float leastName = 0.8f;  // of its usual size
constexpr float flagSize = 40;
constexpr float besideBoss = 18;
constexpr size_t longestName = 20;  // bytes

// Cuts between characters, so that no character is split. Of seven characters with three bytes
// each, six stay (18 bytes), as the seventh would end at byte 21.
std::string_view shortened(std::string_view name) {
    size_t end = 0;
    while (end < name.size() && nextCharacter(name, end) <= longestName) end = nextCharacter(name, end);
    return name.substr(0, end);
}

// The colours of cities, flags and names tell to whom a place belongs.
struct Owner {
    // The start of a picture's name, to which pictureOf adds a number, then a whole picture name,
    // then a colour of the theme.
    const char *city, *flag, *name;
};
constexpr Owner player{"OwnCity", "map/blue.png", "sky300"}, ally{"AllyCity", "map/blue.png", "leaf300"},
    stranger{"City", "map/red.png", "rose300"}, nobody{"City", "map/green.png", "paper100"};

// The first match counts, so the player's own places are not taken for those of an ally. An empty
// uid is ruled out first, or land without an owner could match a player whose uid is not set yet.
// A city without a name belongs to nobody.
const Owner& ownerOf(const LandObject& object) {
    if (!object.uid().empty() && object.uid() == Config->uid()) return player;
    if (UnionData->isAlly(object.unionname())) return ally;
    if (object.type() == Field::RESOURCE && targetOf(object).isHeld()) return stranger;
    if (object.type() != Field::CITY) return nobody;
    return object.name().empty() ? nobody : stranger;
}

std::string pictureOf(const LandObject& object) {
    if (object.type() == Field::WORLDBOSS) return "HeroStatue.png";
    // Cities grow in three steps: level 6 gives 1, level 15 gives 2, and from level 20 on it stays
    // at 3.
    if (object.type() == Field::CITY)
        return ownerOf(object).city + std::to_string(std::min(object.level() / 10 + 1, 3)) + ".png";
    if (object.type() == Field::LANDSCAPE) return "landscape" + std::to_string(object.res() % 2 + 1) + ".png";
    return pointPicture(DBCManager->get("Resource", object.res()));
}

Picture picture(const std::string& name) { return stage().pictures().get(name); }

TextStyle styled(const char* type, const char* color) {
    TextStyle style = stage().theme().types[type].style;
    style.color = stage().theme().colors[color];
    return style;
}

}  // namespace

WorldLand::WorldLand() {
    objects_ = &make<Mosaic>();
    plates_ = &make<Mosaic>();
    names_ = &make<Node>();
    levels_ = &make<Node>();
    // The flags hang below levels_, so showLevels hides them together with their numbers.
    flags_ = &levels_->make<Mosaic>();
    for (Node* node : std::initializer_list<Node*>{this, objects_, plates_, names_, levels_, flags_})
        node->setAnchor({0, 0});
}

void WorldLand::show(const TileArea& inSight) {
    Pieces pieces;
    // Several tiles of a large object lead to the same place; this set has it drawn once.
    std::set<Tile> drawn;
    // Words are in sight again only if write reaches them during this pass. What stays unmarked is
    // removed below.
    for (auto& [place, words] : words_) words.inSight = false;
    // From back to front.
    for (int y = inSight.top; y >= inSight.bottom; --y)
        for (int x = inSight.left; x <= inSight.right; ++x)
            if (const LandObject* object = WorldData->at({x, y}))
                if (const Tile place = placeOf(*object); drawn.insert(place).second)
                    drawObject(*object, place, pieces);
    // The labels belong to the node tree and the map just points to them, so they must be removed
    // from the tree before their entry goes.
    std::erase_if(words_, [](const auto& entry) {
        const Words& words = entry.second;
        if (words.inSight) return false;
        words.level->remove();
        words.name->remove();
        return true;
    });
    objects_->setPieces(std::move(pieces.objects));
    plates_->setPieces(std::move(pieces.plates));
    flags_->setPieces(std::move(pieces.flags));
}

void WorldLand::drawObject(const LandObject& object, Tile place, Pieces& pieces) {
    const Vec2 corner = cornerOf(place);
    const Picture looks = picture(pictureOf(object));
    Rect rect{corner.x, corner.y, looks.size.width * shrunk, looks.size.height * shrunk};
    if (object.type() == Field::WORLDBOSS) rect.x += besideBoss;
    pieces.objects.push_back({looks, rect});
    if (object.type() == Field::CITY) {
        // The shield takes the same rectangle and follows the city directly in the list, so the
        // two stay together in the order from back to front.
        if (object.protect()) pieces.objects.push_back({picture("NewplayerPotecte.png"), rect});
        pieces.plates.push_back({picture("map/chengbao_ming.png"), plateOf(place)});
    } else if (object.type() != Field::RESOURCE) {
        // Bosses and landscapes end here, without a flag, a level or words.
        return;
    }
    // The flag sits at the upper left of a single tile, 56 units up. On a large object it moves to
    // 64 units right and 104 up.
    const Vec2 flag = corner + (isLarge(object) ? Vec2{tileWidth / 2, tileHeight * 1.5f - flagSize}
                                                : Vec2{0, tileHeight - flagSize});
    pieces.flags.push_back({picture(ownerOf(object).flag), {flag.x, flag.y, flagSize, flagSize}});
    write(object, place, flag);
}

// Text, colour and level are set on each call, also for labels that exist already, because the
// owner or level may have changed since.
void WorldLand::write(const LandObject& object, Tile place, Vec2 flag) {
    auto found = words_.find(place);
    if (found == words_.end()) found = words_.emplace(place, wordsAt(place)).first;
    Words& words = found->second;
    words.inSight = true;
    words.name->setText(object.type() == Field::CITY ? shortened(object.name()) : "");
    words.name->setStyle(styled("map_name", ownerOf(object).name));
    words.level->setText(std::to_string(targetOf(object).level));
    words.level->setPosition(flag + Vec2{flagSize / 2, flagSize / 2});
}

// Sets up what depends on the place alone; write fills in the rest.
WorldLand::Words WorldLand::wordsAt(Tile place) {
    auto& name = names_->make<Label>();
    name.setName("name");
    name.setAlign(Align::Middle, Align::Middle);
    name.setBox(roomForName);
    name.setWrap(Wrap::OneLine, leastName);
    name.setPosition(plateOf(place).centre());
    auto& level = levels_->make<Label>("", styled("count", "paper50"));
    level.setName("level");
    return {&name, &level};
}

}  // namespace korvalt
