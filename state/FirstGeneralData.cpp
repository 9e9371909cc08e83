/*
 * Tells whether the general of the first-recruit activity can be taken, describes him from the
 * tables and sends the order to take him.
 */
#include "state/FirstGeneralData.h"

#include "base/DBCManager.h"

namespace korvalt {

FirstGeneral::FirstGeneral() : ToldActivity("GeneralData") { thankFor<pb::SseActivityFirstRecruitHTake>(); }

Goal FirstGeneral::goal() const {
    // Tested first, so that a set recruit flag can't make a taken reward ready again.
    if (state().takeflag()) return Goal::Taken;
    return state().firstrecruitflag() ? Goal::Ready : Goal::Ahead;
}

General FirstGeneral::general() const {
    General general;
    general.typeId = DBCManager->get("Activity", id).integer("Param0");
    // type() looks up typeId, which must therefore be set before.
    general.nameId = general.type().integer("NameId");
    return general;
}

bool FirstGeneral::take() { return orders.send(pb::SceActivityFirstRecruitHTake()); }

}  // namespace korvalt
