/*
 * Moves soldiers over a grid, one call() for each step of a soldier. The grid is the state they
 * share: its cells point to the soldiers, block the way for others and are searched for enemies. A
 * soldier waits out his delay, walks ahead until findTarget() gives him a target and a road, then
 * strikes once that target is near. His cell changes only when his position has fully arrived at
 * the next one.
 */
#include "game/battle/Soilder.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace korvalt {
namespace {

using Cell = SkirmishGrid::Cell;

constexpr float speed = 5;  // units a step

engine::Vec2 placeOf(Cell cell) {
    return engine::Vec2{static_cast<float>(cell.column), static_cast<float>(cell.row)} *
           SkirmishGrid::cellSize;
}

// The last stretch is cut short, so the result lands exactly on the goal, and moveTo() can compare
// places for equality. A cell of 40 units takes 8 steps, also diagonally, since both axes move at
// once.
float towards(float from, float to) { return from + std::clamp(to - from, -speed, speed); }

}  // namespace

SkirmishGrid::SkirmishGrid(int columns, int rows)
    : columns_(columns), rows_(rows), cells_(static_cast<size_t>(columns * rows)) {}

bool SkirmishGrid::contains(Cell cell) const {
    return cell.column >= 0 && cell.column < columns_ && cell.row >= 0 && cell.row < rows_;
}

Soilder* SkirmishGrid::at(Cell cell) const { return contains(cell) ? cells_[index(cell)] : nullptr; }

// Doesn't check the edge as at() does, so the cell must lie on the grid.
void SkirmishGrid::put(Cell cell, Soilder* soldier) { cells_[index(cell)] = soldier; }

std::vector<Cell> SkirmishGrid::road(Cell from, Cell to) const {
    constexpr Cell ways[] = {{1, 0}, {0, 1}, {-1, 0}, {0, -1}, {1, 1}, {-1, 1}, {-1, -1}, {1, -1}};
    // Searches from the end, so that each cell knows the next one on the road.
    std::vector<Cell> next(cells_.size(), Cell{-1, -1}), queue{to};
    // A row of -1 marks a cell not yet reached. The end points to itself, so the search doesn't
    // enter it again.
    next[index(to)] = to;
    for (size_t i = 0; i < queue.size() && queue[i] != from; ++i)
        for (const Cell way : ways) {
            const Cell cell{queue[i].column + way.column, queue[i].row + way.row};
            // Soldiers block the way, except the one at the start, who is looking for the road.
            if (!contains(cell) || next[index(cell)].row >= 0 || (at(cell) && cell != from)) continue;
            next[index(cell)] = queue[i];
            queue.push_back(cell);
        }
    std::vector<Cell> road;
    if (next[index(from)].row < 0) return road;
    // From (0, 0) to (2, 0) on free ground this gives (1, 0) and (2, 0): the start is left out.
    for (Cell cell = from; cell != to;) road.push_back(cell = next[index(cell)]);
    return road;
}

Soilder::Soilder(SkirmishGrid& grid, Cell cell, int kind, bool attacks, int delay)
    : grid_(grid), cell_(cell), kind_(kind), attacks_(attacks), delay_(delay), position_(placeOf(cell)) {
    grid.put(cell, this);
}

void Soilder::call() {
    // A delay of 2 skips two calls, and the third one acts.
    if (strikes_ || delay_-- > 0) return;
    if (target_ && isNear(*target_)) {
        strikes_ = true;
        return;
    }
    if (!target_) findTarget();
    moveTo(road_.empty() ? Cell{cell_.column + (attacks_ ? 1 : -1), cell_.row} : road_.front());
}

int Soilder::reach() const {
    const int arm = kind_ / 10'000;
    return arm == 2 ? 1 : arm == 3 ? 2 : 5;
}

bool Soilder::isNear(const Soilder& enemy) const {
    // Reach 1 gives 1.41 cells, which takes in the diagonal neighbours. The whole square that
    // findTarget() searches lies within this distance.
    return std::hypot(enemy.cell_.column - cell_.column, enemy.cell_.row - cell_.row) <=
           reach() * std::numbers::sqrt2;
}

// Looks in each row for the first enemy to whom a road leads. The last row with an enemy decides.
void Soilder::findTarget() {
    for (int row = cell_.row - reach(); row <= cell_.row + reach(); ++row)
        for (int column = cell_.column - reach(); column <= cell_.column + reach(); ++column) {
            const Soilder* other = grid_.at({column, row});
            if (!other || other->attacks_ == attacks_) continue;
            road_ = grid_.road(cell_, other->cell_);
            target_ = road_.empty() ? nullptr : other;
            if (target_) break;
        }
}

void Soilder::moveTo(Cell next) {
    // Checked at each step, because another soldier may take the cell while this one is still on
    // his way to it.
    if (!grid_.contains(next) || grid_.at(next)) return;
    const engine::Vec2 place = placeOf(next);
    position_ = {towards(position_.x, place.x), towards(position_.y, place.y)};
    if (position_ != place) return;
    grid_.put(cell_, nullptr);
    grid_.put(cell_ = next, this);
    if (!road_.empty()) road_.erase(road_.begin());
}

}  // namespace korvalt
