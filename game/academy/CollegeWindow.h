#pragma once

#include "game/building/BuildingWindow.h"
#include "state/TechnologyData.h"
#include "ui/List.h"

namespace korvalt {

// The academy: researches technologies, and shows what is being researched.
class CollegeWindow : public BuildingWindow {
public:
    CollegeWindow();

    // What the guide points at.
    Widget* getResearchTab() const { return find("CheckBox_2"); }
    Widget* getFirstToggleBtn() const { return technologies_.row(1).find("toggleBtn"); }
    Widget* getFirstResearch() const { return page(Research).find("anniu2"); }
    ListPanel* getCollegePanel() const { return technologies_.panel(); }

private:
    enum Tab { Build = 1, Research };

    void initPage(View page, int tab) override;
    void refresh();
    void research(Technology type);

    List<Technology> technologies_;
};

}  // namespace korvalt
