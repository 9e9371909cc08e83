/*
 * Draws SVG files into one surface and writes it as a PNG, for a sheet together with a list of
 * where each drawing lies. The constructor settles all places and the size, so that draw can then
 * run on several threads, once for each index. The first call creates the shared surface, and each
 * call copies its result into a spot that overlaps no other, which is why the pixels need no lock.
 * An atomic count of what is left picks the call that writes the files.
 */
#include "tools/bake/Texture.h"

#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <cstring>
#include <fstream>
#include <numeric>
#include <stdexcept>
#include <utility>

#include "tools/bake/Png.h"

namespace fs = std::filesystem;

namespace bake {
namespace {

constexpr int largestSide = 4096;  // what every phone's graphics can hold

// Around each drawing of a sheet its edge is repeated, so that smooth scaling never mixes in a neighbour.
constexpr int margin = 1;

uint8_t* pixelAt(const SDL_Surface& surface, int x, int y) {
    return static_cast<uint8_t*>(surface.pixels) + size_t(y) * surface.pitch + size_t(x) * 4;
}

// Gives fully transparent pixels the colour of what they touch, or smooth scaling would draw a dark rim
// there.
void bleed(const SDL_Surface& surface) {
    for (int y = 0; y < surface.h; ++y) {
        for (int x = 0; x < surface.w; ++x) {
            uint8_t* pixel = pixelAt(surface, x, y);
            if (pixel[3] != 0) continue;
            unsigned sums[4] = {};
            for (int nearY = std::max(0, y - 1); nearY <= std::min(surface.h - 1, y + 1); ++nearY) {
                for (int nearX = std::max(0, x - 1); nearX <= std::min(surface.w - 1, x + 1); ++nearX) {
                    const uint8_t* near = pixelAt(surface, nearX, nearY);
                    // Neighbours count by their opacity: red 200 at 255 and red 100 at 85 give
                    // (51000 + 8500) / 340 = 175. Pixels filled earlier in this pass keep opacity
                    // 0 and so add nothing, which makes it possible to work in place.
                    for (int part = 0; part < 3; ++part) sums[part] += near[part] * near[3];
                    sums[3] += near[3];
                }
            }
            for (int part = 0; part < 3; ++part) pixel[part] = sums[3] ? uint8_t(sums[part] / sums[3]) : 0;
        }
    }
}

}  // namespace

// Only a reference to the product is kept, so the plan must outlive the texture. The ending is
// dropped here because write appends its own.
Texture::Texture(const Product& product, const fs::path& root)
    : product_(product), file_(root / fs::path(product.path).replace_extension()), left_(drawings()) {
    if (product.kind == Product::Kind::Picture) {
        spots_ = {{0, 0}};
        width_ = product.drawings.front().width;
        height_ = product.drawings.front().height;
    } else {
        arrange();
    }
    // A width of 0 remains when arrange has found no row width that fits.
    if (width_ > largestSide || height_ > largestSide || width_ == 0) {
        throw std::runtime_error(product.path + " is too large for one texture");
    }
}

Texture::~Texture() { SDL_FreeSurface(surface_); }

// In rows, the tallest drawings first, at the width that leaves the smallest texture.
void Texture::arrange() {
    const std::vector<Drawing>& drawings = product_.drawings;
    std::vector<int> order(drawings.size());
    std::iota(order.begin(), order.end(), 0);
    // Stable, so that drawings of equal height keep the order of the plan and the sheet comes out
    // the same each time.
    std::ranges::stable_sort(order, [&](int a, int b) { return drawings[a].height > drawings[b].height; });

    for (int width = 64; width <= largestSide; width += 16) {
        std::vector<Spot> spots(drawings.size());
        int x = 0, y = 0, rowHeight = 0, usedWidth = 0;
        for (const int index : order) {
            const int roomWidth = drawings[index].width + 2 * margin;
            // At width 64, drawings 40 and 20 wide need 42 + 22 = 64 and still share a row, at x 1
            // and 43. A drawing wider than the whole row is placed all the same, and the check of
            // usedWidth below discards this width.
            if (x + roomWidth > width) {
                y += rowHeight;
                x = rowHeight = 0;
            }
            spots[index] = {x + margin, y + margin};
            x += roomWidth;
            usedWidth = std::max(usedWidth, x);
            rowHeight = std::max(rowHeight, drawings[index].height + 2 * margin);
        }
        const int height = y + rowHeight;
        if (usedWidth > width || height > largestSide) continue;
        // The area is that of the columns really used, and on a tie the earlier find stays.
        if (width_ == 0 || size_t(usedWidth) * height < pixels()) {
            spots_ = std::move(spots);
            width_ = usedWidth;
            height_ = height;
        }
    }
}

bool Texture::draw(int index) {
    // Other threads wait here until the surface exists. If creating it throws, the flag stays
    // unset and the next call tries again.
    std::call_once(begun_, [&] {
        surface_ = SDL_CreateRGBSurfaceWithFormat(0, width_, height_, 32, SDL_PIXELFORMAT_RGBA32);
        if (!surface_) throw std::runtime_error(product_.path + ": " + SDL_GetError());
    });
    const Drawing& drawing = product_.drawings[index];
    SDL_RWops* svg = SDL_RWFromConstMem(drawing.svg.data(), static_cast<int>(drawing.svg.size()));
    SDL_Surface* drawn = IMG_LoadSizedSVG_RW(svg, drawing.width, drawing.height);
    SDL_RWclose(svg);
    if (!drawn) throw std::runtime_error(drawing.name + ": " + SDL_GetError());
    bleed(*drawn);
    place(*drawn, spots_[index]);
    SDL_FreeSurface(drawn);
    // Exactly one call sees the count reach 0. A drawing that threw above was never counted down,
    // so its texture writes no files.
    if (--left_ > 0) return false;
    write();
    return true;
}

void Texture::place(const SDL_Surface& drawing, Spot spot) {
    const int around = product_.kind == Product::Kind::Sheet ? margin : 0;
    for (int y = -around; y < drawing.h + around; ++y) {
        // Rows outside the drawing repeat the nearest one: with height 3 and margin 1, y runs from
        // -1 to 3 and reads rows 0, 0, 1, 2, 2. The side pixels below are copied for these rows
        // too, which fills the corners.
        const int from = std::clamp(y, 0, drawing.h - 1);
        std::memcpy(pixelAt(*surface_, spot.x, spot.y + y), pixelAt(drawing, 0, from), size_t(drawing.w) * 4);
        for (int x = 1; x <= around; ++x) {
            std::memcpy(pixelAt(*surface_, spot.x - x, spot.y + y), pixelAt(drawing, 0, from), 4);
            std::memcpy(pixelAt(*surface_, spot.x + drawing.w + x - 1, spot.y + y),
                        pixelAt(drawing, drawing.w - 1, from), 4);
        }
    }
}

void Texture::write() {
    const std::string file = file_.string();
    writePng(*surface_, file + ".png");
    // Frees the memory while other textures are still being drawn, and leaves null for the
    // destructor.
    SDL_FreeSurface(std::exchange(surface_, nullptr));
    if (product_.kind != Product::Kind::Sheet) return;
    std::ofstream list(file + ".txt");
    for (int index = 0; index < drawings(); ++index) {
        const Drawing& drawing = product_.drawings[index];
        list << drawing.name << ' ' << spots_[index].x << ' ' << spots_[index].y << ' ' << drawing.width
             << ' ' << drawing.height << '\n';
    }
    if (!list.flush()) throw std::runtime_error(file + ".txt can't be written");
}

}  // namespace bake
