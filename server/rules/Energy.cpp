#include "server/rules/Energy.h"

#include <algorithm>

#include "base/GameData.h"
#include "server/Tables.h"
#include "server/rules/Lord.h"

namespace korvalt::server {

namespace {

using namespace GameDataEnergy;

void rest(Player& player, pb::SseEnergy& energy) {
    energy.set_energy(max);
    energy.set_updatetime(player.now());
}

// Adds the energy that has come back since `updatetime`. The time that the next point has waited already
// isn't lost.
void settle(Player& player) {
    pb::SseEnergy& energy = *player.mutable_energy();
    const int gained = (player.now() - energy.updatetime()) / recover;
    if (energy.energy() + gained < max) {
        energy.set_energy(energy.energy() + gained);
        energy.set_updatetime(energy.updatetime() + gained * recover);
    } else {
        energy.set_energy(std::max(max, energy.energy()));
        energy.set_updatetime(player.now());
    }
}

void buyEnergy(Player& player, const pb::SceEnergyFill&) {
    pb::SseEnergy& energy = *player.mutable_energy();
    require(energy.fillnum() < vipRow(player).integer("BuyEnergyTimes"), Refusal::Vip);
    const Row price = tables().get("RecoverEnergy", energy.fillnum() + 1);
    require(bool(price), Refusal::Impossible);
    payGems(player, price.integer("CostGemNum"));
    gainEnergy(player, price.integer("RecoverEnergyNum"));
    energy.set_fillnum(energy.fillnum() + 1);
}

}  // namespace

// Energy, which fights cost. It comes back by itself, and some can be bought every day.
const Feature feature([](Rules& rules) {
    rules.begin(rest);
    rules.on(buyEnergy);
});

void gainEnergy(Player& player, int energy) {
    settle(player);
    player.mutable_energy()->set_energy(player.energy().energy() + energy);
}

void payEnergy(Player& player, int energy) {
    gainEnergy(player, -energy);
    require(player.energy().energy() >= 0, Refusal::Energy);
}

}  // namespace korvalt::server
