#pragma once

#include <map>
#include <optional>
#include <vector>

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

    // Scrolls the shop to where that is sold.
    void seek(int item) const;

private:
    void initPage(View page, int tab) override;
    void tabChosen(int /*tab*/, int /*subTab*/) override { refresh(); }

    void refresh();
    ItemTab chosen() const { return static_cast<ItemTab>(subTab() - 1); }
    std::vector<BagModel::Held> held();
    void buy(const Row& offer);
    void use(const Row& prop, int place);
    void showOpened();

    List<Row> offers_;
    List<BagModel::Held> held_;
    // The last one of its kind, which keeps its place for a moment: a second tap there doesn't mean the next.
    struct UsedUp {
        Row prop;
        size_t place;
        bool leaves = false;
    };
    std::optional<UsedUp> usedUp_;
    std::map<int, BagChest> chests_;  // that the server is asked to open
};

}  // namespace korvalt
