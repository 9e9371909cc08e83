/*
 * Puts all pages of a tab into one frame and lets a tab bar choose which of them is visible.
 */
#include "game/union/SubPages.h"

namespace korvalt {

SubPages::SubPages(const View& tab, const std::vector<Page>& pages) {
    const View frame = tab.fillWith("lianmeng_fenye");
    std::vector<std::string> captions;
    for (const Page& page : pages) {
        captions.push_back(page.caption);
        pages_.push_back(frame.view("pages").fillWith(page.layout));
        // The size is read after push_back, so the names start with "page_1", like the numbers of
        // page().
        pages_.back().root().setName("page_" + std::to_string(pages_.size()));
    }
    tabs_.bind(frame.view("tabs").fillWith("biaoqian4_2"), captions, [this](int chosen) {
        for (int number = 1; number <= tabs_.count(); ++number)
            page(number).root().setVisible(number == chosen);
    });
    tabs_.choose(1);
}

}  // namespace korvalt
