#include "state/ResourceData.h"

#include "base/ServerTimeData.h"
#include "protocol/player.pb.h"
#include "state/CityRes.h"
#include "state/testing/StateTest.h"

namespace korvalt {
namespace {

using ResourceDataTest = StateTest;

TEST_F(ResourceDataTest, GrowsUpToItsCapacity) {
    using Room = ResourceModel::Room;
    struct {
        std::int64_t base, full;
        int speed, seconds;
        std::int64_t value;
        ResourceModel::Room room;
    } const cases[] = {
        {90, 100, 3600, 10, 93, Room::Little},  // 0.36 a second, rounded down
        {90, 100, 3600, 100, 100, Room::None},  // full
        {120, 100, 3600, 10, 120, Room::None},  // rewards may exceed the capacity
        {90, 100, 3600, -5, 90, Room::Little},  // the device's clock is a little behind
        {599, 1000, 0, 10, 599, Room::Plenty}, {0, 0, 0, 10, 0, Room::Plenty},
    };
    for (const auto& row : cases) {
        ServerTimeData->reset(1000);
        pb::SseResource message;
        message.set_update(1000 - row.seconds);
        auto& food = *message.add_res();
        food.set_type(pb::SseResource::FOOD);
        food.set_base(row.base);
        food.set_full(row.full);
        food.set_fspeed(row.speed);
        server.send(message);
        EXPECT_EQ(ResourceData->value(Resource::Food), row.value) << row.seconds;
        EXPECT_EQ(ResourceData->room(Resource::Food), row.room) << row.value;
    }
}

TEST_F(ResourceDataTest, TellsOnlyOfChanges) {
    int told = 0;
    const auto watching = ResourceData->grown.subscribe([&] { ++told; });
    ResourceData->grow();
    EXPECT_EQ(told, 0);
}

TEST_F(ResourceDataTest, PanelsShowWholeHours) {
    const std::pair<int, std::int64_t> cases[] = {{3600, 1296}, {1, 0}, {2777, 999}, {2778, 1000}};
    for (const auto& [speed, amount] : cases) EXPECT_EQ(perHour(speed / 10000.0), amount) << speed;
}

}  // namespace
}  // namespace korvalt
