/*
 * Finds the decoder module beside the program and opens films through the function it exports.
 */
#include "engine/Film.h"

#include <SDL.h>

#include "host/Log.h"

namespace engine {
namespace {

FilmOpener* load() {
    char* folder = SDL_GetBasePath();
    void* module = SDL_LoadObject((std::string(folder ? folder : "") + "libfilm.so").c_str());
    SDL_free(folder);
    auto* opener = module ? reinterpret_cast<FilmOpener*>(SDL_LoadFunction(module, "openFilm")) : nullptr;
    if (!opener) host::warn("there will be no films: ", SDL_GetError());
    return opener;
}

}  // namespace

std::unique_ptr<Film> Film::open(std::string file) {
    // Loaded once and kept; a failure is kept too, so the warning comes a single time and films
    // are null from then on.
    static FilmOpener* const opener = load();
    return opener ? opener(std::move(file)) : nullptr;
}

}  // namespace engine
