#pragma once

#include <functional>

#include "base/Table.h"
#include "ui/BaseWindow.h"
#include "ui/List.h"

namespace korvalt {

// The soldiers that an alliance lends to an army, by the level of its barracks and what the player has given
// to it.
class UnionSoilderWindow : public BaseWindow {
public:
    struct Alliance {
        int barracksLevel = 0, contribution = 0;
    };
    UnionSoilderWindow(Alliance alliance, std::function<void(int soldier)> chosen);

private:
    void initPage(View page, int tab) override;
    void showKind(const View& row, const Row& soldier);

    const Alliance alliance_;
    const std::function<void(int)> chosen_;
    List<Row> kinds_;
};

}  // namespace korvalt
