/*
 * Plays the opening of a chest and lets its prizes fly out in turn. The constructor lays out all
 * icons and hides them, then the first box animation ends in openChest, which gives each prize a
 * delayed call of fly. After its flight each prize goes to glow, which lights up good equipment.
 * The words stay hidden until the last prize sets off.
 */
#include "game/reward/OpenedChest.h"

#include <cstdlib>
#include <utility>

#include "base/DBCManager.h"
#include "base/Sound.h"
#include "engine/Action.h"
#include "engine/Button.h"
#include "ui/Animation.h"
#include "ui/Rewards.h"

namespace korvalt {
namespace {

constexpr const char *prizePanel = "prizes", *wordPanel = "words", *okButton = "queding",
                     *againButton = "zaici";
constexpr float dusk = 0.2f, flight = 0.4f;
constexpr size_t inRow = 5;

}  // namespace

OpenedChest::OpenedChest(std::vector<Reward> prizes, std::function<void()> again, std::function<void()> ended,
                         const Words& words)
    : Dialog(prizes.size() > 1 ? "xunbao10" : "xunbao1", {.motion = Motion::None, .veil = false}),
      prizes_(std::move(prizes)),
      again_(std::move(again)),
      ended_(std::move(ended)) {
    get("night").run(engine::fadeIn(dusk));
    showRewards(view(prizePanel), prizes_, "Label");
    // Up to five prizes fit in one row and are centred. Several in one row also move by half its
    // height; a single prize has a layout of its own.
    if (prizes_.size() <= inRow) {
        centre(prizePanel);
        Widget& row = get(prizePanel);
        if (prizes_.size() > 1) row.setPosition(row.position() - engine::Vec2{0, row.size().height / 2});
    }
    // Hidden only after the layout, because fly reads each icon's final place from its position.
    for (size_t i = 0; i < prizes_.size(); ++i) hide(iconOf(i));
    if (prizes_.size() == 1) {
        const RawItem item = Player->getRawItem(prizes_[0].type, prizes_[0].index);
        text("name", item.name + " x" + shortNumber(prizes_[0].count));
        text("title_Clone", item.type == RewardType::Equipment  ? item.effect
                            : item.type == RewardType::Resource ? std::string()
                                                                : item.explain);
    }
    // These come after the prize's own texts and so replace them.
    if (!words.title.empty()) text("title", words.title);
    if (!words.note.empty()) text("title_Clone", words.note);
    hide(wordPanel);
    show(againButton, again_ != nullptr);
    if (!again_) get<engine::Button>(okButton).setSkin("btn_primary");
    centre("buttons");
    onClick(okButton, [this] { close(); });
    onClick(againButton, [this] { again_(); });
    get("boxImage").make<Animation>("animation/findFortune/ani0.xml").playOnce([this] { openChest(); });
}

std::string OpenedChest::iconOf(size_t prize) const {
    return std::string(prizePanel) + "/icon" + std::to_string(prize + 1);
}

void OpenedChest::openChest() {
    constexpr float wait = 0.5f, pause = 0.4f;
    get("boxImage").make<Animation>("animation/findFortune/ani1.xml");
    // The pause equals the flight, so a prize starts as the one before lands: for three prizes
    // after 0.5, 0.9 and 1.3 seconds.
    for (size_t i = 0; i < prizes_.size(); ++i)
        root().after(wait + pause * static_cast<float>(i), [this, i] { fly(i); });
    // With no prizes fly never runs, so the words must be shown here.
    if (prizes_.empty()) show(wordPanel);
}

void OpenedChest::fly(size_t prize) {
    Widget& picture = get(iconOf(prize));
    const engine::Vec2 place = picture.position();
    const Widget& chest = get("boxImage");
    picture.setPosition(picture.parent()->fromScreen(chest.toScreen({0, 0})));
    picture.setVisible(true);
    picture.run(
        engine::sequence(engine::together(engine::moveTo(flight, place), engine::rotateBy(flight, -360)),
                         engine::call([this, prize] { glow(prize); })));
    if (prize + 1 == prizes_.size()) show(wordPanel);
}

void OpenedChest::glow(size_t prize) {
    constexpr int good = 3, behind = -1;
    if (prizes_[prize].type != RewardType::Equipment) return;
    // The index is read as a number only for equipment, where it is the key of the table row.
    const int quality =
        DBCManager->get("Equipment", std::atoi(prizes_[prize].index.c_str())).integer("Quality");
    if (quality < good) return;
    Widget& picture = get(iconOf(prize));
    const auto add = [&picture](const char* model, int z) -> Animation& {
        auto& light = picture.add(std::make_unique<Animation>(model), z);
        light.setPosition(picture.size().width / 2, picture.size().height / 2);
        return light;
    };
    // Copies `add`, since glow has returned when the first effect ends. Quality 3 then gets
    // effect2 and higher ones effect1, drawn behind the picture.
    add("animation/findFortune/effect0.xml", 0).playOnce([add, quality] {
        constexpr float beyondIt = 1.5f;
        add(quality == good ? "animation/findFortune/effect2.xml" : "animation/findFortune/effect1.xml",
            behind)
            .setScale(beyondIt);
    });
}

}  // namespace korvalt
