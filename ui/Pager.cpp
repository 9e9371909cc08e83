/*
 * Leafs through a list by remembering the index of an item, `first_`, and working out the page
 * from it and the page size. A tap turns the page, updates the buttons and calls `turned_`, while
 * a new total comes in through setTotal() and may move to another page.
 */
#include "ui/Pager.h"

#include <string>

#include "engine/Stage.h"

namespace korvalt {

Pager::Pager(const View& around, ListPanel* list, std::function<void()> turned, PagerWidgets widgets)
    : view_(around), list_(list), turned_(std::move(turned)), widgets_(widgets), size_(fits()) {
    view_.onClick(widgets_.back, [this] { tap(page() - 1); });
    view_.onClick(widgets_.forward, [this] { tap(page() + 1); });
    if (widgets_.first) view_.onClick(widgets_.first, [this] { tap(1); });
    if (widgets_.last)
        view_.onClick(widgets_.last, [this] {
            // Set before tap(), because `turned_` may lead to setTotal(), which uses up the flag.
            toLast_ = true;
            tap(pages());
        });
    const auto measure = [this] {
        if (!list_ || std::exchange(size_, fits()) == size_) return;
        show();
        turned_();
    };
    if (list) resized_ = list->resized().subscribe(measure);
    // A short list keeps its height when the room for more rows changes.
    screenResized_ = engine::stage().resized().subscribe(measure);
    show();
}

// Never less than 1, since page() divides by the size.
int Pager::fits() const { return std::max(1, list_ ? list_->fits() - widgets_.besides : 1); }

bool Pager::setTotal(size_t items) {
    items_ = static_cast<int>(items);
    // With pages of 10, someone on page 3 when 20 items are left gets min(3, 2) = 2, and the
    // caller hears false.
    const int next = std::exchange(toLast_, false) ? pages() : std::min(page(), pages());
    const bool stays = next == page();
    if (stays)
        show();
    else
        turnTo(next);
    return stays;
}

void Pager::turnTo(int page) {
    first_ = (page - 1) * size_;
    show();
}

void Pager::show() const {
    view_.text(widgets_.number, outOf(page(), std::max(page(), pages())));
    for (const char* button : {widgets_.back, widgets_.first})
        if (button) view_.enable(button, page() > 1);
    for (const char* button : {widgets_.forward, widgets_.last})
        if (button) view_.enable(button, page() < pages());
}

void Pager::tap(int page) {
    turnTo(page);
    turned_();
}

}  // namespace korvalt
