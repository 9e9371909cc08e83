#pragma once

#include <vector>

#include "engine/Geometry.h"

namespace korvalt {

class Soilder;

// The ground of a skirmish, in cells that hold one soldier each. Rows grow upwards.
class SkirmishGrid {
public:
    static constexpr float cellSize = 40;

    struct Cell {
        int column = 0, row = 0;
        bool operator==(const Cell&) const = default;
    };

    SkirmishGrid(int columns, int rows);

    int columns() const { return columns_; }
    int rows() const { return rows_; }
    bool contains(Cell cell) const;
    // Null where nobody stands, also beyond the edge.
    Soilder* at(Cell cell) const;
    void put(Cell cell, Soilder* soldier);
    // The cells to go through, the last one included; empty when there is no way. Both ends may be taken.
    std::vector<Cell> road(Cell from, Cell to) const;

private:
    size_t index(Cell cell) const { return static_cast<size_t>(cell.row * columns_ + cell.column); }

    int columns_, rows_;
    std::vector<Soilder*> cells_;
};

// One soldier of a skirmish: walks ahead until an enemy is near, goes to him, and strikes for ever. The grid
// points to him, so he must not move in memory.
class Soilder {
public:
    using Cell = SkirmishGrid::Cell;

    // Starts after so many steps.
    Soilder(SkirmishGrid& grid, Cell cell, int kind, bool attacks, int delay);
    Soilder(const Soilder&) = delete;

    // One step of a sixtieth of a second.
    void call();

    int kind() const { return kind_; }
    bool attacks() const { return attacks_; }  // for the side that began the battle
    Cell cell() const { return cell_; }
    engine::Vec2 position() const { return position_; }
    bool strikes() const { return strikes_; }

private:
    int reach() const;
    bool isNear(const Soilder& enemy) const;
    void findTarget();
    void moveTo(Cell next);

    SkirmishGrid& grid_;
    Cell cell_;
    int kind_;
    bool attacks_;
    int delay_;
    engine::Vec2 position_;
    const Soilder* target_ = nullptr;
    std::vector<Cell> road_;  // to the target
    bool strikes_ = false;
};

}  // namespace korvalt
