/*
 * Builds a window from its own layout or from the common frame, and leads the choice of a tab to
 * its page. postInit(), turnTo() and the tab bars choose; a choice in the first row goes to
 * showPage(), which fills the page at its first showing and then moves on to the second row or
 * straight to tabChosen(). nextTab_ and nextSubTab_ keep a wish until the window, or its next tab,
 * can take it up.
 */
#include "ui/BaseWindow.h"

#include <algorithm>
#include <utility>

#include "engine/Label.h"
#include "ui/Guide.h"

namespace korvalt {
namespace {

constexpr const char *firstRow = "Panel_biaoqian1", *secondRow = "Panel_biaoqian2",
                     *pageArea = "Panel_neirong";

// The common frame with as many rows of tabs as are asked for.
std::unique_ptr<Widget> frame(const WindowTabs& tabs) {
    // A second row counts only beneath a first. Three captions without sub-captions give 1 row, so
    // "biaoti_1" is loaded and "biaoqian3_1" put into it.
    const int rows = tabs.captions.empty() ? 0 : tabs.subCaptions.empty() ? 1 : 2;
    auto window = loadLayout("biaoti_" + std::to_string(rows));
    const View view(*window);
    if (rows > 0)
        view.get(firstRow).add(loadLayout("biaoqian" + std::to_string(tabs.captions.size()) + "_1"));
    if (rows > 1) view.get(secondRow).add(loadLayout("biaoqian4_2"));
    return window;
}

}  // namespace

BaseWindow::BaseWindow(std::string_view layout, std::string_view title, DialogStyle style)
    : Dialog(layout, style) {
    closeWith("Button_guanbi");
    goBackWith("Button_fanhui");
    if (!title.empty()) setTitle(title);
}

BaseWindow::BaseWindow(WindowTabs tabs, std::string_view title, DialogStyle style)
    : Dialog(frame(tabs), style), nextTab_(tabs.first) {
    closeWith("Button_guanbi");
    goBackWith("Button_fanhui");
    setTitle(title);
    Widget& area = get(pageArea);
    // Without captions there is still one page, which postInit() shows as tab 1.
    for (size_t i = 0; i < std::max<size_t>(tabs.captions.size(), 1); ++i) {
        auto& page = area.make<Widget>();
        page.setName("page_" + std::to_string(i + 1));
        page.setAnchor({0, 0});
        page.setSize(area.size());
        page.setStick(engine::Stick::Both, engine::Stick::Both);
        page.setVisible(false);
        pages_.push_back(page);
    }
    filled_.resize(pages_.size());
    if (!tabs.subCaptions.empty())
        subTabs_.bind(view(secondRow), tabs.subCaptions, [this](int subTab) { tabChosen(tab(), subTab); });
    if (!tabs.captions.empty()) tabs_.bind(view(firstRow), tabs.captions, [this](int tab) { showPage(tab); });
}

void BaseWindow::postInit() {
    if (tabs_.count() > 0)
        tabs_.choose(nextTab_ <= tabs_.count() ? nextTab_ : 1);
    else if (!pages_.empty())
        showPage(1);
}

// `tab` must lie between 1 and the number of pages, as it is used as an index unchecked.
void BaseWindow::showPage(int tab) {
    const size_t index = static_cast<size_t>(tab - 1);
    for (size_t i = 0; i < pages_.size(); ++i) pages_[i]->setVisible(i == index);
    if (!filled_[index]) {
        // Marked before the call, so that an initPage() which leads back here doesn't fill the
        // page twice.
        filled_[index] = true;
        initPage(page(tab), tab);
        tellGuide(GuideMoment::InitTab);
    }
    if (subTabs_.count() == 0) return tabChosen(tab, 0);
    // The wish holds for one change of tab; after that, a new tab starts with 1 in the second row.
    const int subTab = std::exchange(nextSubTab_, 1);
    subTabs_.chooseNone();
    subTabs_.choose(subTab <= subTabs_.count() ? subTab : 1);
}

View BaseWindow::page(int tab) const {
    return tab >= 1 && tab <= static_cast<int>(pages_.size()) ? View(*pages_[static_cast<size_t>(tab - 1)])
                                                              : View();
}

void BaseWindow::setTitle(std::string_view title, std::string_view behind) {
    text("Label_name", title);
    if (behind.empty()) return;
    constexpr float gap = 10;
    auto &first = get<engine::Label>("Label_name"), &second = get<engine::Label>("Label_lv");
    second.setText(behind);
    second.setVisible(true);
    // Centres both texts as one. In a parent 640 wide with a second text of 40, the first is
    // centred at 320 - 25 = 295; if it is 100 wide, the pair reaches from 245 to 395, whose middle
    // is 320.
    const float middle = first.parent()->size().width / 2 - (gap + second.textSize().width) / 2;
    first.setPosition(first.position() + engine::Vec2{middle - first.frame().centre().x, 0});
    placeBehind("Label_name", "Label_lv", gap);
}

void BaseWindow::changeTabWithIndex(int tab, int subTab) {
    turnTo({.tab = std::max(tab, 1), .subTab = subTab});
}

void BaseWindow::turnTo(const WindowTarget& target) {
    // No tab is chosen before postInit(), so the wish is only stored then. Later it is carried out
    // at once, and a tab of 0 means the present one.
    const bool opens = tabs_.chosen() == 0;
    const int tab = target.tab > 0 ? target.tab : opens ? nextTab_ : tabs_.chosen();
    if (!opens && tab == tabs_.chosen()) {
        if (target.subTab > 0) subTabs_.choose(target.subTab);
        return;
    }
    nextSubTab_ = std::max(target.subTab, 1);
    if (opens) {
        nextTab_ = tab;
    } else {
        tabs_.choose(tab);
        // Keeps a wish that showPage() hasn't used up from steering a later tap.
        nextSubTab_ = 1;
    }
}

}  // namespace korvalt
