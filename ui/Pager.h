#pragma once

#include <algorithm>
#include <functional>
#include <utility>

#include "ui/List.h"

namespace korvalt {

// The widgets of a layout that leaf through a list: two buttons, and what says "2/7". A long one has two
// more, to its first page and to its last.
struct PagerWidgets {
    const char *back = "FanYe_zuo", *forward = "FanYe_you", *number = "YeShu", *first = nullptr,
               *last = nullptr;
    int besides = 0;  // rows on each page that don't count, such as the player's own
};

// Shows a long list in pages, each as long as fits. When the list gets another height, the first item on the
// page stays in sight.
//     Pager pages_{page, list_, [this] { refresh(); }};
//
//     pages_.setTotal(members.size());
//     list_.show(pages_.cut(members), fill, pages_.page());
// If the server sends one page at a time, ask for it like this:
//     UnionData->askForLog(pages_.start(), pages_.size());
class Pager {
public:
    template <class T>
    Pager(const View& around, const List<T>& list, std::function<void()> turned, PagerWidgets widgets = {})
        : Pager(around, list.panel(), std::move(turned), widgets) {}
    Pager(const Pager&) = delete;
    Pager& operator=(const Pager&) = delete;

    // Sets how many items there are in all. Returns false when another page is shown now, for which the
    // server hasn't been asked yet: the last one, because nothing is left on the old page, or because the
    // player went to the last page and there are more of them by now.
    bool setTotal(size_t items);
    // Turns to a page as a tap does, but without calling `turned`.
    void turnTo(int page);

    int page() const { return first_ / size_ + 1; }
    // The page with this item, from 1.
    int pageOf(int item) const { return (item - 1) / size_ + 1; }
    // How many items a page holds, and how many stand before this one.
    int size() const { return size_; }
    int start() const { return (page() - 1) * size_; }
    template <class Items>
    Items cut(const Items& all) const {
        const auto at = [&](int item) { return all.begin() + std::min(item, static_cast<int>(all.size())); };
        return Items(at(start()), at(start() + size_));
    }

private:
    Pager(const View& around, ListPanel* list, std::function<void()> turned, PagerWidgets widgets);
    void tap(int page);
    void show() const;
    int fits() const;
    int pages() const { return items_ > 0 ? pageOf(items_) : 1; }

    View view_;
    engine::Handle<ListPanel> list_;
    std::function<void()> turned_;
    PagerWidgets widgets_;
    int first_ = 0;  // stays in sight
    int items_ = 0, size_ = 1;
    bool toLast_ = false;  // the player wants the last page, and there may be more of them by now
    Subscription resized_, screenResized_;
};

}  // namespace korvalt
