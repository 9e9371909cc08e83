#pragma once

#include <functional>

#include "state/General.h"
#include "ui/BaseWindow.h"
#include "ui/List.h"

namespace korvalt {

// The player picks the general of an army. The one who is chosen already is left out, and so are all others
// of his type.
class DispatchGeneralWindow : public BaseWindow {
public:
    DispatchGeneralWindow(int current, bool forDefence, std::function<void(int general)> chosen);

private:
    void initPage(View page, int tab) override;
    void refresh();

    const int currentType_;
    const bool forDefence_;
    const std::function<void(int)> chosen_;
    List<General> generals_;
};

}  // namespace korvalt
