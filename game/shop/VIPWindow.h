#pragma once

#include "ui/BaseWindow.h"
#include "ui/List.h"

namespace korvalt {

// The player's VIP level, what he needs for the next one, and the benefits of each level.
class VIPWindow : public BaseWindow {
public:
    VIPWindow();

private:
    void initPage(View page, int tab) override;
    void refresh();

    List<int> levels_;
};

}  // namespace korvalt
