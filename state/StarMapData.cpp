#include "state/StarMapData.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "base/DBCManager.h"
#include "base/GameData.h"
#include "base/LocalStore.h"
#include "net/Transport.h"
#include "protocol/starmap.pb.h"

namespace korvalt {
namespace {

using namespace GameDataStarMap;

Row rowOf(int star) { return DBCManager->get("StarMap", star); }

// The star to light after this one; negative after the last.
int after(int star) {
    for (const int next : {star + 1, (star / constellation + 1) * constellation + 1})
        if (rowOf(next)) return next;
    return -1;
}

// The server may go on sending an offered value when the player has decided about it. So the device remembers
// the value that he has decided about.
std::string decidedKey(int star) { return ownKey("star" + std::to_string(star)); }

}  // namespace

StarMapModel::StarMapModel() {
    hold(Transport->on([this](const pb::SseStarMap& message) {
        if (message.currentid() == 0) return;  // there is always a next star, or none, which is below 0
        currentStar_ = message.currentid();
        starStones_ = message.starstone();
        effects_.clear();
        for (const auto& effect : message.effect())
            effects_[{effect.target(), effect.type()}] += effect.val();
        changed.emit();
    }));
}

int StarMapModel::effect(int target, int type) const {
    const auto found = effects_.find({target, type});
    if (found == effects_.end()) return 0;
    return static_cast<int>(std::floor(static_cast<double>(found->second) / unit + 0.5));
}

StarMapModel::GeneralBonus StarMapModel::generalBonus() const {
    return {effect(forGenerals, 1), effect(forGenerals, 2), effect(forGenerals, 3), effect(forGenerals, 4),
            effect(forGenerals, 5)};
}

SoldierBonus StarMapModel::soldierBonus(int arm) const {
    return {.hp = static_cast<double>(effect(forSoldiers, 2 * arm)),
            .attack = static_cast<double>(effect(forSoldiers, 2 * arm - 1))};
}

const StarMapModel::Values* StarMapModel::values(int star) const {
    return star == valuedStar_ ? &values_ : nullptr;
}

void StarMapModel::look() { map_.ask(pb::SceStarMap()); }

void StarMapModel::askFor(int star) {
    pb::SceStarMapPointLoad request;
    request.set_pointid(star);
    valuedStar_ = 0;  // the values may have changed
    star_.ask(request, [this, star](const pb::SseStarMapPointLoad& values) {
        valuedStar_ = star;
        values_ = {static_cast<double>(values.activeval()) / unit,
                   static_cast<double>(values.resetval()) / unit};
        if (LocalStore->getString(decidedKey(star)) == std::to_string(values_.offered))
            values_.offered = 0;
        else
            LocalStore->putLater(decidedKey(star), "");
        valuesChanged.emit();
    });
}

// Only the server knows what the following orders bring, so they ask it afterwards.

void StarMapModel::light() {
    pb::SceStarMapPointOpt request;
    request.set_pointid(currentStar_);
    request.set_type(pb::SceStarMapPointOpt::OptT_Activite);
    const int star = currentStar_, left = starStones_ - rowOf(star).integer("ActivateCost");
    orders.send(request, 0, [=, this] {
        if (currentStar_ == star) {
            currentStar_ = after(star);
            starStones_ = left;
            changed.emit();
        }
        look();
    });
}

void StarMapModel::drawAgain(int star) {
    pb::SceStarMapPointOpt request;
    request.set_pointid(star);
    request.set_type(pb::SceStarMapPointOpt::OptT_Reset);
    const int left = starStones_ - rowOf(star).integer("ResetCost");
    const bool isSent = orders.send(request, 0, [=, this] {
        starStones_ = std::min(starStones_, left);
        changed.emit();
        look();
        drawn.emit(star);
    });
    // If it is refused, the server may still await the decision; and its answer may get lost.
    if (isSent) LocalStore->put(decidedKey(star), "");
}

void StarMapModel::choose(int star, Choice choice) {
    pb::SceStarMapPointValueOpt request;
    request.set_pointid(star);
    request.set_type(static_cast<int>(choice));
    const auto settle = [=, this, values = values_] {
        LocalStore->put(decidedKey(star), std::to_string(values.offered));
        if (valuedStar_ == star) values_ = {choice == Choice::Replace ? values.offered : values.now};
        valuesChanged.emit();
    };
    const auto granted = [=, this] {
        settle();
        chosen.emit(choice);
        look();
    };
    // Who can't even keep the old value has decided before, on another device.
    orders.send(request, 0, granted, [=](int) {
        if (choice == Choice::Keep) settle();
    });
}

void StarMapModel::restoreOriginal() {
    currentStar_ = starStones_ = valuedStar_ = 0;
    effects_.clear();
}

}  // namespace korvalt
