#pragma once

#include "game/activity/ActivityWindow.h"
#include "net/PlatformBase.h"
#include "ui/List.h"

namespace korvalt {

// Sells three bundles, and has a gift for who buys all of them.
class Groupon : public ActivityWindow {
public:
    Groupon();

private:
    void refresh() override;

    List<PayPackage> bundles_;
};

}  // namespace korvalt
