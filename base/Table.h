#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace korvalt {

class Table;

// One row of a config table. A row that isn't there answers like an empty one, so that most callers need no
// check: DBCManager->get("Castle", 31).number("CostFood") is 0.
class Row {
public:
    Row() = default;
    explicit operator bool() const { return table_ != nullptr; }

    // False where the cell is empty, or holds no number in a column of numbers.
    bool has(std::string_view column) const;
    double number(std::string_view column, double otherwise = 0) const;
    int integer(std::string_view column, int otherwise = 0) const;
    std::string text(std::string_view column) const;
    // Its place in the table.
    size_t index() const { return line_; }

private:
    friend class Table;
    Row(const Table& table, size_t line) : table_(&table), line_(line) {}
    struct Cell {
        std::string_view text;
        bool isNumber = false;
    };
    Cell cell(std::string_view column) const;

    const Table* table_ = nullptr;
    size_t line_ = 0;
};

// A config table: rows in the order of their keys, found by the value of their first column, which is a
// number or a text for the whole table.
class Table {
public:
    Table() = default;
    // Takes the text of a table file; throws std::runtime_error naming the row and what is wrong with it.
    explicit Table(std::string text);
    Table(const Table&) = delete;
    Table& operator=(const Table&) = delete;

    Row find(double key) const;
    Row find(std::string_view key) const;
    // The one with that key, or else the last one below it.
    Row upTo(double key) const;

    size_t size() const { return lines_.size(); }
    bool empty() const { return lines_.empty(); }
    Row operator[](size_t index) const { return index < size() ? Row(*this, index) : Row(); }
    Row back() const { return (*this)[size() - 1]; }

    class Iterator {
    public:
        using value_type = Row;
        using difference_type = std::ptrdiff_t;

        Iterator() = default;
        Iterator(const Table& table, size_t line) : table_(&table), line_(line) {}
        Row operator*() const { return (*table_)[line_]; }
        Iterator& operator++() { return ++line_, *this; }
        Iterator operator++(int) { return {*table_, line_++}; }
        bool operator==(const Iterator&) const = default;

    private:
        const Table* table_ = nullptr;
        size_t line_ = 0;
    };
    Iterator begin() const { return {*this, 0}; }
    Iterator end() const { return {*this, size()}; }
    // For lists: ships_.show(DBCManager->getAll("Ship"), …).
    operator std::vector<Row>() const {
        std::vector<Row> rows;
        for (const Row row : *this) rows.push_back(row);
        return rows;
    }

private:
    friend class Row;
    struct Column {
        std::string_view name;
        bool isNumber;
    };
    struct Line {
        double number;  // the key, in a table of numbers
        uint32_t cells, count;
    };
    std::string_view textKey(const Line& line) const { return cells_[line.cells]; }
    void sort();

    std::string text_;  // the text that all the views point into
    std::vector<std::string_view> cells_;
    std::vector<Column> columns_;
    std::vector<Line> lines_;
    bool numberKeys_ = true;
};

}  // namespace korvalt
