#pragma once

#include <cstdint>
#include <functional>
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
        const Font* font;  // another one where this font lacks the letter
        uint32_t glyph;
        uint32_t at;  // its first byte in the text
        float advance;
        float x, y;       // how far it stands off the line
        int level = 0;    // odd: written to the left, as Arabic is
        float moved = 0;  // from its place in the order of the text to where the line shows it
    };

    struct Image {
        int width = 0, height = 0;
        int left = 0, top = 0;         // from the pen to the upper left corner, y upwards
        std::vector<uint32_t> pixels;  // row by row, alpha first
        bool colored = false;          // as emoji are; all other letters are white
    };

    // Null when there is no such font. Of a system's file, only the parts that are needed are read.
    static std::unique_ptr<Font> open(const std::string& file, int face);
    ~Font();
    Font(const Font&) = delete;

    bool has(char32_t character) const;
    // One letter or more for each character, kerned, in the order of the text. What the font lacks comes from
    // a spare one.
    std::vector<Letter> shape(std::string_view text) const;
    // Draws a letter of the given size in pixels, moved to the right by a part of a pixel. With an outline,
    // the letter is that much thicker on all sides.
    Image draw(uint32_t glyph, float pixels, float shift, float outline) const;
    // The height of capital letters.
    float capitals() const { return capitals_; }

private:
    friend class Fonts;
    struct Source;
    Font() = default;
    void shape(std::string_view text, size_t from, size_t to, int level, std::vector<Letter>& letters) const;
    std::vector<Letter> shapeMixed(std::string_view text) const;
    Image drawColored(uint32_t glyph, float pixels) const;

    std::unique_ptr<Source> source_;
    float unit_ = 0.001f;  // of the font's own lengths
    float capitals_ = 0.73f;
    std::function<const Font*(char32_t)> spare_;  // one with that letter, or null
};

// The fonts by their names in the look.
class Fonts {
public:
    // The file is looked up among the packaged files, then in the system's font folders. If it lacks a letter
    // of a text, the whole text is shown in the fallback. Nothing is read before the font is used.
    void add(std::string_view name, std::string_view file, int face = 0, std::string_view fallback = {});

    // Letters that a text's own font lacks are taken from the spare fonts; the first that has one counts.
    void addSpare(std::string_view name) { spares_.emplace_back(name); }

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
    // The font of that name, without looking at its fallback.
    Entry& entry(const std::string& name);
    const Font* spareFor(char32_t character);
    const Font* lastResort();

    std::unordered_map<std::string, Entry> entries_;
    std::unordered_map<std::string, std::unique_ptr<Font>> opened_;  // never removed, since labels use them
    std::vector<std::string> spares_;
    std::unordered_map<char32_t, const Font*> spared_;
    GlyphAtlas glyphs_;
};

}  // namespace engine
