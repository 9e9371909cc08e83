#include "game/union/UnionNewsPanel.h"

#include "state/UnionData.h"

namespace korvalt {

UnionNewsPanel::UnionNewsPanel(const View& page) : View(page) {}

void UnionNewsPanel::load() { UnionData->askForLog(0, 6); }

}  // namespace korvalt
