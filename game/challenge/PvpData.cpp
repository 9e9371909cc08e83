/*
 * Holds what the server has told of the arena: the player's own standing and rivals, the ranking,
 * one fighter's profile, and the battle reports. The ask methods send requests, and the handlers
 * set up in the constructor or passed along with a request store the answers and signal the
 * change. Reports and the record of avenged ones are also kept in user files, which are read once,
 * before anything is added to them. After an attack the standing is asked for anew, so the
 * battle's answer isn't used to work it out.
 */
#include "game/challenge/PvpData.h"

#include <algorithm>

#include "base/Config.h"
#include "base/DBCManager.h"
#include "base/Dates.h"
#include "base/GameData.h"
#include "base/IconsConfig.h"
#include "base/Language.h"
#include "base/ServerTimeData.h"
#include "game/battle/SceneBattle.h"
#include "game/battle/ToldBattle.h"
#include "net/Transport.h"
#include "state/ToldGeneral.h"
#include "state/VipData.h"

namespace korvalt {
namespace {

constexpr const char *reportFile = "pvpBattleData", *revengeFile = "pvpRevengeData";
constexpr int rowsOfRanking = 10, day = 24 * 3600;

// A robot's uid is its id in the table.
Row robotOf(const std::string& uid) { return DBCManager->get("ArenaRobot", std::atoi(uid.c_str())); }

void fillWith(const Row& robot, Fighter& fighter) {
    fighter.robot = robot;
    fighter.name = phrase(robot.text("BossName"));
    fighter.level = robot.integer("BossLevel");
    fighter.power = robot.integer("Power");
}

template <class Items>
std::vector<Fighter> fightersOf(const Items& items) {
    std::vector<Fighter> fighters;
    for (const auto& item : items) {
        Fighter& fighter = fighters.emplace_back(Fighter{.uid = item.uid(),
                                                         .name = item.name(),
                                                         .place = item.rank(),
                                                         .score = item.score(),
                                                         .level = item.level(),
                                                         .power = item.power()});
        fighter.general = {.typeId = item.typeid_(), .nameId = item.nameid(), .stars = item.slevel()};
        // Both ids being 0 marks a robot. Its name, level and power are then taken from the table
        // in place of those in the message; place and score stay.
        if (item.typeid_() == 0 && item.nameid() == 0) fillWith(robotOf(item.uid()), fighter);
    }
    // Puts the best place first, in whatever order the message lists them.
    std::ranges::sort(fighters, {}, &Fighter::place);
    return fighters;
}

FighterProfile profileOf(const std::string& uid, const pb::SseArenaMarchLoad& told) {
    FighterProfile profile;
    profile.uid = uid;
    profile.streak = told.winstreak();
    const auto& general = told.general();
    // Without a general the fighter is treated as a robot, and all but the streak comes from its
    // row in the table. The alliance stays empty.
    if (general.typeid_() == 0 || general.nameid() == 0) {
        const Row robot = robotOf(uid);
        fillWith(robot, profile);
        profile.skillLevels = robot.integer("SumSkillLevel");
        profile.bestSkill = robot.integer("MaxSkillLevel");
        profile.skillIcon = robot.text("SkillName");
        for (const char* slot : {"0", "1", "2", "3", "4", "5"})
            profile.soldiers.push_back({robot.integer(std::string("MonsterType") + slot),
                                        robot.integer(std::string("MonsterNum") + slot)});
        return profile;
    }
    profile.name = told.name();
    profile.level = told.level();
    profile.power = told.power();
    profile.alliance = told.unionname();
    profile.skillLevels = told.totalskill();
    profile.bestSkill = told.maxskilllv();
    profile.skillIcon = DBCManager->get("PersonalSkill", told.maxskillid()).text("SkillIcon");
    profile.general = {.typeId = general.typeid_(),
                       .nameId = general.nameid(),
                       .level = general.level(),
                       .stars = general.slevel(),
                       .worn = toldEquipment(general.equipment())};
    for (const auto& slot : told.soilder()) profile.soldiers.push_back({slot.index(), slot.num()});
    return profile;
}

bool isOfToday(const pb::PB_ArenaBattle& report) {
    // A day is the last 86400 seconds, not the calendar's: a report from late yesterday still
    // counts this morning.
    return ServerTimeData->serverNowTimeS() - report.time() < day;
}

}  // namespace

std::string Fighter::portrait() const {
    return robot ? IconsConfig::head(robot.text("BossIcon")) : general.portrait();
}

std::string Fighter::quality() const { return robot ? robot.text("BossQuality") : general.quality(); }

bool isInBand(const Row& row, std::string_view from, std::string_view to, int value) {
    // Both ends belong to the band. A row without an upper end is open upwards, so a band from
    // 1000 takes 1000 and everything above.
    return value >= row.integer(from) && (!row.has(to) || value <= row.integer(to));
}

ArenaModel::ArenaModel() {
    // Sets the starting score and the right to attack, so the getters have sensible values before
    // the first message.
    restoreOriginal();
    hold(Transport->on([this](const pb::SseArena& message) { load(message); }));
    hold(Transport->on([this](const pb::SseArenaRankLoad& message) {
        ranking_ = fightersOf(message.rankitem());
        othersChanged.emit();
    }));
    hold(Transport->on([this](const pb::SseArenaHistoryLoad& message) { keep(message); }));
    hold(Transport->on([this](const pb::SseArenaAttack& answer) { fought(answer); }));
}

void ArenaModel::load(const pb::SseArena& message) {
    told_ = message;
    const std::int64_t now = ServerTimeData->serverNowTimeS();
    // The message gives seconds that remain. Stored as an end on the server's clock, they stay
    // right as time passes: 90 seconds told at 1000 end at 1090.
    waitEnd_ = now + message.attackcd();
    rivalsEnd_ = now + message.refreshcd();
    rivals_ = fightersOf(message.rival());
    changed.emit();
}

void ArenaModel::fought(const pb::SseArenaAttack& answer) {
    if (answer.result() != 0) return;
    if (answer.revengeid() != 0) {
        askForReports();  // their list is open below the battle
        if (ToldBattle(answer.battle()).won()) {
            // askForReports() has read the file by now. Otherwise this entry would stand alone,
            // and writing it would wipe the earlier ones.
            avenged_[answer.revengeid()] = true;
            writeUserFile(revengeFile, avenged_);
        }
    }
    look();
    playBattle(answer.battle());
}

std::string ArenaModel::title() const {
    // The first band that holds the score decides; a score outside all bands has no title.
    for (const Row row : DBCManager->getAll("ScoreReward"))
        if (isInBand(row, "ScoreLow", "ScoreUp", score())) return phrase(row.text("Title"));
    return {};
}

// Each minute begun is paid in full: 60 seconds cost one minute, 61 cost two, and no wait costs
// nothing.
int ArenaModel::waitPrice() const { return GameDataArena::cdMinuteCost * ((wait() + 59) / 60); }

int ArenaModel::purchasesADay() {
    return DBCManager->reached("Vip", VipData->level()).integer("BuyArenaTimes");
}
// Stays at 0 when more was bought than the present VIP level allows.
int ArenaModel::purchasesLeft() const { return std::max(0, purchasesADay() - told_.buycount()); }

bool ArenaModel::isClosed() { return GameDataArena::isClosed(minuteOfDay(ServerTimeData->serverNowTimeS())); }

bool ArenaModel::isEnemy(const std::string& uid) const { return std::ranges::count(told_.enemy(), uid) > 0; }

const FighterProfile* ArenaModel::profile(const std::string& uid) const {
    // Only the fighter asked for last is kept, so others give null. The empty uid is excluded
    // because a blank profile would match it. The pointer leads to the model's own copy, whose
    // content changes with the next answer.
    return !uid.empty() && profile_.uid == uid ? &profile_ : nullptr;
}

std::vector<ArenaReport> ArenaModel::reports() const {
    std::vector<ArenaReport> reports;
    for (const auto& [id, report] : reports_) reports.push_back(report);
    return reports;
}

void ArenaModel::look() { arenaAsked.ask(pb::SceArena()); }

void ArenaModel::askForRanking() {
    pb::SceArenaRankLoad request;
    request.set_start(0);
    request.set_length(rowsOfRanking);
    rankingAsked.ask(request);
}

void ArenaModel::askFor(const std::string& uid) {
    pb::SceArenaMarchLoad request;
    request.set_uid(uid);
    // For another fighter the earlier question is dropped first. The profile takes its uid from
    // the request, which is why the handler carries it.
    if (profile_.uid != uid) profileAsked.forget();
    profileAsked.ask(request, [this, uid](const pb::SseArenaMarchLoad& told) {
        profile_ = profileOf(uid, told);
        othersChanged.emit();
    });
}

void ArenaModel::askForReports() {
    // Reports from the file are there before the server answers.
    readReports();
    reportsAsked.ask(pb::SceArenaHistoryLoad());
}

void ArenaModel::askForRivals() {
    orders.send(pb::SceArenaRivalRefresh(), Rivals, [this] { look(); });
}

void ArenaModel::endWait() {
    pb::SceArenaBuy request;
    request.set_type(pb::SceArenaBuy::ArenaBuyT_Time);
    orders.send(request, Wait, [this] {
        // The purchase is entered here without asking for the standing again, and both values must
        // change together for the player to attack.
        waitEnd_ = 0;
        told_.set_canattack(true);
        changed.emit();
    });
}

void ArenaModel::buyChallenge() {
    pb::SceArenaBuy request;
    request.set_type(pb::SceArenaBuy::ArenaBuyT_Challenge);
    // The new totals are fixed before sending. If a fresh standing with the purchase arrives
    // before this answer, say 3 bought where 2 were, the check below sees 3 >= 3 and leaves it
    // alone. Adding one in the handler would count it twice.
    const int bought = told_.buycount() + 1, challenges = told_.challenges() + 1;
    orders.send(request, Challenge, [=, this] {
        if (told_.buycount() >= bought) return;
        told_.set_buycount(bought);
        told_.set_challenges(challenges);
        changed.emit();
    });
}

// Each entry of the file is an answer of the server. Reports stay there for a day.
void ArenaModel::readReports() {
    // Reads the files only once, until restoreOriginal() clears the flag.
    if (std::exchange(haveReports_, true)) return;
    avenged_ = readUserFile(revengeFile);
    const Value file = readUserFile(reportFile);
    for (const auto& [number, entry] : file.entries()) {
        pb::SseArenaHistoryLoad answer;
        // An entry that can't be parsed is skipped, and the others are still read.
        if (!answer.ParseFromString(entry.text())) continue;
        for (const auto& report : answer.historylist())
            if (isOfToday(report)) reports_[report.id()] = std::make_shared<pb::PB_ArenaBattle>(report);
    }
}

// The server may send all its reports each time, or only new ones.
void ArenaModel::keep(const pb::SseArenaHistoryLoad& message) {
    // The file is written as a whole below, so its reports must be in memory first or they would
    // be lost.
    readReports();
    const size_t known = reports_.size();
    for (const auto& report : message.historylist())
        if (!reports_.contains(report.id()))
            reports_[report.id()] = std::make_shared<pb::PB_ArenaBattle>(report);
    // Reports are only ever added here, so a larger count means something new; a repeated list
    // causes no writing. All reports go into a single entry, and old ones drop out when the file
    // is next read.
    if (reports_.size() > known) {
        pb::SseArenaHistoryLoad all;
        for (const auto& [id, report] : reports_) *all.add_historylist() = *report;
        Value file = Value::Record();
        file.push(all.SerializeAsString());
        writeUserFile(reportFile, file);
    }
    reportsChanged.emit();
}

void ArenaModel::restoreOriginal() {
    told_.Clear();
    told_.set_score(GameDataArena::firstscore);
    told_.set_canattack(true);
    waitEnd_ = rivalsEnd_ = 0;
    rivals_.clear();
    ranking_.clear();
    profile_ = {};
    reports_.clear();
    avenged_ = {};
    // Lets the next readReports() fetch the files again. With the flag still set, the emptied list
    // would stay empty, and the next new report would replace the whole file.
    haveReports_ = false;
}

}  // namespace korvalt
