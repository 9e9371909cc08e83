/*
 * Opens fonts, turns text into placed letters and draws single letters into images. Fonts::get()
 * picks a font by name and text, following the fallbacks, and opens its file the first time; if
 * none is found, a large font of the system serves. Font::shape() runs HarfBuzz over the whole
 * text, and only if a letter is missing does shapeMixed() split it by font and direction, asking
 * spareFor() for other fonts. Font::draw() gets its pixels from FreeType, which reads the same
 * bytes as HarfBuzz. Fonts owns the fonts, and they call back into it for spares.
 */
#include "engine/Fonts.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H
#include FT_TRUETYPE_TABLES_H
#include <fribidi.h>
#include <hb-ot.h>
#include <hb.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <utility>

#include "engine/Text.h"
#include "host/Files.h"
#include "host/Log.h"

namespace engine {
namespace {

// Letters that are smaller than this, in pixels, are fitted to whole pixels. Larger ones are crisp without
// that, and would get kinks.
constexpr float largestFitted = 32;

// Shared by all fonts, and never freed, since some font may still need it.
FT_Library library() {
    static FT_Library library = [] {
        FT_Library made = nullptr;
        FT_Init_FreeType(&made);
        return made;
    }();
    return library;
}

std::vector<std::filesystem::path> fontFolders() {
    std::vector<std::filesystem::path> folders{"/usr/share/fonts", "/usr/local/share/fonts", "/system/fonts"};
    if (const char* home = std::getenv("HOME"))
        folders.push_back(std::filesystem::path(home) / ".local/share/fonts");
    return folders;
}

template <class Visit>
void eachSystemFont(Visit visit) {
    // With an error code, a folder that doesn't exist counts as empty instead of throwing.
    std::error_code error;
    for (const auto& folder : fontFolders())
        for (const auto& file : std::filesystem::recursive_directory_iterator(
                 folder, std::filesystem::directory_options::skip_permission_denied, error)) {
            const auto ending = file.path().extension();
            if (ending == ".ttf" || ending == ".otf" || ending == ".ttc") visit(file);
        }
}

// Compares the bare file name, without its folder. The first match wins; without one the path is
// empty.
std::string findSystemFont(std::string_view name) {
    std::string path;
    eachSystemFont([&](const auto& file) {
        if (path.empty() && file.path().filename() == name) path = file.path();
    });
    return path;
}

}  // namespace

// The bytes of one font file and the two libraries' views of them. Neither view copies the bytes,
// so they have to outlive both: the destructor closes the views first, and packaged, as a member,
// goes after them.
struct Font::Source {
    std::string packaged;  // the content of a packaged file
    hb_blob_t* content = nullptr;
    hb_font_t* letters = nullptr;
    FT_Face face = nullptr;

