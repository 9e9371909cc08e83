#include <exception>
#include <iostream>

#include "app/Game.h"
#include "host/Settings.h"

int main(int argc, char** argv) {
    if (const auto status = host::settings().read("korvalt.conf", argc, argv)) return *status;
    try {
        korvalt::Game().run();
    } catch (const std::exception& error) {
        std::cerr << "korvalt: " << error.what() << '\n';
        return 1;
    }
}
