#include "game/mail/Mails.h"

#include "base/Config.h"
#include "base/DBCManager.h"
#include "base/Format.h"
#include "base/GameData.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

using Battle = pb::PB_BattleProfile;

const char* windowOf(const pb::PB_Mail& mail) {
    switch (mail.type()) {
        case pb::PB_Mail::BattleReport:
            return "BattleReportWindow";
        case pb::PB_Mail::DetectReport:
            return "DetectReportWindow";
        case pb::PB_Mail::BackCityReport:
            return "ResourceReportWindow";
        default:
            return "SingleMailwindow";
    }
}

std::string resourcePoint(const Row& row) {
    return text("KV_MAIL_PLACE", text(worldResource(row.integer("Type"))), row.integer("Level"));
}

bool isOwn(const Battle::Force& side) { return side.player().uid() == Config->uid(); }

// Whom the player has fought: "attack on Ann". Empty where that isn't told.
std::string opponent(const Battle& battle) {
    const int place = battle.info().resid();
    if (battle.info().type() == Battle::WorldBoss) {
        const Row boss = DBCManager->get("WorldBoss", place);
        return text("KV_MAIL_ATTACK",
                    text("KV_MAIL_PLACE", text(boss.text("BossName")), boss.integer("BossLevel")));
    }
    if (battle.info().type() == Battle::Res_Vs_Npc)
        if (const Row row = DBCManager->get("Resource", place))
            return text("KV_MAIL_ATTACK", resourcePoint(row));
    const bool attacked = isOwn(battle.attacker());
    const std::string& name = (attacked ? battle.defender() : battle.attacker()).player().name();
    return name.empty() ? "" : text(attacked ? "KV_MAIL_ATTACK" : "KV_MAIL_ATTACKED", name);
}

const char* kindOf(const Battle::Info& battle) {
    if (battle.forceattack()) return "KV_QG_BattleReport";
    return battle.type() == Battle::City_Vs_HelpDefned ? "KV_Help_BattleReport" : "KV_BattleReport";
}

std::string about(const std::string& kind, const std::string& subject) {
    return subject.empty() ? kind : text("KV_MAIL_ABOUT", kind, subject);
}

}  // namespace

void openMail(const pb::PB_Mail& mail) {
    const int id = mail.id();  // the window may be the last that holds it
    if (openWindow(windowOf(mail), {.letter = id})) MailData->markRead(id);
}

bool isAttack(const pb::PB_Mail& mail) {
    const Battle& battle = mail.battlereport().battle();
    return mail.type() == pb::PB_Mail::BattleReport && battle.info().type() != Battle::WorldBoss &&
           battle.info().type() != Battle::Res_Vs_Npc && !isOwn(battle.attacker());
}

std::string senderOf(const pb::PB_Mail& mail) {
    return mail.type() == pb::PB_Mail::Text ? mail.text().sendername() : text("KV_System_Mail");
}

std::string titleOf(const pb::PB_Mail& mail) {
    switch (mail.type()) {
        case pb::PB_Mail::Text:
            return mail.text().title();
        case pb::PB_Mail::SystemText:
        case pb::PB_Mail::SystemReward:
            return restr(mail.systemtext().title());
        case pb::PB_Mail::BattleReport:
            return about(text(kindOf(mail.battlereport().battle().info())),
                         opponent(mail.battlereport().battle()));
        case pb::PB_Mail::DetectReport: {
            const auto& report = mail.detectreport();
            const Row row = DBCManager->get("Resource", report.restype());
            return about(text("KV_DetectReport"),
                         row ? resourcePoint(row) : text("KV_MAIL_PLACE", report.name(), report.level()));
        }
        case pb::PB_Mail::BackCityReport: {
            const auto& gathered = mail.backcityreport().resource();
            const auto place = gathered.empty() ? "" : worldResource(gathered[0].type());
            return about(text("KV_ResourceReport"), place.empty() ? "" : text(place));
        }
    }
    return {};
}

}  // namespace korvalt
