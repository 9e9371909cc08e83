#include "server/rules/Lord.h"

#include <algorithm>

#include "base/GameData.h"
#include "protocol/pay.pb.h"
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

void checkPackage(Player&, const pb::SceClientUserPayCheck& request) {
    require(bool(tables().get("Pay", request.payid())), Refusal::Impossible);
}

void completeGuide(Player& player, const pb::SceGuideComplete&) {
    player.mutable_init()->set_guidecomplete(true);
}

}  // namespace

void addLordRules(Rules& rules) {
    rules.begin(arrive);
    rules.begin(beginVip);
    rules.begin(rest);
    rules.on(checkPackage);
    rules.on(completeGuide);
}

void payGems(Player& player, int gems) {
    pb::SseUserData& lord = *player.mutable_user();
    require(lord.gem() >= gems, Refusal::Gems);
    lord.set_gem(lord.gem() - gems);
}

void givePackage(Player& player, int package) {
    const Row row = tables().get("Pay", package);
    const int bought = row.integer("ItemNum0"), extra = row.integer("ItemNum1");
    player.mutable_user()->set_gem(player.user().gem() + bought + extra);
    pb::SseVip& vip = *player.mutable_vip();
    vip.set_totalbuy(vip.totalbuy() + bought);
    for (const Row level : tables().getAll("Vip"))
        if (level.integer("Gem") <= vip.totalbuy())
            vip.set_level(std::max(vip.level(), level.integer("Level")));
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
