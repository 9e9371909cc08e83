#pragma once

#include <algorithm>
#include <functional>

#include "ui/View.h"

namespace korvalt {

// The widgets of a layout that leaf through a list: two buttons, and what says "2/7". A long one has two
// more, to its first page and to its last.
struct PagerWidgets {
    const char *back = "FanYe_zuo", *forward = "FanYe_you", *number = "YeShu", *first = nullptr,
               *last = nullptr;
};

// Shows a long list in pages.
//     Pager pages_{page, [this] { refresh(); }};
//
//     pages_.setTotal(members.size(), list_.fits());
//     list_.show(pages_.cut(members), fill, pages_.page());
// If the server sends one page at a time, ask for it like this:
//     UnionData->askForLog(pages_.start(list_.fits()), list_.fits());
class Pager {
public:
    Pager(const View& around, std::function<void()> turned, PagerWidgets widgets = {});
    Pager(const Pager&) = delete;
    Pager& operator=(const Pager&) = delete;

    // Sets how many items there are in all, and on a page. Returns false when another page is shown now, for
    // which the server hasn't been asked yet: the last one, because nothing is left on the old page, or
    // because the player went to the last page and there are more of them by now.
    bool setTotal(size_t items, int size);
    // Turns to a page as a tap does, but without calling `turned`.
    void turnTo(int page);

    int page() const { return page_; }
    // How many items stand before the page.
    int start(int size) const { return (page_ - 1) * size; }
    template <class Items>
    Items cut(const Items& all) const {
        const auto at = [&](int item) { return all.begin() + std::min(item, static_cast<int>(all.size())); };
        return Items(at(start(size_)), at(start(size_) + size_));
    }

private:
    void tap(int page);

    bool toLast_ = false;  // the player wants the last page, and there may be more of them by now

    View view_;
    std::function<void()> turned_;
    PagerWidgets widgets_;
    int page_ = 1, pages_ = 1, size_ = 1;
};

}  // namespace korvalt
