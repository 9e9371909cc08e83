#pragma once

#include "ui/BaseWindow.h"

namespace korvalt {

// The lord chooses another name.
class PropChangeName : public BaseWindow {
public:
    PropChangeName();

private:
    void openedCallback() override;
    void askForName();
    void hear(int result);

    bool asked_ = false;  // the next answer belongs to the name that was typed here
};

}  // namespace korvalt
