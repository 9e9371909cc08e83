// Compares the 2D layer with the simplest code that does the same. The two sides run in turn, and the best
// time of each counts, since other programs only ever add to it.
#include <cstdio>
#include <memory>
#include <string>

#include "bench/Ratio.h"
#include "bench/Recording.h"
#include "engine/Canvas.h"
#include "engine/ImageView.h"
#include "engine/Label.h"
#include "engine/Layout.h"
#include "engine/Sprite.h"
#include "engine/Stage.h"
#include "host/Files.h"

namespace {

using namespace engine;

Picture plainPicture(int size) {
    SDL_Surface* pixels = SDL_CreateRGBSurfaceWithFormat(0, size, size, 32, SDL_PIXELFORMAT_RGBA32);
    SDL_FillRect(pixels, nullptr, 0xffffffff);
    SDL_Texture* texture = SDL_CreateTextureFromSurface(stage().canvas().renderer(), pixels);
    SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
    SDL_FreeSurface(pixels);
    return {std::make_shared<Texture>(texture, size, size), {0, 0, 64, 64}, {32, 32}};
}

// A tree as large as that of a window: ten groups of sprites, nine-slices and labels. They are so small that
// filling their pixels takes no time.
Node& plant() {
    Node& tree = stage().root().make<Node>();
    tree.setScale(0.02f);
    tree.setPosition(320, 480);
    const Picture sheet = plainPicture(512);
    for (int group = 0; group < 10; ++group) {
        Node& parent = tree.make<Node>();
        parent.setPosition(0, static_cast<float>(group) * 60);
        for (int i = 0; i < 10; ++i) {
            auto& slice = parent.make<ImageView>();
            slice.setPicture(sheet);
            slice.setInsets({12, 12, 12, 12});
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

// A list as windows have them: ten rows of nine widgets in a panel each.
std::string layoutText() {
    std::string text = "panel window 0 0 640 960 skin=frame\n";
    for (int row = 0; row < 10; ++row)
        text += "  panel row 30 " + std::to_string(180 + row * 64) + R"( 580 60 skin=row
    image icon 8 6 48 48 picture=icon/res/food.png
    label Label_name 64 4 200 26 text="The name" heading
    label Label_time 64 32 200 24 text="1:30:00" right
    image frame 300 10 40 40 skin=inset
    label count 300 10 40 40 text="12" centre
    image mark 350 10 40 40 skin=row
    label price 396 10 60 40 text="4500" right
    button Button_ok 460 4 112 52 skin=btn_primary text="Build"
    image new 550 0 30 30 skin=inset hidden
)";
    return text;
}

}  // namespace

// One argument: the folder with the packaged files.
int main(int argc, char** argv) {
    host::openFolders(argc > 1 ? argv[1] : "build/assets", "build/bench");
    Stage stage({.headless = true});
    Node& tree = plant();

    stage.draw();
    const Recording recording;
    const auto plainLoop = [&] { recording.draw(); };
    const auto redraw = [&] {
        stage.mustDraw();
        stage.draw();
    };
    const auto move = [&] {
        tree.setPosition(tree.position() + Vec2{tree.position().x < 400 ? 1.f : -1.f, 0});
        stage.draw();
    };
    std::printf("%zu quads in %zu batches\n", recording.quads(), recording.batches());

    printRatio("drawing the tree : handing over its quads", 1.25, redraw, plainLoop);
    printRatio("drawing the tree while all of it moves : its quads", 1.3, move, plainLoop);
    printRatio(
        "a step in which nothing changes : drawing the tree", 0.05, [&] { stage.step(), stage.draw(); },
        redraw);

    const std::string text = layoutText();
    printRatio(
        "loading a layout of 100 widgets : reading its text", 3, [&] { Layout(text, "layout").build(); },
        [&] { Layout(text, "layout"); });
}
