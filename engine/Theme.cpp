/*
 * Reads the colours, fonts, text types and skins of a look from lines of words, and looks them up
 * by name. For each line, Theme::read picks a reader by the first word, and the reader takes the
 * remaining words through an Entry. Colours, types and skins go into the theme, fonts into those
 * of the stage, so the stage must be there first. Lines are read in order, and a colour or font
 * must be known before a line uses it. A wrong word throws what was expected, which ends that line
 * but not the reading.
 */
#include "engine/Theme.h"

#include <algorithm>
#include <stdexcept>

#include "engine/Fonts.h"
#include "engine/Picture.h"
#include "engine/Stage.h"
#include "engine/Words.h"
#include "host/Files.h"
#include "host/Log.h"

namespace engine {
namespace {

// The value of a pointer or an optional. If there is none, throws `what` was expected.
template <class T>
auto known(const T& thing, const char* what) {
    // Theme::read catches this and writes `what` after "expected", so it has to name a thing, not
    // be a sentence.
    if (!thing) throw std::invalid_argument(what);
    return *thing;
}

// One line of a look file, taken word by word. If a word is wrong, it throws what was expected instead.
class Entry {
public:
    Entry(const Line& line, Theme& theme) : theme(theme), line_(line) {}

    const std::string& word(const char* what) {
        // A word with a key is a setting. It can't stand in for a missing word: in "skin button
        // pad=8" the picture is missing, and "pad=8" isn't taken for it.
        if (next_ >= line_.words.size() || !line_.words[next_].key.empty()) throw std::invalid_argument(what);
        return line_.words[next_++].text;
    }
    float number(const char* what) { return known(toNumber(word(what)), what); }
    Color color(std::string_view name) const {
        return known(theme.colors.find(name), "a colour that is named above");
    }
    // Reads the settings at the end of the line, such as "pad=8 tile". Those that the table doesn't have are
    // wrong.
    template <class Thing, class Settings>
    void settings(Thing& thing, const Settings& table, const char* what) {
        // In "pad=8 tile" the first word has the key "pad" and the text "8". The second has no
        // key, so its text is looked up instead.
        for (; next_ < line_.words.size(); ++next_) {
            const Word& word = line_.words[next_];
            const auto setting =
                std::ranges::find(table, word.key.empty() ? word.text : word.key, &Setting<Thing>::key);
            if (setting == std::end(table) || !setting->read(*this, thing, word.text))
                throw std::invalid_argument(what);
        }
    }

    template <class Thing>
    struct Setting {
        std::string_view key;
        // Returns false if the value is wrong. It is a plain function pointer, so the lambdas in
        // the tables can't capture anything and get the entry passed in.
        bool (*read)(const Entry& entry, Thing& thing, const std::string& value);
    };

