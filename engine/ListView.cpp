/*
 * Lays the children of a scroll view out in a row and, for pages, chooses where scrolling comes to
 * rest. The content is a Rows widget that calls back into the list whenever its size or children
 * change, so rows are placed again without the caller asking. PageView keeps the page it is
 * heading for in page_, and letGo measures the finger's way from there.
 */
#include "engine/ListView.h"

#include <algorithm>
#include <cmath>

namespace engine {

class ListView::Rows : public Widget {
public:
    // Null until the constructor of ListView has set it; changes before that are ignored.
    ListView* list = nullptr;

    void setSize(Size size) override {
        Widget::setSize(size);  // also moves rows that stick to a side
        if (list) list->arrange();
    }

protected:
    void childrenChanged() override {
        if (list) list->arrange();
    }
};

ListView::ListView() : ScrollView(std::make_unique<Rows>()) { static_cast<Rows&>(content()).list = this; }

void ListView::setGap(float gap) {
    gap_ = gap;
    arrange();
}

void ListView::arrange() {
    // Placing the rows can change the content and so come back here through Rows; such a call
    // returns at once.
    if (std::exchange(arranging_, true)) return;
    const bool sideways = direction() == Direction::Horizontal;
    const auto& rows = content().children();
    // The loop adds a gap for every row, one too many: three rows of 50 with a gap of 10 give -10
    // + 180 = 170.
    float length = rows.empty() ? 0 : -gap_;
    for (const auto& row : rows) length += gap_ + (sideways ? row->frame().width : row->frame().height);
    setContentSize(sideways ? Size{length, size().height} : Size{size().width, length});
    float along = 0;
    for (const auto& row : rows) {
        const Rect frame = row->frame();
        // The row keeps its place in the other direction.
        const Vec2 way = sideways ? Vec2{along - frame.x, 0}
                                  : Vec2{0, contentSize().height - along - frame.height - frame.y};
        row->setPosition(row->position() + way);
        along += gap_ + (sideways ? frame.width : frame.height);
    }
    arranging_ = false;
}

PageView::PageView() { setDirection(Direction::Horizontal); }

int PageView::page() const {
    return size().width > 0 ? static_cast<int>(std::lround(offset().x / size().width)) : 0;
}

void PageView::turnTo(int page, float seconds) {
    page_ = page;
    scrollTo({static_cast<float>(page) * size().width, 0}, seconds);
}

void PageView::letGo(Fling& across, Fling& down) {
    down.letGo();
    constexpr float enough = 100;
    const float width = std::max(1.f, size().width);
    const float aim = std::round(across.aim() / width), here = across.place() / width;
    // A flick turns one page, however hard it is.
    float next = std::clamp(aim, std::floor(here), std::ceil(here));
    // A slow drag counts too: with pages 640 wide, resting on page 1 and let go at 760, the aim
    // rounds to 1 again, but 120 is more than enough, so page 2 is next.
    const float way = across.place() - static_cast<float>(page_) * width;
    if (static_cast<int>(next) == page_ && std::abs(way) > enough) next += way > 0 ? 1 : -1;
    // Keeps to the pages there are; an empty list gives 0.
    const float last = std::max(0.f, std::round(contentSize().width / width) - 1);
    page_ = static_cast<int>(std::clamp(next, 0.f, last));
    across.glide(static_cast<float>(page_) * width, 0.25f);
}

}  // namespace engine
