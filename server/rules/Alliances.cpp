/*
 * Manages alliances from founding to the last member's leaving: lists and search, applications,
 * jobs, notices and the log. The alliances live in the world, where the functions that begin with
 * change give access for changes. Players carry only a view of their own, which follow rebuilds
 * from the world and from which some requests are answered directly. Joining goes through letIn,
 * whether a player or a neighbour decides, so that its rules hold for both.
 */
#include "server/rules/Alliances.h"

#include <algorithm>
#include <cctype>
#include <cstdlib>
#include <set>
#include <utility>

#include "base/Dates.h"
#include "base/GameData.h"
#include "base/Strings.h"
#include "server/Accounts.h"
#include "server/Lists.h"
#include "server/Tables.h"
#include "server/World.h"
#include "server/rules/AllianceCity.h"
#include "server/rules/AllianceNeighbours.h"
#include "server/rules/Lord.h"
#include "server/rules/Mail.h"
#include "server/rules/Neighbours.h"
#include "server/rules/Resources.h"

namespace korvalt::server {

namespace {

using pb::SseUnion;

// Compared with the size in bytes, so a notice of 50 characters fits whatever they are.
constexpr std::size_t longestNotice = 50 * 4;  // characters of up to 4 bytes
constexpr int longestLog = 100;
constexpr int mostAlliances = 1'000'000'000;  // that were ever founded

// None for somebody who isn't a member. Checks such as "at least Assistant" rely on that being
// lower than the other jobs.
int jobOf(const Alliance& alliance, const std::string& uid) {
    const Alliance::Member* member = memberOf(alliance, uid);
    return member ? member->job() : SseUnion::None;
}

// Uses the present power of a player the world knows, and otherwise the power that was stored with
// the member.
int powerOf(const Alliance& alliance) {
    int power = 0;
    for (const Alliance::Member& member : alliance.member()) {
        const Player* player = world().known(member.uid());
        power += player ? player->user().power() : member.power();
    }
    return power;
}

// Weeks begin on Mondays, at the same midnight as days do.
int weekOf(int now) {
    constexpr int someMonday = 19691229;
    // 1 January 1970 is 3 days after that Monday and so in week 0; 5 January is 7 days after it
    // and begins week 1.
    return daysBetween(someMonday, dateNumber(now)) / 7;
}

// The alliances of a region, the most powerful first.
std::vector<std::pair<int, const Alliance*>> ranking(int region) {
    std::vector<std::pair<int, const Alliance*>> ranking;
    for (const Alliance& alliance : world().alliances().alliance())
        if (alliance.region() == region) ranking.emplace_back(powerOf(alliance), &alliance);
    // The sort is stable, so alliances of equal power keep their order in the world's list and
    // don't swap ranks between calls.
    std::ranges::stable_sort(ranking, std::greater(), [](const auto& entry) { return entry.first; });
    return ranking;
}

std::vector<pb::SseUnionList::Union> summaries(int region) {
    std::vector<pb::SseUnionList::Union> summaries;
    for (const auto& [power, alliance] : ranking(region)) {
        auto& summary = summaries.emplace_back();
        summary.set_id(alliance->id());
        summary.set_name(alliance->name());
        summary.set_membernum(alliance->member_size());
        summary.set_level(alliance->city().level());
        summary.set_totalpower(power);
        // The new entry is already counted, so the first one gets rank 1.
        summary.set_rank(static_cast<int>(summaries.size()));
    }
    return summaries;
}

// Takes an alliance from the world's own list, not a copy: its place in the ranking is found by
// address, and the result is used unchecked.
void describe(const Alliance& alliance, pb::SseUnionDetail& detail) {
    const auto all = ranking(alliance.region());
    const auto place = std::ranges::find(all, &alliance, &std::pair<int, const Alliance*>::second);
    detail.set_id(alliance.id());
    detail.set_name(alliance.name());
    detail.set_membernum(alliance.member_size());
    detail.set_level(alliance.city().level());
    detail.set_totalpower(place->first);
    detail.set_ownername(lordOf(ownerOf(alliance).uid()).name);
    detail.set_notice(alliance.notice());
    // The alliances of neighbours have a key in place of a written notice; setNotice clears it.
    if (alliance.has_notice_key()) detail.mutable_noticetext()->set_dickey(alliance.notice_key());
    detail.set_rank(static_cast<int>(place - all.begin()) + 1);
}

template <class List, class Entry, class Request>
void addPage(List* page, const std::vector<Entry>& all, const Request& request) {
    // The range is half open: first belongs to the page, end doesn't.
    const auto [first, end] = pageOf(request, static_cast<int>(all.size()));
    page->Add(all.begin() + first, all.begin() + end);
}

void tellList(Player& player, const pb::SceUnionLoadUnionList& request, pb::SseUnionList& answer) {
    const auto all = summaries(player.region());
    addPage(answer.mutable_union_(), all, request);
    // The number of all alliances in the region, not of those on this page.
    answer.set_num(static_cast<int>(all.size()));
}

// Capital letters don't matter.
void search(Player& player, const pb::SceUnionSearch& request, pb::SseUnionSearch& answer) {
    // " WOLF " finds "Wolfguard", since spaces around the text are cut and any part of the name
    // may match. The results keep their rank in the whole region.
    const std::string wanted = trim(request.name());
    if (wanted.empty()) return;
    const auto isSame = [](unsigned char a, unsigned char b) { return std::tolower(a) == std::tolower(b); };
    for (const auto& alliance : summaries(player.region()))
        if (!std::ranges::search(alliance.name(), wanted, isSame).empty()) *answer.add_union_() = alliance;
}

// The answer is empty when the alliance is gone.
void tellDetail(Player& player, const pb::SceUnionLoadUnionDetail& request, pb::SseUnionDetail& answer) {
    // An alliance of another region counts as gone too, so its id gives an empty answer.
    answer.Clear();
    for (const Alliance& alliance : world().alliances().alliance())
        if (alliance.id() == request.id() && alliance.region() == player.region()) describe(alliance, answer);
}

void tellMembers(Player& player, const pb::SceUnionLoadMemberList&, pb::SseUnionMemberList& answer) {
    const Alliance* alliance = allianceOf(player.uid());
    if (!alliance) return;
    for (const Alliance::Member& member : alliance->member()) {
        const Lord lord = lordOf(member.uid());
        auto& told = *answer.add_member();
        told.set_uid(member.uid());
        told.set_name(lord.name);
        told.set_level(lord.level);
        told.set_job(member.job());
        told.set_totalcontribute(member.contribution());
        // The stored number is reset only by the member's next contribution, so one from an
        // earlier week must be shown as 0 here.
        told.set_weekcontribute(member.week() == weekOf(player.now()) ? member.week_contribution() : 0);
        // The stored power stands in when lordOf finds nothing and returns 0.
        told.set_power(std::max(lord.power, member.power()));
        told.set_x(lord.x);
        told.set_y(lord.y);
    }
}

void tellApplicants(Player& player, const pb::SceUnionLoadApplyList&, pb::SseUnionApplyList& answer) {
    // follow has filled this in, and leaves it empty for members who may not decide.
    answer = player.alliance_applicants();
}

void tellCity(Player& player, const pb::SceUnionLoadCity&, pb::SseUnionCity& answer) {
    answer = player.alliance_city();
}

// The newest first.
void tellLog(Player& player, const pb::SceUnionLoadMessage& request, pb::SseUnionMessage& answer) {
    const Alliance* alliance = allianceOf(player.uid());
    if (!alliance) return;
    // A copy in reverse order, so that the first page holds the latest entries.
    const std::vector<pb::SseUnionMessage::UnionMessage> all(alliance->log().rbegin(),
                                                             alliance->log().rend());
    addPage(answer.mutable_msg(), all, request);
    answer.set_num(alliance->log_size());
}

void create(Player& player, const pb::SceUnionCreate& request) {
    // The checks come before the payment, and a name has to be unique only within its region.
    require(!allianceOf(player.uid()), Refusal::Impossible);
    require(isRoleName(request.name()), Refusal::NameForbidden);
    for (const Alliance& alliance : world().alliances().alliance())
        require(!isSameName(alliance.name(), request.name()) || alliance.region() != player.region(),
                Refusal::AllianceName);
    payGold(player, GameDataUnion::createcost);
    found(player, request.name());
}

void applyTo(Player& player, const pb::SceUnionApply& request) {
    Alliance* alliance = changeAlliance(request.id());
    // The pointer must be tested first, as the id may be unknown. A player can apply to several
    // alliances at a time, but once to each.
    require(alliance && alliance->region() == player.region() && !allianceOf(player.uid()) &&
                std::ranges::count(alliance->applicant(), player.uid()) == 0,
            Refusal::Impossible);
    require(alliance->member_size() < hallOf(*alliance).integer("MemberNum"), Refusal::AllianceFull);
    alliance->add_applicant(player.uid());
    // Does nothing where a player can decide; otherwise the neighbours' answer is planned.
    awaitDecision(player, *alliance);
}

void withdraw(Player& player, const pb::SceUnionCancelApply& request) {
    Alliance* alliance = changeAlliance(request.id());
    require(alliance && std::ranges::count(alliance->applicant(), player.uid()) > 0, Refusal::Impossible);
    turnAway(*alliance, player.uid());
}

// The alliance, if the player may decide on that applicant.
Alliance& toDecide(const Player& player, const std::string& applicant) {
    Alliance& alliance = changeAllianceOf(player);
    require(jobOf(alliance, player.uid()) >= SseUnion::Assistant, Refusal::Impossible);
    // Another member may have decided first, or the applicant has withdrawn or joined elsewhere.
    // That gets a refusal of its own.
    require(std::ranges::count(alliance.applicant(), applicant) > 0, Refusal::Decided);
    return alliance;
}

void permit(Player& player, const pb::SceUnionPermit& request) {
    Alliance& alliance = toDecide(player, request.uid());
    // letIn refuses when the alliance is full, so it must come before the letter and the log
    // entry.
    letIn(alliance, request.uid());
    inform(request.uid(), "KV_LETTER_LET_IN", {alliance.name()});
    log(alliance, player.now(), "Alliance_member_accept", {player.user().name(), lordOf(request.uid()).name});
}

void refuse(Player& player, const pb::SceUnionRefuse& request) {
    Alliance& alliance = toDecide(player, request.uid());
    turnAway(alliance, request.uid());
    inform(request.uid(), "KV_LETTER_TURNED_DOWN", {alliance.name()});
}

// His requests for help go with him, since members could otherwise still help somebody outside.
// Callers see to it that an owner isn't removed.
void removeMember(Alliance& alliance, const std::string& uid) {
    removeIf(alliance.mutable_member(), [&](const Alliance::Member& member) { return member.uid() == uid; });
    removeIf(alliance.mutable_request(),
             [&](const Alliance::Request& request) { return request.help().uid() == uid; });
}

// The job None means expulsion. The owner may expel anybody else, an Admin only those below Admin.
// Other changes are the owner's alone.
void setJob(Player& player, const pb::SceUnionSetJob& request) {
    Alliance& alliance = changeAllianceOf(player);
    const int own = jobOf(alliance, player.uid()), before = jobOf(alliance, request.uid()),
              job = request.job();
    const bool isOwner = own == SseUnion::Owner;
    require(before != SseUnion::None && request.uid() != player.uid(), Refusal::Impossible);
    // Taken now, so that the names are ready for whichever entry is written below.
    std::vector<LogWord> words{player.user().name(), lordOf(request.uid()).name};
    if (job == SseUnion::None) {
        require(isOwner || (own == SseUnion::Admin && before < SseUnion::Admin), Refusal::Impossible);
        removeMember(alliance, request.uid());
        inform(request.uid(), "KV_LETTER_EXPELLED", {alliance.name(), player.user().name()});
        return log(alliance, player.now(), "Alliance_member_fire", words);
    }
    // Between Member and Admin a job changes by one step at a time, up or down. Only ownership can
    // be handed over directly, whatever the other's job was.
    const bool isStep = job >= SseUnion::Member && job <= SseUnion::Admin && std::abs(job - before) == 1;
    require(isOwner && (isStep || job == SseUnion::Owner), Refusal::Impossible);
    for (Alliance::Member& member : *alliance.mutable_member()) {
        if (member.uid() == request.uid()) member.set_job(job);
        // The former owner steps down in the same pass, so there is one owner before and after.
        if (member.uid() == player.uid() && job == SseUnion::Owner) member.set_job(SseUnion::Member);
    }
    const LogWord role = LogWord::known("KV_UNION_JOB." + std::to_string(job));
    inform(request.uid(), "KV_LETTER_ROLE", {alliance.name(), player.user().name(), role});
    if (job == SseUnion::Owner) return log(alliance, player.now(), "Alliance_member_transfer", words);
    words.push_back(role);
    log(alliance, player.now(), job > before ? "Alliance_member_promotion" : "Alliance_member_demotion",
        words);
}

// An owner can't leave the others alone. With the last member the alliance is gone.
void quit(Player& player, const pb::SceUnionQuit&) {
    Alliance& alliance = changeAllianceOf(player);
    // Comes before the check for the owner, since the last member usually is the owner and may go.
    if (alliance.member_size() == 1) {
        auto& all = *world().changeAlliances().mutable_alliance();
        all.DeleteSubrange(
            static_cast<int>(std::ranges::find(all, alliance.id(), &Alliance::id) - all.begin()), 1);
        // The reference to the alliance is no longer valid here, so nothing may be logged.
        return;
    }
    require(jobOf(alliance, player.uid()) != SseUnion::Owner, Refusal::Impossible);
    removeMember(alliance, player.uid());
    log(alliance, player.now(), "Alliance_member_leave", {player.user().name()});
}

void setNotice(Player& player, const pb::SceUnionSetNotice& request) {
    Alliance& alliance = changeAllianceOf(player);
    require(jobOf(alliance, player.uid()) == SseUnion::Owner && request.notice().size() <= longestNotice,
            Refusal::Impossible);
    alliance.set_notice(request.notice());
    // Otherwise describe would still send the key along with the new text.
    alliance.clear_notice_key();
}

// A key and plain text go into different fields, so a name that a player chose isn't taken for a
// key.
void addWords(pb::PB_TemplateText& text, const std::vector<LogWord>& words) {
    for (const LogWord& word : words) {
        auto& param = *text.add_param();
        word.isKey ? param.set_dickey(word.text) : param.set_text(word.text);
    }
}

void tellApplicantsTo(Player& player, const Alliance* alliance) {
    auto& told = *player.mutable_alliance_applicants();
    // Cleared first, so that a member who has lost his job or left doesn't keep an old list.
    told.Clear();
    if (!alliance || jobOf(*alliance, player.uid()) < SseUnion::Assistant) return;
    for (const std::string& uid : alliance->applicant()) {
        const Lord lord = lordOf(uid);
        auto& applicant = *told.add_apply();
        applicant.set_uid(uid);
        applicant.set_name(lord.name);
        applicant.set_level(lord.level);
        applicant.set_power(lord.power);
        applicant.set_x(lord.x);
        applicant.set_y(lord.y);
    }
}

// Removes lords who no longer exist, and alliances without members. In a region that has none left, the
// neighbours found theirs again.
void leaveOutMissing() {
    const auto isGone = [](const std::string& uid) { return !world().has(uid); };
    Alliances& all = world().changeAlliances();
    std::set<std::string> members;  // nobody belongs to two alliances
    for (Alliance& alliance : *all.mutable_alliance()) {
        removeIf(alliance.mutable_member(), [&](const Alliance::Member& member) {
            // Whoever is listed twice stays in the alliance that comes first.
            return isGone(member.uid()) || !members.insert(member.uid()).second;
        });
        removeIf(alliance.mutable_applicant(), isGone);
        removeIf(alliance.mutable_request(),
                 [&](const Alliance::Request& request) { return isGone(request.help().uid()); });
        // Keeps the counter at or above each id in use, so that new ids are unique: with a last id
        // of 12, alliance 15 raises it to 15 and alliance 7 leaves it. This runs before empty
        // alliances are removed, so theirs count too.
        all.set_last_id(std::clamp(std::atoi(alliance.id().c_str()), all.last_id(), mostAlliances));
    }
    removeIf(all.mutable_alliance(), [](const Alliance& alliance) { return alliance.member().empty(); });
    // Does nothing for a region that still has an alliance, so several players from one region do
    // no harm.
    for (const auto& [uid, player] : world().players()) settleAlliances(player.region());
}

// What the player knows of his alliance.
void follow(Player& player) {
    SseUnion& own = *player.mutable_alliance();
    const int today = dateOf(player);
    // A new day sets back the number of gifts for each resource, so that give starts at row 1
    // again, and the number of requests for help.
    if (own.refreshdate() != today) {
        own.set_refreshdate(today);
        own.clear_contributenum();
        player.clear_help_asked();
    }
    const Alliance* alliance = allianceOf(player.uid());
    own.clear_selfunion();
    own.set_job(alliance ? jobOf(*alliance, player.uid()) : SseUnion::None);
    // May come out below 0 when a player moves to an alliance with a lower hall: 8 asked where 5
    // are allowed gives 0, not -3.
    own.set_helpsentnum(alliance ? std::max(0, hallOf(*alliance).integer("HelpAskNum") - player.help_asked())
                                 : 0);
    own.clear_applyunion();
    if (alliance) {
        describe(*alliance, *own.mutable_selfunion());
        *player.mutable_alliance_city() = alliance->city();
    } else {
        player.mutable_alliance_city()->Clear();
        // Looked up only without an alliance, since letIn ends the applications of whoever joins.
        for (const Alliance& other : world().alliances().alliance())
            if (std::ranges::count(other.applicant(), player.uid()) > 0) own.add_applyunion(other.id());
    }
    tellApplicantsTo(player, alliance);
}

}  // namespace

void addAllianceRules(Rules& rules) {
    // The first player of a region brings the neighbours' alliances with him; after that this has
    // no effect.
    rules.begin([](Player& player, SseUnion&) { settleAlliances(player.region()); });
    rules.on(tellList);
    rules.on(search);
    rules.on(tellDetail);
    rules.on(tellMembers);
    rules.on(tellApplicants);
    rules.on(tellCity);
    rules.on(tellLog);
    rules.on(create);
    rules.on(applyTo);
    rules.on(withdraw);
    rules.on(permit);
    rules.on(refuse);
    rules.on(setJob);
    rules.on(quit);
    rules.on(setNotice);
    rules.mend(leaveOutMissing);
    rules.always(follow);
}

// Null when he isn't a member. The pointer holds until the list of members changes.
const Alliance::Member* memberOf(const Alliance& alliance, const std::string& uid) {
    const auto found = std::ranges::find(alliance.member(), uid, &Alliance::Member::uid);
    return found == alliance.member().end() ? nullptr : &*found;
}

// Finds the highest job instead of Owner itself, so that somebody stands in when leaveOutMissing
// has removed the owner. There must be at least one member.
const Alliance::Member& ownerOf(const Alliance& alliance) {
    return *std::ranges::max_element(alliance.member(), {}, &Alliance::Member::job);
}

// Goes through the alliances of all regions. The first match is enough, as nobody belongs to two.
const Alliance* allianceOf(const std::string& uid) {
    for (const Alliance& alliance : world().alliances().alliance())
        if (memberOf(alliance, uid)) return &alliance;
    return nullptr;
}

// False for a lord without an alliance. A member counts as his own ally.
bool areAllies(const std::string& uid, const std::string& other) {
    const Alliance* alliance = allianceOf(uid);
    return alliance && memberOf(*alliance, other);
}

// Null for an unknown id, which may come from a request or from a favour for an alliance that is
// gone.
Alliance* changeAlliance(const std::string& id) {
    auto& all = *world().changeAlliances().mutable_alliance();
    const auto found = std::ranges::find(all, id, &Alliance::id);
    return found == all.end() ? nullptr : &*found;
}

// Searches without asking for changes, so a player without an alliance is refused before the
// world's list is opened for them.
Alliance& changeAllianceOf(const Player& player) {
    const Alliance* alliance = allianceOf(player.uid());
    require(alliance, Refusal::Impossible);
    return *changeAlliance(alliance->id());
}

Row hallOf(const Alliance& alliance) { return tables().get("AllianceHall", alliance.city().level()); }

void noteContribution(Alliance& alliance, const std::string& uid, int contribution, int now) {
    for (Alliance::Member& member : *alliance.mutable_member()) {
        if (member.uid() != uid) continue;
        // The first contribution in another week starts the weekly sum at 0; the total goes on.
        // With 30 from last week, a gift of 20 gives 20 for this week.
        if (member.week() != weekOf(now)) member.clear_week_contribution();
        member.set_week(weekOf(now));
        member.set_week_contribution(member.week_contribution() + contribution);
        member.set_contribution(member.contribution() + contribution);
    }
}

void log(Alliance& alliance, int now, const std::string& event, const std::vector<LogWord>& words) {
    auto& entry = *alliance.add_log();
    entry.set_time(now);
    entry.mutable_text()->set_dickey(event);
    addWords(*entry.mutable_text(), words);
    // Entries come one at a time, so dropping the oldest one is enough to keep to 100.
    if (alliance.log_size() > longestLog) alliance.mutable_log()->DeleteSubrange(0, 1);
}

void inform(const std::string& uid, const std::string& key, const std::vector<LogWord>& words) {
    // Neighbours have no mail, and a player who is here gets no letter either.
    if (world().isHere(uid) || homeOfNeighbour(uid)) return;
    Player* player = world().find(uid);
    if (player) addWords(*writeText(*player, pb::PB_Mail::SystemText, key).mutable_text(), words);
}

void found(Player& owner, const std::string& name) {
    Alliances& all = world().changeAlliances();
    all.set_last_id(all.last_id() + 1);
    Alliance& alliance = *all.add_alliance();
    alliance.set_id(std::to_string(all.last_id()));
    alliance.set_name(name);
    alliance.set_region(owner.region());
    // Must come before letIn, which reads the number of places from the hall's level.
    openCity(alliance, 1);
    letIn(alliance, owner.uid());
    // The list was empty, so the founder is the first member; letIn has made him a plain Member.
    alliance.mutable_member(0)->set_job(SseUnion::Owner);
    log(alliance, owner.now(), "Alliance_found", {owner.user().name()});
    awaitApplicants(owner, alliance);
}

// Has no effect if he hasn't applied, so letIn can call it for each alliance.
void turnAway(Alliance& alliance, const std::string& uid) {
    removeIf(alliance.mutable_applicant(), [&](const std::string& applicant) { return applicant == uid; });
}

void letIn(Alliance& alliance, const std::string& uid) {
    // Checked before anything changes, so that a refused lord keeps his other applications.
    require(alliance.member_size() < hallOf(alliance).integer("MemberNum"), Refusal::AllianceFull);
    for (Alliance& other : *world().changeAlliances().mutable_alliance()) turnAway(other, uid);
    Alliance::Member& member = *alliance.add_member();
    member.set_uid(uid);
    member.set_job(SseUnion::Member);
    // powerOf falls back on this for lords the world doesn't know as players.
    if (!world().known(uid)) member.set_power(lordOf(uid).power);
    // Only players keep favours. The uid must belong to an existing lord, as the result of find is
    // used unchecked.
    if (!homeOfNeighbour(uid)) keepCompany(*world().find(uid), alliance);
}

// A player's data come from himself and a neighbour's from his city on the land. For anybody else
// the result is an empty Lord, so callers get an empty name and no failure.
Lord lordOf(const std::string& uid) {
    if (const Player* lord = world().known(uid))
        return {lord->user().name(), lord->user().level(), lord->user().power(), lord->march().x(),
                lord->march().y()};
    const auto home = homeOfNeighbour(uid);
    if (!home) return {};
    const Land::Tile city = world().land(home->region).at(home->x, home->y);
    return {city.name(), city.level(), powerOfNeighbour(city), city.x(), city.y()};
}

}  // namespace korvalt::server
