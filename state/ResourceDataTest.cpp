/*
 * Checks how resources grow from the last message to the present, when `grown` is emitted, and how
 * panels round the amount per hour. The tests set the clock with `ServerTimeData->reset()` and
 * date the messages relative to it, so the seconds that have passed are exact and nothing has to
 * wait.
 */
#include "state/ResourceData.h"

#include "base/ServerTimeData.h"
#include "protocol/player.pb.h"
#include "state/CityRes.h"
#include "state/testing/StateTest.h"

namespace korvalt {
namespace {

using ResourceDataTest = StateTest;

TEST_F(ResourceDataTest, GrowsUpToItsCapacity) {
    struct {
        std::int64_t base, full;
        int speed, seconds;
        std::int64_t value;
    } const cases[] = {
        {90, 100, 3600, 10, 93},    // 0.36 a second, rounded down
        {90, 100, 3600, 100, 100},  // full
        {120, 100, 3600, 10, 120},  // rewards may exceed the capacity
        {90, 100, 3600, -5, 90},    // the device's clock is a little behind
        {0, 100, 3, 10'000, 3},     // as exact as the server
    };
    for (const auto& row : cases) {
        ServerTimeData->reset(1000);
        pb::SseResource message;
        // Dating the message back makes the time pass: with 10 seconds it is dated 990, and 0.36 *
        // 10 = 3.6 turns 90 into 93. With -5 it is dated 1005, after the clock, and nothing may be
        // taken away.
        message.set_update(1000 - row.seconds);
        auto& food = *message.add_res();
        food.set_type(pb::SseResource::FOOD);
        food.set_base(row.base);
        food.set_full(row.full);
        food.set_fspeed(row.speed);
        server.send(message);
        EXPECT_EQ(ResourceData->value(Resource::Food), row.value) << row.seconds;
    }
}

TEST_F(ResourceDataTest, OthersGoOnGrowing) {
    pb::SseResource message;
    auto& store = *message.add_res();
    store.set_base(10);
    store.set_full(1000);
    store.set_fspeed(10'000);
    // Food is type 1 and wood type 2, so food is told at 1050 and wood at 1100. The second message
    // says nothing of food, which has then grown for 50 seconds at 1 a second: 10 + 50 = 60.
    for (const auto type : {pb::SseResource::FOOD, pb::SseResource::WOOD}) {
        ServerTimeData->reset(1000 + 50 * type);
        message.set_update(1000 + 50 * type);
        store.set_type(type);
        server.send(message);
    }
    EXPECT_EQ(ResourceData->value(Resource::Food), 60) << "while only the wood was told anew";
}

TEST_F(ResourceDataTest, TellsOnlyOfChanges) {
    int told = 0;
    const auto watching = ResourceData->grown.subscribe([&] { ++told; });
    // Nothing was sent, so base and capacity are 0 and every value stays 0.
    ResourceData->grow();
    EXPECT_EQ(told, 0);
}

TEST_F(ResourceDataTest, PanelsShowWholeHours) {
    // Rounded to the nearest whole number: 2444 gives 0.2444 * 3600 = 879.84, shown as 880, and 1
    // gives 0.36, shown as 0.
    const std::pair<int, std::int64_t> cases[] = {{3600, 1296}, {1, 0}, {2444, 880}, {2778, 1000}};
    for (const auto& [speed, amount] : cases) EXPECT_EQ(perHour(speed / 10000.0), amount) << speed;
}

}  // namespace
}  // namespace korvalt
