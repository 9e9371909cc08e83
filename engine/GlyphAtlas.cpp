/*
 * Draws a letter once, puts it on a shared page texture and hands out its place there. A key that
 * get() doesn't know goes to draw(), which asks the font for the pixels and findRoom() for a spot;
 * the result is kept under the key. Pages carry the number of the last frame that used them, so
 * newFrame() has to run once per frame for their ages to count. Whoever still holds a removed page
 * can tell by its null texture.
 */
#include "engine/GlyphAtlas.h"

#include <SDL.h>

#include <algorithm>
#include <utility>

#include "engine/Canvas.h"
#include "engine/Fonts.h"

namespace engine {
namespace {

// In pixels. A multiple of 4, so that the tallest letter let through still fits an empty page
// after its row is rounded up.
constexpr int side = 1024;

// A place for so many pixels in the rows of a page. Rows take letters of about their own height.
bool place(GlyphAtlas::Page& page, int width, int height, int& x, int& y) {
    int bottom = 0;
    for (auto& row : page.rows) {
        bottom = row.y + row.height;
        // A row of height 24 takes letters from 18 to 24, so at most a quarter of its height is
        // lost.
        if (height > row.height || height * 4 < row.height * 3 || row.end + width > side) continue;
        x = row.end;
        y = row.y;
        row.end += width;
        return true;
    }
    const int rowHeight = (height + 3) / 4 * 4;
    if (bottom + rowHeight > side) return false;
    page.rows.push_back({bottom, rowHeight, width});
    x = 0;
    y = bottom;
    return true;
}

}  // namespace

size_t GlyphAtlas::Hash::operator()(const Key& key) const {
    size_t hash = reinterpret_cast<uintptr_t>(key.font) >> 4;
    for (const size_t part : {static_cast<size_t>(key.glyph), static_cast<size_t>(key.size),
                              static_cast<size_t>(key.outline), static_cast<size_t>(key.shift)})
        hash = (hash ^ part) * 0x9E3779B97F4A7C15u;
    return hash ^ hash >> 32;
}

void GlyphAtlas::newFrame() {
    ++frame_;
    // After a frame that began without pages, their number is what one frame needs. If that was
    // 10, the limit becomes 10 and nothing is emptied again; if it was 6, the limit is 8.
    if (std::exchange(emptied_, false)) mostPages_ = std::max(usualPages, pages_.size());
    if (pages_.size() <= mostPages_) return;
    clear();
    emptied_ = true;
}

const GlyphAtlas::Glyph& GlyphAtlas::get(Canvas& canvas, const Key& key) {
    if (const auto known = glyphs_.find(key); known != glyphs_.end()) {
        // Marks the page as used, so that it isn't emptied to make room for the next letters of the same
        // text.
        if (known->second.page) use(*known->second.page);
        return known->second;
    }
    Glyph glyph = draw(canvas, key);  // may remove others
    return glyphs_.emplace(key, std::move(glyph)).first->second;
}

GlyphAtlas::Glyph GlyphAtlas::draw(Canvas& canvas, const Key& key) {
    const Font::Image image =
        key.font->draw(key.glyph, static_cast<float>(key.size) / 64, static_cast<float>(key.shift) / 4,
                       static_cast<float>(key.outline) / 64);
    // A clear pixel all around, so that neighbours don't shine through when a letter is turned or stretched.
    const int width = image.width + 2, height = image.height + 2;
    if (image.pixels.empty() || width > side || height > side) return {};
    int x = 0, y = 0;
    Glyph glyph{findRoom(canvas, width, height, x, y), {}, {}, image.colored};
    if (!glyph.page) return {};
    // White without alpha: smoothing at the edge then fades the letter instead of darkening it.
    std::vector<uint32_t> pixels(static_cast<size_t>(width * height), 0x00FFFFFF);
    for (int row = 0; row < image.height; ++row)
        std::copy_n(image.pixels.begin() + row * image.width, image.width,
                    pixels.begin() + (row + 1) * width + 1);
    const SDL_Rect rect{x, y, width, height};
    SDL_UpdateTexture(glyph.page->texture->handle(), &rect, pixels.data(), width * 4);
    const auto real = [](int value) { return static_cast<float>(value); };
    glyph.texels = {real(x) / side, real(y) / side, real(width) / side, real(height) / side};
    // The clear border moves the corner by one pixel: an image with left 2 and top 15 starts at 1,
    // -16.
    glyph.pixels = {real(image.left - 1), real(-image.top - 1), real(width), real(height)};
    return glyph;
}

std::shared_ptr<GlyphAtlas::Page> GlyphAtlas::findRoom(Canvas& canvas, int width, int height, int& x,
                                                       int& y) {
    for (auto& page : pages_)
        if (place(*page, width, height, x, y)) {
            use(*page);
            return page;
        }
    if (pages_.size() >= mostPages_) {
        const auto oldest = std::min_element(pages_.begin(), pages_.end(),
                                             [](const auto& a, const auto& b) { return a->used < b->used; });
        // What this frame shows has to stay, even if that takes one page more.
        if ((*oldest)->used < frame_) {
            // Comes before the erase, since pages_ may hold the last reference to the page.
            drop(**oldest);
            pages_.erase(oldest);
        }
    }
    SDL_Texture* handle =
        SDL_CreateTexture(canvas.renderer(), SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, side, side);
    if (!handle) return nullptr;
    SDL_SetTextureBlendMode(handle, SDL_BLENDMODE_BLEND);
    SDL_SetTextureScaleMode(handle, SDL_ScaleModeLinear);
    auto page = std::make_shared<Page>();
    page->texture = std::make_shared<Texture>(handle, side, side);
    use(*page);
    pages_.push_back(page);
    // Finds room on the empty page, as draw() has turned away what is larger than a page.
    place(*page, width, height, x, y);
    return page;
}

void GlyphAtlas::drop(Page& page) {
    std::erase_if(glyphs_, [&](const auto& glyph) { return glyph.second.page.get() == &page; });
    page.texture = nullptr;
}

void GlyphAtlas::clear() {
    // Labels may still share these pages; taking them off the list alone wouldn't tell them that
    // the letters are gone.
    for (auto& page : pages_) page->texture = nullptr;
    pages_.clear();
    glyphs_.clear();
}

}  // namespace engine
