#pragma once

#include <memory>
#include <type_traits>
#include <utility>

#include "ui/ListPanel.h"

namespace korvalt {

// What tells an item from the others of its list: its id, or itself. Others are told apart by their place.
template <class T>
size_t itemKey(const T& item, size_t place) {
    if constexpr (requires { *item; }) {
        return item ? itemKey(*item, place) : place;
    } else if constexpr (requires { std::hash<std::remove_cvref_t<decltype(item.id)>>()(item.id); }) {
        return std::hash<std::remove_cvref_t<decltype(item.id)>>()(item.id);
    } else if constexpr (requires { std::hash<std::remove_cvref_t<decltype(item.id())>>()(item.id()); }) {
        return std::hash<std::remove_cvref_t<decltype(item.id())>>()(item.id());
    } else if constexpr (requires { item.first; }) {
        return itemKey(item.first, place);
    } else if constexpr (requires { std::hash<T>()(item); }) {
        return std::hash<T>()(item);
    } else {
        return place;
    }
}

// The one scrolling list of the game, on a panel of a layout, with rows made from another layout. Only the
// rows that can be seen exist. Older notes call it XListPanel, XExpandListPanel or XSListPanel.
//
//     List<Ship> ships_{view("ships"), "row_ship"};
//
//     ships_.show(HarbourData->ships(), [](Row row, const Ship& ship) {
//         row.text("name", ship.name);
//         row.onClick("sail", [id = ship.id] { HarbourData->sail(id); });
//     });
//
// Showing it again keeps what the player sees in its place. Harmless when its panel is gone.
template <class T>
class List {
public:
    List() = default;
    List(const View& around, std::string_view rowLayout, ListStyle style = {})
        : panel_(placeList(around, rowLayout, style)) {}

    void show(std::vector<T> items, std::function<void(Row, const T&)> fill) {
        if (!panel_) return;
        ListPanel::Keys keys;
        for (const T& item : items) keys.push_back(itemKey(item, keys.size()));
        auto kept = std::make_shared<const std::vector<T>>(std::move(items));
        panel_->show(std::move(keys), kept, [items = kept.get(), fill = std::move(fill)](Row row) {
            fill(row, (*items)[static_cast<size_t>(row.number - 1)]);
        });
    }

    // A tap on a row, beside its buttons.
    void onTap(std::function<void(const T&)> handler) {
        if (!panel_) return;
        panel_->onTap([list = *this, handler = std::move(handler)](int number) {
            const auto items = list.items();  // the handler may show others
            handler((*items)[static_cast<size_t>(number - 1)]);
        });
    }

    // Everything else that a list can do.
    ListPanel* operator->() const { return &*panel_; }

private:
    std::shared_ptr<const std::vector<T>> items() const {
        return std::static_pointer_cast<const std::vector<T>>(panel_->items());
    }

    engine::Handle<ListPanel> panel_;
};

}  // namespace korvalt
