/*
 * Turns server messages and changes in the models into short lines, dialogs and sounds. The
 * constructor makes all the subscriptions, and the object holds them, so it has to live as long as
 * the player should be told. Most of them need nothing but the message itself. Only the warning of
 * a full store has state: the item used last waits in used_ until the next update of the
 * resources, because the answer and the new amount can come in either order.
 */
#include "game/Announcer.h"

#include <algorithm>
#include <string>
#include <utility>

#include "base/DBCManager.h"
#include "base/Language.h"
#include "base/LocalStore.h"
#include "base/Sound.h"
#include "game/battle/ToldBattle.h"
#include "game/city/LevelUp.h"
#include "game/mail/Mails.h"
#include "game/main/MainScreen.h"
#include "game/union/UnionMemberDialog.h"
#include "net/Transport.h"
#include "protocol/attack.pb.h"
#include "protocol/city.pb.h"
#include "protocol/general.pb.h"
#include "protocol/item.pb.h"
#include "protocol/share.pb.h"
#include "protocol/technology.pb.h"
#include "protocol/world.pb.h"
#include "state/CityData.h"
#include "state/CityRes.h"
#include "state/MailData.h"
#include "state/SoilderData.h"
#include "state/StarMapData.h"
#include "state/StorageData.h"
#include "state/TechnologyData.h"
#include "state/UnionHelpData.h"
#include "ui/AlertMsg.h"
#include "ui/BaseWindow.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

// By its uses below, reply() answers what the player has just asked for, and tell() brings news
// that he may not expect.
void reply(const std::string& message) { AlertMsg->showFloatMsg(message); }
void tell(const std::string& message) { AlertMsg->showNews(message); }

// Warns that this item has filled its store, once for each capacity that the store has.
void tellFullStore(const Row& item) {
    // An item whose type has no row in cityRes fills no store and is passed over.
    const auto row = std::ranges::find(cityRes, item.integer("type"), &ResourceRow::pType);
    if (row == std::end(cityRes)) return;
    const ResourceModel::Store& store = (*ResourceData)[row->resource];
    // isFirstTime() has to stand last, since asking it uses up the one warning. The capacity is
    // part of the mark: a store that was full at 1000 warns again once it is full at 2000.
    if (store.full > 0 && store.value >= store.full && isFirstTime(row->type + std::to_string(store.full)))
        AlertMsg->showDialog({"KV_RES_EXPAND_TIP", phrase(row->name), phrase(row->upgradeTarget)});
}

// A fight on the map, which the player may not have watched.
void tellOfBattle(const Mail& report) {
    const pb::PB_BattleProfile& battle = report->battlereport().battle();
    // A report without an outcome gives no line.
    if (outcomeOf(*report).empty()) return;
    const ToldBattle told(battle);
    const bool hitPoint = battle.info().type() == pb::PB_BattleProfile::Res_Vs_Npc;
    // The order of the questions matters. A fight against the holders of a point comes first,
    // whoever attacked. A lost army at a point is asked for before the resources, since its report
    // may list some too, and yet no city was plundered.
    const char* key = hitPoint          ? (told.won() ? "KV_TOLD_POINT_WON" : "KV_TOLD_POINT_LOST")
                      : told.attacked() ? (told.won() ? "KV_TOLD_ATTACK_WON" : "KV_TOLD_ATTACK_LOST")
                      : told.won()      ? "KV_TOLD_DEFENCE_WON"
                      : told.atPoint()  ? "KV_TOLD_POINT_GONE"
                      : battle.resource().empty() ? "KV_TOLD_DEFENCE_LOST"
                                                  : "KV_TOLD_PLUNDERED";
    tell(phrase(key, told.opponent()));
}

void tellOfAlliance(UnionModel::News news) {
    const std::string& alliance = UnionData->own().name();
    switch (news) {
        case UnionModel::News::Founded:
            // This dialog can't be cancelled, so the way on is its button, which opens the window
            // of the alliance.
            AlertMsg->showDialog({"alliance_create", alliance},
                                 {.ok = [] { openWindow("UnionManager"); }, .cancelable = false});
            return;
        case UnionModel::News::LetIn:
            return tell(phrase("KV_UNION_LET_IN", alliance));
        case UnionModel::News::TurnedDown:
            return tell(phrase("KV_UNION_TURNED_DOWN"));
        case UnionModel::News::OtherJob:
            return tell(phrase("KV_UNION_OTHER_JOB", jobName(UnionData->job())));
        case UnionModel::News::Expelled:
            return void(AlertMsg->showDialog("KV_UNION_LEFT"));
    }
}

}  // namespace

// The key is kept as a bare pointer, so it must outlive the subscription, as a literal does. The
// phrase is looked up when the answer comes. A result other than 0 says nothing here.
template <class Answer>
void Announcements::tellSuccess(const char* key) {
    hold(Transport->on<Answer>([key](const Answer& answer) {
        if (answer.result() == 0) reply(phrase(key));
    }));
}

