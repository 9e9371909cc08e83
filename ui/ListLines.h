#pragma once

#include <cstddef>
#include <utility>
#include <vector>

namespace korvalt {

// Where the rows of a list stand: one or several in a line, and one line behind the other, each with a length
// of its own. What stands before all rows has a line to itself. Knows no widgets.
class ListLines {
public:
    // Lies before the numbers of all rows.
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
    // Of several that stand side by side, from 0.
    int columnOf(int number) const { return isRow(number) ? (number - 1) % columns_ : 0; }
    // The nearest one, where there is none.
    int lineAt(float place) const;
    // The first and the last one.
    std::pair<int, int> numbersIn(int line) const;

    static bool isRow(int number) { return number != head; }

private:
    int columns_;
    float gap_;
    int rows_ = 0;
    bool hasHead_ = false;
    std::vector<float> starts_{0};  // and of one line more
};

}  // namespace korvalt
