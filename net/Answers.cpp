#include "net/Answers.h"

#include <google/protobuf/message.h>

#include <algorithm>
#include <string_view>
#include <unordered_map>
#include <utility>

#include "protocol/MessageIds.h"

namespace korvalt {
namespace {

// SceName is answered by SseName. These are answered under another name, some under several.
constexpr std::pair<MessageId, MessageId> otherNames[] = {
    {ID_SceActivityGemRockLoad, ID_SseActivityGemRock},
    {ID_SceActivityLotteryLoad, ID_SseActivityLottery},
    {ID_SceActivityUseGemLoad, ID_SseActivityUseGem},
    {ID_SceActivityVipMagicBoxInit, ID_SseActivityVipMagicBox},
    {ID_SceDetectBattleGrid, ID_SseDetect},
    {ID_SceDetectUserCity, ID_SseDetect},
    {ID_SceLoadBattleField, ID_SseBattleField},
    {ID_SceLoadBattleGrid, ID_SseBattleGrid},
    {ID_SceLoadMail, ID_SseMail},
    {ID_SceLotterySync, ID_SseLottery},
    {ID_ScePowerStarLoad, ID_SsePowerStar},
    {ID_SceRankLoad, ID_SseRankGeneral},
    {ID_SceRankLoad, ID_SseRankHonor},
    {ID_SceRankLoad, ID_SseRankPower},
    {ID_SceRankLoad, ID_SseRankStar},
    {ID_SceRewardMailLoad, ID_SseRewardMail},
    {ID_SceTowerBattleLoad, ID_SseTowerBattle},
    {ID_SceTowerHistoryLoad, ID_SseTowerHistory},
    {ID_SceTowerRankLoad, ID_SseTowerRank},
    {ID_SceUnionLoadApplyList, ID_SseUnionApplyList},
    {ID_SceUnionLoadCity, ID_SseUnionCity},
    {ID_SceUnionLoadMemberList, ID_SseUnionMemberList},
    {ID_SceUnionLoadMessage, ID_SseUnionMessage},
    {ID_SceUnionLoadUnionDetail, ID_SseUnionDetail},
    {ID_SceUnionLoadUnionList, ID_SseUnionList},
    {ID_SceWorldBossRankLoad, ID_SseWorldBossRankList},
};

std::string_view nameOf(MessageId id) {
    switch (id) {
#define MESSAGE(number, name) \
    case number:              \
        return #name;
        KORVALT_MESSAGES(MESSAGE)
#undef MESSAGE
    }
    return {};
}

}  // namespace

bool answers(MessageId answer, MessageId request) {
    const std::string_view asked = nameOf(request), said = nameOf(answer);
    if (!asked.starts_with("Sce") || !said.starts_with("Sse")) return false;
    return asked.substr(3) == said.substr(3) ||
           std::ranges::count(otherNames, std::pair{request, answer}) > 0;
}

int resultOf(const google::protobuf::Message& answer) {
    using google::protobuf::FieldDescriptor;
    // The field "result" of each message type met so far.
    static std::unordered_map<const void*, const FieldDescriptor*> fields;
    const auto* type = answer.GetDescriptor();
    const auto [known, isNew] = fields.try_emplace(type);
    if (isNew) {
        const FieldDescriptor* field = type->FindFieldByName("result");
        if (field && field->cpp_type() == field->CPPTYPE_INT32 && !field->is_repeated())
            known->second = field;
    }
    return known->second ? answer.GetReflection()->GetInt32(answer, known->second) : 0;
}

}  // namespace korvalt
