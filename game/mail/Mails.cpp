/*
 * Turns a mail into what the player sees of it: a window, a title, a sender and an outcome.
 * openMail() picks the window by the mail's type, and reports from MailData->scouted take the same
 * path as soon as they are announced. The other two listeners react to server messages: one thanks
 * the player for taken items, the other opens a shared battle straight from the message, without
 * going through openMail().
 */
#include "game/mail/Mails.h"

#include "base/DBCManager.h"
#include "base/Format.h"
#include "base/GameData.h"
#include "game/Listener.h"
#include "game/mail/BattleReportWindow.h"
#include "net/Transport.h"
#include "ui/Rewards.h"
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

// "Attack on Ann"
std::string titleOf(const Battle& battle) {
    const ToldBattle told(battle);
    const std::string opponent = told.opponent();
    if (opponent.empty()) return phrase("KV_BattleReport");
    std::string key = told.attacked() ? "KV_MAIL_ATTACK" : "KV_MAIL_ATTACKED";
    // The first match wins, so a forced attack is told as such even when helpers defend. An
    // unforced attack by the player on helpers gives "KV_MAIL_ATTACK.help".
    if (battle.info().forceattack())
        key += ".force";
    else if (battle.info().type() == Battle::City_Vs_HelpDefned)
        key += ".help";
    else if (told.atPoint())
        key += ".point";
    return phrase(key, opponent);
}

}  // namespace

void openMail(const pb::PB_Mail& mail) {
    const int id = mail.id();  // copied, since opening the window may destroy the mail
    // Only a window that did open marks the mail as read; otherwise it stays unread.
    if (openWindow(windowOf(mail), {.letter = id})) MailData->markRead(id);
}

const Listener scouts([] {
    return MailData->scouted.subscribe([](const Mail& report) { openMail(*report); });
});
const Listener gifts([] {
    return Transport->on([](const pb::SseMailItemTake& answer) {
        if (answer.result() == 0) thank(phrase("KV_MAIL_TAKEN"));
    });
});
const Listener sharers([] {
    return Transport->on([](const pb::SseLoadShareData& shared) {
        const auto& battle = shared.battlesharedata();
        if (shared.result() == 0 && shared.infotype() == pb::SceShareInfo::Battle)
            open<BattleReportWindow>(battle.battleprofile(), battle.uid());
    });
});

bool isAttack(const pb::PB_Mail& mail) {
    const Battle& battle = mail.battlereport().battle();
    // ToldBattle::attacked() is true when the player was the attacker, hence the negation. Fights
    // against the world boss and Res_Vs_Npc don't count as attacks on the player.
    return mail.type() == pb::PB_Mail::BattleReport && battle.info().type() != Battle::WorldBoss &&
           battle.info().type() != Battle::Res_Vs_Npc && !ToldBattle(battle).attacked();
}

std::string outcomeOf(const pb::PB_Mail& mail) {
    const Battle& battle = mail.battlereport().battle();
    // A fight against the world boss is treated like mail without a battle: it has no outcome.
    if (mail.type() != pb::PB_Mail::BattleReport || battle.info().type() == Battle::WorldBoss) return "";
    return ToldBattle(battle).won() ? "KV_TEXTMARK_blood_war_win" : "KV_TEXTMARK_blood_war_lost";
}

std::string senderOf(const pb::PB_Mail& mail) {
    return mail.type() == pb::PB_Mail::Text ? mail.text().sendername() : phrase("KV_System_Mail");
}

std::string titleOf(const pb::PB_Mail& mail) {
    switch (mail.type()) {
        case pb::PB_Mail::Text:
            return mail.text().title();
        case pb::PB_Mail::SystemText:
        case pb::PB_Mail::SystemReward:
            return toldText(mail.systemtext().title());
        case pb::PB_Mail::BattleReport:
            return titleOf(mail.battlereport().battle());
        case pb::PB_Mail::DetectReport: {
            const auto& report = mail.detectreport();
            // Only a resource point has a row here. For a city the title falls back to the name
            // and level in the report.
            const Row place = DBCManager->get("Resource", report.restype());
            return phrase("KV_MAIL_SCOUTED",
                          place ? placeName(place) : phrase("KV_LEVEL_OF", report.name(), report.level()));
        }
        case pb::PB_Mail::BackCityReport: {
            const auto& gathered = mail.backcityreport().resource();
            if (gathered.empty()) return phrase("KV_ResourceReport");
            // The first resource stands for the whole load and names the kind of place it came
            // from.
            return phrase("KV_MAIL_GATHERED", phrase(worldResource(gathered[0].type())));
        }
    }
    return {};
}

}  // namespace korvalt
