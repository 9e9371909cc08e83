#pragma once

#include <string>
#include <vector>

#include "ui/Dialog.h"
#include "ui/Loading.h"
#include "ui/Tabs.h"

namespace korvalt {

// The tabs of a window. All tabs and pages count from 1, as players do.
struct WindowTabs {
    std::vector<std::string> captions;
    std::vector<std::string> subCaptions = {};  // a second row, the same under every tab of the first
    int first = 1;                              // chosen when the window opens
};

// The base of every full-screen window: a title, buttons to go back and to close, and a page under each tab.
//
// class HarbourWindow : public BaseWindow {
// public:
//     HarbourWindow() : BaseWindow("harbour", text("KV_Harbour")) {
//         onClick("sail", [this] { HarbourData->sail(ships_.chosen()); });
//         watch(HarbourData->changed, [this] { refresh(); });
//         refresh();
//     }
class BaseWindow : public Dialog {
public:
    static constexpr DialogStyle slides{.motion = Motion::Slide};
    static constexpr bool opensOnce = true;

    // From a layout of its own.
    explicit BaseWindow(std::string_view layout, std::string_view title = {}, DialogStyle style = slides);
    // From the common frame, with an empty page under each tab; initPage() fills them.
    BaseWindow(WindowTabs tabs, std::string_view title, DialogStyle style = slides);

    // The second text is smaller and stands behind the first, such as a building's level.
    void setTitle(std::string_view title, std::string_view behind = {});
    void changeTabWithIndex(int tab);
    int tab() const { return tabs_.chosen(); }
    // The number on a tab's badge; 0 hides it.
    void setTabTip(int tab, int count) { tabs_.setTip(tab, count); }

protected:
    // The first time a tab is chosen.
    virtual void initPage(View /*page*/, int /*tab*/) {}
    // Each time a tab is chosen, in either row; the second number is 0 where there is one row only.
    virtual void tabChosen(int /*tab*/, int /*subTab*/) {}
    View page(int tab) const;

    void postInit() override;

    // For a window that asks the server for its content: loading.show() until it comes.
    RequestLoading loading;

private:
    void showPage(int tab);

    TabBar tabs_, subTabs_;
    std::vector<engine::Handle<Widget>> pages_;
    std::vector<bool> filled_;
    int first_ = 1;
};

}  // namespace korvalt
