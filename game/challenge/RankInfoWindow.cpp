/*
 * Shows the profile of one fighter, a lord or a robot, and lets the player attack him. The window
 * holds only the uid: it asks PvpData for the profile on opening and after each change in the
 * player's standing, and refresh() draws whatever the model then has. Lords and robots share the
 * layout, but their name, level and equipment come from different fields.
 */
#include "game/challenge/RankInfoWindow.h"

#include <utility>

#include "base/Config.h"
#include "base/DBCManager.h"
#include "base/Format.h"
#include "base/IconsConfig.h"
#include "engine/Stage.h"
#include "engine/Theme.h"
#include "game/challenge/ArenaFight.h"
#include "game/general/GeneralCard.h"
#include "game/march/Formation.h"
#include "ui/EffectFactory.h"
#include "ui/Quality.h"

namespace korvalt {

RankInfoWindow::RankInfoWindow(std::string uid) : Dialog("pvp_rank_info_ui"), uid_(std::move(uid)) {
    closeWith("btn_close");
    view("equipment").fillWith("general_equipment");
    onSafeClick("btn_battle", [this] { fightInArena(*this, uid_); });
    watch(PvpData->othersChanged, [this] { refresh(); });
    watch(PvpData->profileAsked.changed, [this] { refresh(); });
    watch(PvpData->changed, [this] { PvpData->askFor(uid_); });  // the player may have fought against them
    // The model may still have this profile from an earlier look, and it is then shown without
    // waiting for the server.
    refresh();
}

void RankInfoWindow::openedCallback() { PvpData->askFor(uid_); }

void RankInfoWindow::refresh() {
    const FighterProfile* profile = PvpData->profile(uid_);
    // A profile at hand counts as told even while a newer question is open or has failed, so
    // asking again doesn't blank the window. Without one, the state of the question decides what
    // is shown, and the null check below keeps the rest from running.
    const Answer answer = profile ? Answer::Told : PvpData->profileAsked.answer();
    if (!showAnswer(view("profile"), answer, [this] { PvpData->askFor(uid_); }) || !profile) return;
    // The player may look at himself but not attack himself.
    enable("btn_battle", uid_ != Config->uid());
    showLord(*profile);
    showArmy(*profile);
}

void RankInfoWindow::showLord(const FighterProfile& profile) const {
    text("tf_name", profile.name);
    text("tf_level", levelText(profile.level));
    text("tf_battle", phrase("KV_PVP_POWER", shortNumber(profile.power)));
    text("tf_league",
         phrase("KV_PVP_LEAGUE", profile.alliance.empty() ? phrase("KV_PVP_NONE") : profile.alliance));
    text("tf_success", phrase("KV_PVP_MORE_WIN", profile.streak));
    text("tf_high_skill", levelText(profile.bestSkill));
    text("tf_skill_lv", std::to_string(profile.skillLevels));
    show("skill_icon", !profile.skillIcon.empty());
    if (!profile.skillIcon.empty()) icon("skill_icon", IconsConfig::skill(profile.skillIcon));
}

void RankInfoWindow::showArmy(const FighterProfile& profile) const {
    const std::string quality = profile.quality();
    // A robot has no general, so its own level and name stand in for his. A lord of level 45 may
    // have a general of level 30, and it is the 30 that belongs here.
    const int level = profile.robot ? profile.level : profile.general.level;
    icon("generalIcon", profile.portrait());
    get("icon_quality").setTint(engine::stage().theme().colors[generalColor(quality)]);
    effect("generalIcon", Effect::Glow, quality == "SS");
    show("quality", !quality.empty());
    if (!quality.empty())
        icon("quality", IconsConfig::generalQuality(quality, IconsConfig::QualityArt::Badge));
    text("tf_hero_name", profile.robot ? profile.name : profile.general.name());
    text("tf_job",
         profile.robot ? levelText(level) : profile.general.profession() + " · " + levelText(level));
    // A robot's general is empty, so its quality is passed along; for a lord the general says
    // enough.
    showEquipment(view("equipment"), profile.general, profile.robot ? quality : std::string());
    for (size_t slot = 0; slot < Formation::places; ++slot) {
        const View place = view("arms" + std::to_string(slot + 1));
        // The list may be shorter than the formation. A slot beyond its end counts as kind 0,
        // finds no row in the table, and shows neither icon nor number. Slot 0 is drawn in
        // "arms1".
        const auto soldiers =
            slot < profile.soldiers.size() ? profile.soldiers[slot] : FighterProfile::Soldiers();
        const Row row = DBCManager->get("Soilder", soldiers.kind);
        place.show("arms_icon", bool(row));
        if (row)
            place.icon("arms_icon", IconsConfig::soldier(row.text("icon_small"), IconsConfig::Size::Small));
        place.text("tf_arms_lv", row ? whole(soldiers.number) : "");
    }
}

}  // namespace korvalt