Announcements::Announcements() {
    hold(Transport->on([](const pb::SseCityUpdate& update) {
        if (update.constructionupdate_size() > 0) playEffect("sound/20.mp3");
    }));
    // A field speaks at level 1, any building above level 1 at most, so one completion never gives
    // two lines. Level 1 of a building that isn't a field stays silent.
    watch(CityData->finished, [](const Construction& built) {
        if (isField(built.type) && built.level == 1)
            tell(phrase("KV_WILD_BUILD_SUCCESS", titleOf(built.type)));
        // Unless a window covers the city, the board itself tells that a building has gained a level.
        if (built.level > 1 && DialogManager->find<BaseWindow>()) tell(levelUpText(built));
    });

    // The lambda takes no message, so its type has to be named here; elsewhere it follows from the
    // parameter.
    hold(Transport->on<pb::SseTechnologyUpdate>([] { playEffect("sound/21.mp3"); }));
    watch(TechnologyData->finished, [](Technology type) {
        tell(phrase("technology_train_complete", phrase(TechnologyData->row(type).text("Name"))));
    });

    watch(SoilderData->trainingFinished, [] { tell(phrase("soldier_build_complete")); });
    watch(SoilderData->trainingCancelled, [] { reply(phrase("soldier_build_Cancel_complete")); });

    tellSuccess<pb::SseCityUnlockBuildNum>("KV_VIP_BUY_BUILD_COUNT_OK");
    tellSuccess<pb::SsePropBuy>("KV_BUY_PROP_SUCCESS");
    tellSuccess<pb::SseSkillUpgrade>("Skill_upgrade_success");
    tellSuccess<pb::SseSkillReset>("Skill_reset_success");
    tellSuccess<pb::SseGeneralFree>("KV_EXILE_SUCCESSFUL");
    tellSuccess<pb::SseGeneralUseExpProp>("KV_USE_EXP_SUCCESS");
    tellSuccess<pb::SseMarchDefend>("KV_ARMY_Defend");
    tellSuccess<pb::SseEquipmentUpgrade>("KV_EQUIP_ENHANCE_SUCCESS");
    tellSuccess<pb::SseShareInfo>("System_Msg_Success");
    tellSuccess<pb::SseUnionContribute>("KV_UNION_CONTRIBUTE_SUCCESS1");
    // Whatever isn't Replace reads as having given up the choice.
    watch(StarMapData->chosen, [](StarMapModel::Choice choice) {
        reply(phrase(choice == StarMapModel::Choice::Replace ? "KV_ReplaceSucess" : "KV_GiveUpSucess"));
    });
    watch(MailData->arrived, tellOfBattle);
    watch(MailData->uncertain, [](const std::string& lord) {
        AlertMsg->showDialog({"KV_MAIL_UNCERTAIN", lord});
    });
    watch(StorageData->used, [this](int item) {
        // Kept for the next update of the resources, in case the amount comes after this answer.
        // If both checks find the store full, the mark in tellFullStore() lets only the first one
        // warn.
        used_ = DBCManager->get("Prop", item);
        reply(phrase("KV_USE_PROP_SUCCESS", phrase(used_.text("Name"))));
        tellFullStore(used_);  // the new amount may have come before this answer
    });
    hold(Transport->on([](const pb::SseMarchRelocate& answer) {
        if (answer.result() != 0) return;
        // In the world the map shows the new place too, so a short line is enough.
        if (Ui->isInWorld())
            reply(phrase("KV_Relocate_Success", answer.x(), answer.y()));
        else
            AlertMsg->showDialog({"KV_Relocate_Success", answer.x(), answer.y()});
    }));
    // The exchange empties used_, so only the first update after a use is laid to that item. A
    // store that fills later by other means gives no warning.
    watch(ResourceData->updated, [this] { tellFullStore(std::exchange(used_, {})); });
    // Not a case for tellSuccess(), since a refusal has a text of its own here.
    hold(Transport->on([](const pb::SseUnionBuyProp& answer) {
        reply(phrase(answer.result() == 0 ? "KV_BUY_PROP_SUCCESS" : "KV_BUY_ITEM_FAILURE"));
    }));
    watch(UnionData->news, tellOfAlliance);
    watch(UnionHelpData->asked, [] { reply(phrase("KV_UNION_HELP_REQUEXT_SUCCESS")); });
    // Help for work that nameOf() can't name is passed over.
    watch(UnionHelpData->received, [](const pb::SseUnionHelpResultNotice& notice) {
        const std::string work = nameOf(notice);
        if (!work.empty()) tell(phrase("KV_UNION_HELPME_REQUEST", notice.supplier(), work));
    });
    // Three helps are told as 3 and 15 minutes, none as a failure.
    watch(UnionHelpData->helped, [](int count) {
        constexpr int minutes = 5;  // saved by each help
        if (count > 0)
            AlertMsg->showDialog({"help_succes", count, count * minutes});
        else
            AlertMsg->showDialog("help_failed");
    });
    hold(Transport->on<pb::SseEquipmentCapacityFull>([] { tell(phrase("KV_EQUIP_FULL")); }));
}

}  // namespace korvalt
