/*
 * Puts the end of the marathon two days before that of its activity: the 8th if that ends on the
 * 10th.
 */
#include "game/activity/GemMarathon/ActGemRunData.h"

#include "base/Dates.h"
#include "game/activity/ActivityData.h"

namespace korvalt {

std::int64_t GemMarathon::end() const {
    constexpr int id = ActivityId::GemMarathon, toLookAt = 2;  // days
    return daysLater(ActivityData->endOf(id), -toLookAt);
}

}  // namespace korvalt
