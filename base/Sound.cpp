/*
 * Asks the player's setting before it hands a sound to the stage's audio. Any value but "0" counts
 * as on, even an empty one.
 */
#include "base/Sound.h"

#include "base/Config.h"
#include "base/LocalStore.h"
#include "engine/Audio.h"
#include "engine/Stage.h"

namespace korvalt {

bool checkPlayMusic(const std::string& key) { return LocalStore->getString(key) != "0"; }

void playEffect(const std::string& file, bool loop) {
    if (!checkPlayMusic("gameMusicEffect")) return;
    engine::Audio& audio = engine::stage().audio();
    // Also ends an effect that plays in a loop.
    audio.stopEffects();
    audio.play(file, loop);
}

void playBackgroundMusic(const std::string& file, bool loop) {
    if (checkPlayMusic("gameMusic")) engine::stage().audio().playMusic(file, loop);
}

// Each scene other than World gets the music of the city.
void playGameBackMusic() {
    playBackgroundMusic(Config->scene == SceneKind::World ? "sound/worldGround.mp3" : "sound/cityGround.mp3");
}

void playBattleBackMusic() { playBackgroundMusic("sound/battleMusic.mp3"); }

}  // namespace korvalt