    Theme& theme;

private:
    const Line& line_;
    size_t next_ = 0;
};

void readColor(Entry& entry, const std::string& name) {
    entry.theme.colors.set(name, known(toColor(entry.word("#RRGGBB")), "#RRGGBB"));
}

void readFont(Entry& entry, const std::string& name) {
    struct Font {
        std::string fallback;
        bool spare = false;
    } font;
    constexpr Entry::Setting<Font> settings[] = {
        {"fallback", [](auto&, Font& font, auto& value) { return !(font.fallback = value).empty(); }},
        {"spare", [](auto&, Font& font, auto&) { return font.spare = true; }},
    };
    const std::string& file = entry.word("a font file");
    const float face = entry.number("the face in the file");
    entry.settings(font, settings, "fallback=FONT or spare");
    // The stage's fonts change only after the whole line has been read, so a line with a wrong
    // setting adds no font.
    if (font.spare) stage().fonts().addSpare(name);
    stage().fonts().add(name, file, static_cast<int>(face), font.fallback);
}

void readType(Entry& entry, const std::string& name) {
    constexpr Entry::Setting<TextStyle> settings[] = {
        {"outline",
         [](auto& entry, TextStyle& style, auto& value) {
             // In "ink800,2" the comma is at 6 and the width begins at 7. Without a comma, npos +
             // 1 would be 0, and the whole value would be read as the width. With the limit,
             // nothing is left for it.
             const size_t comma = std::min(value.find(','), value.size() - 1);
             const auto width = toNumber(std::string_view(value).substr(comma + 1));
             if (!width) return false;
             style.outlineColor = entry.color(value.substr(0, comma));
             style.outline = *width;
             return true;
         }},
    };
    TextType type;
    type.style.font = entry.word("a font");
    if (!stage().fonts().has(type.style.font)) throw std::invalid_argument("a font that is named above");
    type.style.size = entry.number("a size");
    const std::string& color = entry.word("a colour or -");
    type.colored = color != "-";
    if (type.colored) type.style.color = entry.color(color);
    entry.settings(type.style, settings, "outline=COLOR,WIDTH");
    entry.theme.types.set(name, std::move(type));
}

void readSkin(Entry& entry, const std::string& name) {
    constexpr Entry::Setting<SkinType> settings[] = {
        {"pad", [](auto&, SkinType& skin, auto& value) { return toNumbers(value, &skin.pad, 1); }},
        {"insets",
         [](auto&, SkinType& skin, auto& value) {
             float sides[4];
             if (!toNumbers(value, sides, 4)) return false;
             skin.insets = {sides[0], sides[1], sides[2], sides[3]};
             return true;
         }},
        {"text",
         [](auto& entry, SkinType& skin, auto& value) { return skin.text = entry.color(value), true; }},
        {"down", [](auto&, SkinType& skin, auto& value) { return skin.down = value, true; }},
        {"disabled", [](auto&, SkinType& skin, auto& value) { return skin.disabled = value, true; }},
        {"tile", [](auto&, SkinType& skin, auto&) { return skin.tiles = true; }},
    };
    // The colour of the text is looked up at once, but `down` and `disabled` are kept as names,
    // unchecked, so they may name skins that come further down.
    SkinType skin;
    skin.picture = entry.word("a picture");
    entry.settings(skin, settings,
                   "pad=N, insets=TOP,RIGHT,BOTTOM,LEFT, text=COLOR, down=SKIN, disabled=SKIN or tile");
    entry.theme.skins.set(name, std::move(skin));
}

// A new kind needs its reader here and its name in the message in Theme::read.
constexpr struct {
    std::string_view name;
    void (*read)(Entry& entry, const std::string& name);
} kinds[] = {{"color", readColor}, {"font", readFont}, {"type", readType}, {"skin", readSkin}};

}  // namespace

template <class T>
const T& Named<T>::missing(std::string_view name) const {
    // Callers get a reference, so the plain thing has to outlive the call. There is one for each
    // type.
    static const T plain{};
    host::fault("The look has no ", what_, " \"", name, "\"");
    return plain;
}

// `missing` is defined in this file, so a Named of another type needs its own line here to be
// linked.
template class Named<Color>;
template class Named<TextType>;
template class Named<SkinType>;

// Only these four parts go into the Skin. The text colour and the names of the other skins are
// read from the SkinType.
Skin SkinType::load() const { return {stage().pictures().get(picture), insets, pad, tiles}; }

bool Theme::load(const std::string& path) {
    const auto text = host::readFile(path);
    if (text) read(*text, path);
    return text.has_value();
}

void Theme::read(std::string_view text, std::string_view source) {
    // Stands outside the try block because the catch needs its number.
    Line line;
    while (nextLine(text, line)) try {
            constexpr const char* what = "color, font, type or skin";
            Entry entry(line, *this);
            const std::string& word = entry.word(what);
            const auto kind = std::ranges::find(kinds, word, [](const auto& kind) { return kind.name; });
            if (kind == std::end(kinds)) throw std::invalid_argument(what);
            kind->read(entry, entry.word("a name"));
        } catch (const std::invalid_argument& expected) {
            host::fault(source, ":", line.number, ": expected ", expected.what());
        }
}

Color Theme::textColor() const {
    // Uses find, not [], so a look without this colour gives black and reports no fault.
    const Color* color = colors.find("ink800");
    return color ? *color : Color{0, 0, 0, 255};
}

}  // namespace engine
