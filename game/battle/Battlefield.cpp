#include "game/battle/Battlefield.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "engine/Backdrop.h"
#include "engine/Sprite.h"
#include "engine/Stage.h"

namespace korvalt {

using namespace engine;

namespace {

constexpr int frontLine = 3, slots = 6;
constexpr float bars = 184;  // the generals' panels and the marks below them
constexpr float lowest = 180;

// From the highest place of the front line; the rear line stands between the rows of the front line on long
// screens, so that the armies fill the field.
struct Rows {
    float highest = stage().height() - 300 - 48 * spare();
    float behind = spare() * (highest - lowest) / 5;
    float step = (highest - lowest - behind) / 2;
};

// How far its number reaches below a squad.
float plate() { return 50 + 12 * spare(); }

}  // namespace

bool isInFront(int slot) { return slot < frontLine; }

float spare() { return std::clamp((stage().height() - 960) / 462, 0.f, 1.f); }

Vec2 placeOf(bool attacks, int slot) {
    const Rows rows;
    const bool isFront = isInFront(slot);
    const float fromEdge = isFront ? 215 : 80 + 14 * spare();
    return {attacks ? fromEdge : Stage::width - fromEdge,
            rows.highest - rows.step * static_cast<float>(slot % frontLine) - (isFront ? 0 : rows.behind)};
}

float nearness(Vec2 place) {
    const Rows rows;
    return (rows.highest - place.y) / (rows.highest - lowest);
}

Size roomOf(int slot, std::span<const int> taken) {
    constexpr float toTheMiddle = 100, meeting = 260;
    const Vec2 place = placeOf(true, slot);
    Size room{std::min(place.x - 2, toTheMiddle), stage().height() - bars - place.y};
    for (const int other : taken) {
        if (other == slot) continue;
        const Vec2 way = placeOf(true, other) - place;
        // The further the lines are apart, the less a squad leaves to the one beside it, and the more to the
        // one behind it. In between the two may meet a little.
        const float near = other % frontLine == slot % frontLine ? 1 - spare() : 0;
        room.width = std::lerp(room.width, std::abs(way.x) / 2, near);
        if (way.y > 0) room.height = std::min(room.height, way.y - plate() + meeting * near);
    }
    return room;
}

void addGround(Node& field) {
    auto& land = field.make<Backdrop>();
    land.setPicture("map/battlebg.png");
    land.setShown(Align::Start);
    land.setSize(stage().size());
    land.setStick(Stick::Low, Stick::Both);
    field.make<Sprite>("map/battle/brook.png").setAnchor({0, 0});
}

void addScenery(Node& field, bool attacks, std::span<const int> taken) {
    // The same ones lie far apart.
    constexpr const char* kinds[][slots] = {{"pines", "log", "pond", "rocks", "hay", "grove"},
                                            {"hay", "grove", "rocks", "pond", "pines", "log"}};
    for (int slot = 0; slot < slots; ++slot) {
        const bool stands = std::ranges::find(taken, slot) != taken.end(), isFront = isInFront(slot);
        auto& thicket = field.make<Sprite>("map/battle/" + std::string(kinds[attacks][slot]) + ".png");
        const float fromEdge = stands ? (isFront ? 56 : 224) : (isFront ? 196 : 80);
        Vec2 place{attacks ? fromEdge : Stage::width - fromEdge, placeOf(attacks, slot).y - 24};
        float size = (stands ? 0.7f : 0.85f) + 0.3f * nearness(place);
        // Beside a squad there is as much room as the lines are apart. No number is covered.
        if (stands) size *= spare();
        if (stands && !isFront) {
            const float below = placeOf(attacks, slot - frontLine).y - plate();
            place.y = std::min(place.y, below - thicket.size().height * size);
        }
        thicket.setAnchor({0.5f, 0});
        thicket.setPosition(place);
        thicket.setScale({attacks ? size : -size, size});
    }
}

}  // namespace korvalt
