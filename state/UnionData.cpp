/*
 * Keeps the player's alliance as the server tells it, and turns what windows want into requests.
 * Messages go from Transport into told_, members_, applicants_ and city_, and signals then tell
 * the windows. An order changes these fields only when it is granted. The server's own message
 * about the same change may come before that answer or after it, so the handlers of orders must do
 * no harm when the change is there already. Costs and limits are looked up in the tables at each
 * call.
 */
#include "state/UnionData.h"

#include <algorithm>
#include <utility>

#include "base/Config.h"
#include "base/DBCManager.h"
#include "base/Format.h"
#include "base/ServerTimeData.h"
#include "net/Transport.h"
#include "protocol/session.pb.h"
#include "state/Midnight.h"

namespace korvalt {
namespace {

bool isBad(const std::string& event) {
    return event == "Alliance_member_demotion" || event == "Alliance_member_fire" ||
           event == "Alliance_member_attack_lost" || event == "Alliance_member_defend_lost";
}

bool isAlliance(const std::string& id) { return !id.empty() && id != "0"; }

template <class Request>
Request about(const std::string& uid) {
    Request request;
    request.set_uid(uid);
    return request;
}

template <class Request>
Request page(int start, int length) {
    Request request;
    request.set_start(start);
    request.set_length(length);
    return request;
}

}  // namespace

UnionModel::UnionModel() {
    watch(newDay, [this] {
        // The gifts counted in told_ lapse with the date although no message has come, so windows
        // must look again.
        changed.emit();
        if (!isMember()) return;
        pb::SceRequestSync request;  // how often he may ask for help
        request.set_type(pb::SceRequestSync::Union);
        Transport->Send(request);
    });
    hold(Transport->on([this](const pb::SseUnion& message) { load(message); }));
    hold(Transport->on([this](const pb::SseUnionMemberList& message) {
        members_.assign(message.member().begin(), message.member().end());
        membersChanged.emit();
        countMembers();
    }));
    hold(Transport->on([this](const pb::SseUnionApplyList& message) {
        applicants_.assign(message.apply().begin(), message.apply().end());
        applicantsChanged.emit();
    }));
    hold(Transport->on([this](const pb::SseUnionCity& message) {
        city_ = message;
        cityChanged.emit();
        // The city may tell a higher level than the alliance's own record, which then follows, say
        // from 3 to 4. A level that isn't higher leaves the record alone.
        if (!isMember() || message.level() <= own().level()) return;
        told_.mutable_selfunion()->set_level(message.level());
        changed.emit();
    }));
    hold(Transport->on([this](const pb::SseUnionList& message) {
        std::vector<Summary> page(message.union_().begin(), message.union_().end());
        for (Summary& alliance : page) alliance.set_level(std::max(1, alliance.level()));
        listed.emit(page, message.num());
    }));
    hold(Transport->on([this](const pb::SseUnionDetail& message) { described.emit(message); }));
    hold(Transport->on([this](const pb::SseUnionMessage& message) {
        std::vector<LogEntry> page;
        for (const auto& entry : message.msg())
            page.push_back({entry.time(), toldText(entry.text()), isBad(entry.text().dickey())});
        logged.emit(page, message.num());
    }));
    // After a refusal the list is out of date: another officer was faster.
    hold(Transport->on([this](const pb::SseUnionPermit& answer) {
        if (answer.result() != 0) askForApplicants();
    }));
    hold(Transport->on([this](const pb::SseUnionRefuse& answer) {
        if (answer.result() != 0) askForApplicants();
    }));
}

void UnionModel::load(const pb::SseUnion& message) {
    const pb::SseUnion before = std::exchange(told_, message);
    // A record with the id 0 is dropped, so that own() is empty for anybody without an alliance.
    if (!isMember()) told_.clear_selfunion();
    // Going straight from alliance 7 to 8 counts as leaving, too, since the lists of 7 must go.
    // told_ is new by now, so whoever hears `left` sees the new place.
    if (isAlliance(before.selfunion().id()) && own().id() != before.selfunion().id()) forgetAlliance();
    changed.emit();
    // The first message after a login has nothing to be compared with. Without isTold_ a member
    // would hear at his login that he was let in.
    if (std::exchange(isTold_, true)) tellNews(before);
}

// What the player does himself is no news. Then his order is still under way, or its answer has changed the
// model already.
void UnionModel::tellNews(const pb::SseUnion& before) {
    const std::string& alliance = before.selfunion().id();
    if (isMember()) {
        const bool founds = job() == pb::SseUnion::Owner && own().membernum() <= 1;
        // An owner loses that job by handing the alliance over himself, so a change from Owner is
        // no news.
        if (alliance != own().id())
            news.emit(founds ? News::Founded : News::LetIn);
        else if (before.job() != job() && before.job() != pb::SseUnion::Owner)
            news.emit(News::OtherJob);
    } else if (isAlliance(alliance)) {
        // A leave() under way still holds this key. Had its answer come first, told_ would have
        // been cleared and `alliance` would be empty here.
        if (orders.free(keyOf(alliance))) news.emit(News::Expelled);
    } else if (std::ranges::any_of(before.applyunion(), [this](const std::string& applied) {
                   return !hasApplied(applied) && orders.free(keyOf(applied));
               })) {
        // An application has vanished and no order about it is under way, so others have decided.
        // Several at once give a single piece of news.
        news.emit(News::TurnedDown);
    }
}

// Callers change told_ first, since only what was asked about the old alliance is dropped here.
// The lists are emptied before the first signal, so no listener meets the old members.
void UnionModel::forgetAlliance() {
    members_.clear();
    applicants_.clear();
    city_.reset();
    for (Question* question : {&membersAsked, &applicantsAsked, &logAsked, &cityAsked}) question->forget();
    left.emit();
    membersChanged.emit();
    applicantsChanged.emit();
    cityChanged.emit();
}

void UnionModel::settle(const std::string& applicant) {
    std::erase_if(applicants_, [&](const Applicant& lord) { return lord.uid() == applicant; });
    applicantsChanged.emit();
}

// Applies a granted change of job. With None the member is erased first, and the loop then finds
// nobody of that uid. With Owner the old owner steps down in the same pass, which keeps a single
// owner. The player's own job stands apart in told_ and must step down, too.
void UnionModel::changeJob(const std::string& uid, int job) {
    if (job == pb::SseUnion::None)
        std::erase_if(members_, [&](const Member& member) { return member.uid() == uid; });
    for (Member& member : members_) {
        const bool isOldOwner = job == pb::SseUnion::Owner && member.job() == pb::SseUnion::Owner;
        if (isOldOwner) member.set_job(pb::SseUnion::Member);
        if (member.uid() == uid) member.set_job(job);
    }
    if (job == pb::SseUnion::Owner) {
        told_.set_job(pb::SseUnion::Member);
        if (const Member* owner = member(uid)) told_.mutable_selfunion()->set_ownername(owner->name());
        changed.emit();
    }
    membersChanged.emit();
    countMembers();
}

// The list of members is newer than their number, which comes with the alliance.
void UnionModel::countMembers() {
    const int number = static_cast<int>(members_.size());
    // An empty list means that it hasn't been told yet, not that the alliance has no members, so
    // it mustn't set the number to 0.
    if (!isMember() || number == 0 || number == own().membernum()) return;
    told_.mutable_selfunion()->set_membernum(number);
    changed.emit();
}

bool UnionModel::isMember() const { return isAlliance(own().id()); }

int UnionModel::level() const { return std::max(1, own().level()); }

Row UnionModel::hallRow() const { return DBCManager->reached("AllianceHall", level()); }

const UnionModel::Member* UnionModel::member(const std::string& uid) const {
    const auto found = std::ranges::find(members_, uid, &Member::uid);
    return found == members_.end() ? nullptr : &*found;
}

// The list counts as current when it shows the player in his present job and is as long as the
// alliance's number. Before it has come, he isn't found and the result is false.
bool UnionModel::knowsMembers() const {
    const Member* player = member(Config->uid());
    return player && player->job() == job() && static_cast<int>(members_.size()) == own().membernum();
}

bool UnionModel::hasApplied(const std::string& alliance) const {
    return std::ranges::count(told_.applyunion(), alliance) > 0;
}

UnionModel::Progress UnionModel::progressOf(int building) const {
    const auto& city = city_ ? *city_ : pb::SseUnionCity::default_instance();
    if (building == hall) {
        // Level 0 counts as 1, so the row of level 2 says what is needed. At the top there is no
        // next row, and needed becomes 0.
        const int level = std::max(1, city.level());
        return {level, city.progress(), DBCManager->get("AllianceHall", level + 1).integer("Progress")};
    }
    Progress progress;
    for (const auto& technology : city.tech())
        if (technology.type() == building) progress = {technology.level(), technology.progress()};
    // The last row stands for the highest hall, so this is the final top. The limit of the present
    // hall is checked in canRise().
    const bool isTop =
        progress.level >= highestLevel(building, DBCManager->getAll("AllianceTechLevel").back());
    const int step = DBCManager->get("AllianceTechnology", building).integer("ProgressAdd");
    // With a step of 200, level 0 needs 200 and level 1 needs 400.
    progress.needed = isTop ? 0 : (progress.level + 1) * step;
    return progress;
}

int UnionModel::highestLevel(int technology, const Row& hall) {
    return hall.integer("TechLv" + std::to_string(technology));
}

bool UnionModel::canRise(int building) const {
    if (!knowsCity()) return false;
    const Progress progress = progressOf(building);
    if (building == hall) return progress.needed > 0;
    const Row row = DBCManager->reached("AllianceTechLevel", progressOf(hall).level);
    return progress.level < highestLevel(building, row);
}

int UnionModel::openedBy(int technology) const {
    if (!knowsCity()) return 0;
    // The first row that fits is returned, so the rows must stand in rising order. With the hall
    // at 2 and a technology at 4, row 3 is the answer if it allows level 5.
    for (const Row row : DBCManager->getAll("AllianceTechLevel"))
        if (row.integer("Id") > progressOf(hall).level &&
            highestLevel(technology, row) > progressOf(technology).level)
            return row.integer("Id");
    return 0;
}

int UnionModel::giftsToday(Resource resource) const {
    int gifts = 0;
    // The last entry of a resource wins, as countGifts() adds a new one and leaves the older ones
    // in place.
    for (const auto& entry : told_.contributenum())
        if (entry.type() == resource) gifts = entry.contributenum();
    return ServerTimeData->isToday(told_.refreshdate()) ? gifts : 0;
}

int UnionModel::giftsADay() { return static_cast<int>(DBCManager->getAll("AllianceContribute").size()); }

Row UnionModel::gift(Resource resource) const {
    // After one gift the second row applies. With six rows and six gifts given, min() stays at row
    // 6, since there is no row 7.
    return DBCManager->get("AllianceContribute", std::min(giftsToday(resource) + 1, giftsADay()));
}

void UnionModel::markApplied(const std::string& alliance, bool applied) {
    // The server's message may have come before the answer to the order. Then no second entry is
    // made and no signal sent.
    if (isMember() || hasApplied(alliance) == applied) return;
    auto& all = *told_.mutable_applyunion();
    if (applied)
        *all.Add() = alliance;
    else
        all.erase(std::remove(all.begin(), all.end(), alliance), all.end());
    changed.emit();
}

bool UnionModel::apply(const std::string& alliance) {
    pb::SceUnionApply request;
    request.set_id(alliance);
    // The lambda holds a copy of the id, since the caller's string may be gone when the answer
    // comes. withdraw() uses the same key, so only one of the two can be under way for an
    // alliance.
    return orders.send(request, keyOf(alliance), [=, this] { markApplied(alliance, true); });
}

bool UnionModel::withdraw(const std::string& alliance) {
    pb::SceUnionCancelApply request;
    request.set_id(alliance);
    return orders.send(request, keyOf(alliance), [=, this] { markApplied(alliance, false); });
}

// The alliance gets its id from the server, so the model changes only when the server sends it.
bool UnionModel::found(const std::string& name) {
    pb::SceUnionCreate request;
    request.set_name(name);
    return orders.send(request);
}

bool UnionModel::leave() {
    const std::string alliance = own().id();
    return orders.send(pb::SceUnionQuit(), keyOf(alliance), [=, this] {
        // If an SseUnion has come first, load() has done all this already. Going on would emit
        // `left` twice or drop a newer alliance.
        if (own().id() != alliance) return;
        told_.clear_selfunion();
        told_.clear_job();
        told_.clear_helpsentnum();
        forgetAlliance();
        changed.emit();
    });
}

bool UnionModel::setNotice(const std::string& notice) {
    pb::SceUnionSetNotice request;
    request.set_notice(notice);
    return notice != own().notice() && orders.send(request, 0, [=, this] {
        // He may have left in the meantime, and would then have a notice without an alliance.
        if (!isMember()) return;
        told_.mutable_selfunion()->set_notice(notice);
        // noticeOf() prefers noticetext, so the old text would hide the new notice.
        told_.mutable_selfunion()->clear_noticetext();
        changed.emit();
    });
}

bool UnionModel::accept(const std::string& uid) {
    return orders.send(about<pb::SceUnionPermit>(uid), keyOf(uid), [this, uid] {
        settle(uid);
        membersAsked.forget();  // an answer under way may not have the new member yet
        askForMembers();
    });
}

bool UnionModel::refuse(const std::string& uid) {
    return orders.send(about<pb::SceUnionRefuse>(uid), keyOf(uid), [this, uid] { settle(uid); });
}

bool UnionModel::setJob(const std::string& uid, int job) {
    auto request = about<pb::SceUnionSetJob>(uid);
    request.set_job(job);
    return orders.send(request, keyOf(uid), [this, uid, job] { changeJob(uid, job); });
}

bool UnionModel::give(Resource resource, bool asGems, int building) {
    pb::SceUnionContribute request;
    request.set_restype(resource);
    request.set_usegem(asGems);
    request.set_type(building);
    // The number is fixed on sending: with two gifts counted it is 3. If an SseUnion brings the 3
    // before the answer, countGifts() finds it there and doesn't count the gift again.
    return orders.send(request, 0, [=, this, gifts = giftsToday(resource) + 1] {
        countGifts(resource, gifts);
        askForCity();
    });
}

void UnionModel::countGifts(Resource resource, int gifts) {
    auto& counts = *told_.mutable_contributenum();
    // Old counts must go before the date is set to today, or they would pass for today's gifts.
    if (!ServerTimeData->isToday(told_.refreshdate())) {
        counts.Clear();
        told_.set_refreshdate(ServerTimeData->dateNow());
    }
    if (giftsToday(resource) >= gifts) return;
    auto& count = *counts.Add();  // of several, the last one counts
    count.set_type(resource);
    count.set_contributenum(gifts);
    changed.emit();
}

void UnionModel::limitHelpRequests(int left) {
    // The number is only lowered: 5 becomes 3, but 2 stays 2 when `left` is 3, as the server may
    // have told the smaller number already.
    if (helpRequestsLeft() <= left) return;
    told_.set_helpsentnum(std::max(0, left));
    changed.emit();
}

void UnionModel::askForAlliances(int start, int length) {
    alliancesAsked.ask(page<pb::SceUnionLoadUnionList>(start, length));
}

// Only the last search counts.
void UnionModel::search(const std::string& name) {
    pb::SceUnionSearch request;
    request.set_name(name);
    searched.forget();
    searched.ask(request, [this](const pb::SseUnionSearch& found) {
        foundByName.emit({found.union_().begin(), found.union_().end()});
    });
}

void UnionModel::describe(const std::string& alliance) {
    pb::SceUnionLoadUnionDetail request;
    request.set_id(alliance);
    Transport->Send(request);
}

void UnionModel::askForMembers() { membersAsked.ask(pb::SceUnionLoadMemberList()); }
void UnionModel::askForApplicants() { applicantsAsked.ask(pb::SceUnionLoadApplyList()); }
void UnionModel::askForCity() { cityAsked.ask(pb::SceUnionLoadCity()); }

void UnionModel::askForLog(int start, int length) {
    logAsked.ask(page<pb::SceUnionLoadMessage>(start, length));
}

void UnionModel::restoreOriginal() {
    told_.Clear();
    // Makes the first message of the next login no news again.
    isTold_ = false;
    members_.clear();
    applicants_.clear();
    city_.reset();
}

std::string noticeOf(const pb::SseUnionDetail& alliance) {
    if (alliance.has_noticetext()) return toldText(alliance.noticetext());
    return alliance.notice().empty() ? phrase("KV_NOTICE_TEMP") : alliance.notice();
}

}  // namespace korvalt
