#pragma once

#include <functional>

#include "ui/Dialog.h"

namespace korvalt {

// The end of a run: who has climbed, how high, and what it has brought. Its exit leads back to the entrance.
class BloodWarEndWindow : public Dialog {
public:
    // The function closes the tower.
    explicit BloodWarEndWindow(std::function<void()> leaveTower);

private:
    void showArmy() const;
};

}  // namespace korvalt
