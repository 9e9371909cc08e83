#pragma once

#include "base/Table.h"
#include "ui/List.h"

namespace korvalt {

// The page of the daily affairs: the accepted one, and below it those on offer.
class TaskDaily {
public:
    explicit TaskDaily(const View& page);

    void refresh();

private:
    void fill(const ListRow& row, const Row& affair) const;
    void accept(int affair) const;
    void speedUp() const;
    void askForOthers() const;
    void askForNewRound() const;

    const View page_;
    const List<Row> list_;
    int accepted_ = 0;
    int asked_ = 0;  // the day on which the free offer was last asked for
};

}  // namespace korvalt
