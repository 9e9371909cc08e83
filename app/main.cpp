/*
 * Reads the settings, then runs the game for a player or, if headless, lets a Road play a new
 * player through the guide.
 */
#include <exception>
#include <iostream>

#include "app/Game.h"
#include "app/Road.h"
#include "base/Language.h"
#include "host/Settings.h"

int main(int argc, char** argv) {
    // A status means that the program ends here with it, before a Game exists.
    if (const auto status = host::settings().read("korvalt.conf", argc, argv)) return *status;
    try {
        korvalt::Game game;
        if (!host::settings().headless) {
            game.run();
        } else {
            // Declared after the game, so it is destroyed before it.
            korvalt::Road road;
            road.enterAsNewPlayer(korvalt::LanguageManager->getRndRoleName());
            road.followGuide();
            road.takeGift();
            std::cout
                << "Played from the logo to the end of the guide. Pictures: build/pictures/road_*.png\n";
        }
    } catch (const std::exception& error) {
        std::cerr << "korvalt: " << error.what() << '\n';
        return 1;
    }
}
