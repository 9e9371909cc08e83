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

// The generals who leave, their souls, and what they wore.
constexpr std::string_view unsaidOfTheDismissed[] = {"SseEquipment", "SseGeneral"};

struct Unread {
    std::string_view message, field;
};
constexpr Unread unread[] = {
    {"SseActivityLotteryTake", "id"},
    {"SseActivityUseGem", "date"},
    {"SseActivityUseGemTake", "id"},
    {"SseAward", "propIndex"},
    {"SseCityBuild", "id"},
    {"SseCityBuild", "type"},
    {"SseCityCancel", "id"},
    {"SseCityDelete", "id"},
    {"SseCityUpgrade", "id"},
    {"SseGeneralFree", "id"},
    {"SseGeneralRecruit", "tagId"},
    {"SseMissionAcceptAffair", "id"},
    {"SseMissionComplete", "id"},
    {"SseMissionCompleteAffair", "id"},
    {"SseMissionGiveUpAffair", "id"},
    {"SseMissionResetAffair", "id"},
    {"SseMissionSpeedAffair", "id"},
    {"SsePropBuy", "buyType"},
    {"SsePropBuy", "index"},
    {"SsePropBuy", "num"},
    {"SsePropUse", "index"},
    {"SseSkillUpgrade", "id"},
    {"SseSoilderCancel", "id"},
    {"SseSoilderCancelUpgrade", "id"},
    {"SseStarMapPointLoad", "pointid"},
    {"SseStarMapPointOpt", "actVal"},
    {"SseStarMapPointOpt", "pointId"},
    {"SseStarMapPointOpt", "resetVal"},
    {"SseStarMapPointOpt", "type"},
    {"SseStarMapPointValueOpt", "pointId"},
    {"SseStarMapPointValueOpt", "type"},
    {"SseTechnologyCancel", "id"},
};

}  // namespace

bool goesWithoutSaying(const google::protobuf::Descriptor& part,
                       const google::protobuf::Descriptor& request) {
    return std::ranges::count(unsaid, std::string_view(part.name())) > 0 ||
           (request.name() == "SceGeneralFree" &&
            std::ranges::count(unsaidOfTheDismissed, std::string_view(part.name())) > 0);
}

void shorten(google::protobuf::Message& message) {
    const auto& type = *message.GetDescriptor();
    for (const Unread& leftOut : unread)
        if (leftOut.message == type.name())
            message.GetReflection()->ClearField(&message, type.FindFieldByName(std::string(leftOut.field)));
}

}  // namespace korvalt::server
