/*
 * Keeps the starts of the lines as running sums, the gap behind each line included, with one start
 * more behind the last line. So a length is the difference of two neighbours less the gap.
 */
#include "ui/ListLines.h"

#include <algorithm>

namespace korvalt {

void ListLines::add(float length, int rows) {
    starts_.push_back(starts_.back() + length + gap_);
    rows_ += rows;
}

void ListLines::addHead(float length) {
    for (float& start : starts_) start += length + gap_;
    starts_.insert(starts_.begin(), 0);
    hasHead_ = true;
}

void ListLines::setLength(int line, float length) {
    const float growth = length - lengthOf(line);
    for (auto start = starts_.begin() + line + 1; start != starts_.end(); ++start) *start += growth;
}

int ListLines::lineOf(int number) const {
    if (number == head) return 0;
    return (number - 1) / columns_ + (hasHead_ ? 1 : 0);
}

int ListLines::lineAt(float place) const {
    const auto beyond = std::upper_bound(starts_.begin(), starts_.end(), place);
    return std::clamp(static_cast<int>(beyond - starts_.begin()) - 1, 0, std::max(0, size() - 1));
}

std::pair<int, int> ListLines::numbersIn(int line) const {
    if (hasHead_ && line == 0) return {head, head};
    const int before = (line - (hasHead_ ? 1 : 0)) * columns_;
    return {before + 1, std::min(before + columns_, rows_)};
}

}  // namespace korvalt
