#pragma once

#include "ui/Dialog.h"

namespace korvalt {

// The stone giant on the world map: how he is, what an attack brings, and the way to one.
class worldBoss : public Dialog {
public:
    worldBoss();

private:
    void refresh();
};

}  // namespace korvalt
