/*
 * Fills a field three screens wide with figures that walk on a shared grid and strike at their
 * enemies. The constructor builds field and grid and places both armies; from then on step() moves
 * each figure, copies its position to its picture and counts left_ down. The countdown and the
 * skip button both end in showResult(), which stops the steps before it opens the result.
 */
#include "game/battle/SceneBattleRandom.h"

#include <algorithm>
#include <functional>
#include <utility>
#include <vector>

#include "base/DBCManager.h"
#include "engine/Stage.h"
#include "game/battle/BattleAccountWindow.h"
#include "game/battle/Battlefield.h"
#include "game/battle/Regiment.h"
#include "ui/DialogManager.h"

namespace korvalt {

using namespace engine;

namespace {

constexpr const char *skipButton = "skipBtn", *bar = "ScrollView", *knob = "ImageView";
constexpr int pictures = 3;     // of the battlefield, side by side
constexpr float above = 200;    // height that the grid leaves free
constexpr int each = 10;        // soldiers for a slot
constexpr int longest = 600;    // steps
constexpr float knobEnds = 50;  // from the ends of the bar

Widget& makeField(Widget& root) {
    const Size screen = stage().size();
    Widget& field = root.add(std::make_unique<Widget>(), -1);
    field.setAnchor({0, 0});
    field.setSize({screen.width * pictures, screen.height});
    field.setStick(Stick::Low, Stick::Both);
    for (int i = 0; i < pictures; ++i) {
        auto& ground = field.make<Widget>();
        ground.setAnchor({0, 0});
        ground.setSize(screen);
        ground.setStick(Stick::Low, Stick::Both);
        addGround(ground);
        // A mirrored picture grows to the left of its anchor, so it is placed by its right edge:
        // on a screen 640 wide, picture 1 stands at 1280 and covers 640 to 1280.
        const bool mirrored = i % 2 != 0;
        ground.setScale({mirrored ? -1.f : 1.f, 1});
        ground.setPosition(screen.width * static_cast<float>(mirrored ? i + 1 : i), 0);
    }
    return field;
}

int cells(float length) { return static_cast<int>(length / SkirmishGrid::cellSize); }

// Riders stand in front, then infantry and archers; machines come last.
int rank(int soldier) { return soldier / 10'000 % 4; }

}  // namespace

SceneBattleRandom::SceneBattleRandom(pb::PB_BattleProfile battle)
    : Dialog("zhanchang_1", {.motion = Motion::None, .veil = false, .covers = true, .messagesAt = belowBars}),
      battle_(std::move(battle)),
      field_(makeField(root())),
      grid_(cells(field_.size().width), cells(field_.size().height - above)),
      left_(longest) {
    showLeaders(*this, battle_, {}, attackerOf(battle_), defenderOf(battle_, {}));
    // The player's own side is placed first, and so moves first in each step. The attacker's force
    // stands on the left either way.
    const bool attacked = ToldBattle(battle_).attacked();
    place(attacked ? battle_.attacker() : battle_.defender(), attacked);
    place(attacked ? battle_.defender() : battle_.attacker(), !attacked);

    show(bar);
    pan(get(bar).size().width / 2);
    for (const TouchKind touch : {TouchKind::Down, TouchKind::DragInside, TouchKind::DragOutside})
        get(bar).on(touch, [this](const Touch& touch) { pan(get(bar).fromScreen(touch.point).x); });
    show(skipButton);
    onClick(skipButton, [this] { showResult(); });
    field_.every([this] { step(); });
}

void SceneBattleRandom::place(const pb::PB_BattleProfile::Force& force, bool attacks) {
    std::vector<pb::PB_Soilder> stacks;
    for (const auto& stack : force.soilder())
        if (stack.num() > 0 && DBCManager->get("Soilder", stack.index())) stacks.push_back(stack);
    std::ranges::stable_sort(stacks, std::greater(), [](const auto& stack) { return rank(stack.index()); });
    const int columns = std::min(6, force.soilder_size()), low = (grid_.rows() - each) / 2 + 1;
    for (int i = 0; i < std::min<int>(columns, stacks.size()); ++i)
        for (int row = low; row < low + each; ++row) {
            // The first stack stands in front. With six columns and a grid of 60, the attacker's
            // stacks take columns 6 down to 1 and the defender's 54 up to 59.
            const SkirmishGrid::Cell cell{attacks ? columns - i : grid_.columns() - columns + i, row};
            auto& picture = addSoldier(field_, stacks[i].index(), attacks, "standBy");
            picture.setScale(0.8f);
            figures_.emplace_back(grid_, cell, stacks[i].index(), attacks, 10 * (i + 1), picture);
        }
}

void SceneBattleRandom::pan(float place) {
    const float length = get(bar).size().width;
    place = std::clamp(place, 0.f, length);
    // The length of the bar stands for two screens of movement: half way along, a screen of 640
    // has its field at -640 and shows the middle picture. The knob stops 50 short of the ends, yet
    // the field still reaches its edges.
    field_.setPosition(place / length * (stage().size().width - field_.size().width), 0);
    Widget& handle = view(bar).get(knob);
    handle.setPosition(std::clamp(place, knobEnds, length - knobEnds), handle.position().y);
}

void SceneBattleRandom::step() {
    for (Figure& figure : figures_) {
        figure.soldier.call();
        figure.picture.setPosition(figure.soldier.position());
        figure.picture.setZ(1000 - static_cast<int>(figure.soldier.position().y));
        if (figure.soldier.strikes() && !std::exchange(figure.strikes, true)) figure.picture.play("attack");
    }
    if (--left_ <= 0) showResult();
}

void SceneBattleRandom::showResult() {
    field_.endEvery();
    hide(skipButton);
    // The pictures belong to the field, so clearing figures_ alone would leave them standing.
    // step() calls this after its loop, when nothing walks through figures_ any more.
    for (Figure& figure : figures_) figure.picture.remove();
    figures_.clear();
    watch(open<BattleAccountWindow>(ToldBattle(battle_)).closed, [this] { close(); });
}

}  // namespace korvalt
