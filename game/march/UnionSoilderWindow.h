#pragma once

#include <functional>

#include "base/Table.h"
#include "ui/BaseWindow.h"
#include "ui/List.h"

namespace korvalt {

// The soldiers that the player's alliance lends to an army, by its level and what he has given to it.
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
