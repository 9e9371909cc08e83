#pragma once

#include "game/rank/RankData.h"
#include "ui/Dialog.h"

namespace korvalt {

// The details of a lord's best general, with his equipment.
class RankGeneralInfoWindow : public Dialog {
public:
    explicit RankGeneralInfoWindow(const RankEntry& lord);
};

}  // namespace korvalt
