#pragma once

#include <functional>

#include "ui/Dialog.h"

namespace korvalt {

// Asks whether the player blows a war horn, to attack a protected city.
class QGAlert : public Dialog {
public:
    explicit QGAlert(std::function<void()> blow);
};

}  // namespace korvalt
