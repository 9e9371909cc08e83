#include "engine/Theme.h"

#include <stdexcept>

#include "engine/Fonts.h"
#include "engine/Picture.h"
#include "engine/Stage.h"
#include "engine/Words.h"
#include "host/Files.h"
#include "host/Log.h"

namespace engine {
namespace {

// One line of a look file, taken word by word. What is wrong with it is thrown as what was expected.
class Entry {
public:
    explicit Entry(const Line& line) : line_(line) {}

    const std::string& word(const char* what) {
        if (next_ >= line_.words.size() || !line_.words[next_].key.empty()) throw std::invalid_argument(what);
        return line_.words[next_++].text;
    }
    float number(const char* what) {
        const auto number = toNumber(word(what));
        if (!number) throw std::invalid_argument(what);
        return *number;
    }
    // Calls the function with the key and the text of each word that is left.
    template <class Function>
    void rest(Function function) {
        for (; next_ < line_.words.size(); ++next_) function(line_.words[next_].key, line_.words[next_].text);
    }

private:
    const Line& line_;
    size_t next_ = 0;
};

// What a pointer or an optional holds.
template <class T>
auto known(const T& thing, const char* what) {
    if (!thing) throw std::invalid_argument(what);
    return *thing;
}

}  // namespace

template <class T>
const T& Named<T>::missing(std::string_view name) const {
    static const T plain{};
    host::fault("The look has no ", what_, " \"", name, "\"");
    return plain;
}

template class Named<Color>;
template class Named<TextType>;
template class Named<SkinType>;

Skin SkinType::load() const { return {stage().pictures().get(picture), insets, pad, tiles}; }

bool Theme::load(const std::string& path) {
    const auto text = host::readFile(path);
    if (text) read(*text, path);
    return text.has_value();
}

void Theme::read(std::string_view text, std::string_view source) {
    Line line;
    while (nextLine(text, line)) try {
            Entry entry(line);
            const std::string& what = entry.word("color, font, type or skin");
            const std::string& name = entry.word("a name");
            if (what == "color") {
                colors.set(name, known(toColor(entry.word("#RRGGBB")), "#RRGGBB"));
            } else if (what == "font") {
                const std::string& file = entry.word("a font file");
                const float face = entry.number("the face in the file");
                std::string fallback;
                entry.rest([&](std::string_view key, const std::string& value) {
                    if (key == "fallback")
                        fallback = value;
                    else if (key.empty() && value == "spare")
                        stage().fonts().addSpare(name);
                    else
                        throw std::invalid_argument("fallback=FONT or spare");
                });
                stage().fonts().add(name, file, static_cast<int>(face), fallback);
            } else if (what == "type") {
                TextType type;
                type.style.font = entry.word("a font");
                if (!stage().fonts().has(type.style.font))
                    throw std::invalid_argument("a font that is named above");
                type.style.size = entry.number("a size");
                const std::string& color = entry.word("a colour or -");
                type.colored = color != "-";
                if (type.colored)
                    type.style.color = known(colors.find(color), "a colour that is named above");
                entry.rest([&](std::string_view key, const std::string& value) {
                    const size_t comma = value.find(',');
                    const auto width =
                        toNumber(comma == value.npos ? "" : std::string_view(value).substr(comma + 1));
                    if (key != "outline" || !width) throw std::invalid_argument("outline=COLOR,WIDTH");
                    type.style.outlineColor =
                        known(colors.find(value.substr(0, comma)), "a colour that is named above");
                    type.style.outline = *width;
                });
                types.set(name, std::move(type));
            } else if (what == "skin") {
                SkinType skin;
                skin.picture = entry.word("a picture");
                entry.rest([&](std::string_view key, const std::string& value) {
                    float numbers[4];
                    if (key.empty() && value == "tile") {
                        skin.tiles = true;
                    } else if (key == "pad" && toNumbers(value, numbers, 1)) {
                        skin.pad = numbers[0];
                    } else if (key == "insets" && toNumbers(value, numbers, 4)) {
                        skin.insets = {numbers[0], numbers[1], numbers[2], numbers[3]};
                    } else if (key == "text") {
                        skin.text = known(colors.find(value), "a colour that is named above");
                    } else if (key == "down") {
                        skin.down = value;
                    } else if (key == "disabled") {
                        skin.disabled = value;
                    } else {
                        throw std::invalid_argument(
                            "pad=N, insets=TOP,RIGHT,BOTTOM,LEFT, text=COLOR, down=SKIN, "
                            "disabled=SKIN or tile");
                    }
                });
                skins.set(name, std::move(skin));
            } else {
                throw std::invalid_argument("color, font, type or skin");
            }
        } catch (const std::invalid_argument& expected) {
            host::fault(source, ":", line.number, ": expected ", expected.what());
        }
}

Color Theme::textColor() const {
    const Color* color = colors.find("ink800");
    return color ? *color : Color{0, 0, 0, 255};
}

}  // namespace engine
