/*
 * Keeps the other members' requests for help, and sends both the player's help and his own
 * requests. Server messages fill others_, which is emptied when he leaves the alliance or a new
 * state begins to come. A request of his own goes from canAsk() through ask() to note(), which
 * records the work and the alliance in a user file. That record is read at first use, so
 * hasAsked(), note() and forgetFinished() call load() before they touch asked_. Sends that still
 * wait for an answer are known to orders, and left() takes them into account.
 */
#include "state/UnionHelpData.h"

#include <algorithm>
#include <utility>

#include "base/Language.h"
#include "base/Value.h"
#include "net/Events.h"
#include "net/Transport.h"
#include "protocol/session.pb.h"
#include "state/CityData.h"
#include "state/TechnologyData.h"
#include "state/UnionData.h"

namespace korvalt {
namespace {

constexpr const char* file = "AlreadyContribution";

using Work = UnionHelpModel::Work;

constexpr int helping = 0;  // all help for others is one order

}  // namespace

UnionHelpModel::UnionHelpModel() {
    // Servers needn't say that nobody asks for help, and may tell of a request before the list, or twice.
    watch(stateComing, [this] {
        others_.clear();
        isStateComing_ = true;
    });
    hold(Transport->on<pb::SseInit>([this] {
        isStateComing_ = false;
        changed.emit();
    }));
    hold(Transport->on([this](const pb::SseUnionHelpList& message) {
        // While the state is coming, others_ was emptied at its start, and requests told since
        // then must stay. Later on, a list replaces all that was known.
        if (!isStateComing_) others_.clear();
        for (const Request& request : message.help()) keep(request);
        changed.emit();
    }));
    hold(Transport->on([this](const pb::SseUnionHelpListUpdate& message) {
        keep(message.help());
        changed.emit();
    }));
    hold(Transport->on([this](const pb::SseUnionHelpResultNotice& notice) { received.emit(notice); }));
    watch(UnionData->left, [this] {
        others_.clear();
        changed.emit();
    });
    watch(CityData->changed, [this] { forgetFinished(pb::SceUnionHelpRequest::City); });
    watch(TechnologyData->changed, [this] { forgetFinished(pb::SceUnionHelpRequest::Technology); });
}

void UnionHelpModel::keep(const Request& request) {
    if (request.uid() == Config->uid()) return;
    // The level isn't part of the key, so a lord's request for the same building at a new level
    // takes the place of the old one, and the order of the list stays.
    const auto known = std::ranges::find(others_, keyOf(request), [](auto& other) { return keyOf(other); });
    if (known == others_.end())
        others_.push_back(request);
    else
        *known = request;
}

bool UnionHelpModel::help(const Request& request) { return sendHelp({request}); }

bool UnionHelpModel::helpAll() { return !others_.empty() && sendHelp(others_); }

// The argument may be others_ itself, so the lambda holds a copy: it erases from others_ while it
// goes through the requests.
bool UnionHelpModel::sendHelp(const std::vector<Request>& requests) {
    pb::SceUnionHelp message;
    for (const Request& request : requests) {
        auto& help = *message.add_unionhelp();
        help.set_uid(request.uid());
        help.set_type(request.type());
        help.set_id(request.actionid());
        help.set_level(request.level());
    }
    // The answer has a result for each. When one is refused, that lord needs no more help.
    return orders.send(message, helping, [this, requests](const pb::SseUnionHelp& answer) {
        for (const Request& request : requests)
            std::erase_if(others_, [&](const Request& other) {
                // A request renewed at another level before the answer came must stay. If level 3
                // was helped and keep() has since put level 4 in its place, level 4 is still open.
                return keyOf(other) == keyOf(request) && other.level() == request.level();
            });
        changed.emit();
        // Of three requests with one refused, all three leave the list, but helped tells 2.
        helped.emit(static_cast<int>(
            std::ranges::count_if(answer.unionhelp(), [](const auto& help) { return help.result() == 0; })));
    });
}

std::vector<Work> UnionHelpModel::works() {
    std::vector<Work> works;
    for (const TimedAction& action : CityData->actions())
        works.push_back({pb::SceUnionHelpRequest::City, action.id, CityData->at(action.id).level});
    // Research that waits its turn is left out, so askForAll() passes over it.
    for (const TimedAction& action : TechnologyData->actions())
        if (!action.waits())
            works.push_back({pb::SceUnionHelpRequest::Technology, action.id,
                             TechnologyData->level(static_cast<Technology>(action.id))});
    return works;
}

// Requests without an answer aren't yet taken off helpRequestsLeft(). With 3 left and 2 under way,
// only 1 more may be sent.
int UnionHelpModel::left() const {
    const auto isUnderWay = [this](const Work& work) { return !orders.free(keyOf(work)); };
    return UnionData->helpRequestsLeft() - static_cast<int>(std::ranges::count_if(works(), isUnderWay));
}

bool UnionHelpModel::hasAsked(const Work& work) {
    load();
    const auto found = asked_.find(work);
    // An entry counts only for the alliance it was made in, so after a change of alliance the same
    // work may be asked for again.
    return found != asked_.end() && found->second == UnionData->own().id();
}

bool UnionHelpModel::canAsk(const Work& work) {
    return !hasAsked(work) && orders.free(keyOf(work)) && left() > 0;
}

bool UnionHelpModel::ask(const Work& work) {
    pb::SceUnionHelpRequest request;
    request.set_type(work.kind);
    request.set_id(work.id);
    // Thanks to granted_, the answers to several requests add up. With 5 left and granted_ at 0,
    // two requests sent together both remember 5; the first answer sets 4 and the second 3, not 4
    // again.
    return canAsk(work) &&
           orders.send(request, keyOf(work), [=, this, before = UnionData->helpRequestsLeft() + granted_] {
               ++granted_;
               UnionData->limitHelpRequests(before - granted_);
               note(work);
           });
}

bool UnionHelpModel::askForAll() {
    load();
    bool suffice = true;
    // The operator &= calls ask() even after an earlier one failed. With 2 left and 3 open works,
    // the first two are sent and lower left() to 0, so the third makes the result false.
    for (const Work& work : works())
        if (!hasAsked(work) && orders.free(keyOf(work))) suffice &= ask(work);
    return suffice;
}

void UnionHelpModel::note(const Work& work) {
    load();
    if (std::ranges::count(works(), work) == 0) return;  // it has ended meanwhile
    asked_[work] = UnionData->own().id();
    write();
    changed.emit();
    asked.emit();
}

// The level is part of a Work, so a building that has risen no longer matches its old entry. Only
// entries of the given kind are judged, because the signal that led here speaks for that kind
// alone.
void UnionHelpModel::forgetFinished(Kind kind) {
    load();
    const std::vector<Work> current = works();
    const auto isOver = [&](const auto& asked) {
        return asked.first.kind == kind && std::ranges::count(current, asked.first) == 0;
    };
    if (std::erase_if(asked_, isOver) > 0) write();
}

void UnionHelpModel::load() {
    // Reads the file once until restoreOriginal(). If a change were made before this, write()
    // would replace the file with the new entries alone.
    if (std::exchange(isLoaded_, true)) return;
    const Value kept = readUserFile(file);
    for (const auto& entry : kept.entries()) {
        const Value& work = entry.second;
        const auto number = [&work](const char* name) { return static_cast<int>(work[name].number()); };
        asked_[{static_cast<Kind>(number("type")), number("id"), number("level")}] = work["alliance"].text();
    }
}

// Writes the whole map each time, under the field names that load() reads.
void UnionHelpModel::write() const {
    Value kept = Value::Record();
    for (const auto& [work, alliance] : asked_)
        kept.push(Value::Record{
            {"type", int{work.kind}}, {"id", work.id}, {"level", work.level}, {"alliance", alliance}});
    writeUserFile(file, kept);
}

// Forgets only what is in memory; the file stays, and the next use reads it again. The count
// granted_ may run on, since ask() uses just its growth between request and answer.
void UnionHelpModel::restoreOriginal() {
    others_.clear();
    asked_.clear();
    isLoaded_ = false;
}

// Empty when nothing is built at that construction, or when the table has no row for that
// technology and level.
std::string nameOf(const pb::SseUnionHelpResultNotice& notice) {
    if (notice.type() == pb::SceUnionHelpRequest::City) {
        const Building type = CityData->at(notice.actionid()).type;
        return type == Building::None ? "" : titleOf(type);
    }
    const Row row = TechnologyData->row(static_cast<Technology>(notice.actionid()), notice.level());
    return row ? phrase(row.text("Name")) : "";
}

}  // namespace korvalt
