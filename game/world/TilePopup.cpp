/*
 * Places a card beside the tapped tile and keeps its contents current while it is open. The base
 * class handles position, buttons and spacing; the two cards below watch the stored data and write
 * their labels and buttons again in refresh(). Button actions run after the card has closed, so
 * they capture values such as the tile or target instead of the card.
 */
#include "game/world/TilePopup.h"

#include <utility>
#include <vector>

#include "base/DBCManager.h"
#include "base/ItemId.h"
#include "game/march/ArmyRow.h"
#include "game/shop/Relocation.h"
#include "game/world/CityWorld.h"
#include "game/world/Raid.h"
#include "state/BattleData.h"
#include "state/CollectData.h"
#include "state/StorageData.h"
#include "state/UnionData.h"
#include "ui/AlertMsg.h"

namespace korvalt {
namespace {

constexpr const char* card = "contentPanel";
// The distance from the tile to the card. It leaves room for the name below a city.
constexpr float gap = 20;

// The number of guards at a resource point that nobody holds. Only a scout finds out which soldiers they are.
int guardsOf(const WorldTarget& point) {
    constexpr int squads = 6;
    // The row has one column for each squad, MonsterNum0 to MonsterNum5, and their sum is the
    // result.
    const Row row = DBCManager->get("Resource", point.res);
    int guards = 0;
    for (int i = 0; i < squads; ++i) guards += row.integer("MonsterNum" + std::to_string(i));
    return guards;
}

}  // namespace

TilePopup::TilePopup(std::string_view layout, Tile tile)
    : Dialog(layout, {.veil = false, .tapCloses = true}), tile_(tile) {
    closeWith("Button_guanbix");
}

void TilePopup::postInit() {
    const CityWorld* world = CityWorld::getWorld();
    // Without a world map there is no tile to stand beside, and the card stays where its layout
    // puts it.
    if (!world) return;
    const engine::Rect tile = world->frameOf(tile_);
    Widget& box = get(card);
    const float height = box.size().height, above = tile.top() + gap;
    const bool fits = above + height < root().size().height - CityWorld::topBar;
    // The card goes above the tile if it ends below the top bar, otherwise under it, but never
    // lower than the gap. With a height of 200, a tile at 300 gives 80, while one at 150 would
    // give -70 and so gets 20.
    const float low = fits ? above : std::max(gap, tile.y - gap - height);
    // A position refers to the anchor, so the anchor's share of the height is added to the lower
    // edge.
    box.setPosition(box.position().x, low + height * box.anchor().y);
}

void TilePopup::onAction(std::string_view button, std::function<void()> action) {
    onSafeClick(button, [this, action = std::move(action)] {
        // Closing may destroy the card, and this function with it, so the action is copied first.
        const auto kept = action;
        close();
        kept();
    });
}

void TilePopup::markWith(std::string_view button, const WorldTarget& target) {
    onAction(button, [target] {
        CollectData->add(target);
        AlertMsg->showFloatMsg(phrase("KV_Collect_Success"));
    });
}

void TilePopup::spread(std::string_view panel) const {
    Widget& row = get(panel);
    std::vector<Widget*> shown;
    for (const auto& child : row.children())
        if (auto* widget = dynamic_cast<Widget*>(child.get()); widget && widget->visible())
            shown.push_back(widget);
    // Each visible child gets an equal share of the width: two in 300 have their middles at 75 and
    // 225. If none is visible, the step is never used, as the loop below doesn't run.
    const float step = row.size().width / static_cast<float>(shown.size());
    float middle = step / 2;
    for (Widget* widget : shown) {
        // Moves from the middle to the anchor: a widget 100 wide with anchor 0 and its middle at
        // 75 is placed at 25.
        widget->setPosition(middle + (widget->anchor().x - 0.5f) * widget->size().width,
                            widget->position().y);
        middle += step;
    }
}

EmptyTilePopup::EmptyTilePopup(Tile tile) : TilePopup("sec_qiancheng", tile) {
    text("Label_mengzhu", coordinate(tile));
    text("Label_mengzhu_Clone_Clone", phrase(DBCManager->get("Prop", ItemId::TrueMap).text("Name")));
    text("TextButton_gongji", phrase("KV_Relocate_LBL"));
    onAction("TextButton_gongji", [tile] { offerRelocation(tile); });
    watch(StorageData->changed, [this] { refresh(); });
    watch(BattleData->changed, [this] { refresh(); });
    // The card may open before the server has told about this tile, so each answer is checked for
    // an object there.
    watch(WorldData->told, [this] { giveWay(); });
    refresh();
}

// If something stands on the tile after all, its own card opens instead.
void EmptyTilePopup::giveWay() {
    if (!WorldData->at(tile_)) return refresh();
    close();
    if (CityWorld* world = CityWorld::getWorld()) world->meet(tile_);
}

void EmptyTilePopup::refresh() {
    // Being told is enough to count as free here, since an object on the tile makes giveWay() open
    // another card.
    const bool isFree = WorldData->isTold(tile_);
    const int items = StorageData->count(ItemId::TrueMap);
    text("Label_dengji", phrase(isFree ? "KV_EmptyEarth" : "KV_Loading"));
    text("Label_mengzhu_Clone_Clone_Clone", std::to_string(items));
    // The player has a map but may not move at present. This message takes precedence over the
    // others, even while the tile is still loading.
    const bool waits = items > 0 && !mayRelocate();
    text("Label_shuoming", waits    ? phrase("KV_QIANCHEN_ERROR")
                           : isFree ? phrase(items > 0 ? "KV_EmptyEarth_More" : "KV_EmptyEarth_Map")
                                    : std::string());
    textColor("Label_shuoming", waits ? "rose300" : "ink200");
    enable("TextButton_gongji", isFree && items > 0 && mayRelocate());
}

ResourcePointPopup::ResourcePointPopup(const LandObject& point)
    : TilePopup("2ji_yedi_xnxi", placeOf(point)), point_(targetOf(point)) {
    text("Label_dengji", titleOf(point_));
    text("Label_mengzhu_Clone_Clone", coordinate(tile_));
    // The army is looked up at the tap, because it may have left or arrived since the card opened.
    onAction("callBack", [tile = tile_] {
        if (const March* army = BattleData->gatheringAt(tile.x, tile.y)) callBack(*army);
    });
    watch(*BattleData, [this] { refresh(); });
    watch(WorldData->told, [this] { refresh(); });
    // Refreshing once a second also keeps the text about the gathering army current between
    // messages.
    root().everySeen([this] { refresh(); }, 1);
    refresh();
    onAction("TextButton_zhencha", [target = point_] { offerScout(target); });
    onAction("TextButton_gongji", [target = point_] { raid(target); });
    markWith("TextButton_shoucang", point_);
}

void ResourcePointPopup::refresh() {
    const LandObject* now = WorldData->at(tile_);
    // If the map no longer has the object, the last known state of the point stays.
    if (now) point_ = targetOf(*now);
    const March* army = BattleData->gatheringAt(tile_.x, tile_.y);
    // Either source is enough: the army in BattleData, or the holder according to the map.
    const bool own = army || point_.uid == Config->uid();
    for (const char* button : {"TextButton_zhencha", "TextButton_gongji"}) show(button, !own);
    show("callBack", own);
    // This must follow the changes of visibility, as only visible children get a share of the
    // panel.
    spread("buttons");
    // If only the map names the player as holder, there is no army to call back, so the button is
    // shown but disabled. The check for null must come before the id is read.
    enable("callBack", army && BattleData->orders.free(army->id()));
    // The map may still show the player's own army after it has left.
    const bool isOthers = point_.isHeld() && point_.uid != Config->uid();
    const bool isAllys = isOthers && now && UnionData->isAlly(now->unionname());
    // The player's own army comes first, then an ally, then any other holder. What remains counts
    // as unheld, including a point that the map still gives to the player after his army has left.
    text("holder", army       ? gathered(*army)
                   : isAllys  ? phrase("KV_POINT_ALLY")
                   : isOthers ? phrase("KV_POINT_HELD")
                              : phrase("KV_POINT_GUARDS", guardsOf(point_)));
}

}  // namespace korvalt