    ~Source() {
        if (face) FT_Done_Face(face);
        hb_font_destroy(letters);
        hb_blob_destroy(content);
    }
};

Font::~Font() = default;

std::unique_ptr<Font> Font::open(const std::string& file, int face) {
    auto source = std::make_unique<Source>();
    if (auto packaged = host::readFile("fonts/" + file)) {
        // Moved to its final place before the blob is made, since the blob only points to it.
        source->packaged = std::move(*packaged);
        source->content =
            hb_blob_create(source->packaged.data(), static_cast<unsigned>(source->packaged.size()),
                           HB_MEMORY_MODE_READONLY, nullptr, nullptr);
    } else {
        source->content = hb_blob_create_from_file(findSystemFont(file).c_str());
    }
    // A system file that wasn't found gives an empty blob, which ends here as null.
    unsigned size = 0;
    const char* bytes = hb_blob_get_data(source->content, &size);
    if (size == 0 ||
        FT_New_Memory_Face(library(), reinterpret_cast<const FT_Byte*>(bytes), size, face, &source->face) !=
            0 ||
        !(FT_IS_SCALABLE(source->face) || FT_HAS_COLOR(source->face)))
        return nullptr;
    hb_face_t* tables = hb_face_create(source->content, static_cast<unsigned>(face));
    const float units = static_cast<float>(hb_face_get_upem(tables));
    source->letters = hb_font_create(tables);
    hb_face_destroy(tables);

    std::unique_ptr<Font> font(new Font);
    // HarfBuzz measures in the units of the font. Times unit_ they become parts of the letter
    // size: with 1000 units, an advance of 500 is 0.5.
    font->unit_ = 1 / units;
    const auto* facts = static_cast<const TT_OS2*>(FT_Get_Sfnt_Table(source->face, FT_SFNT_OS2));
    if (facts && facts->version >= 2 && facts->sCapHeight > 0)
        font->capitals_ = facts->sCapHeight * font->unit_;
    font->source_ = std::move(source);
    return font;
}

bool Font::has(char32_t character) const {
    hb_codepoint_t glyph;
    return hb_font_get_nominal_glyph(source_->letters, character, &glyph);
}

std::vector<Font::Letter> Font::shape(std::string_view text) const {
    std::vector<Letter> letters;
    shape(text, 0, text.size(), 0, letters);
    // Glyph 0 stands for a character that the font lacks. A line break may lack one without
    // needing the slow way.
    const bool lacks = spare_ && std::any_of(letters.begin(), letters.end(), [&](const Letter& letter) {
                           return letter.glyph == 0 && text[letter.at] != '\n';
                       });
    return lacks ? shapeMixed(text) : letters;
}

// The slow way, for names with letters from all over the world: each part of the text that has one font and
// one direction is shaped by itself.
std::vector<Font::Letter> Font::shapeMixed(std::string_view text) const {
    std::vector<FriBidiChar> characters;
    std::vector<size_t> places;
    for (size_t at = 0; at < text.size(); at = nextCharacter(text, at)) {
        characters.push_back(characterAt(text, at));
        places.push_back(at);
    }
    places.push_back(text.size());
    const auto count = static_cast<FriBidiStrIndex>(characters.size());
    std::vector<FriBidiCharType> types(characters.size());
    std::vector<FriBidiBracketType> brackets(characters.size());
    std::vector<FriBidiLevel> levels(characters.size());
    FriBidiParType direction = FRIBIDI_PAR_LTR;
    fribidi_get_bidi_types(characters.data(), count, types.data());
    fribidi_get_bracket_types(characters.data(), count, types.data(), brackets.data());
    if (fribidi_get_par_embedding_levels_ex(types.data(), brackets.data(), count, &direction,
                                            levels.data()) == 0)
        std::fill(levels.begin(), levels.end(), 0);

    const auto fontOf = [&](char32_t character, const Font* before) {
        // A zero-width joiner or a variation selector belongs to the letter before it, so it stays
        // in that letter's font; otherwise an emoji made of several characters would fall apart.
        const bool joins = character == 0x200D || (character >= 0xFE00 && character <= 0xFE0F);
        if (joins) return before;
        if (has(character)) return this;
        // Stays with the present spare font as long as that has the characters, which keeps the
        // parts long and saves the search. If no font has one, this font shows its sign for a
        // missing glyph.
        const Font* spare = before->has(character) ? before : spare_(character);
        return spare ? spare : this;
    };
    std::vector<Letter> letters;
    const Font* font = this;
    for (size_t first = 0, next = 0; first < characters.size(); first = next) {
        font = fontOf(characters[first], font);
        const auto goesOn = [&] {
            return next < characters.size() && levels[next] == levels[first] &&
                   fontOf(characters[next], font) == font;
        };
        // Takes one character in any case, so that the outer loop moves on. Parts are shaped in
        // the order of the text; which way they run goes along in each letter's level.
        do ++next;
        while (goesOn());
        font->shape(text, places[first], places[next], levels[first], letters);
    }
    return letters;
}

// Appends the letters of one part. The whole text is handed over with the part's range, so that
// HarfBuzz sees the neighbours, on which the form of Arabic letters depends, and so that a
// letter's place counts bytes from the start of the whole text.
void Font::shape(std::string_view text, size_t from, size_t to, int level,
                 std::vector<Letter>& letters) const {
    // No ligatures: the caret couldn't stand between letters that are drawn as one.
    static const hb_feature_t features[] = {{HB_TAG('l', 'i', 'g', 'a'), 0, 0, HB_FEATURE_GLOBAL_END},
                                            {HB_TAG('c', 'l', 'i', 'g'), 0, 0, HB_FEATURE_GLOBAL_END}};
    // One buffer serves all calls, so only one thread at a time may shape text.
    static hb_buffer_t* buffer = hb_buffer_create();
    hb_buffer_reset(buffer);
    const bool leftwards = level % 2 != 0;
    hb_buffer_set_direction(buffer, leftwards ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    hb_buffer_set_language(buffer, hb_language_from_string("und", -1));
    hb_buffer_add_utf8(buffer, text.data(), static_cast<int>(text.size()), static_cast<unsigned>(from),
                       static_cast<int>(to - from));
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(source_->letters, buffer, features, std::size(features));

    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
    const size_t before = letters.size();
    letters.reserve(before + count);
    const auto part = [&](hb_position_t value) { return static_cast<float>(value) * unit_; };
    for (unsigned i = 0; i < count; ++i)
        letters.push_back({this, infos[i].codepoint, infos[i].cluster, part(places[i].x_advance),
                           part(places[i].x_offset), part(places[i].y_offset), level});
    // HarfBuzz returns such a part from left to right as seen, so its letters are put back into
    // the order of the text. Those of earlier parts stay as they are.
    if (leftwards) std::reverse(letters.begin() + static_cast<ptrdiff_t>(before), letters.end());
}

// Gives white pixels whose alpha is the coverage, or an empty image if a glyph can't be loaded or
// rendered. The steps build on each other: load the outline at this size, shift it, widen it if an
// outline is wanted, then render.
Font::Image Font::draw(uint32_t glyph, float pixels, float shift, float outline) const {
    Image image;
    FT_Face face = source_->face;
    if (!FT_IS_SCALABLE(face)) return outline > 0 ? image : drawColored(glyph, pixels);
    // FreeType counts in 64ths, and at 72 dots per inch a point is a pixel: 20.5 pixels are 1312.
    FT_Set_Char_Size(face, 0, static_cast<FT_F26Dot6>(std::lround(pixels * 64)), 72, 72);
    // Small letters are fitted to the pixels, but only in height: fitted widths would make the spacing
    // uneven.
    const int fit = pixels < largestFitted ? FT_LOAD_TARGET_LIGHT : FT_LOAD_NO_HINTING;
    if (FT_Load_Glyph(face, glyph, FT_LOAD_NO_BITMAP | fit) != 0) return image;
    if (face->glyph->format != FT_GLYPH_FORMAT_OUTLINE) return image;
    // Shifted before rendering, so that a fraction of a pixel shows in the smooth edges: 0.25
    // moves it by 16 of 64.
    FT_Outline_Translate(&face->glyph->outline, std::lround(shift * 64), 0);
    FT_Glyph shape = nullptr;
    if (FT_Get_Glyph(face->glyph, &shape) != 0) return image;
    if (outline > 0) {
        FT_Stroker stroker = nullptr;
        FT_Stroker_New(library(), &stroker);
        FT_Stroker_Set(stroker, std::lround(outline * 64), FT_STROKER_LINECAP_ROUND,
                       FT_STROKER_LINEJOIN_ROUND, 0);
        // Takes the outer border alone, which is filled later: the letter itself, made wider all
        // round. The call frees the old shape.
        FT_Glyph_StrokeBorder(&shape, stroker, false, true);
        FT_Stroker_Done(stroker);
    }
    // Puts a bitmap in the place of the shape if it succeeds and leaves the shape if not, so
    // FT_Done_Glyph() fits both cases.
    if (FT_Glyph_To_Bitmap(&shape, FT_RENDER_MODE_NORMAL, nullptr, true) == 0) {
        const auto* drawn = reinterpret_cast<FT_BitmapGlyph>(shape);
        const FT_Bitmap& bitmap = drawn->bitmap;
        image = {static_cast<int>(bitmap.width), static_cast<int>(bitmap.rows), drawn->left, drawn->top};
        image.pixels.reserve(bitmap.width * bitmap.rows);
        for (unsigned row = 0; row < bitmap.rows; ++row) {
            const unsigned char* start = bitmap.buffer + static_cast<int>(row) * bitmap.pitch;
            std::transform(start, start + bitmap.width, std::back_inserter(image.pixels),
                           [](uint32_t alpha) { return alpha << 24 | 0xFFFFFF; });
        }
    }
    FT_Done_Glyph(shape);
    return image;
}

// Letters with colours of their own are pictures of one size, which are made smaller here.
Font::Image Font::drawColored(uint32_t glyph, float pixels) const {
    Image image;
    FT_Face face = source_->face;
    if (FT_Select_Size(face, 0) != 0 || FT_Load_Glyph(face, glyph, FT_LOAD_COLOR) != 0) return image;
    const FT_Bitmap& bitmap = face->glyph->bitmap;
    if (bitmap.pixel_mode != FT_PIXEL_MODE_BGRA || bitmap.width == 0 || bitmap.rows == 0) return image;
    const float scale = pixels / face->size->metrics.y_ppem;
    const auto scaled = [scale](auto length) {
        return static_cast<int>(std::lround(static_cast<float>(length) * scale));
    };
    image = {std::max(1, scaled(bitmap.width)), std::max(1, scaled(bitmap.rows)),
             scaled(face->glyph->bitmap_left), scaled(face->glyph->bitmap_top)};
    image.colored = true;
    image.pixels.reserve(static_cast<size_t>(image.width * image.height));
    // Which pixels of the picture are mixed into one pixel of the letter.
    const auto span = [](int at, int of, unsigned all) {
        // Neighbouring spans meet without a gap: 10 pixels made into 3 are split into 0 to 2, 3 to
        // 5 and 6 to 9. If the picture has to grow, a span still holds one pixel, or the average
        // of alpha would divide by zero.
        const unsigned first = static_cast<unsigned>(at) * all / static_cast<unsigned>(of);
        return std::pair(
            first, std::max(first + 1, static_cast<unsigned>(at + 1) * all / static_cast<unsigned>(of)));
    };
    for (int y = 0; y < image.height; ++y)
        for (int x = 0; x < image.width; ++x) {
            const auto [top, bottom] = span(y, image.height, bitmap.rows);
            const auto [left, right] = span(x, image.width, bitmap.width);
            uint32_t sums[4] = {};  // blue, green, red, alpha; the colours are multiplied by alpha
            for (unsigned row = top; row < bottom; ++row)
                for (unsigned i = left * 4; i < right * 4; ++i)
                    sums[i % 4] += bitmap.buffer[static_cast<int>(row) * bitmap.pitch + static_cast<int>(i)];
            const uint32_t all = std::max(1u, sums[3]);
            // Dividing by the sum of alpha takes the multiplication out of the colours again: red
            // 64 at alpha 128 becomes 127. Clear pixels thus don't darken the edges.
            const auto color = [&](int channel) { return std::min(255u, sums[channel] * 255 / all); };
            const uint32_t alpha = sums[3] / ((bottom - top) * (right - left));
            image.pixels.push_back(alpha << 24 | color(2) << 16 | color(1) << 8 | color(0));
        }
    return image;
}

void Fonts::add(std::string_view name, std::string_view file, int face, std::string_view fallback) {
    entries_[std::string(name)] = {std::string(file), face, std::string(fallback)};
}

bool Fonts::has(std::string_view name) const {
    const auto entry = entries_.find(std::string(name));
    // entry() also makes entries for unknown names; those have no file.
    return entry != entries_.end() && !entry->second.file.empty();
}

// Goes along the fallbacks until a font shows the whole text. The last font of a chain is taken
// even if it lacks letters, since shape() can find spares for them.
const Font* Fonts::get(std::string_view name, std::string_view text) {
    const auto shows = [text](const Font& font) {
        for (size_t at = 0; at < text.size(); at = nextCharacter(text, at)) {
            const char32_t character = characterAt(text, at);
            if (character > ' ' && !font.has(character)) return false;
        }
        return true;
    };
    std::string next(name);
    for (int tries = 0; tries < 4; ++tries) {  // fallbacks may have fallbacks, but not in an endless circle
        const Entry& entry = this->entry(next);
        if (entry.font && (entry.fallback.empty() || shows(*entry.font))) return entry.font;
        if (entry.fallback.empty()) break;
        next = entry.fallback;
    }
    return lastResort();
}

Fonts::Entry& Fonts::entry(const std::string& name) {
    const auto [place, isNew] = entries_.try_emplace(name);
    Entry& entry = place->second;
    // Marked as opened before the attempt, so that a missing file is tried, and warned about, once
    // for each entry.
    if (!std::exchange(entry.opened, true)) {
        entry.font = open(entry.file, entry.face);
        if (isNew)
            host::warn("There is no font \"", name, "\"; another takes its place.");
        else if (!entry.font)
            host::warn("The font file ", entry.file, " is missing; another takes the place of \"", name,
                       "\".");
    }
    return entry;
}

const Font* Fonts::spareFor(char32_t character) {
    // Null is remembered too, so a character that no spare font has is searched for only once.
    const auto [place, isNew] = spared_.try_emplace(character);
    if (isNew)
        for (const std::string& name : spares_)
            if (const Font* font = entry(name).font; font && font->has(character)) {
                place->second = font;
                break;
            }
    return place->second;
}

const Font* Fonts::open(const std::string& file, int face) {
    // Names with the same file and face share one font, and a failed attempt leaves a null that
    // isn't tried again. The font keeps a pointer to this object for its spares, so the object
    // must stay in place while its fonts are used.
    const auto [place, isNew] = opened_.try_emplace(file + '#' + std::to_string(face));
    if (isNew && (place->second = Font::open(file, face)))
        place->second->spare_ = [this](char32_t character) { return spareFor(character); };
    return place->second.get();
}

const Font* Fonts::lastResort() {
    const auto [place, isNew] = entries_.try_emplace("");
    if (isNew) {
        // The largest file has the most letters, unless it is full of coloured pictures.
        std::string largest;
        uintmax_t most = 0;
        eachSystemFont([&](const auto& file) {
            std::error_code error;
            const uintmax_t size = file.file_size(error);
            const bool emoji = file.path().filename().string().find("Emoji") != std::string::npos;
            if (error || size <= most || emoji) return;
            most = size;
            largest = file.path().filename();
        });
        place->second.font = open(largest, 0);
    }
    return place->second.font;
}

}  // namespace engine
