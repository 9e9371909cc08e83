#pragma once

#include <algorithm>
#include <concepts>
#include <memory>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <utility>
#include <vector>

#include "ui/ListPanel.h"

namespace korvalt {

template <class T>
requires requires(const T& value) { std::hash<T>()(value); }
size_t hashOf(const T& value) { return std::hash<T>()(value); }

// The key of an item, which tells it from the others of its list: what keyOf(item) returns if its type has
// such a function, else its id or index, else the item itself. By this key a row stays open or chosen,
// wherever the item moves.
template <class T>
size_t itemKey(const T& item) {
    if constexpr (requires { keyOf(item); })
        return hashOf(keyOf(item));
    else if constexpr (requires { *item; })
        return item ? itemKey(*item) : 0;
    else if constexpr (requires { hashOf(item.id); })
        return hashOf(item.id);
    else if constexpr (requires { hashOf(item.id()); })
        return hashOf(item.id());
    else if constexpr (requires { hashOf(item.index); })
        return hashOf(item.index);
    else if constexpr (requires { hashOf(item.index()); })
        return hashOf(item.index());
    else if constexpr (requires { item.first; })
        return itemKey(item.first);
    else {
        constexpr bool isKnown = requires { hashOf(item); };
        static_assert(isKnown, "Give the item an id, or its type a function keyOf(item).");
        return hashOf(item);
    }
}

// The scrolling list of the game, in a panel of a layout, with rows made from another layout. Rows may open,
// and chats begin at the bottom.
//
//     List<Ship> ships_{view("ships"), "row_ship"};
//
//     ships_.show(HarbourData->ships(), [](ListRow row, const Ship& ship) {
//         row.text("name", ship.name);
//         row.show("flag", ship.isMine);
//         row.onClick("sail", [id = ship.id] { HarbourData->sail(id); });
//     });
//
// Show it again whenever something has changed. The same function then fills the same widgets with the news.
// What may happen only once, such as starting an animation or writing into a text field, it does if
// (row.isNew). The player notices nothing else: the list stays in its place, and so does what is open or
// chosen.
//
// Rows may open. The function fills what appears below the row, once, and returns another function that shows
// the news there. That one is called at once, and whenever the list is shown or refreshed, until the row has
// closed.
//
//     ships_.opens("toggle", "part_ship", [](ListRow part, const Ship& ship) {
//         const RequirementList costs(part);
//         const auto showCosts = [=, id = ship.id](int crew) { costs.show(HarbourData->costsOf(id, crew)); };
//         const HowMany crew(part, ship.berths, showCosts);
//         part.onClick("hire", [=, id = ship.id] { HarbourData->hire(id, crew.number()); });
//         return [=](const Ship& ship) {
//             crew.setLimit(ship.berths);
//             showCosts(crew.number());
//         };
//     });
//
// Only the rows that can be seen exist. All numbers count from 1. When its panel is gone, a List does
// nothing. Made again in the same place, it is the same list as before, so that a row may hold one.
template <class T>
class List {
public:
    using Fill = std::function<void(ListRow, const T&)>;

    List() = default;
    // The layout of the rows, or a function that tells it for each item:
    //     List<Line>(view("chat"), [](const Line& line) { return line.isMine ? "chat_me" : "chat_other"; })
    template <class Layout>
    List(const View& around, const Layout& rowLayout, ListStyle style = {})
        : panel_(placeList(around, layoutOf(rowLayout), style)) {}

    // `subject` may say what the items belong to, such as a tab and a page. When that changes, the list
    // begins anew, at its top.
    template <class... Subject>
    void show(std::vector<T> items, Fill fill, const Subject&... subject) const {
        if (!panel_) return;
        ListPanel::Keys keys;
        keys.reserve(items.size());
        for (const T& item : items) keys.push_back(itemKey(item));
        size_t about = 0;
        ((about = about * 31 + hashOf(subject)), ...);
        const auto kept = std::make_shared<const std::vector<T>>(std::move(items));
        panel_->show(
            std::move(keys), kept,
            [kept, fill = std::move(fill)](ListRow row) {
                fill(row, (*kept)[static_cast<size_t>(row.number - 1)]);
            },
            about);
    }
    // Fills the rows that can be seen once more, or one of them, for example when the time on it runs down.
    void refresh() const {
        if (panel_) panel_->refresh();
    }
    void refresh(int number) const {
        if (panel_) panel_->refresh(number);
    }
    // What stands above the first row and scrolls with them all.
    void head(std::string_view layout, std::function<void(ListRow)> fill) const {
        if (panel_) panel_->setHead(layout, std::move(fill));
    }
    // What is said while there are no items.
    void whenEmpty(std::string_view text, std::string_view more = {}) const {
        if (panel_) panel_->whenEmpty(text, more);
    }
    // Names the question by which the server is asked for the items. While there are none, the list says that
    // the answer is awaited, or that it was refused, with a button that asks again:
    //     lords_.tells(RankData->question, [] { RankData->ask(); });
    void tells(Asked& question, std::function<void()> askAgain) const {
        if (panel_) panel_->tells(question, std::move(askAgain));
    }
    int count() const { return panel_ ? panel_->count() : 0; }
    // Empty while that row can't be seen.
    ListRow row(int number) const { return panel_ ? panel_->row(number) : ListRow(); }
    // Scrolls just as far as it takes to show that row, and the rows from `first` on, if these belong to it.
    void reveal(int number, float seconds = 0, int first = 0) const {
        if (panel_) panel_->reveal(number, seconds, first);
    }

