#include "ui/Pager.h"

#include <string>
#include <utility>

namespace korvalt {

Pager::Pager(const View& around, std::function<void()> turned, PagerWidgets widgets)
    : view_(around), turned_(std::move(turned)), widgets_(widgets) {
    view_.onClick(widgets_.back, [this] { tap(page_ - 1); });
    view_.onClick(widgets_.forward, [this] { tap(page_ + 1); });
    if (widgets_.first) view_.onClick(widgets_.first, [this] { tap(1); });
    if (widgets_.last)
        view_.onClick(widgets_.last, [this] {
            toLast_ = true;
            tap(pages_);
        });
    turnTo(1);
}

bool Pager::setTotal(size_t items, int size) {
    size_ = std::max(1, size);
    pages_ = std::max(1, (static_cast<int>(items) + size_ - 1) / size_);
    const int before = page_;
    turnTo(std::exchange(toLast_, false) ? pages_ : std::min(page_, pages_));
    return page_ == before;
}

void Pager::turnTo(int page) {
    page_ = page;
    view_.text(widgets_.number, outOf(page_, std::max(page_, pages_)));
    for (const char* button : {widgets_.back, widgets_.first})
        if (button) view_.enable(button, page_ > 1);
    for (const char* button : {widgets_.forward, widgets_.last})
        if (button) view_.enable(button, page_ < pages_);
}

void Pager::tap(int page) {
    turnTo(page);
    turned_();
}

}  // namespace korvalt
