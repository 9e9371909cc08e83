#include "game/lord/PrestigeUpgradePanel.h"

#include "base/DBCManager.h"
#include "base/GameData.h"
#include "base/Sound.h"
#include "game/Listener.h"
#include "game/battle/BattleAccountWindow.h"
#include "game/battle/SceneBattle.h"
#include "game/reward/TaskCompleteWindow.h"
#include "state/UserData.h"
#include "ui/Animation.h"
#include "ui/ColoredText.h"
#include "ui/Layers.h"

namespace korvalt {
namespace {

constexpr int firstCelebrated = 3;
// In seconds, from the beginning of the second animation.
constexpr float bannerOpens = 0.3f;
constexpr float betweenLooks = 0.3f;

constexpr float roomForNews = 64;

// Whether a battle or a reward is on the screen, which probably brought the new level. The player should see
// that first.
bool showsWhatBroughtIt() {
    return DialogManager->find<SceneBattle>() || DialogManager->find<BattleAccountWindow>() ||
           DialogManager->find<TaskCompleteWindow>();
}

// Opens the panel, and closes that of an earlier level. The first levels come too fast to be celebrated.
void celebrate(int level) {
    if (level < firstCelebrated) return;
    DialogManager->close<PrestigeUpgradePanel>();
    const bool waits = showsWhatBroughtIt();
    if (!waits) open<PrestigeUpgradePanel>(level);
    // The server may tell of the level before it tells of the battle, so this looks again after a moment.
    (*Layers)[Layer::Top].after(betweenLooks, [=] {
        if (UserData->level() == level && (waits || showsWhatBroughtIt())) celebrate(level);
    });
}

}  // namespace

PrestigeUpgradePanel::PrestigeUpgradePanel(int level)
    : Dialog("shengji_shengwang_2", {.layer = Layer::Top, .motion = Motion::None, .veil = true}) {
    closeWith("btnClose");
    text("title", phrase("KV_Prestige_UPGRADE", level));
    const Row row = DBCManager->reached("PersonalLevel", level);
    text("lbl1", ColoredText("KV_Prestige_UPGRADE_DESC1", row.integer("SoldiersNum")));
    if (level == GameDataWorldMap::unlocklevel) {
        show("news");
        Widget& ok = get("btnClose");
        ok.setPosition(ok.position() - engine::Vec2{0, roomForNews});
    }
    hide("words");
    playEffect("sound/tanban.mp3");

    Widget& stage = get("stage");
    const auto play = [&stage](const char* model, std::function<void()> ended) {
        stage.make<Animation>(model).playOnce(std::move(ended));
    };
    play("animation/anim_level1.xml", [this, play, &stage] {
        root().after(bannerOpens, [this] { show("words"); });
        play("animation/anim_level2.xml", [&stage] { stage.make<Animation>("animation/anim_level3.xml"); });
    });
}

const Listener levels([] { return UserData->risen.subscribe(celebrate); });

}  // namespace korvalt
