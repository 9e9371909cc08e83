#pragma once

#include "base/Table.h"
#include "ui/Dialog.h"
#include "ui/List.h"

namespace korvalt {

// Lessons for one of the player's generals: items that bring him experience, from the bag or newly bought.
class GoodsSelectWindow : public Dialog {
public:
    explicit GoodsSelectWindow(int general);

private:
    void refresh();

    const int general_;
    List<Row> lessons_;
};

}  // namespace korvalt
