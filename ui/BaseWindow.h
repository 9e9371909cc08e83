#pragma once

#include <concepts>
#include <memory>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <utility>
#include <vector>

#include "ui/DialogManager.h"
#include "ui/Loading.h"
#include "ui/Tabs.h"
#include "ui/WindowTarget.h"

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
//     HarbourWindow() : BaseWindow("harbour", phrase("KV_Harbour")) {
//         onClick("sail", [this] { HarbourData->sail(ships_.chosen()); });
//         watch(*HarbourData, [this] { refresh(); });  // also what is under way
//         refresh();
//     }
//
// A window about a certain thing gets it in its constructor:
//     HarbourWindow(const WindowTarget& about) : BaseWindow(…), id_(about.building) {
class BaseWindow : public Dialog {
public:
    // For windows that cover the whole screen. Smaller ones take {.motion = Motion::Slide} instead.
    static constexpr DialogStyle slides{.motion = Motion::Slide, .covers = true};

    // From a layout of its own.
    explicit BaseWindow(std::string_view layout, std::string_view title = {}, DialogStyle style = slides);
    // From the common frame, with an empty page under each tab, or a single one without tabs; initPage() fills
    // them.
    BaseWindow(WindowTabs tabs, std::string_view title, DialogStyle style = slides);

    // The second text is smaller and stands behind the first, such as a building's level.
    void setTitle(std::string_view title, std::string_view behind = {});
    // Chooses a tab as a tap does, and one of the second row.
    void changeTabWithIndex(int tab, int subTab = 0);
    int tab() const { return tabs_.chosen(); }
    int subTab() const { return subTabs_.chosen(); }
    // The number on a tab's badge; 0 hides it.
    void setTabTip(int tab, int count) { tabs_.setTip(tab, count); }

    // What open() below does.
    template <class T, class... Args>
    static T& openOne(const WindowTarget& target, Args&&... args) {
        // A window that takes no target is the same for all of them.
        const WindowTarget subject =
            std::constructible_from<T, const WindowTarget&> ? target.subject() : WindowTarget();
        const auto same = [&](const T& window) {
            return typeid(window) == typeid(T) && window.subject_ == subject;
        };
        if (T* shown = DialogManager->find<T>(same)) {
            DialogManager->raise(*shown);
            shown->turnTo(target);
            return *shown;
        }
        auto window = std::make_unique<T>(std::forward<Args>(args)...);
        window->subject_ = subject;
        window->turnTo(target);
        return DialogManager->showPopUp(std::move(window));
    }

protected:
    // Called the first time a tab is chosen.
    virtual void initPage(View /*page*/, int /*tab*/) {}
    // Called each time a tab is chosen, in either row; the second number is 0 where there is one row only.
    virtual void tabChosen(int /*tab*/, int /*subTab*/) {}
    View page(int tab) const;

    void postInit() override;

    // For a window that asks the server for its content: loading.show() until it comes.
    RequestLoading loading;

private:
    friend class Dialogs;
    void turnTo(const WindowTarget& target);
    void showPage(int tab);

    TabBar tabs_, subTabs_;
    std::vector<engine::Handle<Widget>> pages_;
    std::vector<bool> filled_;
    int nextTab_ = 1, nextSubTab_ = 1;  // chosen when the window opens, and when the next tab does
    WindowTarget subject_;
};

// Opens a window. If the same window is already open, about the same thing, it comes to the front instead,
// and shows the given tab.
//     open<HarbourWindow>({.tab = 2, .building = id});
template <std::derived_from<BaseWindow> T>
T& open(const WindowTarget& target) {
    if constexpr (std::constructible_from<T, const WindowTarget&>)
        return BaseWindow::openOne<T>(target, target);
    else
        return BaseWindow::openOne<T>(target);
}
// The same for a window that is made from other arguments, such as a function to call in the end.
template <std::derived_from<BaseWindow> T, class... Args>
T& open(Args&&... args) {
    if constexpr ((std::same_as<std::remove_cvref_t<Args>, WindowTarget> || ...))
        return open<T>(static_cast<const WindowTarget&>(args)...);
    else
        return BaseWindow::openOne<T>({}, std::forward<Args>(args)...);
}

}  // namespace korvalt
