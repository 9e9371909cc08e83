#pragma once

#include <vector>

#include "base/Table.h"
#include "game/building/BuildingWindow.h"
#include "state/SoilderData.h"
#include "ui/List.h"

namespace korvalt {

// The barracks, or the second ones: trains soldiers, and shows what is being trained.
class CampWindow : public BuildingWindow {
public:
    explicit CampWindow(const WindowTarget& about);

    // What the guide points at.
    ListPanel* getCampPanel() const { return kinds_.panel(); }
    Widget* getFristToggleBtn() const { return kinds_.row(1).find("toggleBtn"); }
    Widget* getFristUpgradeBtn() const { return find("anniu2"); }
    Widget* getSpeedUpBtn() const { return orders_.row(1).find("speedUpBtn"); }
    Widget* getCloseBtn() const { return find("Button_guanbi"); }

private:
    enum Tab { Build = 1, Train, Queue };

    void initPage(View page, int tab) override;
    void openedCallback() override;

    void initTraining(View page);
    void train(const Row& soldier, int number);
    void refresh();

    const Building camp_;
    List<Row> kinds_;
    List<SoldierAction> orders_;
};

}  // namespace korvalt
