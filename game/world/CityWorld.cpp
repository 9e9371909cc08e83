#include "game/world/CityWorld.h"

#include <algorithm>
#include <cmath>

#include "engine/Scheduler.h"
#include "engine/Stage.h"
#include "engine/Touches.h"
#include "game/activity/GiantHunt/SaveHeroModel.h"
#include "game/world/CityPopup.h"
#include "game/world/Tiles.h"
#include "game/world/worldBoss.h"
#include "host/Clock.h"
#include "net/Transport.h"
#include "state/BattleData.h"
#include "state/BuffData.h"
#include "state/CollectData.h"
#include "state/UnionData.h"
#include "ui/AlertMsg.h"
#include "ui/DialogManager.h"
#include "ui/Guide.h"
#include "ui/Layers.h"
#include "ui/Scenes.h"

namespace korvalt {
namespace {

using namespace engine;

constexpr char sceneName[] = "CityWorld";

// How far the map can be dragged, in tiles: beyond the lower left corner of the world, and up to these
// columns and rows beyond the upper right one.
constexpr int beyondLeft = 1, beyondBottom = 2, lastColumn = 302, lastRow = 304;
constexpr int columns = 5;
// The height on the screen at which centreOn() shows a tile.
constexpr float heightOfTarget = 0.35f;

constexpr double betweenTaps = 1000;  // milliseconds
constexpr float strays = 10;          // a finger that moves less than this taps

// Seconds until the map asks again: because an answer was lost, or to see what others have done meanwhile.
constexpr float longestAnswer = 5, longestRest = 15;
constexpr char waiting[] = "wait", marching[] = "march", resting[] = "rest";

constexpr int beats = 3;

int tileAt(float place, float tileSize) { return static_cast<int>(std::floor(place / tileSize)); }

// The tile that a tap at this place of the board means. The giant's head reaches above his tile, but still
// means him.
Tile tappedAt(Vec2 place) {
    const Tile tile{tileAt(place.x, tileWidth), tileAt(place.y, tileHeight)}, below{tile.x, tile.y - 1};
    const LandObject* giant = WorldData->at(tile) ? nullptr : WorldData->at(below);
    const bool isHead = giant && giant->type() == pb::SseBattleField::WORLDBOSS && place.y < middleOf(tile).y;
    return isHead ? below : tile;
}

// The ground's picture without its margin, so that the tiles join without a seam.
Picture groundTile() {
    Picture picture = stage().pictures().get("map/mapBg.png");
    if (!picture) return picture;
    const float pixels = picture.pixels.width / picture.size.width;
    const Size beyond{picture.size.width - tileWidth, picture.size.height - tileHeight};
    picture.pixels = {picture.pixels.x + beyond.width / 2 * pixels,
                      picture.pixels.y + beyond.height / 2 * pixels, tileWidth * pixels, tileHeight * pixels};
    picture.size = {tileWidth, tileHeight};
    return picture;
}

}  // namespace

CityWorld::CityWorld() {
    setName(sceneName);
    setAnchor({0, 0});
    setTouchable(true);
    setStick(Stick::Both, Stick::Both);
    ground_ = &make<Mosaic>();
    board_ = &make<Node>();
    wilderness_ = &board_->make<Wilderness>();
    marker_ = &board_->make<Animation>("animation/world/xuanze.xml");
    land_ = &board_->make<WorldLand>();
    marches_ = &board_->make<MarchLines>();
    for (Node* node : {static_cast<Node*>(ground_), board_}) node->setAnchor({0, 0});
    setSize(stage().size());
    followGuide();
    watch(intoGuide, [this] { followGuide(); });

    watch(WorldData->told, [this] {
        showLand();
        showWaiting();
        placeMarker();
        missVisited();
        Config->dispather.send(battleFieldFinish);
    });
    watch(BattleData->changed, [this] {
        followArmies();
        followCity();
    });
    // A boost may be a shield over the city.
    watch(BuffData->changed, [this] { look(true); });
    watch(UnionData->changed, [this] { showLand(); });  // the flags of allies look different
    // When the player has moved his city, the map shows the new place.
    hold(Transport->on([this](const pb::SseMarchRelocate& moved) {
        const Tile home{Config->mx, Config->my};
        if (moved.result() == 0 && !inSight().contains(home)) centreOn(home);
    }));
    hold(Transport->on([this](const pb::SseLocateBattleGrid& found) { centreOn({found.x(), found.y()}); }));
    hold(Transport->on([this](const pb::SseWorldBossLocate& found) {
        if (found.result() == 0) centreOn({found.x(), found.y()}, true);
    }));
    watch(SaveHeroModel->met, [] {
        if (!DialogManager->find<worldBoss>()) open<worldBoss>();
    });
    watch(BattleData->incomingChanged, [this] { followArmies(); });
    followArmies();
    everySeen([this] { look(true); }, longestRest, resting);
    home_ = {Config->mx, Config->my};
    centreOn(home_, true);
    Config->dispather.send(worldGuide);  // for players who have never been here
}

CityWorld* CityWorld::getWorld() { return (*Layers)[Layer::Bottom].find<CityWorld>(sceneName); }

Rect CityWorld::frameOf(Tile tile) const {
    const LandObject* object = WorldData->at(tile);
    const Vec2 corner = cornerOf(object ? placeOf(*object) : tile) - camera_;
    const float tiles = object && isLarge(*object) ? 2 : 1;
    return {corner.x, corner.y, tileWidth * tiles, tileHeight * tiles};
}

int CityWorld::rows() const { return static_cast<int>(std::ceil(size().height / tileHeight)); }

TileArea CityWorld::inSight() const {
    return {tileAt(camera_.x, tileWidth), tileAt(camera_.y, tileHeight),
            tileAt(camera_.x + size().width, tileWidth), tileAt(camera_.y + size().height, tileHeight)};
}

void CityWorld::setSize(Size size) {
    Widget::setSize(size);
    std::vector<Mosaic::Piece> tiles;
    const Picture tile = groundTile();
    for (int y = 0; y <= rows(); ++y)
        for (int x = 0; x <= columns; ++x) {
            const Vec2 corner = cornerOf({x, y});
            tiles.push_back({tile, {corner.x, corner.y, tileWidth, tileHeight}});
        }
    ground_->setPieces(std::move(tiles));
    moveCamera(camera_);
}

void CityWorld::moveCamera(Vec2 camera) {
    const Vec2 lowest = cornerOf({-beyondLeft, -beyondBottom}),
               highest = cornerOf({lastColumn - columns, lastRow - rows()});
    camera_ = {std::clamp(camera.x, lowest.x, highest.x), std::clamp(camera.y, lowest.y, highest.y)};
    const TileArea area = inSight();
    ground_->setPosition(cornerOf({area.left, area.bottom}) - camera_);
    board_->setPosition(Vec2{} - camera_);
    if (area != shown_) showLand();
}

void CityWorld::showLand() {
    shown_ = inSight();
    // Pictures reach over the edges of their tiles.
    const TileArea wider = shown_.grownBy(1, 1);
    wilderness_->show(wider);
    land_->show(wider);
    const Vec2 corner = cornerOf({wider.left, wider.bottom}),
               end = cornerOf({wider.right + 1, wider.top + 1});
    marches_->show({corner.x, corner.y, end.x - corner.x, end.y - corner.y});
}

void CityWorld::centreOn(Tile tile, bool anew) {
    WorldData->visited.emit(tile);
    const int below = static_cast<int>(std::round(size().height * heightOfTarget / tileHeight - 0.5f));
    moveCamera(cornerOf({tile.x - columns / 2, tile.y - below}));
    mark(tile);
    look(anew);
}

void CityWorld::visit(const WorldTarget& target) {
    centreOn(target.tile, true);
    visited_ = target;
}

void CityWorld::missVisited() {
    if (!visited_ || !WorldData->isTold(visited_->tile)) return;
    const auto visited = std::exchange(visited_, {});
    if (!visited->isCity()) return;
    const LandObject* object = WorldData->at(visited->tile);
    if (object && object->type() == pb::SseBattleField::CITY && object->uid() == visited->uid) return;
    CollectData->gray(visited->uid);
    AlertMsg->showDialog("KV_Relocate_Yet");
}

void CityWorld::look(bool anew) {
    const Tile corner{std::clamp(tileAt(camera_.x, tileWidth), 0, WorldModel::size + 1 - columns),
                      std::clamp(tileAt(camera_.y, tileHeight), 0, WorldModel::size + 3 - rows())};
    const TileArea area{corner.x, corner.y, corner.x + columns, corner.y + rows()};
    if (!anew && area == WorldData->area()) return;
    WorldData->look(area);
    every(
        [this] {
            if (!WorldData->waits()) return endEvery(waiting);
            WorldData->look(WorldData->area());
        },
        longestAnswer, waiting);
    showWaiting();
}

// Shows that the map waits, but only for land that isn't known yet. When known land is asked for again, it
// can be seen meanwhile.
void CityWorld::showWaiting() {
    loading_.showWhile(WorldData->waits() && !WorldData->isTold(WorldData->area()));
}

void CityWorld::placeMarker() {
    const LandObject* object = WorldData->at(marked_);
    marker_->setPosition(cornerOf(object ? placeOf(*object) : marked_) +
                         Vec2{object && isLarge(*object) ? tileWidth : tileWidth / 2, 0});
}

void CityWorld::mark(Tile tile) {
    marked_ = tile;
    placeMarker();
    marker_->play("normal", [this, round = 0]() mutable {
        if (++round == beats) marker_->stop();
    });
}

void CityWorld::followArmies() {
    if (marches_->refresh())
        everySeen([this] { marches_->move(); }, engine::Scheduler::beat, marching);
    else
        endEvery(marching);
}

// Armies that come and go change what stands on the map, and the city may have moved.
void CityWorld::followCity() {
    look(true);
    const Tile home{Config->mx, Config->my};
    if (std::exchange(home_, home) != home) mark(home);
}

void CityWorld::followGuide() {
    const bool isLed = Config->guideStep.has_value();
    if (isLed == (staged_ != nullptr)) return;
    if (isLed)
        staged_ = &make<GuideLand>();
    else
        std::exchange(staged_, nullptr)->remove();
    board_->setVisible(!isLed);
}

bool CityWorld::takesOver(const Touch& touch) {
    return !staged_ && (touch.point - touch.start).length() > strays;
}

void CityWorld::touched(TouchKind kind, const Touch& touch) {
    // One finger at a time: two would drag the map twice as far.
    if (kind == TouchKind::Down && !finger_) finger_ = touch.id;
    if (finger_ != touch.id) return;
    switch (kind) {
        case TouchKind::Down:
            return;
        case TouchKind::DragInside:
        case TouchKind::DragOutside:
            if (takesOver(touch)) moveCamera(camera_ + touch.previous - touch.point);
            return;
        case TouchKind::UpInside:
            finger_.reset();
            return tap(touch.point);
        case TouchKind::UpOutside:
            finger_.reset();
            return look();
    }
}

void CityWorld::tap(Vec2 point) {
    const double now = host::getTimer();
    if (now < nextTap_ || point.y > size().height - topBar) return;
    if (engine::stage().touches().refuses(point)) return;
    nextTap_ = now + betweenTaps;
    const Tile tile = tappedAt(camera_ + point);
    if (!WorldModel::contains(tile)) return;
    const LandObject* object = WorldData->at(tile);
    if (object && object->type() == pb::SseBattleField::LANDSCAPE) return;
    mark(tile);
    meet(tile);
}

void CityWorld::meet(Tile tile) {
    const LandObject* object = WorldData->at(tile);
    if (!object)
        open<EmptyTilePopup>(tile);
    else if (object->type() == pb::SseBattleField::RESOURCE)
        open<ResourcePointPopup>(*object);
    else if (object->type() == pb::SseBattleField::CITY)
        open<CityPopup>(*object);
    else if (object->type() == pb::SseBattleField::WORLDBOSS)
        SaveHeroModel->load(tile);
}

}  // namespace korvalt
