#pragma once

#include <string>
#include <vector>

#include "base/Table.h"
#include "game/building/BuildingWindow.h"
#include "state/SoilderData.h"
#include "state/VipData.h"
#include "ui/List.h"

namespace korvalt {

// A building that makes soldiers, as barracks and forge do. Its second page lists them: each row opens, and
// there the player chooses how many he wants. The third one shows what he has ordered.
class SoldierWindow : public BuildingWindow {
public:
    // What the guide points at.
    ListPanel* getCampPanel() const { return kinds_.panel(); }
    Widget* getFirstToggleBtn() const { return kinds_.row(1).find("toggleBtn"); }
    Widget* getFirstUpgradeBtn() const { return page(Make).find("anniu2"); }
    Widget* getSpeedUpBtn() const { return orders_.row(1).find("speedUpBtn"); }
    Widget* getCloseBtn() const { return find("Button_guanbi"); }

protected:
    enum Tab { Build = 1, Make, Orders };
    // The most that can be ordered at once.
    static constexpr int mostAtOnce = 100;

    // The text keys of the buttons, tabs and messages that differ between these windows.
    struct Words {
        const char *make, *orders, *nobody;
    };
    SoldierWindow(Building place, Words words, int firstTab = Build);

    void initPage(View page, int tab) override;

    // What the building can make, and why a kind is still closed; empty for those that are open.
    virtual std::vector<Row> kinds() const { return SoldierModel::kinds(); }
    virtual std::string closedBecause(const Row& soldier) const = 0;
    // What this number of soldiers costs, how long it takes, and the most that the player can order.
    virtual std::vector<Requirement> needs(const Row& soldier, int number) const = 0;
    virtual int seconds(const Row& soldier, int number) const = 0;
    virtual int most(const Row& /*soldier*/) const { return mostAtOnce; }
    // The number that a choice begins with.
    virtual int usualNumber() const { return 1; }
    // Asks the server for them. False when nothing was sent.
    virtual bool order(const Row& soldier, int number) = 0;

    const Building place_;
    List<Row> kinds_;

private:
    void showKinds();
    void showOrders();

    const Words words_;
    List<SoldierAction> orders_;
};

}  // namespace korvalt
