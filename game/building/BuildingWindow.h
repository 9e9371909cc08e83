#pragma once

#include <string>
#include <vector>

#include "game/building/RequirementList.h"
#include "state/CityData.h"
#include "ui/BaseWindow.h"

namespace korvalt {

// The window of a building or a field. Its first page raises it by a level: it tells what the building gives
// and what the next level needs, and shows the work on it. Buildings that can do more add tabs, and fill them
// in their initPage():
//
//     CollegeWindow::CollegeWindow() : BuildingWindow(Building::Academy, {phrase("KV_RESEARCH")}) {}
//     void CollegeWindow::initPage(View page, int tab) {
//         if (tab != Research) return BuildingWindow::initPage(page, tab);
class BuildingWindow : public BaseWindow {
public:
    explicit BuildingWindow(const WindowTarget& about, std::vector<std::string> moreTabs = {},
                            int firstTab = 1);

    // What the guide points at.
    Widget* getUpgradeButton() const { return find("anniu2"); }

protected:
    // For a class that is about one building only.
    explicit BuildingWindow(Building building, std::vector<std::string> moreTabs = {}, int firstTab = 1)
        : BuildingWindow(WindowTarget{.building = idOf(building)}, std::move(moreTabs), firstTab) {}

    Construction construction() const { return CityData->at(id_); }
    std::string picture() const;
    void postInit() override;
    void initPage(View page, int tab) override;

private:
    void refresh();
    void showNeeds(const Construction& building, const Row& next);
    bool showWork(const Construction& building);
    void upgrade();

    int id_;
    int level_ = 0;  // for which the button was last shown
    View panel_;
    RequirementList needs_;
};

}  // namespace korvalt
