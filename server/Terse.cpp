/*
 * Decides what a terse server leaves out, by comparing the names of message types with fixed
 * tables. Whole parts of the state can be dropped after a request, or at a login when they are
 * empty; in messages that are sent, single fields are cleared. The tables hold names as text, so a
 * message or field that is renamed has to be renamed here too. Nothing here sends anything: the
 * first functions only answer yes or no, and shorten changes the message that it is given.
 */
#include "server/Terse.h"

#include <algorithm>
#include <iterator>
#include <string_view>

#include "server/Lists.h"
#include "server/rules/WorldMap.h"

namespace korvalt::server {

namespace {

// Sent only at the login and when the client asks for it.
constexpr std::string_view unsaid[] = {
    "SseActivityDayFirstPayLoad",
    "SseActivityGemMarathonLoad",
    "SseActivityGemRock",
    "SseActivityHalloweenLoad",
    "SseActivityLottery",
    "SseActivityMidAutumn",
    "SseActivityNationalDayGiftLoad",
    "SseActivityUseGem",
    "SseActivityVipMagicBox",
    "SseArena",
    "SseLottery",
    "SseStarMap",
    "SseUnionApplyList",
    "SseUnionCity",
    "SseUnionHelpList",
};

// Not sent at the login while they are empty.
constexpr std::string_view unsaidWhenEmpty[] = {"SseMarchIncome", "SseUnionHelpList"};

// Not sent after this request, but when anything else has changed the part.
constexpr struct {
    // Rows are needed where the names don't follow the pattern in goesWithoutSaying: for
    // "SseActivityDigRes" that gives "SceActivityDigResTake", which isn't
    // "SceActivityDigResRewardTake". A request may have several rows, one for each part.
    std::string_view request, part;
} understood[] = {
    {"SceActivityDigResRewardTake", "SseActivityDigRes"},
    {"SceActivityFindFortuneDig", "SseActivityFindFortune"},
    {"SceActivityVipRewardTake", "SseActivityFirstPay"},
    {"SceDramaAttack", "SseDrama"},
    {"SceDramaReward", "SseDrama"},
    {"SceEquipmentActive", "SseEquipment"},
    {"SceGeneralFree", "SseEquipment"},  // the pieces that he wore
    {"SceGeneralFree", "SseGeneral"},
    {"ScePreferentCardUse", "SsePreferentCard"},
    {"SceUnionApply", "SseUnion"},
    {"SceUnionCancelApply", "SseUnion"},
    {"SceUnionContribute", "SseUnion"},
    {"SceUnionHelpRequest", "SseUnion"},
    {"SceUnionPermit", "SseUnion"},
    {"SceUnionQuit", "SseUnion"},
    {"SceUnionRefuse", "SseUnion"},
    {"SceUnionSetJob", "SseUnion"},
    {"SceUnionSetNotice", "SseUnion"},
};

// A field, by its name in the .proto file, that shorten clears in messages of this type.
struct Unread {
    std::string_view message, field;
};
// Every field must exist in its message: FindFieldByName gives null for an unknown name, and
// shorten hands the result straight to ClearField.
constexpr Unread unread[] = {
    {"SseActivityDigResRank", "type"},
    {"SseActivityDigResRewardTake", "subType"},
    {"SseActivityDigResRewardTake", "type"},
    {"SseActivityFindFortune", "updateDate"},
    {"SseActivityFindFortuneDig", "type"},
    {"SseActivityGemRock", "lastRockDate"},
    {"SseActivityHalloweenMake", "index"},
    {"SseActivityNationalDayGiftTake", "giftType"},
    {"SseActivityUseGem", "date"},
    {"SseAward", "propIndex"},
    {"SseCityBuild", "id"},
    {"SseCityBuild", "type"},
    {"SseCityCancel", "id"},
    {"SseCityDelete", "id"},
    {"SseCityUpgrade", "id"},
    {"SseDramaReward", "chapterId"},
    {"SseEquipmentActive", "equipmentId"},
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
    {"SseTakeLottery", "type"},
    {"SseTechnologyCancel", "id"},
    {"SseTower", "startTime"},
    {"SseUnionApply", "id"},
    {"SseUnionCancelApply", "id"},
    {"SseUnionHelpRequest", "id"},
    {"SseUnionHelpRequest", "type"},
    {"SseUnionPermit", "uid"},
    {"SseUnionRefuse", "uid"},
    {"SseUnionSetJob", "job"},
    {"SseUnionSetJob", "uid"},
};

}  // namespace

bool goesWithoutSaying(const google::protobuf::Descriptor& part) {
    return std::ranges::count(unsaid, std::string_view(part.name())) > 0;
}

// One reason of four is enough: the recall of the home defence, a request named after the part, a
// part that is left out after any request, or a row in understood.
bool goesWithoutSaying(const google::protobuf::Descriptor& part, const google::protobuf::Message& request) {
    // Who defends the city leaves his post at once, while other armies have to say when they will be back.
    const auto* back = dynamic_cast<const pb::SceMarchCallback*>(&request);
    // The cast gives null for any other request, so the id is read only from a recall.
    if (back && back->marchid() == homeDefence && part.name() == "SseMarch") return true;
    const std::string& asked = request.GetDescriptor()->name();
    // The answer to "SceGiftTake" is enough to know what is left in "SseGift".
    const bool isTaking = asked == "Sce" + part.name().substr(3) + "Take";
    return isTaking || goesWithoutSaying(part) || std::ranges::any_of(understood, [&](const auto& pair) {
               return pair.part == part.name() && pair.request == asked;
           });
}

// Empty means that the part would serialize to no bytes. That alone isn't enough: other parts are
// sent even when empty, so the type must be in the table as well.
bool isNothingToSay(const google::protobuf::Message& part) {
    return part.ByteSizeLong() == 0 &&
           std::ranges::count(unsaidWhenEmpty, std::string_view(part.GetDescriptor()->name())) > 0;
}

// Works in place, so whoever still needs the full message has to pass a copy.
void shorten(google::protobuf::Message& message) {
    const auto& type = *message.GetDescriptor();
    const auto leaveOut = [&](const auto* field) { message.GetReflection()->ClearField(&message, field); };
    for (const Unread& leftOut : unread)
        if (leftOut.message == type.name()) leaveOut(type.FindFieldByName(std::string(leftOut.field)));
    // Covers every answer that ends with "Take", such as "SseGiftTake", without a row for each.
    // Fields with other names, like "subType", still need one, and so does "SseTakeLottery", which
    // only has the word in the middle.
    if (const auto* taken = type.FindFieldByName("id"); taken && type.name().ends_with("Take"))
        leaveOut(taken);
    // Of a new alliance hall there is nothing to tell.
    if (auto* city = dynamic_cast<pb::SseUnionCity*>(&message)) {
        if (city->level() == 1) city->clear_level();
        // With no negative values the sum is 0 only if both are: level 0 with progress 30 stays,
        // and so does level 2 with progress 0.
        removeIf(city->mutable_tech(),
                 [](const auto& technology) { return technology.level() + technology.progress() == 0; });
    }
}

}  // namespace korvalt::server
