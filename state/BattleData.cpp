/*
 * Keeps the armies on the move as the server tells them, and sends orders about them. Messages
 * about the player's marches go through load() or update() into keep() and end in tellMarches(),
 * which sends the signals; those about incoming armies go through watchOut(). An order changes the
 * lists here only in its callback, if it has one, and the rest comes with later messages. The
 * place of the city arrives with the marches and goes to Config. restoreOriginal() empties the
 * lists without a signal.
 */
#include "state/BattleData.h"

#include <cstdlib>
#include <utility>

#include "base/Config.h"
#include "net/Events.h"
#include "net/Transport.h"
#include "protocol/session.pb.h"
#include "protocol/world.pb.h"

namespace korvalt {
namespace {

// The reach must lie before the present second: at 10000 an army with reach 9999 has finished, one
// with reach 10000 is still digging.
bool hasGathered(const March& march) {
    return march.state() == pb::SseMarch::AttackResourceDig &&
           march.reach() < ServerTimeData->serverNowTimeS();
}

}  // namespace

BattleModel::BattleModel() {
    hold(Transport->on([this](const pb::SseMarch& message) { load(message); }));
    hold(Transport->on([this](const pb::SseMarchUpdate& message) { update(message); }));
    hold(Transport->on([this](const pb::SseMarchHelpDefendLoad& message) {
        alliesHere_.assign(message.unionhelpmarch().begin(), message.unionhelpmarch().end());
        helpForOthers_.assign(message.selfhelpmarch().begin(), message.selfhelpmarch().end());
        changed.emit();
    }));
    hold(Transport->on([this](const pb::SseMarchRelocate& answer) {
        if (answer.result() != 0) return;
        Config->mx = answer.x();
        Config->my = answer.y();
        changed.emit();
    }));
    // When the server refuses to change a march, the list here is out of date.
    hold(Transport->on([](const pb::SseMarchCallback& answer) {
        if (answer.result() != 0) ask();
    }));
    hold(Transport->on([](const pb::SseMarchSpeed& answer) {
        if (answer.result() != 0) ask();
    }));
    hold(Transport->on([this](const pb::SseMarchIncome& message) { watchOut(message); }));
    // Servers needn't say that nobody comes.
    watch(stateComing, [this] { isIncomingTold_ = false; });
    // If no list of incoming armies has come since stateComing, the one kept here is out of date,
    // and an empty message through watchOut() clears it and sends the signal. If one has come, it
    // stands.
    hold(Transport->on<pb::SseInit>([this] {
        if (!isIncomingTold_) watchOut({});
    }));
}

void BattleModel::load(const pb::SseMarch& message) {
    // The message holds the whole list, so marches that it leaves out are over. Pointers from
    // march() and gatheringAt() end here.
    marches_.clear();
    for (const March& march : message.march()) keep(march);
    Config->mx = message.x();
    Config->my = message.y();
    tellMarches();
}

void BattleModel::update(const pb::SseMarchUpdate& message) {
    Config->mx = message.x();
    Config->my = message.y();
    for (const March& march : message.update()) keep(march);
    // Comes after the updates, so an id in both lists is gone.
    for (const int id : message.delete_()) marches_.erase(id);
    tellMarches();
}

void BattleModel::keep(const March& march) {
    if (march.id() > 0) marches_[march.id()] = march;
}

void BattleModel::tellMarches() {
    std::set<int> gathered;
    for (const auto& [id, march] : marches_)
        if (hasGathered(march)) gathered.insert(id);
    // Compares ids, not numbers: when {2} becomes {5}, one more army has finished, though the
    // count stays 1. Both sets are sorted, as std::ranges::includes needs. An id that drops out is
    // forgotten, so a later march with the same id is told again.
    const bool more = !std::ranges::includes(toldOfGathered_, gathered);
    toldOfGathered_ = std::move(gathered);
    changed.emit();
    if (more) gatheringFinished.emit();
}

void BattleModel::watchOut(const pb::SseMarchIncome& message) {
    isIncomingTold_ = true;
    std::set<std::string> known;
    // The old keys must be collected before the list is replaced; otherwise every enemy would seem
    // known and enemyComes would never be sent.
    for (const IncomingMarch& march : incoming_) known.insert(keyOf(march));
    incoming_.assign(message.marchincome().begin(), message.marchincome().end());
    const bool more = std::ranges::any_of(incoming_, [&](const IncomingMarch& march) {
        return isEnemy(march) && !known.contains(keyOf(march));
    });
    incomingChanged.emit();
    if (more) enemyComes.emit();
}

const March* BattleModel::march(int id) const {
    const auto found = marches_.find(id);
    return found == marches_.end() ? nullptr : &found->second;
}

int BattleModel::out() const {
    return static_cast<int>(std::ranges::count_if(marches_, [](const auto& entry) {
        const auto state = entry.second.state();
        return state != pb::SseMarch::SceneLevel && state != pb::SseMarch::Defend;
    }));
}

int BattleModel::gathered() const {
    return static_cast<int>(
        std::ranges::count_if(marches_, [](const auto& entry) { return hasGathered(entry.second); }));
}

const March* BattleModel::gatheringAt(int x, int y) const {
    const auto found = std::ranges::find_if(marches_, [=](const auto& entry) {
        const March& march = entry.second;
        // Only the state counts, so an army that has finished digging and waits on the tile is
        // found too.
        return errandOf(march.state()) == Errand::Gathers && march.x() == x && march.y() == y;
    });
    return found == marches_.end() ? nullptr : &found->second;
}

bool BattleModel::callBack(int march) {
    if (march != defenceId) return orders.send(&pb::SceMarchCallback::set_marchid, march);
    // Those who defend the city have no way to go.
    return orders.send(&pb::SceMarchCallback::set_marchid, march, [this] {
        // Erased here, so that defence() is null without waiting for a new list.
        marches_.erase(defenceId);
        changed.emit();
    });
}

bool BattleModel::speedUp(int march) { return orders.send(&pb::SceMarchSpeed::set_marchid, march); }

void BattleModel::ask() {
    pb::SceRequestSync request;
    request.set_type(pb::SceRequestSync::March);
    Transport->Send(request);
}

int BattleModel::enemies() const { return static_cast<int>(std::ranges::count_if(incoming_, isEnemy)); }

bool BattleModel::detect(const IncomingMarch& march) {
    pb::SceDetectMarchIncome request;
    request.set_x(march.tx());
    request.set_y(march.ty());
    request.set_uid(march.uid());
    request.set_marchid(march.marchid());
    if (!lookout.send(request)) return false;
    // Kept only if the order went out. Another order replaces the key, so spied() looks for one
    // army at a time.
    paidFor_ = keyOf(march);
    return true;
}

const IncomingMarch* BattleModel::spied() {
    const auto found = std::ranges::find_if(incoming_, [this](const IncomingMarch& march) {
        return march.detected() == 1 && keyOf(march) == paidFor_;
    });
    if (found == incoming_.end()) return nullptr;
    // Makes the next call return null, since a key from keyOf() holds slashes and never equals an
    // empty text. The pointer leads into incoming_ and holds only until the next list arrives.
    paidFor_.clear();
    return &*found;
}

void BattleModel::askForHelp() { Transport->Send(pb::SceMarchHelpDefendLoad()); }

bool BattleModel::callHelpBack(const March& march) {
    pb::SceMarchHelpDefendCallBack request;
    request.set_uid(march.uid());
    request.set_marchid(march.id());
    return orders.send(request, march.id(), [this, id = march.id()] {
        // The id was copied into the callback, because the march passed in may be an element of
        // this very list.
        std::erase_if(helpForOthers_, [id](const March& march) { return march.id() == id; });
        changed.emit();
        ask();
    });
}

bool BattleModel::putFirst(const March& march) {
    pb::SceMarchHelpDefendSort request;
    request.set_marchid(march.id());
    request.set_srcx(march.srcx());
    request.set_srcy(march.srcy());
    return lookout.send(request, 0, [this, id = march.id(), lord = march.srcuid()] {
        // Moves one army to the front and keeps the order of the others: A, B, C with C chosen
        // becomes C, A, B. Lords number their own marches, so the id alone could match two armies.
        std::ranges::stable_partition(
            alliesHere_, [&](const March& march) { return march.id() == id && march.srcuid() == lord; });
        changed.emit();
    });
}

bool BattleModel::speedUpHelp(const IncomingMarch& march) {
    pb::SceMarchHelpDefendSpeed request;
    request.set_uid(march.uid());
    request.set_marchid(std::atoi(march.marchid().c_str()));
    return lookout.send(request, 0, [] { ask(); });
}

void BattleModel::restoreOriginal() {
    marches_.clear();
    alliesHere_.clear();
    helpForOthers_.clear();
    incoming_.clear();
    paidFor_.clear();
    toldOfGathered_.clear();
}

Errand errandOf(pb::SseMarch::State state) {
    switch (state) {
        case pb::SseMarch::AttackCityForward:
        case pb::SseMarch::AttackResourceForward:
        case pb::SseMarch::AttackWorldBossForward:
        case pb::SseMarch::HelpDefendForward:
            return Errand::Goes;
        case pb::SseMarch::AttackCityBack:
        case pb::SseMarch::AttackResourceBack:
        case pb::SseMarch::AttackWorldBossBack:
        case pb::SseMarch::HelpDefendBack:
            return Errand::Returns;
        case pb::SseMarch::AttackResourceDig:
            return Errand::Gathers;
        // Defend and SceneLevel end up here, as does any state not named above.
        default:
            return Errand::Stays;
    }
}

}  // namespace korvalt
