#include "net/TrackedMessages.h"

#include <array>

namespace korvalt {
namespace {

// clang-format off

// SceName is answered by SseName.
#define SAME_NAMES(PAIR) \
    PAIR(ActivityDigRes) PAIR(ActivityDigResRank) PAIR(ActivityDigResRankTop) \
    PAIR(ActivityDigResRewardTake) PAIR(Award) PAIR(ChangeName) PAIR(ChatUnion) PAIR(ChatWorld) \
    PAIR(CityBuild) PAIR(CityCancel) PAIR(CityDelete) PAIR(CitySpeed) PAIR(CityUnlockBuildNum) \
    PAIR(CityUpgrade) PAIR(DetectMarchIncome) PAIR(DramaAttack) PAIR(DramaReward) PAIR(EnergyFill) \
    PAIR(GeneralFree) PAIR(GeneralRecruit) PAIR(GeneralUseExpProp) PAIR(Init) PAIR(LoadShareData) \
    PAIR(LoadUserInfo) PAIR(LocateBattleGrid) PAIR(MailSend) PAIR(MarchAttackCity) PAIR(MarchAttackRes) \
    PAIR(MarchCallback) PAIR(MarchDefend) PAIR(MarchRelocate) PAIR(MarchSpeed) \
    PAIR(MissionAcceptAffair) PAIR(MissionComplete) PAIR(MissionCompleteAffair) \
    PAIR(MissionRefreshAffair) PAIR(MissionSpeedAffair) PAIR(PropBuy) PAIR(PropUse) PAIR(SetPushOption) \
    PAIR(SoilderCall) PAIR(SoilderCallSpeed) PAIR(SoilderCancel) PAIR(SoilderCancelUpgrade) \
    PAIR(SoilderHeal) PAIR(SoilderUpgrade) PAIR(SoilderUpgradeSpeed) PAIR(TakeLottery) \
    PAIR(TechnologyCancel) PAIR(TechnologyDevelop) PAIR(TechnologySpeed) PAIR(UnionApply) \
    PAIR(UnionBuyProp) PAIR(UnionCancelApply) PAIR(UnionContribute) PAIR(UnionCreate) PAIR(UnionHelp) \
    PAIR(UnionHelpRequest) PAIR(UnionPermit) PAIR(UnionQuit) PAIR(UnionRefuse) PAIR(UnionSearch) \
    PAIR(UnionSetJob) PAIR(UnionSetNotice) PAIR(WallSpeed)

// Answered under another name, one request a line.
constexpr MessageId otherNames[] = {
    ID_SceLotterySync, ID_SseLottery,
    ID_SceTowerHistoryLoad, ID_SseTowerHistory,
    ID_SceDetectBattleGrid, ID_SseDetect,
    ID_SceLoadBattleField, ID_SseBattleField,
    ID_SceLoadBattleGrid, ID_SseBattleGrid,
    ID_SceRankLoad, ID_SseRankHonor, ID_SseRankPower, ID_SseRankStar, ID_SseRankGeneral,
    ID_SceWorldBossRankLoad, ID_SseWorldBossRankList,
    ID_SceUnionLoadApplyList, ID_SseUnionApplyList,
    ID_SceUnionLoadMemberList, ID_SseUnionMemberList,
    ID_SceUnionLoadUnionDetail, ID_SseUnionDetail,
    ID_SceUnionLoadUnionList, ID_SseUnionList,
    ID_SceUnionLoadCity, ID_SseUnionCity,
    ID_SceUnionLoadMessage, ID_SseUnionMessage,
};

// They answer requests for which nobody waits, or come unasked, and end a wait all the same.
constexpr MessageId answersOnly[] = {ID_SseChatPrivate, ID_SseShareInfo, ID_SseSystemNotification, ID_SseShareNotification};

// clang-format on

constexpr auto tracked = [] {
    std::array<bool, 4096> ids{};
#define PAIR(name) ids[ID_Sce##name] = ids[ID_Sse##name] = true;
    SAME_NAMES(PAIR)
#undef PAIR
    for (MessageId id : otherNames) ids[id] = true;
    for (MessageId id : answersOnly) ids[id] = true;
    return ids;
}();

}  // namespace

bool isTracked(MessageId id) { return id < tracked.size() && tracked[id]; }

}  // namespace korvalt
