#include "engine/ListView.h"

#include <algorithm>
#include <cmath>

namespace engine {

class ListView::Rows : public Widget {
public:
    ListView* list = nullptr;

    void setSize(Size size) override {
        Widget::setSize(size);  // moves the rows as they stick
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
    if (std::exchange(arranging_, true)) return;
    const bool sideways = direction() == Direction::Horizontal;
    const auto& rows = content().children();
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
    scrollTo({static_cast<float>(page) * size().width, 0}, seconds);
}

void PageView::letGo(Fling& across, Fling& down) {
    down.letGo();
    // A flick turns one page, however hard it is.
    const float width = std::max(1.f, size().width);
    const float aim = std::round(across.aim() / width), here = across.place() / width;
    across.glide(std::clamp(aim, std::floor(here), std::ceil(here)) * width, 0.25f);
}

}  // namespace engine
