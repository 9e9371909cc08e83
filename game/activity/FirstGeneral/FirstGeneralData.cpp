/*
 * Derives the state of the gift from two flags, finds the general in the tables and sends the
 * request to take it.
 */
#include "game/activity/FirstGeneral/FirstGeneralData.h"

namespace korvalt {

Goal FirstGeneral::goal() const {
    // Comes first, so that the gift counts as Taken when both flags are set.
    if (state().takeflag()) return Goal::Taken;
    return state().firstrecruitflag() ? Goal::Ready : Goal::Ahead;
}

General FirstGeneral::general() const {
    General general;
    general.typeId = DBCManager->get("Activity", ActivityId::FirstGeneral).integer("Param0");
    general.nameId = general.type().integer("NameId");
    return general;
}

bool FirstGeneral::take() {
    return orders.send(pb::SceActivityFirstRecruitHTake(), 0, [this] {
        change([](State& gift) { gift.set_takeflag(true); });
        thank();
    });
}

}  // namespace korvalt
