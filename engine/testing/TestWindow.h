#pragma once

#include <SDL.h>

#include "engine/Stage.h"

namespace engine {

// A window that nobody sees, and that a test can pull larger or smaller, as players do on a desktop.
struct TestWindow {
    Stage stage{{.width = 640, .height = 960}};

    void resize(int width, int height) {
        Uint32 id = 1;
        while (!SDL_GetWindowFromID(id)) ++id;
        SDL_SetWindowSize(SDL_GetWindowFromID(id), width, height);
        stage.handleEvents();
    }
};

}  // namespace engine
