#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/GlyphAtlas.h"

namespace engine {

// One face of a font file. Its lengths are parts of the font size.
class Font {
public:
    // A letter and where it goes, seen from where the one before it ended.
    struct Letter {
        uint32_t glyph;
        uint32_t at;  // its first byte in the text
        float advance;
        float x, y;  // how far it stands off the line
    };

    struct Image {
        int width = 0, height = 0;
        int left = 0, top = 0;       // from the pen to the upper left corner, y upwards
        std::vector<uint8_t> alpha;  // row by row
    };

    // Null when there is no such font. A file of the system is read as it is needed, not whole.
    static std::unique_ptr<Font> open(const std::string& file, int face);
    ~Font();
    Font(const Font&) = delete;

    bool has(char32_t character) const;
    // One letter or more for each character, kerned, in the order of the text.
    std::vector<Letter> shape(std::string_view text) const;
    // Draws a letter of the given size in pixels, moved to the right by a part of a pixel. With an outline,
    // what it covers is drawn together with the letter.
    Image draw(uint32_t glyph, float pixels, float shift, float outline) const;
    // The height of capital letters.
    float capitals() const { return capitals_; }

private:
    struct Source;
    Font() = default;

    std::unique_ptr<Source> source_;
    float unit_ = 0.001f;  // of the font's own lengths
    float capitals_ = 0.73f;
};

// The fonts by their names in the look.
class Fonts {
public:
    // The file is looked up among the packaged files, then in the system's font folders. A text with a letter
    // that it lacks takes the fallback, whole. Nothing is read before the font is used.
    void add(std::string_view name, std::string_view file, int face = 0, std::string_view fallback = {});

    bool has(std::string_view name) const;
    // The font that shows this text. Null when the machine has no font at all.
    const Font* get(std::string_view name, std::string_view text);
    GlyphAtlas& glyphs() { return glyphs_; }

private:
    struct Entry {
        std::string file;
        int face = 0;
        std::string fallback;
        bool opened = false;
        const Font* font = nullptr;
    };

    const Font* open(const std::string& file, int face);
    const Font* lastResort();

    std::unordered_map<std::string, Entry> entries_;
    std::unordered_map<std::string, std::unique_ptr<Font>> opened_;  // labels count on them until the end
    GlyphAtlas glyphs_;
};

}  // namespace engine
