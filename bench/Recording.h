/*
 * Defines SDL_RenderGeometryRaw() anew, so that calls to it pass through here before they reach
 * SDL. While a Recording is being constructed, note() copies each call into its batches; at other
 * times the calls just pass on. The copies can then be counted or drawn again without the stage
 * preparing anything. Textures are kept as bare pointers, so those of the recorded frame must
 * outlive the recording.
 */
#pragma once

#include <SDL.h>
#include <dlfcn.h>

#include <vector>

#include "engine/Canvas.h"
#include "engine/Stage.h"

// Records what the stage hands to the device for a frame, and hands it over again in the simplest loop that
// does so.
class Recording {
public:
    // Draws the stage as it is now.
    Recording() {
        // Set for this one frame only. draw() goes through the same replaced function, and with
        // current_ still set it would append to batches_ while looping over them.
        current_ = this;
        engine::stage().mustDraw();
        engine::stage().draw();
        current_ = nullptr;
    }

    void draw() const {
        SDL_Renderer* renderer = engine::stage().canvas().renderer();
        SDL_RenderClear(renderer);
        for (const Batch& batch : batches_) {
            const engine::Vertex& first = batch.vertices.front();
            // Position, colour and texel lie in the same struct, so all three pointers start in
            // the first vertex and advance by its whole size. A batch needs at least one vertex,
            // as front() has nothing to refer to otherwise.
            SDL_RenderGeometryRaw(renderer, batch.texture, &first.at.x, sizeof(engine::Vertex),
                                  reinterpret_cast<const SDL_Color*>(&first.color), sizeof(engine::Vertex),
                                  &first.texel.x, sizeof(engine::Vertex),
                                  static_cast<int>(batch.vertices.size()), batch.indices.data(),
                                  static_cast<int>(batch.indices.size()), sizeof(int));
        }
        SDL_RenderPresent(renderer);
    }

    size_t batches() const { return batches_.size(); }
    size_t quads() const {
        size_t quads = 0;
        // Counts four vertices to a quad, so a batch of 40 vertices is 10 quads.
        for (const Batch& batch : batches_) quads += batch.vertices.size() / 4;
        return quads;
    }

    static void note(SDL_Texture* texture, const float* xy, int count, const void* indices, int indexCount) {
        if (!current_) return;
        // Turns the pointer to the positions back into one to whole vertices. This holds only
        // while `at` is the first member of Vertex and the caller passes an array of them; colours
        // and texels then come along.
        const auto* vertices = reinterpret_cast<const engine::Vertex*>(xy);
        const auto* numbers = static_cast<const int*>(indices);
        current_->batches_.push_back(
            {texture, {vertices, vertices + count}, {numbers, numbers + indexCount}});
    }

private:
    struct Batch {
        SDL_Texture* texture;
        std::vector<engine::Vertex> vertices;
        std::vector<int> indices;
    };

    inline static Recording* current_ = nullptr;
    std::vector<Batch> batches_;
};

// This is called in place of SDL's own function. A program includes this header once.
extern "C" int SDL_RenderGeometryRaw(SDL_Renderer* renderer, SDL_Texture* texture, const float* xy,
                                     int xyStride, const SDL_Color* color, int colorStride, const float* uv,
                                     int uvStride, int count, const void* indices, int indexCount,
                                     int indexSize) {
    // RTLD_NEXT finds the definition that comes after this one. Calling the function by its name
    // would end up here again, without end.
    static const auto real =
        reinterpret_cast<decltype(&SDL_RenderGeometryRaw)>(dlsym(RTLD_NEXT, "SDL_RenderGeometryRaw"));
    Recording::note(texture, xy, count, indices, indexCount);
    return real(renderer, texture, xy, xyStride, color, colorStride, uv, uvStride, count, indices, indexCount,
                indexSize);
}
