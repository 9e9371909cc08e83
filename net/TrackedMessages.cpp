/*
 * Decides which message ids matter to a player who waits for an answer. One table of flags,
 * indexed by id, is filled from the listed requests, from the answers that answersTo gives for
 * each of them, and from a few messages that end a wait on their own. After that, isTracked only
 * looks up a flag.
 */
#include "net/TrackedMessages.h"

#include <array>

#include "net/Answers.h"
#include "protocol/MessageIds.h"

namespace korvalt {
namespace {

// clang-format off

constexpr MessageId requests[] = {
    ID_SceActivityDigRes, ID_SceActivityDigResRank, ID_SceActivityDigResRankTop,
    ID_SceActivityDigResRewardTake, ID_SceAward, ID_SceChangeName, ID_SceChatUnion, ID_SceChatWorld,
    ID_SceCityBuild, ID_SceCityCancel, ID_SceCityDelete, ID_SceCitySpeed, ID_SceCityUnlockBuildNum,
    ID_SceCityUpgrade, ID_SceDetectMarchIncome, ID_SceDramaAttack, ID_SceDramaReward, ID_SceEnergyFill,
    ID_SceGeneralFree, ID_SceGeneralRecruit, ID_SceGeneralUseExpProp, ID_SceInit, ID_SceLoadShareData,
    ID_SceLoadUserInfo, ID_SceLocateBattleGrid, ID_SceMailSend, ID_SceMarchAttackCity, ID_SceMarchAttackRes,
    ID_SceMarchCallback, ID_SceMarchDefend, ID_SceMarchRelocate, ID_SceMarchSpeed,
    ID_SceMissionAcceptAffair, ID_SceMissionComplete, ID_SceMissionCompleteAffair,
    ID_SceMissionRefreshAffair, ID_SceMissionSpeedAffair, ID_ScePropBuy, ID_ScePropUse, ID_SceSetPushOption,
    ID_SceSoilderCall, ID_SceSoilderCallSpeed, ID_SceSoilderCancel, ID_SceSoilderCancelUpgrade,
    ID_SceSoilderHeal, ID_SceSoilderUpgrade, ID_SceSoilderUpgradeSpeed, ID_SceTakeLottery,
    ID_SceTechnologyCancel, ID_SceTechnologyDevelop, ID_SceTechnologySpeed, ID_SceUnionApply,
    ID_SceUnionBuyProp, ID_SceUnionCancelApply, ID_SceUnionContribute, ID_SceUnionCreate, ID_SceUnionHelp,
    ID_SceUnionHelpRequest, ID_SceUnionPermit, ID_SceUnionQuit, ID_SceUnionRefuse, ID_SceUnionSearch,
    ID_SceUnionSetJob, ID_SceUnionSetNotice, ID_SceWallSpeed, ID_SceLotterySync, ID_SceTowerHistoryLoad,
    ID_SceDetectBattleGrid, ID_SceLoadBattleGrid, ID_SceRankLoad,
    ID_SceWorldBossRankLoad, ID_SceUnionLoadApplyList, ID_SceUnionLoadMemberList,
    ID_SceUnionLoadUnionDetail, ID_SceUnionLoadUnionList, ID_SceUnionLoadCity, ID_SceUnionLoadMessage,
};

// These end a wait too, though they come unasked or answer requests that nobody waits for.
constexpr MessageId answersOnly[] = {
    ID_SseChatPrivate, ID_SseShareInfo, ID_SseSystemNotification, ID_SseShareNotification,
};

// clang-format on

using Ids = std::array<bool, 4096>;

// An answer that belongs to several requests is simply marked again. The ids index the array
// without a check, so a request added to the list, its answers and the entries of answersOnly must
// all be below 4096.
Ids findTracked() {
    Ids ids{};
    for (const MessageId request : requests) {
        ids[request] = true;
        for (const MessageId answer : answersTo(request)) ids[answer] = true;
    }
    for (const MessageId answer : answersOnly) ids[answer] = true;
    return ids;
}

}  // namespace

// The table is built during the first call and kept for the rest of the program. An id of 4096 or
// more gives false before the array is touched.
bool isTracked(MessageId id) {
    static const Ids tracked = findTracked();
    return id < tracked.size() && tracked[id];
}

}  // namespace korvalt
