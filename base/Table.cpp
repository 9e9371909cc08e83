/*
 * Turns tab-separated text into lines sorted by key and answers lookups by binary search. The
 * constructor unscrambles the text it owns, cuts it into cells that are only views into that text,
 * then sorts the lines, and the lookups rely on that order. The rows handed out hold a pointer to
 * the table and an index, so the table must outlive them. Apart from the key, a number is parsed
 * when it is asked for, so a bad one shows up there as a missing value.
 */
#include "base/Table.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <optional>
#include <stdexcept>

namespace korvalt {
namespace {

// Files may come scrambled: this mark, then every byte raised by this amount.
constexpr std::string_view scrambledMark = "encrypt";
constexpr char scrambledBy = 17;

// The mark itself isn't raised, so it goes before the loop. Bytes wrap around: 0xFF was stored as
// 0x10 and comes back as 0xFF.
void unscramble(std::string& text) {
    if (!text.starts_with(scrambledMark)) return;
    text.erase(0, scrambledMark.size());
    for (char& c : text) c -= scrambledBy;
}

std::optional<double> toNumber(std::string_view cell) {
    constexpr std::string_view blanks = " \t\r\n\v\f";
    // In a cell of blanks alone both searches give npos: min() then removes everything, and npos +
    // 1 is 0, so an empty cell reaches from_chars and fails.
    cell.remove_prefix(std::min(cell.find_first_not_of(blanks), cell.size()));
    cell = cell.substr(0, cell.find_last_not_of(blanks) + 1);
    // from_chars takes no plus sign. "+-5" keeps its plus and so stays no number.
    if (cell.starts_with('+') && !cell.starts_with("+-")) cell.remove_prefix(1);
    double value;
    const auto [end, error] = std::from_chars(cell.data(), cell.data() + cell.size(), value);
    // The order matters: value is unset after an error. The whole cell must be used up, so "12x"
    // fails, and isfinite() refuses the "inf" and "nan" that from_chars accepts.
    if (error != std::errc() || end != cell.data() + cell.size() || !std::isfinite(value)) return {};
    return value;
}

bool isComment(std::string_view firstCell) {
    const size_t start = firstCell.find_first_not_of(" \v\f\r\n");
    return start != firstCell.npos && firstCell[start] == '#';
}

}  // namespace

Table::Table(std::string text) : text_(std::move(text)) {
    unscramble(text_);
    std::string_view rest = text_;
    cells_.reserve(text_.size() / 5);
    bool inComments = true;
    // Skipped rows count too, so that an error names the row as it stands in the file.
    for (uint32_t row = 1;; ++row) {
        const size_t end = rest.find("\r\n");
        // A last row without its "\r\n" is dropped as well.
        if (end == rest.npos || end == 0) break;  // whatever follows an empty row is left out
        std::string_view line = rest.substr(0, end);
        rest.remove_prefix(end + 2);
        if (row == 3) continue;  // descriptions, for people
        const auto first = static_cast<uint32_t>(cells_.size());
        for (size_t tab; (tab = line.find('\t')) != line.npos; line.remove_prefix(tab + 1))
            cells_.push_back(line.substr(0, tab));
        cells_.push_back(line);
        const auto count = static_cast<uint32_t>(cells_.size()) - first;

        if (row == 1) {
            for (const std::string_view type : cells_)
                columns_.push_back({{}, type == "INT" || type == "FLOAT"});
            numberKeys_ = columns_[0].isNumber;
        } else if (row == 2) {
            // The names decide how many columns there are: a name without a type makes a text
            // column, a type without a name is dropped.
            columns_.resize(count);
            for (uint32_t i = 0; i < count; ++i) columns_[i].name = cells_[first + i];
        } else if (inComments && isComment(cells_[first])) {
            // Later rows starting with '#' are data, since the first data row ends the comments.
            cells_.resize(first);
        } else {
            inComments = false;
            const auto fail = [row](std::string_view reason) {
                throw std::runtime_error("row " + std::to_string(row) + ": " + std::string(reason));
            };
            // Fewer cells are fine, as each line keeps its own count. More would index past
            // columns_ in Row::cell().
            if (count > columns_.size()) fail("more cells than columns (a TAB at its end?)");
            const std::optional<double> key = numberKeys_ ? toNumber(cells_[first]) : 0;
            if (!key) fail("its key is no number");
            lines_.push_back({*key, first, count});
        }
    }
    sort();
}

void Table::sort() {
    const auto before = [this](const Line& a, const Line& b) {
        return numberKeys_ ? a.number < b.number : textKey(a) < textKey(b);
    };
    // True where b doesn't come strictly after a, so equal keys count too. Among sorted lines that
    // leaves just the equal ones, which is what unique() needs.
    const auto inOrder = [&](const Line& a, const Line& b) { return !before(a, b); };
    if (std::adjacent_find(lines_.begin(), lines_.end(), inOrder) == lines_.end()) return;
    // Of several rows with one key the last counts.
    std::reverse(lines_.begin(), lines_.end());
    // Stability keeps the later row in front: 1=old, 2=two, 1=new is reversed and sorted to 1=new,
    // 1=old, 2=two, and unique() keeps the first of each key.
    std::stable_sort(lines_.begin(), lines_.end(), before);
    lines_.erase(std::unique(lines_.begin(), lines_.end(), inOrder), lines_.end());
}

Row Table::find(double key) const {
    if (!numberKeys_) return {};
    const auto place = std::lower_bound(lines_.begin(), lines_.end(), key,
                                        [](const Line& line, double key) { return line.number < key; });
    return place != lines_.end() && place->number == key ? (*this)[place - lines_.begin()] : Row();
}

Row Table::find(std::string_view key) const {
    if (numberKeys_) return {};
    const auto place = std::lower_bound(lines_.begin(), lines_.end(), key,
                                        [this](const Line& line, auto key) { return textKey(line) < key; });
    return place != lines_.end() && textKey(*place) == key ? (*this)[place - lines_.begin()] : Row();
}

// Steps back from the first line above the key: with keys 1, 5 and 9, 7 gives 5, 5 gives 5, and 0
// gives an empty row.
Row Table::upTo(double key) const {
    if (!numberKeys_) return {};
    const auto next = std::upper_bound(lines_.begin(), lines_.end(), key,
                                       [](double key, const Line& line) { return key < line.number; });
    return next == lines_.begin() ? Row() : (*this)[next - lines_.begin() - 1];
}

Row::Cell Row::cell(std::string_view column) const {
    if (!table_) return {};
    const Table::Line& line = table_->lines_[line_];
    // Stops at the line's own count, because the next row's cells follow directly in cells_.
    for (uint32_t i = 0; i < line.count; ++i)
        if (table_->columns_[i].name == column)
            return {table_->cells_[line.cells + i], table_->columns_[i].isNumber};
    return {};
}

bool Row::has(std::string_view column) const {
    const Cell found = cell(column);
    return found.isNumber ? toNumber(found.text).has_value() : !found.text.empty();
}

double Row::number(std::string_view column, double otherwise) const {
    return toNumber(cell(column).text).value_or(otherwise);
}

int Row::integer(std::string_view column, int otherwise) const {
    // Clamped first, since casting a double outside the range of int is undefined. The cast drops
    // the fraction: 2.9 gives 2.
    return static_cast<int>(std::clamp(number(column, otherwise), -2147483648.0, 2147483647.0));
}

std::string Row::text(std::string_view column) const { return std::string(cell(column).text); }

}  // namespace korvalt
