#pragma once

#include "game/activity/TimedActivity.h"
#include "protocol/activity.pb.h"
#include "state/General.h"

namespace korvalt {

// A general as a gift, for the first recruit of the highest tier.
class FirstGeneral : public ToldActivity<pb::SseActivityFirstRecruitH> {
public:
    FirstGeneral() : ToldActivity("GeneralData") {}

    bool isFlash() const override { return goal() == Goal::Ready; }
    Goal goal() const;
    General general() const;
    bool take();
};

inline ActivityModule<FirstGeneral> FirstGeneralData;

}  // namespace korvalt
