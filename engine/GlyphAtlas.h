#pragma once

#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/Geometry.h"
#include "engine/Picture.h"

namespace engine {

class Canvas;
class Font;

// Keeps drawn letters on a few large textures, so that many labels are drawn in one go. When these pages are
// full, the one that went unused for the longest time is emptied. If the screen still shows letters of every
// page, a page is added, and before the next frame all are emptied and drawn anew.
class GlyphAtlas {
public:
    struct Page {
        std::shared_ptr<Texture> texture;  // null once the page was emptied; its letters are gone then
        long used = 0;                     // the last frame that showed it
        struct Row {
            int y, height, end;
        };
        std::vector<Row> rows;
    };

    struct Key {
        const Font* font;
        uint32_t glyph;
        int size;     // 64ths of a pixel
        int outline;  // 64ths of a pixel
        int shift;    // quarters of a pixel
        bool operator==(const Key&) const = default;
    };

    struct Glyph {
        std::shared_ptr<Page> page;  // null for what shows nothing, such as a blank
        Rect texels;                 // 0 to 1
        Rect pixels;                 // seen from the pen, downwards
        bool colored = false;        // has colours of its own, as emoji do
    };

    ~GlyphAtlas() { clear(); }

    const Glyph& get(Canvas& canvas, const Key& key);
    void use(Page& page) { page.used = frame_; }
    void newFrame();
    size_t pageCount() const { return pages_.size(); }
    // Empties all pages, as when the screen gets another size and needs letters of other sizes.
    void clear();

    static constexpr size_t usualPages = 8;

private:
    struct Hash {
        size_t operator()(const Key& key) const;
    };

    Glyph draw(Canvas& canvas, const Key& key);
    // Finds room for so many pixels, which starts at x and y.
    std::shared_ptr<Page> findRoom(Canvas& canvas, int width, int height, int& x, int& y);
    void drop(Page& page);

    std::vector<std::shared_ptr<Page>> pages_;
    std::unordered_map<Key, Glyph, Hash> glyphs_;
    long frame_ = 0;
    size_t mostPages_ = usualPages;  // more where a single frame needs them
    bool emptied_ = false;           // at the start of this frame
};

}  // namespace engine
