#pragma once

#include "game/rank/RankData.h"
#include "ui/Dialog.h"

namespace korvalt {

// A lord's best general: how good he is, and what he wears.
class RankGeneralInfoWindow : public Dialog {
public:
    explicit RankGeneralInfoWindow(const RankEntry& lord);

private:
    void showPlace(const General& general, int place) const;
};

}  // namespace korvalt
