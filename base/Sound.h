#pragma once

#include <string>

// Sounds, as far as the player's settings allow: the keys "gameMusic" and "gameMusicEffect" of the
// LocalStore, off at "0". One effect is heard at a time, over the music. To stop or pause anything, ask
// stage().audio().
namespace korvalt {

bool checkPlayMusic(const std::string& key);

// By default the click of a button.
void playEffect(const std::string& file = "sound/open.wav", bool loop = false);

void playBackgroundMusic(const std::string& file, bool loop = true);
// The music of the scene that is shown.
void playGameBackMusic();
void playBattleBackMusic();

}  // namespace korvalt
