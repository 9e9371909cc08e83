#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "base/Observer.h"
#include "game/battle/Leader.h"
#include "game/battle/Regiment.h"
#include "ui/Dialog.h"
#include "ui/Loading.h"

namespace korvalt {

// A battle has closed, and the screen below it is seen again.
inline constexpr Event<> updateFightInformation{"updateFightInformation"};

// Plays the record of a battle over the whole screen: the generals compare themselves, the armies fight as
// the server has told it, then the result opens. The battle closes with the result, or when the connection is
// lost.
class SceneBattle : public Dialog {
public:
    SceneBattle(pb::PB_BattleProfile battle, BattleOccasion occasion);

private:
    using Round = pb::PB_BattleProfile::Round;
    using Hit = pb::PB_BattleProfile::Hit;
    using Army = std::array<std::optional<Regiment>, 6>;

    // Everything is made in steps, while the screen says that it loads.
    void showField();
    void showLeaders();
    void begin();

    void callTroops();
    // Gives scenery and troops their places on a screen of this size.
    void fit();
    void startDuel();
    void nextRound();
    void runBattle();
    // Plays nothing and returns false when the troops of the round aren't there or have fallen.
    bool play(const Round& round);
    void shoot(const Regiment& actor, const Regiment& target, std::function<void()> ended = {});
    void screenShake();

    // Ends the battle and opens the result: at once, or when the player has had time to read the last
    // numbers.
    void destroy(bool skip = false);
    void showResult();

    void closeCallback() override;

    const pb::PB_BattleProfile battle_;
    const BattleOccasion occasion_;
    const Leader left_, right_;
    std::optional<FullScreenloading> loading_;
    engine::Handle<Widget> ground_, field_, labels_, shots_, marks_;
    engine::Handle<engine::Node> scenery_;  // on the ground
    Army attacker_, defender_;
    int round_ = 0;      // the next one
    size_t shaken_ = 0;  // steps of a shake
    bool ending_ = false;
};

// Plays a battle; one that is still being played ends.
//     playBattle(report.battle());
//     playBattle(answer.battle(), {.fightPoint = answer.fightpoint(), .stars = answer.star()});
void playBattle(const pb::PB_BattleProfile& battle, const BattleOccasion& occasion = {});

}  // namespace korvalt
