/*
 * Shows each moving army as a row of arrows and, where its general is in sight, an icon. refresh()
 * rebuilds the ways from BattleData and show() changes the visible rectangle; both go on to
 * draw(), which gives arrows to the lines in sight and lists them in crossing_. move() then goes
 * through crossing_ alone and places the icons by server time. As crossing_ points into lines_,
 * draw() must run after entries are erased and before the next move().
 */
#include "game/world/MarchLines.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "base/Format.h"
#include "base/ServerTimeData.h"
#include "engine/Canvas.h"
#include "engine/Stage.h"
#include "game/march/WarInfoWindow.h"
#include "game/world/Tiles.h"
#include "state/BattleData.h"
#include "state/ToldGeneral.h"
#include "ui/EffectFactory.h"

namespace korvalt {
namespace {

using engine::Rect;
using engine::Vec2;
using States = pb::SseMarch;

constexpr const char *attacks = "map/xinjun_jiantou.png", *threatens = "map/xinjun_jiantou2.png",
                     *helps = "map/xinjun_jiantou3.png";
constexpr float arrowLength = 38, arrowHeight = 24;

// The part of the line from one point to the other that lies in the rectangle, each end from 0 to 1. If there
// is no such part, `end` is less than `begin`.
struct Part {
    // The range starts as the whole line, and each cut can only narrow it.
    float begin = 0, end = 1;
};
Part within(Rect rect, Vec2 from, Vec2 to) {
    Part part;
    const auto cut = [&part](float start, float way, float low, float high) {
        // A line parallel to the two edges never meets them, and its way of 0 can't be a divisor.
        // Outside them the end becomes -1, which later cuts can't raise again.
        if (way == 0) {
            if (start < low || start > high) part.end = -1;
            return;
        }
        // These are the parts of the line at which it meets the two edges. Going backwards it
        // meets the higher one first: start 100, way -100, low 25 and high 50 give 0.75 and 0.5,
        // so min and max sort them.
        const float first = (low - start) / way, second = (high - start) / way;
        part.begin = std::max(part.begin, std::min(first, second));
        part.end = std::min(part.end, std::max(first, second));
    };
    cut(from.x, to.x - from.x, rect.x, rect.right());
    cut(from.y, to.y - from.y, rect.y, rect.top());
    return part;
}

// The area that an object on the tile takes up, together with its nameplate.
Rect roomOf(Tile tile) {
    const Vec2 corner = cornerOf(tile);
    return plateOf(tile).with({corner.x, corner.y, tileWidth, tileHeight});
}

// Rounds to whole pixels, so that the screen is drawn again only when an icon has moved by one.
Vec2 onPixel(Vec2 point) {
    // At 2 pixels per unit, 10.3 becomes 20.6 pixels, then 21, and so 10.5 units.
    const float pixels = engine::stage().canvas().pixelsPerUnit();
    return {std::round(point.x * pixels) / pixels, std::round(point.y * pixels) / pixels};
}

}  // namespace

MarchLines::MarchLines() { setAnchor({0, 0}); }

std::map<std::string, MarchLines::Way> MarchLines::ways() const {
    std::map<std::string, Way> ways;
    const Tile home{Config->mx, Config->my};
    for (const auto& [id, march] : BattleData->marches()) {
        const Tile there{march.x(), march.y()};
        // Every way begins as the journey out from the city, and the cases below turn it round.
        // The click handler keeps its own copy of the march, independent of the entry in
        // BattleData.
        Way way{.from = home,
                .to = there,
                .start = march.start(),
                .reach = march.reach(),
                .arrow = attacks,
                .general = toldGeneral(march),
                .open = [march = march] { WarInfoWindow::show(march); }};
        switch (march.state()) {
            case States::AttackCityForward:
            case States::AttackResourceForward:
            case States::AttackWorldBossForward:
                break;
            case States::AttackCityBack:
            case States::AttackResourceBack:
            case States::AttackWorldBossBack:
                std::swap(way.from, way.to);
                break;
            case States::HelpDefendForward:
            case States::HelpDefendBack:
                // The swap happens when both comparisons agree: help on its way to the player
                // (true, true), and the player's own army on its way back from someone else
                // (false, false). Both travel towards his city.
                way.arrow = helps;
                // Help for the player himself goes in the opposite direction.
                if ((march.state() == States::HelpDefendForward) == (march.uid() == Config->uid()))
                    std::swap(way.from, way.to);
                break;
            default:
                // An army in another state isn't travelling, so it gets no line.
                continue;
        }
        ways.emplace(std::to_string(id), std::move(way));
    }
    for (const IncomingMarch& march : BattleData->incoming())
        ways.emplace(keyOf(march),
                     Way{.from = {march.x(), march.y()},
                         .to = {march.tx(), march.ty()},
                         .start = march.start(),
                         .reach = march.reach(),
                         .arrow = march.state() == States::HelpDefendForward ? helps : threatens,
                         .general = toldGeneral(march),
                         .open = [march] { WarInfoWindow::show(march); }});
    return ways;
}

bool MarchLines::refresh() {
    auto ways = this->ways();
    // The nodes must go before their entries, since erasing a Line drops only its pointers and
    // would leave the nodes on the map.
    for (auto& [key, line] : lines_)
        if (!ways.contains(key)) hide(line);
    std::erase_if(lines_, [&](const auto& entry) { return !ways.contains(entry.first); });
    for (auto& [key, way] : ways) {
        // A new key gets a Line without nodes. A known one keeps its nodes and only changes its
        // way, so an icon it already has must be dressed again.
        Line& line = lines_[key];
        line.way = std::move(way);
        if (line.icon) dress(line);
    }
    draw();
    return !lines_.empty();
}

void MarchLines::show(Rect inSight) {
    // The margin of one arrow on each side keeps what is only partly in sight: a width of 400
    // becomes 476.
    inSight_ = {inSight.x - arrowLength, inSight.y - arrowLength, inSight.width + 2 * arrowLength,
                inSight.height + 2 * arrowLength};
    draw();
}

void MarchLines::draw() {
    crossing_.clear();
    for (auto& entry : lines_) {
        // move() uses the arrows without a check for null, so only lines for which this returned
        // true may enter crossing_.
        if (draw(entry.second))
            crossing_.push_back(&entry);
        else
            hide(entry.second);
    }
    move();
}

bool MarchLines::draw(Line& line) {
    const Vec2 from = middleOf(line.way.from), to = middleOf(line.way.to), along = to - from;
    const Part part = within(inSight_, from, to);
    if (part.end < part.begin) return false;
    if (!line.arrows) {
        line.arrows = &add(std::make_unique<engine::Mosaic>(), -1);
        line.arrows->setAnchor({0, 0});
    }
    line.arrows->setPosition(from);
    // The node lies at the start of the way and is turned along it, so the pieces below need only
    // a distance along x. The sign changes because atan2 counts angles the other way round.
    line.arrows->setRotation(-std::atan2(along.y, along.x) * 180 / std::numbers::pi_v<float>);
    const engine::Picture picture = engine::stage().pictures().get(line.way.arrow);
    // The arrows don't cover what stands at both ends of the way. The last arrow touches what stands at its
    // end.
    const float length = along.length(), begin = length * within(roomOf(line.way.from), from, to).end,
                end = length * within(roomOf(line.way.to), from, to).begin,
                arrows = std::floor((end - begin) / arrowLength), first = end - arrows * arrowLength;
    // Turns a part of the way into an arrow's number. With length 300, begin 50 and end 250 there
    // are 5 arrows and first is 60, so part 0.5 gives (150 - 60) / 38, about 2.4.
    const auto numberAt = [&](float part) { return (part * length - first) / arrowLength; };
    std::vector<engine::Mosaic::Piece> pieces;
    // Rounding outwards includes arrows that are cut by the edge: in sight from 2.4 to 4.7,
    // numbers 2, 3 and 4 are drawn. If the two rooms overlap, the count is negative and nothing is
    // drawn.
    for (float i = std::max(0.f, std::floor(numberAt(part.begin)));
         i < std::min(arrows, std::ceil(numberAt(part.end))); ++i)
        pieces.push_back({picture, {first + i * arrowLength, -arrowHeight / 2, arrowLength, arrowHeight}});
    line.arrows->setPieces(std::move(pieces));
    return true;
}

void MarchLines::hide(Line& line) {
    hideIcon(line);
    if (line.arrows) std::exchange(line.arrows, nullptr)->remove();
}

void MarchLines::hideIcon(Line& line) {
    if (line.icon) std::exchange(line.icon, nullptr)->remove();
}

void MarchLines::move() {
    const double now = ServerTimeData->exactNow();
    for (auto* entry : crossing_) {
        auto& [key, line] = *entry;
        const Way& way = line.way;
        const double whole = static_cast<double>(way.reach - way.start);
        // 20 seconds into a journey of 80 gives 0.25. A journey without duration would divide by
        // zero, so it stays at its start.
        const double gone = whole > 0 ? (now - static_cast<double>(way.start)) / whole : 0;
        const bool arrived = gone > 1;
        // The arrows are only made invisible on arrival, because the line stays in crossing_ until
        // the next draw().
        line.arrows->setVisible(!arrived);
        const Vec2 from = middleOf(way.from), to = middleOf(way.to),
                   place = from + (to - from) * static_cast<float>(std::clamp(gone, 0., 1.));
        if (arrived || !inSight_.contains(place)) {
            hideIcon(line);
            continue;
        }
        if (!line.icon) makeIcon(key, line);
        line.icon->setPosition(onPixel(place));
        const int left = ServerTimeData->secondsUntil(way.reach);
        if (std::exchange(line.left, left) != left) View(*line.icon).text("time", durationText(left));
    }
}

void MarchLines::makeIcon(const std::string& key, Line& line) {
    line.icon = &add(loadLayout("march_icon"));
    line.icon->setName("march");
    // No remaining time of zero or more equals -1, so the next move() writes the text.
    line.left = -1;
    // The key is looked up at the tap, so the window shows the army as last refreshed. The entry
    // still exists then, as refresh() removes the icon first.
    View(*line.icon).onClick("icon", [this, key] { lines_.at(key).way.open(); });
    dress(line);
}

void MarchLines::dress(Line& line) {
    const View icon(*line.icon);
    icon.icon("icon", line.way.general.portrait());
    icon.effect("icon", Effect::Glow, line.way.general.quality() == "SS");
}

}  // namespace korvalt
