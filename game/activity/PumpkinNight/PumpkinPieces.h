#pragma once

#include "base/GameData.h"
#include "state/Equipment.h"
#include "ui/Dialog.h"

namespace korvalt {

// The lantern and the helmet that are made of pumpkins. This fills the "icon", the "name", what it does on
// "effect", and for how long on "lasts".
void showPumpkinPiece(const View& box, int kind);

// There are just enough pumpkins for one, which the player makes in his bag.
class PumpkinHint : public Dialog {
public:
    explicit PumpkinHint(const GameDataHalloween::Recipe& recipe);
};

// It has been made.
class PumpkinMade : public Dialog {
public:
    explicit PumpkinMade(const GameDataHalloween::Recipe& recipe);
};

// What it does, and how long it lasts. The helmet waits to be activated.
class PumpkinPiece : public Dialog {
public:
    explicit PumpkinPiece(const Equipment& piece);

private:
    void refresh();

    Equipment piece_;
};

// The helmet has been activated: it appears in a blaze.
class HelmetShines : public Dialog {
public:
    explicit HelmetShines(int equipment);

private:
    void end();

    const int equipment_;
};

}  // namespace korvalt
