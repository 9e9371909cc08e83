// Measures that a report costs no more to receive in a full mailbox than in a new one.
#include "app/Modules.h"
#include "base/DBCManager.h"
#include "bench/Ratio.h"
#include "engine/Stage.h"
#include "game/mail/MailWindow.h"
#include "host/Log.h"
#include "host/testing/TestFolders.h"
#include "net/Transport.h"
#include "protocol/MessageIds.h"

namespace {

using namespace korvalt;

int lastId = 0;
// The report that receive() hears. fill() makes it ahead, so that building and serializing it
// isn't measured.
std::string next;

// Ids go on counting across refills, so no report repeats an earlier one, and each is a second
// younger than the one before. The forty rounds give it some weight: the last has a harm of 1040
// and a drop of 40.
std::string newReport() {
    pb::SseMailUpdate update;
    auto& mail = *update.add_mail();
    mail.set_id(++lastId);
    mail.set_type(pb::PB_Mail::BattleReport);
    mail.set_time(1'700'000'000 + lastId);
    auto& battle = *mail.mutable_battlereport()->mutable_battle();
    battle.mutable_info()->set_type(pb::PB_BattleProfile::City_Vs_Player);
    battle.mutable_attacker()->mutable_player()->set_name("Ada");
    for (int round = 1; round <= 40; ++round) {
        auto& told = *battle.add_army_vs_army();
        told.set_roundid(round);
        auto& hit = *told.add_hit();
        hit.set_harm(1000 + round);
        hit.set_drop(round);
    }
    return update.SerializeAsString();
}

void hear(const std::string& report) { Transport->unserialize(ID_SseMailUpdate, report); }
void show() {
    engine::stage().step();
    engine::stage().draw();
}

// Receives a report. The file is written after a burst of messages, so that isn't measured.
void receive() {
    hear(next);
    show();
}

// Begins with MailData restored, so that reports of an earlier filling don't count. The step and
// the frame after the messages get their work done before the measured report comes.
template <int count>
void fill() {
    MailData->restoreOriginal();
    for (int i = 0; i < count; ++i) hear(newReport());
    show();
    next = newReport();
}

}  // namespace

int main() {
    host::setDebugFlag(false);
    host::TestFolders folders;
    engine::Stage stage({.headless = true});
    Modules modules;
    makeModules(modules);
    DBCManager->loadAll();
    printRatio("a report among 500 : among 5", 3, receive, receive, fill<500>, fill<5>);
    open<MailWindow>({.tab = 2});
    // Lets a second's worth of steps pass, so that the opening of the window isn't measured with
    // the reports.
    for (int i = 0; i < 60; ++i) stage.step();
    printRatio("the same while the mailbox is open", 3, receive, receive, fill<500>, fill<5>);
}
