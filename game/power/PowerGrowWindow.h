#pragma once

#include "base/Watcher.h"
#include "ui/Dialog.h"

namespace korvalt {

// How good the player is at each thing that makes his power, in stars, and the way to more of it. That closes
// the window in which this stands.
class PowerGrowWindow : public View, Watcher {
public:
    PowerGrowWindow(const View& page, Dialog& owner);

private:
    void refresh() const;
};

}  // namespace korvalt
