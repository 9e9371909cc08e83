/*
 * Plays a recorded battle in timed steps. The constructor's timers set up the layers, then the
 * leaders and troops, then start the show, and the end of the duel opens the first round. From
 * there nextRound() waits or ends the battle, and runBattle() moves round_ on until play() finds a
 * round that can be shown; the end of that round's strike leads back to nextRound(). ending_ stops
 * this chain, whether the record has run out or the player has skipped the rest.
 */
#include "game/battle/SceneBattle.h"

#include <algorithm>
#include <utility>

#include "base/DBCManager.h"
#include "base/IconsConfig.h"
#include "base/Sound.h"
#include "engine/Action.h"
#include "engine/Audio.h"
#include "engine/Picture.h"
#include "engine/Scheduler.h"
#include "engine/Sprite.h"
#include "engine/Stage.h"
#include "game/battle/BattleAccountWindow.h"
#include "game/battle/Battlefield.h"
#include "game/battle/Duel.h"
#include "game/battle/ToldBattle.h"
#include "net/Events.h"
#include "ui/DialogManager.h"

namespace korvalt {

using namespace engine;

namespace {

constexpr const char *leftPanel = "leftPanel", *rightPanel = "rightPanel", *versus = "vs",
                     *skipButton = "skipBtn";

// Times in seconds. Those of the battle's moves are given in frames of a film.
constexpr float film(int frames) { return static_cast<float>(frames) / 24; }
constexpr float setupStep = 0.5f, untilTroops = 1.5f, untilDuel = 0.5f + film(5);
// At 24 frames a second the pause before a round is 17/24, about 0.71 seconds; a blow lands after
// 0.29, and the last look takes 2.5.
constexpr float pause = film(17), untilBlow = film(7), betweenHits = film(2), lastLook = film(60);

// Behind everything that the layout shows, in this order.
enum Depth { Ground = -6, Field, Shots, Labels, Intro, Marks };

constexpr std::array shaking{0, 0, 0, -15, -15, 0, 0, -15, -15, 0, 0};

}  // namespace

// The leaders are read from battle_ and occasion_ after both have been moved in, which holds
// because the header declares those members first.
SceneBattle::SceneBattle(pb::PB_BattleProfile battle, BattleOccasion occasion)
    : Dialog("zhanchang_1", {.motion = Motion::None, .veil = false, .covers = true, .messagesAt = belowBars}),
      battle_(std::move(battle)),
      occasion_(std::move(occasion)),
      left_(attackerOf(battle_)),
      right_(defenderOf(battle_, occasion_)) {
    loading_.emplace();
    playBattleBackMusic();
    hide(skipButton);
    onClick(skipButton, [this] { destroy(true); });
    watch(disconnected, [this] { close(); });
    watch(stage().resized(), [this] { fit(); });
    // The order matters: callTroops() puts its regiments on the layers that showField() makes, and
    // fit() can only place regiments that exist. The steps come at 0.5, 1 and 1.5 seconds.
    root().after(setupStep, [this] { showField(); });
    root().after(2 * setupStep, [this] {
        showLeaders();
        callTroops();
        fit();
    });
    root().after(3 * setupStep, [this] { begin(); });
}

void SceneBattle::showField() {
    const Size screen = stage().size();
    const auto layer = [&](Depth depth) -> Widget& {
        Widget& widget = root().add(std::make_unique<Widget>(), depth);
        widget.setAnchor({0, 0});
        widget.setSize(screen);
        return widget;
    };
    ground_ = layer(Ground);
    field_ = layer(Field);
    labels_ = layer(Labels);
    shots_ = layer(Shots);
    marks_ = layer(Marks);
    ground_->setStick(Stick::Low, Stick::Both);
    marks_->setStick(Stick::Low, Stick::High);
    addGround(*ground_);
    // The scenery has a node of its own, so that fit() can throw it away and build it again
    // without touching the ground's picture. As a child of the ground it moves along when the
    // ground shakes.
    scenery_ = ground_->make<Node>();
    // The pictures that the leaders' panels, their duel and the result need soon.
    for (const std::string& picture :
         {IconsConfig::equipment("Equipment_kong"), std::string("v.png"), left_.portrait, right_.portrait,
          IconsConfig::soldier("bing_10001", IconsConfig::Size::Small)})
        stage().pictures().prepare(picture);
}

void SceneBattle::showLeaders() {
    korvalt::showLeaders(*this, battle_, occasion_, left_, right_);
    for (const char* name : {leftPanel, rightPanel, versus}) {
        Widget& widget = get(name);
        // Moves each part away by its own height; begin() moves it back by the same height, so it
        // ends where the layout has it.
        widget.setPosition(widget.position() + Vec2{0, widget.size().height});
    }
}

void SceneBattle::begin() {
    loading_.reset();
    playEffect("sound/z20.mp3");
    const auto drop = [&](const char* name, float seconds) {
        Widget& widget = get(name);
        widget.run(eased(backOut, moveBy(seconds, {0, -widget.size().height})));
    };
    drop(leftPanel, 0.15f);
    drop(rightPanel, 0.15f);
    drop(versus, 0.3f);
    root().after(untilDuel, [this] { startDuel(); });
    root().after(untilTroops, [this] {
        for (Army* army : {&attacker_, &defender_})
            for (auto& troop : *army)
                if (troop) troop->appear();
    });
}

void SceneBattle::callTroops() {
    const auto call = [&](Army& army, const pb::PB_BattleProfile::Force& force, bool attacks) {
        for (int slot = 0; slot < std::min<int>(army.size(), force.soilder_size()); ++slot) {
            const auto& stack = force.soilder(slot);
            // A slot with no soldiers, or with a kind that the table doesn't have, stays empty.
            // The others keep their index, as the rounds name troops by it.
            if (stack.num() > 0 && DBCManager->get("Soilder", stack.index()))
                army[slot].emplace(stack.index(), stack.num(), attacks, slot, *field_, *labels_);
        }
    };
    call(attacker_, battle_.attacker(), true);
    call(defender_, battle_.defender(), false);
}

void SceneBattle::fit() {
    if (!scenery_) return;
    scenery_->removeChildren();
    for (Army* army : {&attacker_, &defender_}) {
        std::vector<int> taken;
        for (int slot = 0; slot < static_cast<int>(army->size()); ++slot)
            if ((*army)[slot]) taken.push_back(slot);
        addScenery(*scenery_, army == &attacker_, taken);
        for (const int slot : taken) (*army)[slot]->stand(roomOf(slot, taken));
    }
    if (battle_.info().type() == pb::PB_BattleProfile::WorldBoss) {
        // The giant stands behind his soldiers of stone, where a city would have its castle.
        auto& giant = scenery_->make<Sprite>("map/giant.png");
        giant.setName("giant");
        giant.setAnchor({0.5f, 0});
        giant.setPosition(stage().size().width - 145, stage().size().height - 270);
    }
}

void SceneBattle::startDuel() {
    root().add(std::make_unique<Duel>(left_, right_, *marks_,
                                      [this] {
                                          show(skipButton, !Config->guideStep);
                                          nextRound();
                                      }),
               Intro);
}

void SceneBattle::nextRound() {
    if (ending_) return;
    // round_ is checked before the wait, so runBattle() starts with a round that exists. A record
    // without rounds ends here, right after the duel.
    if (round_ == battle_.army_vs_army_size()) return destroy();
    root().after(pause, [this] { runBattle(); });
}

void SceneBattle::runBattle() {
    if (ending_) return;
    // Rounds that show nothing are passed over without a pause. If 3, 4 and 5 can't be played, 6
    // follows at once; if none is left, the battle ends.
    while (!play(battle_.army_vs_army(round_++)))
        if (round_ == battle_.army_vs_army_size()) return destroy();
}

bool SceneBattle::play(const Round& round) {
    const bool attacks = round.roundid() % 2 != 0;
    Army &army = attacks ? attacker_ : defender_, &enemy = attacks ? defender_ : attacker_;
    const auto standing = [](Army& side, int slot) -> Regiment* {
        const bool there = slot >= 0 && slot < static_cast<int>(side.size()) && side[slot];
        return there && side[slot]->stands() ? &*side[slot] : nullptr;
    };
    Regiment* const actor = standing(army, round.srcpos());
    std::vector<std::pair<Regiment*, Hit>> hits;
    for (const Hit& hit : round.hit())
        if (Regiment* const target = standing(enemy, hit.tarpos())) hits.emplace_back(target, hit);
    if (!actor || hits.empty()) return false;

    const auto& [first, blow] = hits.front();
    // Several hits fall one after another while the actor leaps back. Six of them end after 5 *
    // 2/24, about 0.42 seconds, within the pause of 0.71 that nextRound() begins at the same
    // moment.
    if (hits.size() > 1) {
        actor->attack(*first, [this, actor, hits] {
            float time = 0;
            for (const auto& [target, hit] : hits) {
                // Target and hit are copied, for the timer fires after the loop has ended. The
                // pointer stays good, as the regiments live in the armies of the scene.
                root().after(time, [this, actor, target = target, hit = hit] {
                    target->suffer(hit);
                    if (actor->shoots()) shoot(*actor, *target);
                });
                time += betweenHits;
            }
            nextRound();
        });
    } else if (actor->shoots()) {
        actor->attack(*first, [this, actor, target = first, hit = blow] {
            target->suffer(hit);
            shoot(*actor, *target, [this] { nextRound(); });
        });
    } else {
        actor->attack(*first, [this] { nextRound(); });
        root().after(untilBlow, [target = first, hit = blow] { target->suffer(hit); });
    }
    return true;
}

void SceneBattle::shoot(const Regiment& actor, const Regiment& target, std::function<void()> ended) {
    actor.rain(target, *shots_, std::move(ended));
    if (actor.arm() == Regiment::Arm::Machines) screenShake();
}

void SceneBattle::screenShake() {
    // A shake in progress isn't started again. Eleven steps take shaken_ from 0 to 11; the step
    // after them puts the ground back and the counter to 0, which allows the next shake.
    if (shaken_ != 0) return;
    ground_->every([this] {
        const bool shakes = shaken_ < shaking.size();
        ground_->setPosition(0, shakes ? shaking[shaken_] : 0);
        shaken_ = shakes ? shaken_ + 1 : 0;
        if (!shakes) ground_->endEvery();
    });
}

void SceneBattle::destroy(bool skip) {
    // The skip button and the last round both lead here, and whichever comes first wins, so a
    // single result opens. A strike in progress may still finish, but nextRound() and runBattle()
    // then do nothing.
    if (std::exchange(ending_, true)) return;
    hide(skipButton);
    if (skip)
        showResult();
    else
        root().after(lastLook, [this] { showResult(); });
}

void SceneBattle::showResult() {
    stage().audio().stopMusic();
    watch(open<BattleAccountWindow>(ToldBattle(battle_, occasion_.sharer), occasion_.stars).closed,
          [this] { close(); });
}

void SceneBattle::closeCallback() {
    // The battle may close ahead of its result, such as when the connection is lost, and then the
    // result must not stay behind.
    DialogManager->close<BattleAccountWindow>();
    playGameBackMusic();
    Config->dispather.send(updateFightInformation);
}

void playBattle(const pb::PB_BattleProfile& battle, const BattleOccasion& occasion) {
    DialogManager->close<SceneBattle>();
    open<SceneBattle>(battle, occasion);
}

}  // namespace korvalt
