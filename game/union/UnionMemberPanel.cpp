#include "game/union/UnionMemberPanel.h"

#include "state/UnionData.h"

namespace korvalt {

UnionMemberPanel::UnionMemberPanel(const View& page) : View(page) {}

void UnionMemberPanel::load() {
    UnionData->askForMembers();
    UnionData->askForApplicants();
}

}  // namespace korvalt
