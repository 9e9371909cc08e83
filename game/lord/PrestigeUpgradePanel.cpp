#include "game/lord/PrestigeUpgradePanel.h"

#include "base/DBCManager.h"
#include "base/Sound.h"
#include "ui/Animation.h"
#include "ui/ColoredText.h"

namespace korvalt {
namespace {

constexpr int firstCelebrated = 3;
// In seconds, from the beginning of the second animation.
constexpr float bannerOpens = 0.3f;

}  // namespace

PrestigeUpgradePanel::PrestigeUpgradePanel(int level)
    : Dialog("shengji_shengwang_2", {.layer = Layer::Top, .motion = Motion::None, .veil = true}) {
    closeWith("btnClose");
    text("title", korvalt::text("KV_Prestige_UPGRADE", level));
    const Row row = DBCManager->get("PersonalLevel", level);
    text("lbl1", ColoredText("KV_Prestige_UPGRADE_DESC1", row.integer("SoldiersNum")));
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

void PrestigeUpgradePanel::showPopUp(int level) {
    if (level < firstCelebrated) return;
    DialogManager->close<PrestigeUpgradePanel>();
    open<PrestigeUpgradePanel>(level);
}

}  // namespace korvalt
