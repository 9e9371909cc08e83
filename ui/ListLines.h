#pragma once

#include <cstddef>
#include <utility>
#include <vector>

namespace korvalt {

// Where the rows of a list stand: one or several in a line, and one line behind the other, each with a length
// of its own. The head, which stands before all rows, has a line to itself. This class knows no widgets.
class ListLines {
public:
    // The number of the head. Rows count from 1.
    static constexpr int head = -1;

    ListLines(int columns, float gap) : columns_(columns), gap_(gap) {}

    // Adds a line with so many rows, or the head.
    void add(float length, int rows);
    void addHead(float length);

    int size() const { return static_cast<int>(starts_.size()) - 1; }
    // Of all lines together.
    float length() const { return starts_.back() - gap_; }
    float startOf(int line) const { return starts_[static_cast<size_t>(line)]; }
    float lengthOf(int line) const { return startOf(line + 1) - startOf(line) - gap_; }
    void setLength(int line, float length);

    int lineOf(int number) const;
    // The place of a row among those that stand side by side, from 0.
    int columnOf(int number) const { return isRow(number) ? (number - 1) % columns_ : 0; }
    // The line at this place, or the nearest one.
    int lineAt(float place) const;
    // The numbers of the first and the last row in the line.
    std::pair<int, int> numbersIn(int line) const;

    static bool isRow(int number) { return number != head; }

private:
    int columns_;
    float gap_;
    int rows_ = 0;
    bool hasHead_ = false;
    std::vector<float> starts_{0};  // of all lines, and of one more behind them
};

}  // namespace korvalt
