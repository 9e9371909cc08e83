#pragma once

#include "base/Watcher.h"
#include "ui/Dialog.h"

namespace korvalt {

// Shows in stars how good the player is at each source of power. A button at each one leads to the window
// where he can improve it, and closes the window that owns this page.
class PowerGrowWindow : public View, Watcher {
public:
    PowerGrowWindow(const View& page, Dialog& owner);

private:
    void refresh() const;
};

}  // namespace korvalt
