#pragma once

#include <memory>
#include <type_traits>
#include <utility>

#include "ui/ListPanel.h"

namespace korvalt {

template <class T>
requires requires(const T& value) { std::hash<T>()(value); }
size_t hashOf(const T& value) { return std::hash<T>()(value); }

// What tells an item from the others of its list: what a function keyOf(item) of its type says, else its id
// or index, else the item itself. What has none of these is told by its place.
template <class T>
size_t itemKey(const T& item, size_t place) {
    if constexpr (requires { keyOf(item); })
        return hashOf(keyOf(item));
    else if constexpr (requires { *item; })
        return item ? itemKey(*item, place) : place;
    else if constexpr (requires { hashOf(item.id); })
        return hashOf(item.id);
    else if constexpr (requires { hashOf(item.id()); })
        return hashOf(item.id());
    else if constexpr (requires { hashOf(item.index); })
        return hashOf(item.index);
    else if constexpr (requires { hashOf(item.index()); })
        return hashOf(item.index());
    else if constexpr (requires { item.first; })
        return itemKey(item.first, place);
    else if constexpr (requires { hashOf(item); })
        return hashOf(item);
    else
        return place;
}

// The scrolling list of the game, in a panel of a layout, with rows made from another layout: XListPanel,
// XExpandListPanel (rows that open) and XSListPanel (newestLast) in one.
//
//     List<Ship> ships_{view("ships"), "row_ship"};
//
//     ships_.show(HarbourData->ships(), [](ListRow row, const Ship& ship) {
//         row.text("name", ship.name);
//         row.show("flag", ship.isMine);
//         row.onClick("sail", [id = ship.id] { HarbourData->sail(id); });
//     });
//
// Show it again whenever something has changed: rows are filled anew, and what the player sees stays where it
// is. Only the rows that can be seen exist. All numbers count from 1. Harmless when its panel is gone.
template <class T>
class List {
public:
    using Fill = std::function<void(ListRow, const T&)>;

    List() = default;
    List(const View& around, std::string_view rowLayout, ListStyle style = {})
        : panel_(placeList(around, rowLayout, style)) {}

    void show(std::vector<T> items, Fill fill) {
        if (!panel_) return;
        ListPanel::Keys keys;
        keys.reserve(items.size());
        for (const T& item : items) keys.push_back(itemKey(item, keys.size()));
        const auto kept = std::make_shared<const std::vector<T>>(std::move(items));
        panel_->show(std::move(keys), kept, [kept, fill = std::move(fill)](ListRow row) {
            fill(row, (*kept)[static_cast<size_t>(row.number - 1)]);
        });
    }
    // Fills the rows that can be seen once more, or one of them, as when the seconds on it pass.
    void refresh() const {
        if (panel_) panel_->refresh();
    }
    void refresh(int number) const {
        if (panel_) panel_->refresh(number);
    }
    // What is said while there are no items.
    void whenEmpty(std::string_view text, std::string_view more = {}) const {
        if (panel_) panel_->whenEmpty(text, more);
    }
    // Empty while that row can't be seen.
    ListRow row(int number) const { return panel_ ? panel_->row(number) : ListRow(); }
    // Scrolls no further than needed to see that row.
    void reveal(int number, float seconds = 0) const {
        if (panel_) panel_->reveal(number, seconds);
    }

    // A tap on a row, beside its buttons. It chooses the row, which shows that if it is a check box.
    void onTap(std::function<void(const T&)> handler) const {
        if (panel_)
            panel_->onTap([list = *this, handler = std::move(handler)](int number) {
                const auto items = list.items();  // the handler may show others
                handler((*items)[static_cast<size_t>(number - 1)]);
            });
    }
    void choose(int number) const {
        if (panel_) panel_->choose(number);
    }
    // Null before the first choice, and when that item has gone.
    const T* chosen() const { return panel_ ? item(panel_->chosen()) : nullptr; }

    // Lets the rows open, one at a time, by a tap on the row or on its toggle: the row goes to the top, the
    // others leave, and below it appears the "Panel_rongqi" of another layout, which the function fills.
    void opens(std::string_view toggle, std::string_view layout, Fill fill) const {
        if (panel_)
            panel_->setPart(toggle, layout, [list = *this, fill = std::move(fill)](ListRow part) {
                const auto items = list.items();
                fill(part, (*items)[static_cast<size_t>(part.number - 1)]);
            });
    }
    // False while another row is open.
    bool open(int number) const { return panel_ && panel_->open(number); }
    void close() const {
        if (panel_) panel_->close();
    }
    // Called when a row begins to open or to close, for what shows only beside closed ones.
    void onToggle(std::function<void()> handler) const {
        if (panel_) panel_->onToggle(std::move(handler));
    }
    // Null while none is.
    const T* opened() const { return panel_ ? item(panel_->opened()) : nullptr; }

    void setScrollEnabled(bool enabled) const {
        if (panel_) panel_->setScrollEnabled(enabled);
    }
    // Null when it is gone.
    ListPanel* panel() const { return panel_.get(); }

private:
    std::shared_ptr<const std::vector<T>> items() const {
        return std::static_pointer_cast<const std::vector<T>>(panel_->items());
    }
    const T* item(int number) const {
        return number > 0 ? &(*items())[static_cast<size_t>(number - 1)] : nullptr;
    }

    engine::Handle<ListPanel> panel_;
};

}  // namespace korvalt
