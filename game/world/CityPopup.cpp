#include "game/world/CityPopup.h"

#include "base/Format.h"
#include "base/GameData.h"
#include "base/IconsConfig.h"
#include "game/world/QGAlert.h"
#include "game/world/Raid.h"
#include "net/Transport.h"
#include "protocol/march.pb.h"
#include "state/BuffData.h"
#include "state/StorageData.h"
#include "state/UnionData.h"
#include "ui/AlertMsg.h"
#include "ui/Scenes.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

constexpr const char *attackButton = "TextButton_gongji", *scoutButton = "TextButton_zhencha",
                     *letterButton = "TextButton_shoucang_Clone", *markButton = "TextButton_shoucang",
                     *helpButton = "TextButton_xiefang", *enterButton = "TextButton_zhencha_Clone";

// Whoever attacks a protected city breaks its shield, which takes a horn that is blown or one to blow.
void force(const WorldTarget& target) {
    if (BuffData->find(BuffType::ForceAttack)) return raid(target);
    if (StorageData->count(BagModel::forceAttack) == 0) return void(AlertMsg->showDialog("KV_QG_NO_QG_PROP"));
    open<QGAlert>([target] { raid(target, {.force = true}); });
}

}  // namespace

CityPopup::CityPopup(const LandObject& city)
    : TilePopup("2ji_mubiao_xnxi", placeOf(city)), city_(city), target_(targetOf(city)) {
    const bool own = target_.tile == Tile{Config->mx, Config->my};
    for (const char* button : {attackButton, scoutButton, letterButton, markButton}) show(button, !own);
    show(helpButton, !own && ModuleEnabled::HELPDEFENDSE);
    show(enterButton, own);
    spread("buttons");

    onAction(attackButton, [this] { attack(); });
    onAction(scoutButton, [target = target_] { offerScout(target); });
    onAction(letterButton, [target = target_] {
        openWindow("SendMailWindow", {.player = target.uid, .name = target.name});
    });
    markWith(markButton, target_);
    onSafeClick(helpButton, [this] { help(); });
    onAction(enterButton, [] { goTo(SceneKind::City); });

    text("Label_dengji", titleOf(target_));
    text("Label_mengzhu", coordinate(target_.tile));
    icon("ImageView_juewei",
         IconsConfig::rankBadge(IconsConfig::rankOfLevel(target_.level), IconsConfig::Size::Large));
    root().everySeen([this] { showProtection(); }, 1);
    showProtection();

    hold(Transport->on<pb::SseBattleGrid>([this](const pb::SseBattleGrid& lord) { tell(lord); }));
    hold(Transport->on<pb::SseMarchHelpDefendCheck>([this](const pb::SseMarchHelpDefendCheck& answer) {
        if (answer.result() != 0) return;
        close();
        raid(target_, {.help = true});
    }));
    WorldData->askForLord(target_.tile);
}

void CityPopup::tell(const pb::SseBattleGrid& lord) {
    if (Tile{lord.x(), lord.y()} != target_.tile) return;
    lord_ = lord;
    text("Label_dengji", text("KV_World_Lord", lord.username(), lord.userlevel()));
    text("Label_mengzhu_Clone_Clone", korvalt::text("KV_World_Power", rnum(lord.userpower())));
    const std::string& alliance = lord.userunionname();
    text("Label_mengzhu_Clone_Clone_Clone", alliance.empty() ? text("KV_UNION_NO") : alliance);
    icon("ImageView_juewei",
         IconsConfig::rankBadge(IconsConfig::rankOfLevel(lord.userlevel()), IconsConfig::Size::Large));
    // Only their own alliance helps its lords.
    enable(helpButton, alliance.empty() || alliance == UnionData->own().name());
    showProtection();
}

bool CityPopup::isProtected() const { return lord_ ? lord_->protect() : city_.protect(); }

void CityPopup::showProtection() {
    const Buff* horn = BuffData->find(BuffType::ForceAttack);
    const bool beginner = lord_ && lord_->newplayerprotect();
    text("xinrenbaohu",
         beginner         ? text("KV_NEWPLAYER_PROTECTED")
         : !isProtected() ? std::string()
         : horn ? korvalt::text("KV_QG_TIME", converttimetostr(static_cast<double>(horn->secondsLeft())))
                : text("KV_PROTECTEDING"));
}

void CityPopup::attack() {
    if (lord_ && lord_->newplayerprotect()) return void(AlertMsg->showDialog("KV_NEWPLAYER_CANT_SPY_AT"));
    giveUpShield([target = target_, breaks = isProtected()] { breaks ? force(target) : raid(target); });
}

void CityPopup::help() {
    pb::SceMarchHelpDefendCheck request;
    request.set_uid(target_.uid);
    Transport->Send(request);
}

}  // namespace korvalt
