#pragma once

#include "ui/Dialog.h"

namespace korvalt {

// The stone giant on the world map: his strength, the rewards for an attack, and a button to attack him.
class worldBoss : public Dialog {
public:
    worldBoss();

private:
    void refresh();
};

}  // namespace korvalt
