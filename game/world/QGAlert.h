#pragma once

#include <functional>

#include "ui/Dialog.h"

namespace korvalt {

// Asks whether the player wants to use a war horn, which lets him attack a protected city.
class QGAlert : public Dialog {
public:
    explicit QGAlert(std::function<void()> blow);
};

}  // namespace korvalt
