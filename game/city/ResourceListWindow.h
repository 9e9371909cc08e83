#pragma once

#include "state/Buildings.h"
#include "ui/BaseWindow.h"
#include "ui/List.h"

namespace korvalt {

// Lists what can be built on an empty plot outside the walls, and has it built.
class ResourceListWindow : public BaseWindow {
public:
    explicit ResourceListWindow(const WindowTarget& about);

    // Opens one of the choices, counted from 1.
    void toExpand(int choice) { choices_.open(std::max(choice, 1)); }
    // The button of the open choice, which the guide points at in three of its steps.
    Widget* getFirstBuildBtn() const { return find("anniu2"); }

private:
    void initPage(View page, int tab) override;
    void openedCallback() override;
    void build(Building field);

    int plot_;
    List<Building> choices_;
};

}  // namespace korvalt
