#include "game/city/CityMap.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "base/Config.h"
#include "engine/Action.h"
#include "engine/Sprite.h"
#include "engine/Stage.h"
#include "engine/Touches.h"
#include "host/Clock.h"
#include "ui/DialogManager.h"
#include "ui/Guide.h"

namespace korvalt {
namespace {

using namespace engine;

// The heights of the main screen's bars.
constexpr float bottomBar = 100, topBar = 90;
constexpr Vec2 start{-180, -460};

constexpr float greatestZoom = 1.75f, greatestRestingZoom = 1.5f;
// The zoom at which the map comes to rest is at least this much above the smallest one.
constexpr float restingAbove = 0.1f;
constexpr float zoomPerUnit = 0.0018f;
constexpr float secondsToSpringBack = 0.2f;

// The part of the way to the finger that the map moves in one step.
constexpr float following = 0.4f;
constexpr float flingSteps = 5, flingSeconds = 0.3f, flingRate = 5;

// A touch is a drag, not a tap, when the finger gets further than this from its start, or moves further than
// this at once.
constexpr float tapStrays = 10, tapMoves = 5;
constexpr char dragging[] = "drag";
constexpr double betweenTaps = 1000;  // milliseconds; two taps at once would open two windows

constexpr GuideStep stepsWithTaps[] = {{1, 1}, {1, 3}, {2, 1}, {3, 1}, {5, 2},
                                       {5, 4}, {5, 5}, {5, 6}, {5, 8}, {11, 1}};

// Above and below the picture there is a gap behind the bars. The sky's upper row fills the upper one,
// however long the screen is, and the woods, mirrored, the lower one.
constexpr float beyond = 150, sky = 2000;

void paintBeyond(Node& board, const Picture& picture) {
    Picture row = picture, woods = picture;
    row.pixels.height = 1;
    auto& above = board.make<Sprite>(row);
    above.setSize({picture.size.width, sky});
    above.setAnchor({0, 0});
    above.setPosition(0, picture.size.height);

    woods.size.height = beyond;
    woods.pixels.height *= beyond / picture.size.height;
    woods.pixels.y = picture.pixels.top() - woods.pixels.height;
    auto& below = board.make<Sprite>(woods);
    below.setAnchor({0, 0});
    below.setScale({1, -1});
}

float toHundredths(float number) { return std::round(number * 100) / 100; }

bool isDrag(const Touch& touch) {
    return (touch.point - touch.start).length() > tapStrays ||
           (touch.point - touch.previous).length() > tapMoves;
}

}  // namespace

CityMap::CityMap(std::string_view picture, float height) : goesOn_(height > 0) {
    setName("CityMap");
    setAnchor({0, 0});
    setTouchable(true);
    setStick(Stick::Both, Stick::Both);
    board_ = &make<Node>();
    board_->setAnchor({0, 0});
    auto& ground = board_->make<Sprite>(picture);
    ground.setAnchor({0, 0});
    if (ground.picture()) paintBeyond(*board_, ground.picture());
    for (Node** layer : {&content_, &plates_}) {
        *layer = &board_->make<Node>();
        (*layer)->setAnchor({0, 0});
        (*layer)->setSize({ground.size().width, goesOn_ ? height : ground.size().height});
    }
    setSize(stage().size());
    board_->setScale(std::max(1.f, leastZoom() + restingAbove));
    setPlace(within(start, zoom()));
    hold(stage().touches().listen(0, [this](TouchPhase phase, const Touch& touch) {
        const Widget* met = phase == TouchPhase::Began ? stage().touches().find(touch.point) : nullptr;
        if (met && (met == this || met->isInside(*this))) triggerGuideNotify();
        return false;
    }));
}

void CityMap::setPlace(Vec2 place) { board_->setPosition(place); }

void CityMap::setSize(Size size) {
    Widget::setSize(size);
    // The land goes on just as far as the board needs to come to rest at its own size.
    const float needed = goesOn_ ? std::floor((size.height - topBar) / (1 - restingAbove)) : 0;
    board_->setSize({content_->size().width, std::max(content_->size().height, needed)});
    // A new size may move the board. When the old size comes back, so does the old place, unless the player
    // has moved the board meanwhile.
    if (const Place now{place(), zoom()}; now != fitted_) chosen_ = now;
    board_->setScale(std::max(chosen_.zoom, leastZoom()));
    setPlace(within(chosen_.corner, zoom()));
    fitted_ = {place(), zoom()};
}

float CityMap::leastZoom() const {
    return toHundredths(
        std::max((size().height - topBar) / board_->size().height, size().width / board_->size().width));
}

Vec2 CityMap::within(Vec2 place, float zoom) const {
    const Size all{board_->size().width * zoom, board_->size().height * zoom};
    return {std::min(std::max(place.x, size().width - all.width), 0.f),
            std::min(std::max(place.y, size().height - topBar - all.height), bottomBar)};
}

bool CityMap::takesOver(const Touch& touch) { return !Config->guideStep && isDrag(touch); }

void CityMap::touched(TouchKind kind, const Touch& touch) {
    switch (kind) {
        case TouchKind::Down:
            // When one of two fingers is lifted, the other one goes on dragging the board.
            if (zoomed_) grab(touch.point, touch.point);
            break;
        case TouchKind::DragInside:
        case TouchKind::DragOutside:
            if (!held_ && takesOver(touch)) grab(touch.start, touch.point);
            finger_ = touch.point;
            break;
        case TouchKind::UpInside:
        case TouchKind::UpOutside:
            if (held_) letGo();
            break;
    }
}

void CityMap::grab(Vec2 point, Vec2 finger) {
    board_->stop(glide_);
    held_ = true;
    grabbed_ = board_->fromScreen(point);
    finger_ = before_ = finger;
    speed_ = {};
    every([this] { follow(); }, 0, dragging);
}

void CityMap::follow() {
    setPlace(within(place() + (finger_ - board_->toScreen(grabbed_)) * following, zoom()));
    // Devices sometimes report a finger twice in a step and sometimes not at all, hence the average.
    speed_ = (speed_ + finger_ - std::exchange(before_, finger_)) * 0.5f;
}

void CityMap::letGo() {
    endEvery(dragging);
    held_ = zoomed_ = false;
    const float now = toHundredths(zoom());
    const float resting =
        std::max(std::min(now, greatestRestingZoom), toHundredths(leastZoom() + restingAbove));
    if (resting != now) {
        const Size half{board_->size().width / 2, board_->size().height / 2};
        const float growth = resting - zoom();
        const Vec2 place = this->place() - Vec2{half.width * growth, half.height * growth};
        glide_ = board_->run(together(scaleTo(secondsToSpringBack, resting),
                                      moveTo(secondsToSpringBack, within(place, resting))));
        return;
    }
    const Vec2 way = (speed_ + finger_ - before_) * flingSteps;
    glide_ = board_->run(eased(easeOut(flingRate), moveTo(flingSeconds, within(place() + way, zoom()))));
}

bool CityMap::pinched(float wider, Vec2 centre) {
    if (Config->guideStep) return false;
    if (!std::exchange(zoomed_, true)) {
        board_->stop(glide_);
        endEvery(dragging);
        held_ = false;
        grabbed_ = board_->fromScreen(centre);
    }
    board_->setScale(std::max(std::min(zoom() + wider * zoomPerUnit, greatestZoom), leastZoom()));
    setPlace(within(place() + board_->fromScreen(centre) - grabbed_, zoom()));
    return true;
}

void CityMap::lookAt(const Widget& target) {
    board_->stop(glide_);
    const Vec2 middle{size().width / 2, (bottomBar + size().height - topBar) / 2};
    const Vec2 there = within(place() + middle - target.screenFrame().centre(), zoom());
    if ((there - place()).length() > 1) setPlace(there);
}

void CityMap::onTap(Widget& target, std::function<void()> handler) {
    target.onClick([this, handler = std::move(handler)] {
        if (!takesTaps()) return;
        nextTap_ = host::getTimer() + betweenTaps;
        handler();
    });
}

bool CityMap::takesTaps() const {
    return touchable() && !DialogManager->isTweening() &&
           (!Config->guideStep || std::ranges::count(stepsWithTaps, *Config->guideStep) > 0) &&
           host::getTimer() >= nextTap_;
}

}  // namespace korvalt
