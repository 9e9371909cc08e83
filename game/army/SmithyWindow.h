#pragma once

#include "game/army/SoldierWindow.h"

namespace korvalt {

// The forge: makes better soldiers out of those of the tier below.
class SmithyWindow : public SoldierWindow {
public:
    SmithyWindow();

private:
    std::vector<Row> kinds() const override { return SoldierModel::kinds(2); }
    std::string closedBecause(const Row& soldier) const override;
    std::vector<Requirement> needs(const Row& soldier, int number) const override;
    int seconds(const Row& soldier, int number) const override;
    int most(const Row& soldier) const override;
    bool order(const Row& soldier, int number) override;
};

}  // namespace korvalt
