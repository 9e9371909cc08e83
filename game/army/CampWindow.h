#pragma once

#include "game/army/SoldierWindow.h"

namespace korvalt {

// The window of the first or the second barracks, which train soldiers.
class CampWindow : public SoldierWindow {
public:
    explicit CampWindow(const WindowTarget& about);

private:
    void openedCallback() override;

    std::string closedBecause(const Row& soldier) const override;
    std::vector<Requirement> needs(const Row& soldier, int number) const override;
    int seconds(const Row& soldier, int number) const override;
    int usualNumber() const override;
    bool order(const Row& soldier, int number) override;
};

}  // namespace korvalt
