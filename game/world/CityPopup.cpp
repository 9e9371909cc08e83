/*
 * Draws the card of a city twice: at once from what the map holds, and again in tell() when the
 * server has answered about the lord. If the answer names nobody, miss() greys the card and has
 * the map asked for anew. Attack, scouting, mail and marking start from target_, while help first
 * asks the server and opens the army window only when the answer allows it.
 */
#include "game/world/CityPopup.h"

#include "base/Format.h"
#include "base/GameData.h"
#include "base/IconsConfig.h"
#include "game/march/Army2War.h"
#include "game/world/Raid.h"
#include "net/Transport.h"
#include "protocol/march.pb.h"
#include "state/BuffData.h"
#include "state/CollectData.h"
#include "state/UnionData.h"
#include "ui/Scenes.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

constexpr const char *attackButton = "TextButton_gongji", *scoutButton = "TextButton_zhencha",
                     *letterButton = "TextButton_shoucang_Clone", *markButton = "TextButton_shoucang",
                     *helpButton = "TextButton_xiefang", *enterButton = "TextButton_zhencha_Clone";

// What the map knows about the city's lord.
pb::SseBattleGrid lordOf(const LandObject& city) {
    // Alliance and power stay empty here, as the map doesn't have them; they come with the
    // server's answer.
    pb::SseBattleGrid lord;
    lord.set_username(city.name());
    lord.set_userlevel(city.level());
    lord.set_protect(city.protect());
    return lord;
}

}  // namespace

CityPopup::CityPopup(const LandObject& city)
    : TilePopup("2ji_mubiao_xnxi", placeOf(city)), target_(targetOf(city)), lord_(lordOf(city)) {
    // A city is the player's own if it stands on his tile. His own card has only the button to
    // enter, others have the rest.
    const bool own = target_.tile == Tile{Config->mx, Config->my};
    for (const char* button : {attackButton, scoutButton, letterButton, markButton}) show(button, !own);
    show(helpButton, !own && ModuleEnabled::HELPDEFENDSE);
    show(enterButton, own);
    spread("buttons");

    onAction(attackButton, [this] { raid(target_, lord_); });
    onAction(scoutButton, [this] { offerScout(target_); });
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
    // Each second, because the text may count down the time left. The call below fills it in
    // without waiting for the first second.
    root().everySeen([this] { showProtection(); }, 1);
    showProtection();

    hold(Transport->on([this](const pb::SseMarchHelpDefendCheck& answer) {
        if (answer.result() != 0) return;
        close();
        Army2War::create({.place = target_, .help = true});
    }));
    WorldData->askForLord(target_.tile, whileOpen([this](const pb::SseBattleGrid& lord) { tell(lord); }));
}

void CityPopup::tell(const pb::SseBattleGrid& lord) {
    // An empty name is how the server says that no lord lives there.
    if (lord.username().empty()) return miss();
    lord_ = lord;
    target_.level = lord.userlevel();
    text("Label_dengji", phrase("KV_LEVEL_OF", lord.username(), lord.userlevel()));
    text("Label_mengzhu_Clone_Clone", phrase("KV_World_Power", shortNumber(lord.userpower())));
    const std::string& alliance = lord.userunionname();
    text("Label_mengzhu_Clone_Clone_Clone", alliance.empty() ? phrase("KV_UNION_NO") : alliance);
    icon("ImageView_juewei",
         IconsConfig::rankBadge(IconsConfig::rankOfLevel(lord.userlevel()), IconsConfig::Size::Large));
    // Lords can be helped only by members of their own alliance.
    enable(helpButton, alliance.empty() || alliance == UnionData->own().name());
    showProtection();
}

// The lord has moved away, but the map still shows his city.
void CityPopup::miss() {
    // Without a name showProtection() returns early. Otherwise its next beat would overwrite the
    // words about the move.
    lord_.Clear();
    CollectData->gray(target_.uid);
    text("xinrenbaohu", phrase("KV_Relocate_Yet"));
    // The letter button stays enabled, since mail goes to the lord's uid and name and not to the
    // tile.
    for (const char* button : {attackButton, scoutButton, markButton, helpButton}) enable(button, false);
    WorldData->look(WorldData->area());
}

void CityPopup::showProtection() {
    // Null when there is no such buff.
    const Buff* horn = BuffData->find(BuffType::ForceAttack);
    if (lord_.username().empty()) return;  // the lord has moved away
    // The first case that fits wins: a beginner's protection, then no text for an unprotected
    // city, then the time left if the player has the buff, and last the bare fact of protection.
    text("xinrenbaohu", lord_.newplayerprotect() ? phrase("KV_NEWPLAYER_PROTECTED")
                        : !lord_.protect()       ? std::string()
                        : horn                   ? phrase("KV_QG_TIME", durationText(horn->secondsLeft()))
                                                 : phrase("KV_PROTECTEDING"));
}

void CityPopup::help() {
    pb::SceMarchHelpDefendCheck request;
    request.set_uid(target_.uid);
    Transport->Send(request);
}

}  // namespace korvalt
