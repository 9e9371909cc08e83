#pragma once

#include "base/Table.h"
#include "game/activity/ActivityWindow.h"
#include "ui/List.h"

namespace korvalt {

// The rewards for gems that are bought today, and in the whole week.
class ChargeActivityWindow : public ActivityWindow {
public:
    ChargeActivityWindow();

private:
    // A reward, or the heading above those of its type.
    struct Line {
        int type = 0;
        Row reward;
    };
    friend int keyOf(const Line& line) { return line.reward ? line.reward.integer("Id") : -line.type; }

    void postInit() override;
    void refresh() override;
    static std::vector<Line> lines();
    static void fill(const ListRow& row, const Line& line);

    List<Line> lines_;
};

}  // namespace korvalt
