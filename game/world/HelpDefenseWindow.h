#pragma once

#include "state/BattleData.h"
#include "state/WorldData.h"
#include "ui/BaseWindow.h"
#include "ui/List.h"

namespace korvalt {

// Who helps the player defend his city, in the order in which they fight, and whom he helps.
class HelpDefenseWindow : public BaseWindow {
public:
    HelpDefenseWindow();

private:
    enum Tab { Helpers = 1, Helped };

    void initPage(View page, int tab) override;
    void refresh();
    void showHelper(const ListRow& row, const March& march);
    void showHelped(const View& row, const March& march);
    // The buttons that both have.
    void showCity(const View& row, const March& march, const WorldTarget& city);

    List<March> helpers_, helped_;
};

}  // namespace korvalt
