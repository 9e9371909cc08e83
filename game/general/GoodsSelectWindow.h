#pragma once

#include "base/Table.h"
#include "state/General.h"
#include "ui/Dialog.h"
#include "ui/List.h"

namespace korvalt {

// Lessons for one of the player's generals: items that bring him experience, from the bag or newly bought.
class GoodsSelectWindow : public Dialog {
public:
    explicit GoodsSelectWindow(const General& general);

private:
    void refresh();

    General general_;
    List<Row> lessons_;
};

}  // namespace korvalt
