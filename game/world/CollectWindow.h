#pragma once

#include <array>

#include "state/CollectData.h"
#include "ui/BaseWindow.h"
#include "ui/List.h"

namespace korvalt {

// What the player has marked on the world map: he goes there, scouts or attacks it.
class CollectWindow : public BaseWindow {
public:
    CollectWindow();

private:
    enum Tab { Points = 1, Cities };

    void initPage(View page, int tab) override;
    void refresh();
    void showMark(const View& row, const MarkModel::Mark& mark);

    std::array<List<MarkModel::Mark>, 2> lists_;
};

}  // namespace korvalt
