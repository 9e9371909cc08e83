#include "state/BattleData.h"

#include "base/Config.h"
#include "net/Transport.h"
#include "protocol/session.pb.h"
#include "protocol/world.pb.h"

namespace korvalt {
namespace {

bool hasGathered(const March& march) {
    return march.state() == pb::SseMarch::AttackResourceDig &&
           march.reach() < ServerTimeData->serverNowTimeS();
}

void askAgain() {
    pb::SceRequestSync request;
    request.set_type(pb::SceRequestSync::March);
    Transport->Send(request);
}

}  // namespace

BattleModel::BattleModel() {
    hold(Transport->on<pb::SseAuthState>([this] { toldOfGathered_ = false; }));
    hold(Transport->on<pb::SseMarch>([this](const pb::SseMarch& message) { load(message); }));
    hold(Transport->on<pb::SseMarchUpdate>([this](const pb::SseMarchUpdate& message) { update(message); }));
    hold(Transport->on<pb::SseMarchHelpDefendLoad>([this](const pb::SseMarchHelpDefendLoad& message) {
        alliesHere_.assign(message.unionhelpmarch().begin(), message.unionhelpmarch().end());
        helpForOthers_.assign(message.selfhelpmarch().begin(), message.selfhelpmarch().end());
        changed.emit();
    }));
    hold(Transport->on<pb::SseMarchRelocate>([this](const pb::SseMarchRelocate& answer) {
        if (answer.result() != 0) return;
        Config->mx = answer.x();
        Config->my = answer.y();
        changed.emit();
    }));
    // A march that the server won't change is no longer what it seems here.
    hold(Transport->on<pb::SseMarchCallback>([](const pb::SseMarchCallback& answer) {
        if (answer.result() != 0) askAgain();
    }));
    hold(Transport->on<pb::SseMarchSpeed>([](const pb::SseMarchSpeed& answer) {
        if (answer.result() != 0) askAgain();
    }));
    hold(Transport->on<pb::SseMarchIncome>([this](const pb::SseMarchIncome& message) {
        incoming_.assign(message.marchincome().begin(), message.marchincome().end());
        incomingChanged.emit();
    }));
}

void BattleModel::load(const pb::SseMarch& message) {
    marches_.clear();
    for (const March& march : message.march()) keep(march);
    Config->mx = message.x();
    Config->my = message.y();
    const bool tell = gathered() > 0 && !toldOfGathered_;
    toldOfGathered_ |= tell;
    changed.emit();
    if (tell) gatheringFinished.emit();
}

void BattleModel::update(const pb::SseMarchUpdate& message) {
    Config->mx = message.x();
    Config->my = message.y();
    for (const March& march : message.update()) keep(march);
    for (const int id : message.delete_()) marches_.erase(id);
    const bool tell = std::ranges::any_of(message.update(), hasGathered);
    changed.emit();
    if (tell) gatheringFinished.emit();
}

void BattleModel::keep(const March& march) {
    if (march.id() > 0) marches_[march.id()] = march;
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

bool BattleModel::callBack(int march) {
    pb::SceMarchCallback request;
    request.set_marchid(march);
    return orders.send(request, march);
}

int BattleModel::enemies() const {
    return static_cast<int>(std::ranges::count_if(
        incoming_, [](const auto& march) { return march.state() != pb::SseMarch::HelpDefendForward; }));
}

void BattleModel::restoreOriginal() {
    marches_.clear();
    alliesHere_.clear();
    helpForOthers_.clear();
    incoming_.clear();
    toldOfGathered_ = false;
}

}  // namespace korvalt
