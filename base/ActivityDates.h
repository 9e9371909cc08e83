#pragma once

#include <cstdint>
#include <optional>

#include "base/Table.h"

namespace korvalt {

// The rows of the table "Activity" that client and server know by name.
struct ActivityId {
    enum : int {
        MonthCard = 1,
        GenerousWeek = 2,
        DailyMeal = 3,
        KingsThanks = 4,
        VipPacks = 5,
        RecruitTasks = 6,
        GiantHunt = 7,
        MagicBoxes = 8,
        FirstGeneral = 9,
        WorldTreasures = 10,
        GrowthPlan = 11,
        BundleSale = 12,
        HarvestFair = 13,
        TreasureDig = 14,
        MoonSupper = 15,
        GatheringContest = 16,
        SlotMachine = 17,
        FragmentExchange = 18,
        GemMarathon = 22,
        PumpkinNight = 23,
        FirstDeeds = 999,
    };
};

// From one moment until just before another.
struct Span {
    std::int64_t start = 0, end = 0;
    bool has(std::int64_t now) const { return start <= now && now < end; }
};

// When a row of the table "Activity" runs for players of a region that opened at that moment, in server
// seconds. Client and server ask this one.
Span activityDates(const Row& row, int region, std::int64_t opened);

// The hours of each day in which there is something to do, as minuteOfDay() tells them. Most activities have
// none.
std::optional<Span> activityHours(const Row& row);

}  // namespace korvalt
