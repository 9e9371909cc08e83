#pragma once

#include "base/GameData.h"
#include "state/Equipment.h"
#include "ui/Dialog.h"

namespace korvalt {

// Shows the lantern or the helmet, which are made of pumpkins: its "icon" and "name", what it does on
// "effect", and for how long on "lasts".
void showPumpkinPiece(const View& box, int kind);

// Tells the player that he has enough pumpkins for one of them, and leads him to his bag, where he makes it.
class PumpkinHint : public Dialog {
public:
    explicit PumpkinHint(const GameDataHalloween::Recipe& recipe);
};

// Tells him that it has been made.
class PumpkinMade : public Dialog {
public:
    explicit PumpkinMade(const GameDataHalloween::Recipe& recipe);
};

// Shows what such a piece does, and how long it lasts. The helmet can be activated here.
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
