// Measures the 2D layer against the least that could do the same. The two sides run in turn, and the best of
// each counts, since other programs only ever add to the time.
#include <SDL.h>
#include <dlfcn.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <ctime>
#include <functional>
#include <vector>

#include "engine/Canvas.h"
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "engine/Stage.h"

namespace {

using namespace engine;

// One call of SDL_RenderGeometryRaw with what it was given.
struct Batch {
    SDL_Texture* texture;
    std::vector<Vertex> vertices;
    std::vector<int> indices;
};

std::vector<Batch>* recording = nullptr;

double processorSeconds() {
    timespec time;
    clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

double measure(const std::function<void()>& work, int times) {
    const double start = processorSeconds();
    for (int i = 0; i < times; ++i) work();
    return (processorSeconds() - start) / times;
}

void compare(const char* what, double limit, const std::function<void()>& ours,
             const std::function<void()>& least, int times = 1) {
    double best[] = {1e9, 1e9};
    for (int round = 0; round < 60; ++round) {
        best[0] = std::min(best[0], measure(ours, times));
        best[1] = std::min(best[1], measure(least, times));
    }
    std::printf("%-46s %9.1f µs against %9.1f µs: %6.3f times (at most %g)\n", what, best[0] * 1e6,
                best[1] * 1e6, best[0] / best[1], limit);
}

Picture plainPicture(int size) {
    SDL_Surface* pixels = SDL_CreateRGBSurfaceWithFormat(0, size, size, 32, SDL_PIXELFORMAT_RGBA32);
    SDL_FillRect(pixels, nullptr, 0xffffffff);
    Picture picture{stage().canvas().texture(pixels), {0, 0, 64, 64}, {32, 32}};
    SDL_FreeSurface(pixels);
    return picture;
}

class Slice : public Node {
public:
    explicit Slice(Skin skin) : skin_(std::move(skin)) {}

protected:
    void draw(Canvas& canvas, const Placement& placement) override {
        if (placement.changed) {
            quads_.clear();
            stretch(skin_, size(), placement, quads_);
        }
        canvas.quads(*skin_.picture.texture, quads_);
    }

private:
    Skin skin_;
    std::vector<Vertex> quads_;
};

// A window's worth of everything: ten groups of sprites, nine-slices and labels, far too small to see.
Node& plant() {
    Node& tree = stage().root().make<Node>();
    tree.setScale(0.02f);
    tree.setPosition(320, 480);
    const Picture sheet = plainPicture(512);
    for (int group = 0; group < 10; ++group) {
        Node& parent = tree.make<Node>();
        parent.setPosition(0, static_cast<float>(group) * 60);
        for (int i = 0; i < 10; ++i) {
            Node& slice = parent.make<Slice>(Skin{sheet, {12, 12, 12, 12}});
            slice.setSize({120, 60});
            slice.setPosition(static_cast<float>(i) * 60, 0);
        }
        for (int i = 0; i < 300; ++i)
            parent.make<Sprite>(sheet).setPosition(static_cast<float>(i % 60) * 10,
                                                   static_cast<float>(i) / 6);
        for (int i = 0; i < 30; ++i)
            parent.make<Label>("Level " + std::to_string(i)).setPosition(static_cast<float>(i) * 20, 30);
    }
    return tree;
}

}  // namespace

// Stands before SDL's own function, so that the plain loop can hand over exactly what the tree did.
extern "C" int SDL_RenderGeometryRaw(SDL_Renderer* renderer, SDL_Texture* texture, const float* xy,
                                     int xyStride, const SDL_Color* color, int colorStride, const float* uv,
                                     int uvStride, int count, const void* indices, int indexCount,
                                     int indexSize) {
    static const auto real =
        reinterpret_cast<decltype(&SDL_RenderGeometryRaw)>(dlsym(RTLD_NEXT, "SDL_RenderGeometryRaw"));
    if (recording) {
        const auto* vertices = reinterpret_cast<const Vertex*>(xy);
        const auto* numbers = static_cast<const int*>(indices);
        recording->push_back({texture, {vertices, vertices + count}, {numbers, numbers + indexCount}});
    }
    return real(renderer, texture, xy, xyStride, color, colorStride, uv, uvStride, count, indices, indexCount,
                indexSize);
}

int main() {
    Stage stage({.headless = true});
    Node& tree = plant();

    std::vector<Batch> batches;
    stage.draw();
    recording = &batches;
    stage.mustDraw();
    stage.draw();
    recording = nullptr;

    SDL_Renderer* renderer = stage.canvas().renderer();
    const auto plainLoop = [&] {
        SDL_RenderClear(renderer);
        for (const Batch& batch : batches) {
            const Vertex& first = batch.vertices.front();
            SDL_RenderGeometryRaw(renderer, batch.texture, &first.at.x, sizeof(Vertex),
                                  reinterpret_cast<const SDL_Color*>(&first.color), sizeof(Vertex),
                                  &first.texel.x, sizeof(Vertex), static_cast<int>(batch.vertices.size()),
                                  batch.indices.data(), static_cast<int>(batch.indices.size()), sizeof(int));
        }
        SDL_RenderPresent(renderer);
    };
    const auto redraw = [&] {
        stage.mustDraw();
        stage.draw();
    };
    const auto move = [&] {
        tree.setPosition(tree.position() + Vec2{tree.position().x < 400 ? 1.f : -1.f, 0});
        stage.draw();
    };
    size_t quads = 0;
    for (const Batch& batch : batches) quads += batch.vertices.size() / 4;
    std::printf("%zu quads in %zu batches\n", quads, batches.size());

    compare("drawing the tree, against its quads alone", 1.25, redraw, plainLoop);
    compare("the same while all of it moves", 1.25, move, plainLoop);
    compare(
        "a step and a frame in which nothing changed", 0.05, [&] { stage.step(), stage.draw(); }, redraw);
}
