#include "server/rules/Lord.h"

#include "base/GameData.h"
#include "server/Tables.h"

namespace korvalt::server {

namespace {

void arrive(Player& player, pb::SseUserData& lord) {
    lord.set_level(1);
    lord.set_title(1);
    lord.set_honorlevel(1);
    lord.set_gem(50);
    lord.set_registertime(player.now());
}

// Players see one level less: 0 has no row in the table.
void beginVip(Player&, pb::SseVip& vip) { vip.set_level(1); }

void rest(Player& player, pb::SseEnergy& energy) {
    energy.set_energy(GameDataEnergy::max);
    energy.set_updatetime(player.now());
}

void completeGuide(Player& player, const pb::SceGuideComplete&) {
    player.mutable_init()->set_guidecomplete(true);
}

}  // namespace

void addLordRules(Rules& rules) {
    rules.begin(arrive);
    rules.begin(beginVip);
    rules.begin(rest);
    rules.on(completeGuide);
}

void payGems(Player& player, int gems) {
    pb::SseUserData& lord = *player.mutable_user();
    require(lord.gem() >= gems, Refusal::Gems);
    lord.set_gem(lord.gem() - gems);
}

void gainExp(Player& player, int exp) {
    pb::SseUserData& lord = *player.mutable_user();
    lord.set_exp(lord.exp() + exp);
    while (true) {
        const int needed = tables().get("PersonalLevel", lord.level()).integer("NeedPersonalExp");
        if (!tables().get("PersonalLevel", lord.level() + 1) || lord.exp() < needed) break;
        lord.set_exp(lord.exp() - needed);
        lord.set_level(lord.level() + 1);
    }
}

}  // namespace korvalt::server
