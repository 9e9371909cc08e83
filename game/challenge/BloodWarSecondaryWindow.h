#pragma once

#include "state/bloodWarData.h"
#include "ui/Dialog.h"
#include "ui/List.h"

namespace korvalt {

// How each floor of the last run went. The last three fights can be watched.
class BloodWarSecondaryWindow : public Dialog {
public:
    BloodWarSecondaryWindow();

private:
    void openedCallback() override { bloodWarData->askForRecords(); }
    void refresh() const;

    const List<BloodWarModel::Record> floors_;
};

// Tells for a moment what the floor that was just won has brought.
class FloorWon : public Dialog {
public:
    FloorWon();
};

}  // namespace korvalt