    // Called for a tap on a row, but not on its buttons. Such a tap also chooses the row, which shows that if
    // it is a check box. If several can be chosen (ListStyle), a second tap takes the choice back.
    void onTap(std::function<void(const T&)> handler) const {
        if (panel_)
            panel_->onTap([list = *this, handler = std::move(handler)](int number) {
                const auto items = list.items();  // the handler may show others
                handler((*items)[static_cast<size_t>(number - 1)]);
            });
    }
    // Called for a tap on one row more than can be chosen. The tap does nothing else.
    void onTooMany(std::function<void()> handler) const {
        if (panel_) panel_->onTooMany(std::move(handler));
    }
    bool isChosen(int number) const { return panel_ && std::ranges::count(panel_->chosen(), number) > 0; }
    void choose(int number) const {
        if (panel_) panel_->choose(number);
    }
    void chooseNone() const { choose(0); }
    // Null before the first choice, and when that item has gone.
    const T* chosen() const {
        return panel_ && !panel_->chosen().empty() ? item(panel_->chosen().front()) : nullptr;
    }
    // In the order of the list.
    std::vector<T> allChosen() const {
        std::vector<T> chosen;
        if (panel_)
            for (const int number : panel_->chosen()) chosen.push_back(*item(number));
        return chosen;
    }

    // Lets the rows open, one at a time, by a tap on the row or on its toggle: the row goes to the top, the
    // others leave, and below it appears the "Panel_rongqi" of another layout. A row whose toggle is disabled
    // stays closed. The function that `fill` returns may take the item.
    template <class FillPart>
    void opens(std::string_view toggle, std::string_view layout, FillPart fill) const {
        using News = std::invoke_result_t<FillPart, ListRow, const T&>;
        static_assert(std::invocable<const News&> || std::invocable<const News&, const T&>,
                      "It fills once, and returns a function that tells the news.");
        if (!panel_) return;
        panel_->setPart(toggle, layout, [list = *this, fill = std::move(fill)](ListRow part) {
            const auto items = list.items();
            return [list, news = fill(part, (*items)[static_cast<size_t>(part.number - 1)])](int number) {
                const auto items = list.items();
                if constexpr (std::invocable<const News&, const T&>)
                    news((*items)[static_cast<size_t>(number - 1)]);
                else
                    news();
            };
        });
    }
    // False while another row is open.
    bool open(int number) const { return panel_ && panel_->open(number); }
    void close() const {
        if (panel_) panel_->close();
    }
    // Called when a row begins to open or to close, for what a row only shows while it is closed.
    void onToggle(std::function<void()> handler) const {
        if (panel_) panel_->onToggle(std::move(handler));
    }
    // Null while no row is open.
    const T* opened() const { return panel_ && panel_->opened() > 0 ? item(panel_->opened()) : nullptr; }

    // Each row has a button of this name. Of those that are enabled, only the first is brass, since it is to
    // be pressed next.
    void leadsBy(std::string_view button) const {
        if (panel_) panel_->leadBy(button);
    }
    void setScrollEnabled(bool enabled) const {
        if (panel_) panel_->setScrollEnabled(enabled);
    }
    // Null when it is gone.
    ListPanel* panel() const { return panel_.get(); }

private:
    using Items = std::vector<T>;

    template <class Layout>
    static ListLayout layoutOf(const Layout& layout) {
        if constexpr (std::convertible_to<const Layout&, std::string_view>)
            return {typeid(T), std::string(std::string_view(layout)), {}};
        else
            return {typeid(std::pair<T, Layout>), {}, [layout](const void* items, int number) {
                        const auto* all = static_cast<const Items*>(items);
                        return std::string(
                            layout(all && !all->empty() ? (*all)[static_cast<size_t>(number - 1)] : T()));
                    }};
    }
    std::shared_ptr<const Items> items() const {
        return std::static_pointer_cast<const Items>(panel_->items());
    }
    const T* item(int number) const { return &(*items())[static_cast<size_t>(number - 1)]; }

    engine::Handle<ListPanel> panel_;
};

}  // namespace korvalt
