#include "game/city/Clouds.h"

#include <random>
#include <string>

#include "engine/Scheduler.h"

namespace korvalt {
namespace {

constexpr int kinds = 3;
constexpr float speed = 14;                     // units a second
constexpr float lowest = 0.3f, highest = 0.8f;  // parts of the board

float chance(float from, float to) {
    static std::mt19937 random{std::random_device()()};
    return std::uniform_real_distribution(from, to)(random);
}

}  // namespace

Clouds::Clouds(engine::Size board) : cloud_(make<engine::Sprite>()) {
    setName("clouds");
    setAnchor({0, 0});
    setSize(board);
    come(chance(0, board.width));
    // Moves in the same steps as the buildings, so that the cloud needs no frames of its own.
    everySeen([this] { drift(); }, engine::Scheduler::beat);
}

void Clouds::drift() {
    cloud_.setPosition(cloud_.position() +
                       engine::Vec2{speed * static_cast<float>(engine::Scheduler::beat), 0});
    if (cloud_.frame().x > size().width) come(0);
}

void Clouds::come(float way) {
    const int kind = 1 + static_cast<int>(chance(0, kinds)) % kinds;
    cloud_.setPicture("image/zhuUI/yun_" + std::to_string(kind) + ".png");
    cloud_.setPosition(way - cloud_.size().width / 2, size().height * chance(lowest, highest));
}

}  // namespace korvalt
