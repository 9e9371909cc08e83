/*
 * Checks how a text is cleaned, stepped through by characters and broken into lines. The first two
 * tests hand plain strings to free functions and need no font. The last one measures with a real
 * font file, so its breaks depend on that font's widths. It joins each layout into one string,
 * with "|" between the lines, to compare it with the table.
 */
#include "engine/Text.h"

#include <gtest/gtest.h>

#include "engine/Stage.h"
#include "engine/TextLayout.h"

namespace engine {
namespace {

TEST(Text, KeepsOnlyWhatCanBeShown) {
    // `lines` is the cleaned text with its line breaks, `line` the same text with blanks instead
    // of them. The last case gives its length, since the view would otherwise end at the nul.
    const struct {
        std::string_view text, lines, line;
    } cases[] = {
        {"a\r\nb\tc\x07\x7F", "a\nb c", "a b c"},
        {"城堡 Гений 😀", "城堡 Гений 😀", "城堡 Гений 😀"},
        {"cut \xE5\x9F", "cut ", "cut "},
        {"\x80\xFFlone\xC0\xAF", "lone", "lone"},  // "/" in two bytes
        {"\xED\xA0\x80surrogate\xF4\x90\x80\x80", "surrogate", "surrogate"},
        {"\uFEFFabc\u202Egpj.exe\u2028\u0085", "abcgpj.exe", "abcgpj.exe"},  // would run backwards
        {std::string_view("nul\0nul", 7), "nulnul", "nulnul"},
    };
    for (const auto& [text, lines, line] : cases) {
        EXPECT_EQ(cleanText(text), lines);
        EXPECT_EQ(cleanText(text, true), line);
    }
}

TEST(Text, CountsAndCutsBetweenCharacters) {
    // The characters take 1, 3, 4 and 1 bytes, so they begin at 0, 1, 4 and 8, and the text ends
    // at 9.
    const std::string_view text = "a城😀b";
    EXPECT_EQ(countCharacters(text), 4);
    EXPECT_EQ(firstCharacters(text, 3), "a城😀");
    EXPECT_EQ(firstCharacters(text, 9), text);
    std::vector<size_t> places;
    // This ends only if the step from the last character, at 8, leads to the size of the text.
    for (size_t at = 0; at < text.size(); at = nextCharacter(text, at)) places.push_back(at);
    EXPECT_EQ(places, (std::vector<size_t>{0, 1, 4, 8}));
    for (size_t i = places.size(), at = text.size(); i-- > 0;)
        EXPECT_EQ(at = previousCharacter(text, at), places[i]);
    EXPECT_EQ(previousCharacter(text, 0), 0);
    EXPECT_EQ(characterAt(text, 4), U'😀');
}

// At size 10 a Chinese character is 10 wide, other letters are about half of that.
TEST(Text, BreaksLinesWhereReadersExpectIt) {
    const struct {
        std::string_view text;
        float width;
        std::string_view lines;
    } cases[] = {
        {"", 100, ""},
        {"one\n\nthree\n", 0, "one||three|"},
        {"send the army home", 60, "send the |army home"},
        {"exactly", 0, "exactly"},
        {"a well-known unbreakableword", 50, "a well-|known |unbreaka|bleword"},
        {"minus -5 of 3-4", 35, "minus |-5 of |3-4"},
        {"城堡升级需要木材", 40, "城堡升级|需要木材"},
        {"城堡升级，需要木材", 40, "城堡升|级，需要|木材"},  // no line begins with a comma
        {"他说：“城堡”。", 40, "他说：|“城|堡”。"},          // and none ends with an opening quote
        {"士兵训练完成。", 50, "士兵训练|完成。"},           // words of two stay together at the end
        {"城堡升级", 30, "城堡|升级"},
        {"升级（需要）", 30, "升级|（需|要）"},
        {"。。。。。。", 30, "。。。|。。。"},  // but a line is never wider than its box
        {"第12级城堡", 35, "第12级|城堡"},
        {"Gold Mine (Level 40)", 90, "Gold Mine |(Level 40)"},
        {"金矿 (40级)", 45, "金矿 |(40级)"},
        {"gold (it takes a while) for all", 60, "gold (it |takes a |while) for |all"},
        {"木材          木材", 30, "木材          |木材"},  // blanks hang over the edge
        {"宽", 5, "宽"},
    };
    Fonts fonts;
    fonts.add("text", "NotoSansCJK-Bold.ttc", 2);
    for (const auto& [text, width, expected] : cases) {
        const TextLayout layout(fonts.get("text", text), text, 10, width);
        std::string lines;
        for (size_t i = 0; i < layout.lines.size(); ++i) {
            // A line reaches to the first byte of the next one, so the blanks at its end show in
            // the result. Its line break is in there too and is erased below. "one\n\nthree\n" has
            // four lines, the second and the last one empty, which gives "one||three|".
            const size_t end = i + 1 < layout.lines.size() ? layout.lines[i + 1].at : text.size();
            if (i > 0) lines += '|';
            lines += text.substr(layout.lines[i].at, end - layout.lines[i].at);
            std::erase(lines, '\n');
        }
        EXPECT_EQ(lines, expected);
    }
}

}  // namespace
}  // namespace engine
