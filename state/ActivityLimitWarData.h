#pragma once

#include "base/Module.h"
#include "base/Table.h"
#include "protocol/activity.pb.h"
#include "state/TimedActivity.h"

namespace korvalt {

// Gems for the first deeds of a new lord: the rows of "LimitFight".
class FirstDeeds : public ToldActivity<pb::SseNewUserMission> {
public:
    FirstDeeds();

    static constexpr int id = 999;

    bool isFlash() const override { return state().canaward_size() > 0; }
    Goal goal(const Row& deed) const;
    int getAlreadyGetGemNum() const;
    int getActivityAllGemNum() const;
    bool take(int deed);

private:
    void told() override;
};

inline constinit Module<FirstDeeds> ActivityLimitWarData;

}  // namespace korvalt
