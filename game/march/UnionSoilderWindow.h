#pragma once

#include <functional>

#include "base/Table.h"
#include "ui/BaseWindow.h"
#include "ui/List.h"

namespace korvalt {

// The soldiers that the player's alliance lends to an army, which depend on its level and on his
// contributions.
class UnionSoilderWindow : public BaseWindow {
public:
    explicit UnionSoilderWindow(std::function<void(int soldier)> chosen);

private:
    void initPage(View page, int tab) override;
    void refresh();
    void showKind(const View& row, const Row& soldier);

    const std::function<void(int)> chosen_;
    List<Row> kinds_;
};

}  // namespace korvalt
