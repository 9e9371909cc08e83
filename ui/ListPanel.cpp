#include "ui/ListPanel.h"

#include <algorithm>
#include <unordered_map>

#include "engine/Layout.h"
#include "engine/Stage.h"

namespace korvalt {

ListPanel::ListPanel(std::string_view rowLayout, ListStyle style) : layout_(rowLayout), style_(style) {
    rowSize_ = loadLayout(layout_)->size();
    scrolled_ = scrolled().subscribe([this] { layRows(); });
}

void ListPanel::show(Keys keys, std::shared_ptr<const void> items, std::function<void(Row)> fill) {
    ++change_;
    // Both may be in use further up: by the handler that shows the list anew.
    const auto before =
        std::pair(std::exchange(items_, std::move(items)), std::exchange(fill_, std::move(fill)));
    // The first row in view that is still there keeps its place; where the first one has gone, the next one
    // takes it.
    const float above = live_.empty() ? 0 : offset().y - tops_[static_cast<size_t>(lineAt(offset().y))];
    std::unordered_map<size_t, int> numbers;
    for (size_t i = keys.size(); i-- > 0;) numbers[keys[i]] = static_cast<int>(i) + 1;
    int stays = 0;
    for (const Live& live : live_)
        if (const auto found = numbers.find(live.key); found != numbers.end() && stays == 0)
            stays = found->second;
    for (Live& live : live_) {
        const auto found = numbers.find(live.key);
        live.number = found == numbers.end() ? 0 : std::exchange(found->second, 0);
        if (live.number == 0) live.widget->remove();
    }
    std::erase_if(live_, [](const Live& live) { return live.number == 0; });
    std::sort(live_.begin(), live_.end(), [](auto& a, auto& b) { return a.number < b.number; });

    keys_ = std::move(keys);
    const size_t lines =
        (keys_.size() + static_cast<size_t>(style_.columns) - 1) / static_cast<size_t>(style_.columns);
    tops_.resize(lines + 1);
    for (size_t line = 0; line <= lines; ++line)
        tops_[line] = static_cast<float>(line) * (rowSize_.height + style_.gap);
    setContentSize({size().width, tops_.back() - style_.gap});
    if (stays == 0)
        scrollToTop();
    else if (!isMoving())
        scrollTo({0, tops_[static_cast<size_t>((stays - 1) / style_.columns)] + above});
    refresh();
    layRows();
}

void ListPanel::refresh() {
    for (const Row& row : rows())
        if (row && fill_) fill_(row);
}

void ListPanel::refresh(int number) {
    if (const Row found = row(number)) fill_(found);
}

Row ListPanel::row(int number) const {
    for (const Live& live : live_)
        if (live.number == number && live.widget) return {*live.widget, number};
    return {};
}

std::vector<Row> ListPanel::rows() const {
    std::vector<Row> rows;
    for (const Live& live : live_) rows.emplace_back(*live.widget, live.number);
    return rows;
}

void ListPanel::reveal(int number, float seconds) {
    if (number < 1 || number > count()) return;
    const int line = (number - 1) / style_.columns;
    const float top = tops_[static_cast<size_t>(line)], bottom = top + heightOf(line);
    scrollTo({0, std::min(std::max(offset().y, bottom - size().height), top)}, seconds);
}

void ListPanel::onTap(std::function<void(int number)> handler) {
    tap_ = std::move(handler);
    for (const Live& live : live_) bind(live);
}

int ListPanel::lineAt(float y) const {
    const auto below = std::upper_bound(tops_.begin(), tops_.end(), y);
    return std::clamp(static_cast<int>(below - tops_.begin()) - 1, 0, std::max(0, lines() - 1));
}

float ListPanel::heightOf(int line) const {
    return tops_[static_cast<size_t>(line) + 1] - tops_[static_cast<size_t>(line)] - style_.gap;
}

void ListPanel::layRows() {
    const int change = change_;
    const int first = lineAt(offset().y) * style_.columns + 1;
    const int last = std::min(count(), (lineAt(offset().y + size().height) + 1) * style_.columns);
    std::erase_if(live_, [&](const Live& live) {
        const bool gone = live.number < first || live.number > last;
        if (gone) live.widget->remove();
        return gone;
    });
    for (int number = first; number <= last; ++number) {
        const auto next =
            std::find_if(live_.begin(), live_.end(), [&](const Live& live) { return live.number >= number; });
        if (next != live_.end() && next->number == number) continue;
        const Live live = make(number);
        live_.insert(next, live);
        fill_({*live.widget, number});
        if (change != change_) return;  // filling the row has changed the list
    }
    for (const Live& live : live_) place(live);
}

ListPanel::Live ListPanel::make(int number) {
    Widget& widget = content().add(loadLayout(layout_));
    widget.setAnchor({0, 0});
    const Live live{number, keys_[static_cast<size_t>(number - 1)], widget};
    bind(live);
    return live;
}

void ListPanel::bind(const Live& live) {
    if (!tap_) return;
    View(*live.widget).onClick("", [this, self = live.widget] {
        for (const Live& live : live_)
            if (live.widget == self) return std::function(tap_)(live.number);
    });
}

void ListPanel::place(const Live& live) {
    const int line = (live.number - 1) / style_.columns, column = (live.number - 1) % style_.columns;
    const float across = rowSize_.width + style_.gap;
    const float left = (size().width - across * static_cast<float>(style_.columns) + style_.gap) / 2;
    live.widget->setPosition(
        left + static_cast<float>(column) * across,
        contentSize().height - tops_[static_cast<size_t>(line)] - live.widget->size().height);
}

ListPanel& placeList(const View& around, std::string_view rowLayout, ListStyle style) {
    Widget& widget = around.root();
    auto& panel = widget.make<ListPanel>(rowLayout, style);
    panel.setSize(widget.size());
    panel.setStick(engine::Stick::Both, engine::Stick::Both);
    return panel;
}

}  // namespace korvalt
