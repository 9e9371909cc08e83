#include "state/StarMapData.h"

#include <cmath>

#include "net/Transport.h"
#include "protocol/starmap.pb.h"

namespace korvalt {
namespace {

constexpr int generals = 2, soldiers = 3;  // whom an effect is for
constexpr int unit = 10'000;

}  // namespace

StarMapModel::StarMapModel() {
    hold(Transport->on<pb::SseStarMap>([this](const pb::SseStarMap& message) {
        if (message.currentid() == 0) return;  // a refusal
        currentStar_ = message.currentid();
        starStones_ = message.starstone();
        effects_.clear();
        for (const auto& effect : message.effect())
            effects_[{effect.target(), effect.type()}] += effect.val();
        changed.emit();
    }));
    hold(Transport->on<pb::SseStarMapPointLoad>([this](const pb::SseStarMapPointLoad& told) { keep(told); }));
    hold(Transport->on<pb::SseStarMapPointOpt>([this](const pb::SseStarMapPointOpt& answer) {
        if (answer.result() == 0 && answer.type() == pb::SceStarMapPointOpt::OptT_Reset)
            drawn.emit(answer.pointid());
    }));
}

void StarMapModel::keep(const pb::SseStarMapPointLoad& told) {
    if (told.pointid() == 0) return;  // a refusal
    valuedStar_ = told.pointid();
    values_ = {static_cast<double>(told.activeval()) / unit, static_cast<double>(told.resetval()) / unit};
    valuesChanged.emit();
}

int StarMapModel::effect(int target, int type) const {
    const auto found = effects_.find({target, type});
    if (found == effects_.end()) return 0;
    return static_cast<int>(std::floor(static_cast<double>(found->second) / unit + 0.5));
}

StarMapModel::GeneralBonus StarMapModel::generalBonus() const {
    return {effect(generals, 1), effect(generals, 2), effect(generals, 3), effect(generals, 4),
            effect(generals, 5)};
}

SoldierBonus StarMapModel::soldierBonus(int arm) const {
    return {.hp = static_cast<double>(effect(soldiers, 2 * arm)),
            .attack = static_cast<double>(effect(soldiers, 2 * arm - 1))};
}

const StarMapModel::Values* StarMapModel::values(int star) const {
    return star == valuedStar_ ? &values_ : nullptr;
}

void StarMapModel::look() { orders.send(pb::SceStarMap(), Look, false); }

void StarMapModel::askFor(int star) {
    pb::SceStarMapPointLoad request;
    request.set_pointid(star);
    valuedStar_ = 0;  // they may be others by now
    orders.send(request, LookAtStar, false);
}

void StarMapModel::light() {
    pb::SceStarMapPointOpt request;
    request.set_pointid(currentStar_);
    request.set_type(pb::SceStarMapPointOpt::OptT_Activite);
    orders.send(request, Deed);
}

void StarMapModel::drawAgain(int star) {
    pb::SceStarMapPointOpt request;
    request.set_pointid(star);
    request.set_type(pb::SceStarMapPointOpt::OptT_Reset);
    orders.send(request, Deed);
}

void StarMapModel::choose(int star, Choice choice) {
    pb::SceStarMapPointValueOpt request;
    request.set_pointid(star);
    request.set_type(static_cast<int>(choice));
    orders.send(request, Deed, false);
}

void StarMapModel::restoreOriginal() {
    currentStar_ = starStones_ = valuedStar_ = 0;
    effects_.clear();
}

}  // namespace korvalt
