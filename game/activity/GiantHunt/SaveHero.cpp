/*
 * Shows the evening hunt for the giant: the player's own points and place, the best three, the
 * rewards by place and the way to him on the map. refresh() draws the figures that SaveHeroModel
 * holds. The find button follows the hours of the activity instead, so it is set both there and by
 * a repeating check.
 */
#include "game/activity/GiantHunt/SaveHero.h"

#include <string>
#include <vector>

#include "base/DBCManager.h"
#include "game/activity/GiantHunt/SaveHeroModel.h"
#include "game/activity/RankRewards.h"
#include "ui/AlertMsg.h"
#include "ui/Scenes.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

constexpr const char* findButton = "zhaodao";

void showRewardList() {
    const std::vector<std::string> places = phrases("KV_SaveBoss_Mingci");
    std::vector<RankReward> rewards;
    // The next free place is rewards.size(), so rows and place names pair up by order, and rows
    // beyond the last name are left out.
    for (const Row row : DBCManager->getAll("WorldBossReward"))
        if (rewards.size() < places.size())
            rewards.push_back({places[rewards.size()], rewardsOf(row).front()});
    open<RankRewards>(rewards, phrase("WB_Spirit_reward"));
}

}  // namespace

SaveHero::SaveHero() : ActivityWindow(*SaveHeroModel, phrase("KV_SaveHero"), "yingling") {
    const Row row = DBCManager->get("Activity", ActivityId::GiantHunt);
    text("hours", phrase("KV_SaveHero_Hours", row.text("ActStartTime"), row.text("ActEndTime")));
    onSafeClick("guize", [] { AlertMsg->showExplanation(phrase("WB_Spirit_rule"), phrase("WB_Rule")); });
    onSafeClick("jiangli", showRewardList);
    onSafeClick(findButton, [] {
        goTo(SceneKind::World);
        // Asks for the giant's place only if the map has really become the scene.
        if (Config->scene == SceneKind::World) GiantHunt::locate();
    });
    // His hours may begin or end while the window is open.
    root().everySeen([this] { enable(findButton, GiantHunt::isActivity()); }, 1);
    SaveHeroModel->markSeen();
}

void SaveHero::refresh() {
    enable(findButton, GiantHunt::isActivity());
    showOwn();
    showBest();
}

void SaveHero::showOwn() {
    // A score of 0 stands for a player who hasn't attacked, and shows the other panel instead of
    // his figures.
    const bool hasAttacked = SaveHeroModel->selfScore() > 0;
    show("Panel_xx", hasAttacked);
    show("Panel_xx_1", !hasAttacked);
    text("jifen", whole(SaveHeroModel->selfScore()));
    text("paiming", std::to_string(SaveHeroModel->selfRank()));
    flow("Panel_xx", 8);
    flow("Panel_xx_1");
    for (const char* line : {"Panel_xx", "Panel_xx_1"}) centre(line);
}

void SaveHero::showBest() {
    const auto& best = SaveHeroModel->best();
    // If the first place has no points, the explanation is shown instead of the three places.
    const bool isHunted = !best.empty() && best[0].score() > 0;
    show("Panel_shuoming", !isHunted);
    for (size_t i = 0; i < 3; ++i) {
        const std::string name = "Panel" + std::to_string(i + 1);
        show(name, isHunted);
        const View place = view(name);
        // An entry with rank 0 counts as no entry. With two in best, the third place shows dashes.
        const bool isTaken = i < best.size() && best[i].rank() > 0;
        const std::string alliance = isTaken ? best[i].unionname() : "";
        place.text("name", isTaken ? best[i].name() : "-");
        place.text("union", alliance.empty() ? "-" : alliance);
        place.text("score", isTaken ? whole(best[i].score()) : "-");
    }
}

const NamedWindow named("SaveHero", opens<SaveHero>);

}  // namespace korvalt
