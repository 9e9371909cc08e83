#include "server/Terse.h"

#include <algorithm>
#include <iterator>
#include <string_view>

namespace korvalt::server {

namespace {

constexpr std::string_view unsaid[] = {
    "SseActivityGemRock",
    "SseActivityLottery",
    "SseActivityUseGem",
    "SseStarMap",
};

struct Unread {
    std::string_view message, field;
};
constexpr Unread unread[] = {
    {"SseActivityLotteryTake", "id"},       {"SseActivityUseGem", "date"},
    {"SseActivityUseGemTake", "id"},        {"SseStarMapPointLoad", "pointid"},
    {"SseStarMapPointOpt", "actVal"},       {"SseStarMapPointOpt", "pointId"},
    {"SseStarMapPointOpt", "resetVal"},     {"SseStarMapPointOpt", "type"},
    {"SseStarMapPointValueOpt", "pointId"}, {"SseStarMapPointValueOpt", "type"},
};

}  // namespace

bool goesWithoutSaying(const google::protobuf::Descriptor& part) {
    return std::ranges::count(unsaid, std::string_view(part.name())) > 0;
}

void shorten(google::protobuf::Message& message) {
    const auto& type = *message.GetDescriptor();
    for (const Unread& leftOut : unread)
        if (leftOut.message == type.name())
            message.GetReflection()->ClearField(&message, type.FindFieldByName(std::string(leftOut.field)));
}

}  // namespace korvalt::server
