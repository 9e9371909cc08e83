#include "state/UnionData.h"

#include <algorithm>

#include "base/Config.h"
#include "base/DBCManager.h"
#include "base/Format.h"
#include "base/ServerTimeData.h"
#include "net/Transport.h"

namespace korvalt {
namespace {

bool isBad(const std::string& event) {
    return event == "Alliance_member_demotion" || event == "Alliance_member_fire" ||
           event == "Alliance_member_attack_lost" || event == "Alliance_member_defend_lost";
}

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
    hold(Transport->on<pb::SseUnion>([this](const pb::SseUnion& message) { load(message); }));
    hold(Transport->on<pb::SseUnionMemberList>([this](const pb::SseUnionMemberList& message) {
        members_.assign(message.member().begin(), message.member().end());
        membersChanged.emit();
    }));
    hold(Transport->on<pb::SseUnionApplyList>([this](const pb::SseUnionApplyList& message) {
        applicants_.assign(message.apply().begin(), message.apply().end());
        applicantsChanged.emit();
    }));
    hold(Transport->on<pb::SseUnionCity>([this](const pb::SseUnionCity& message) {
        city_ = message;
        cityChanged.emit();
    }));
    hold(Transport->on<pb::SseUnionList>([this](const pb::SseUnionList& message) {
        std::vector<Summary> page(message.union_().begin(), message.union_().end());
        for (Summary& alliance : page) alliance.set_level(std::max(1, alliance.level()));
        listed.emit(page, message.num());
    }));
    hold(Transport->on<pb::SseUnionSearch>([this](const pb::SseUnionSearch& message) {
        foundByName.emit({message.union_().begin(), message.union_().end()});
    }));
    hold(Transport->on<pb::SseUnionDetail>(
        [this](const pb::SseUnionDetail& message) { described.emit(message); }));
    hold(Transport->on<pb::SseUnionMessage>([this](const pb::SseUnionMessage& message) {
        std::vector<LogEntry> page;
        for (const auto& entry : message.msg())
            page.push_back({entry.time(), restr(entry.text()), isBad(entry.text().dickey())});
        logged.emit(page, message.num());
    }));
}

void UnionModel::load(const pb::SseUnion& message) {
    const std::string before = own().id();
    const bool wasMember = isMember();
    told_ = message;
    if (!isMember()) told_.clear_selfunion();
    if (wasMember && own().id() != before) forgetAlliance();
    changed.emit();
}

void UnionModel::forgetAlliance() {
    members_.clear();
    applicants_.clear();
    city_.Clear();
    left.emit();
    membersChanged.emit();
    applicantsChanged.emit();
    cityChanged.emit();
}

void UnionModel::settle(const std::string& applicant) {
    std::erase_if(applicants_, [&](const Applicant& lord) { return lord.uid() == applicant; });
    applicantsChanged.emit();
}

void UnionModel::changeJob(const std::string& uid, int job) {
    if (job == pb::SseUnion::None)
        std::erase_if(members_, [&](const Member& member) { return member.uid() == uid; });
    for (Member& member : members_) {
        const bool isOldOwner = job == pb::SseUnion::Owner && member.job() == pb::SseUnion::Owner;
        if (isOldOwner) member.set_job(pb::SseUnion::Member);
        if (member.uid() == uid) member.set_job(job);
    }
    membersChanged.emit();
}

bool UnionModel::isMember() const { return !own().id().empty() && own().id() != "0"; }

int UnionModel::level() const { return std::max(1, own().level()); }

Row UnionModel::hallRow() const { return DBCManager->get("AllianceHall", level()); }

const UnionModel::Member* UnionModel::member(const std::string& uid) const {
    const auto found = std::ranges::find(members_, uid, &Member::uid);
    return found == members_.end() ? nullptr : &*found;
}

bool UnionModel::knowsMembers() const {
    const Member* player = member(Config->uid());
    return player && player->job() == job() && static_cast<int>(members_.size()) == own().membernum();
}

bool UnionModel::hasApplied(const std::string& alliance) const {
    return std::ranges::count(told_.applyunion(), alliance) > 0;
}

UnionModel::Progress UnionModel::progressOf(int building) const {
    if (building == hall) {
        const int level = std::max(1, city_.level());
        return {level, city_.progress(), DBCManager->get("AllianceHall", level + 1).integer("Progress")};
    }
    Progress progress;
    for (const auto& technology : city_.tech())
        if (technology.type() == building) progress = {technology.level(), technology.progress()};
    const bool isTop =
        progress.level >= highestLevel(building, DBCManager->getAll("AllianceTechLevel").back());
    const int step = DBCManager->get("AllianceTechnology", building).integer("ProgressAdd");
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
    const Row row = DBCManager->get("AllianceTechLevel", progressOf(hall).level);
    return progress.level < highestLevel(building, row);
}

int UnionModel::openedBy(int technology) const {
    if (!knowsCity()) return 0;
    for (const Row row : DBCManager->getAll("AllianceTechLevel"))
        if (row.integer("Id") > progressOf(hall).level &&
            highestLevel(technology, row) > progressOf(technology).level)
            return row.integer("Id");
    return 0;
}

int UnionModel::giftsToday(Resource resource) const {
    int gifts = 0;
    for (const auto& entry : told_.contributenum())
        if (entry.type() == resource) gifts = entry.contributenum();
    return told_.refreshdate() == ServerTimeData->intDate() ? gifts : 0;
}

int UnionModel::giftsADay() { return static_cast<int>(DBCManager->getAll("AllianceContribute").size()); }

Row UnionModel::gift(Resource resource) const {
    return DBCManager->get("AllianceContribute", std::min(giftsToday(resource) + 1, giftsADay()));
}

bool UnionModel::apply(const std::string& alliance) {
    pb::SceUnionApply request;
    request.set_id(alliance);
    return orders.send(request, keyOf(alliance));
}

bool UnionModel::withdraw(const std::string& alliance) {
    pb::SceUnionCancelApply request;
    request.set_id(alliance);
    return orders.send(request, keyOf(alliance));
}

bool UnionModel::found(const std::string& name) {
    pb::SceUnionCreate request;
    request.set_name(name);
    return orders.send(request);
}

bool UnionModel::leave() { return orders.send(pb::SceUnionQuit()); }

bool UnionModel::setNotice(const std::string& notice) {
    pb::SceUnionSetNotice request;
    request.set_notice(notice);
    return notice != own().notice() && orders.send(request);
}

bool UnionModel::accept(const std::string& uid) {
    return orders.send(about<pb::SceUnionPermit>(uid), keyOf(uid), [this, uid] { settle(uid); });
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
    return orders.send(request);
}

void UnionModel::askForAlliances(int start, int length) {
    Transport->Send(page<pb::SceUnionLoadUnionList>(start, length));
}

void UnionModel::search(const std::string& name) {
    pb::SceUnionSearch request;
    request.set_name(name);
    Transport->Send(request);
}

void UnionModel::describe(const std::string& alliance) {
    pb::SceUnionLoadUnionDetail request;
    request.set_id(alliance);
    Transport->Send(request);
}

void UnionModel::askForMembers() { Transport->Send(pb::SceUnionLoadMemberList()); }
void UnionModel::askForApplicants() { Transport->Send(pb::SceUnionLoadApplyList()); }
void UnionModel::askForCity() { Transport->Send(pb::SceUnionLoadCity()); }

void UnionModel::askForLog(int start, int length) {
    Transport->Send(page<pb::SceUnionLoadMessage>(start, length));
}

void UnionModel::restoreOriginal() {
    told_.Clear();
    members_.clear();
    applicants_.clear();
    city_.Clear();
}

std::string noticeOf(const pb::SseUnionDetail& alliance) {
    if (alliance.has_noticetext()) return restr(alliance.noticetext());
    return alliance.notice().empty() ? text("KV_NOTICE_TEMP") : alliance.notice();
}

}  // namespace korvalt
