#pragma once

#include <map>

#include "base/Table.h"
#include "game/reward/BagChest.h"
#include "state/StorageData.h"
#include "ui/BaseWindow.h"
#include "ui/List.h"

namespace korvalt {

// The shop, and the bag with what the player has.
class ItemWindow : public BaseWindow {
public:
    enum Tab { Shop = 1, Bag };

    ItemWindow();

    // Opens the window and scrolls to that item.
    static void openAt(Tab tab, int item);

private:
    void initPage(View page, int tab) override;
    void tabChosen(int /*tab*/, int /*subTab*/) override { refresh(); }

    void refresh();
    void buy(const Row& offer);
    void use(const Row& prop);
    void showOpened();

    List<Row> offers_;
    List<BagModel::Held> held_;
    std::map<int, BagChest> chests_;  // chests that the server was asked to open, by item
};

}  // namespace korvalt
