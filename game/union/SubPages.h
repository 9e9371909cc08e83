#pragma once

#include <string>
#include <vector>

#include "ui/Tabs.h"

namespace korvalt {

// The contents of a tab that has tabs of its own, with a page for each of them.
//     SubPages pages_{page, {{phrase("KV_TEXTMARK_union_event"), "lianmeng_shijian"}, …}};
//     List<Event> events_{pages_.page(1).view("list"), "event"};
class SubPages {
public:
    struct Page {
        std::string caption;
        const char* layout;  // 640 × 708
    };
    SubPages(const View& tab, const std::vector<Page>& pages);
    SubPages(const SubPages&) = delete;
    SubPages& operator=(const SubPages&) = delete;

    const View& page(int number) const { return pages_[static_cast<size_t>(number - 1)]; }
    // The number on a tab's badge; 0 hides it.
    void setTip(int page, int count) const { tabs_.setTip(page, count); }

private:
    TabBar tabs_;
    std::vector<View> pages_;
};

}  // namespace korvalt
