/*
 * Checks how labels measure, wrap, shrink, choose fonts and draw, on a stage of 640 by 960 that
 * each test gets anew. The tests of sizes read them straight after a change, without a step or a
 * drawing in between. The tests of drawing compare what the screen shows through picture(), or
 * count the drawings with rest(). There the order of step, draw and scale changes matters, since a
 * label may show letters made for an earlier scale until its own scale rests.
 */
#include "engine/Label.h"

#include <gtest/gtest.h>
#include <malloc.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <functional>
#include <iterator>

#include "engine/Fonts.h"
#include "engine/Stage.h"
#include "engine/Theme.h"
#include "host/testing/LogCapture.h"

namespace engine {
namespace {

// Writes a letter as three bytes of UTF-8, which is right for 0x800 to 0xFFFF only. 0x4E00 gives
// 0xE4, 0xB8, 0x80: its upper 4 bits, the next 6 and the last 6, each joined to its mark.
std::string chinese(char32_t letter) {
    return {static_cast<char>(0xE0 | letter >> 12), static_cast<char>(0x80 | (letter >> 6 & 63)),
            static_cast<char>(0x80 | (letter & 63))};
}

class LabelTest : public testing::Test {
protected:
    LabelTest() {
        stage_.fonts().add("text", "NotoSansCJK-Bold.ttc", 2);
        stage_.fonts().add("title", "AveriaSerifGWF-Bold.ttf", 0, "title_cjk");
        stage_.fonts().add("title_cjk", "NotoSerifCJK-Bold.ttc", 2);
    }

    // What the screen shows, as a number.
    size_t picture() {
        // The process number keeps tests that run at the same time from overwriting each other's
        // picture.
        const auto path =
            std::filesystem::temp_directory_path() / ("korvalt-label-" + std::to_string(getpid()) + ".png");
        stage_.savePicture(path);
        std::ifstream file(path, std::ios::binary);
        return std::hash<std::string>()({std::istreambuf_iterator<char>(file), {}});
    }

    // Lets a second pass; tells how often the screen was drawn.
    int rest() {
        int drawn = 0;
        for (int i = 0; i < 60; ++i) {
            stage_.step();
            drawn += stage_.draw();
        }
        return drawn;
    }

    Stage stage_{{"", 640, 960, true}};
};

TEST_F(LabelTest, KnowsItsSizeAfterEveryChange) {
    auto& label = stage_.root().make<Label>("城堡", TextStyle{"text", 20});
    const float line = label.size().height;
    EXPECT_FLOAT_EQ(label.size().width, 40);
    label.setText("城堡城\n堡");
    EXPECT_EQ(label.size(), (Size{60, 2 * line}));
    label.setStyle({"text", 40});
    EXPECT_EQ(label.size(), (Size{120, 4 * line}));
    label.setBox({80, 0});
    // Two letters of 40 fit into 80, so the first line wraps and there are three lines, each twice
    // as high as one of size 20.
    EXPECT_EQ(label.size(), (Size{80, 6 * line}));
    label.setSize({120, label.size().height});
    EXPECT_EQ(label.size(), (Size{120, 4 * line})) << "its height still follows the text";
    label.setBox({200, 50});
    EXPECT_EQ(label.size(), (Size{200, 50}));
    EXPECT_EQ(label.textSize(), (Size{120, 4 * line}));
}

TEST_F(LabelTest, ShrinksBeforeItCuts) {
    auto& label = stage_.root().make<Label>("城堡城堡城堡", TextStyle{"text", 20});
    label.setWrap(Wrap::OneLine, 0.5f);
    label.setBox({100, 30});
    EXPECT_NEAR(label.textSize().width, 100, 0.01f);
    label.setBox({45, 30});
    // At the least size of 10 all six letters need 60. Three take 30 and leave 15 for the
    // ellipsis; four would leave only 5.
    EXPECT_EQ(label.layout().letters.size(), 4) << "three characters and the ellipsis";
    EXPECT_EQ(label.text(), "城堡城堡城堡");
    label.setBox({1, 30});
    EXPECT_EQ(label.layout().letters.size(), 1);
}

TEST_F(LabelTest, GetsSmallerBeforeItBreaksAWord) {
    const struct {
        const char* text;
        size_t lines, size;
    } cases[] = {{"Drillmaster's Hourglass", 2, 17},
                 {"Field Surgeon", 2, 20},
                 {"操练官的沙漏，操练官的沙漏", 3, 20},
                 {"http://a.page/that_no_line_has_room_for", 3, 12}};
    // Of the 13 Chinese characters, five of size 20 fit into 110, which makes three lines without
    // shrinking. The address goes down to the least size, 20 * 0.6 = 12, and has to break even
    // there.
    for (const auto& [text, lines, size] : cases) {
        auto& label = stage_.root().make<Label>(text, TextStyle{"text", 20});
        label.setBox({110, 60});
        EXPECT_EQ(label.layout().size, 20) << "as players write it";
        label.setWrap(Wrap::WholeWords, 0.6f);
        EXPECT_EQ(label.layout().lines.size(), lines) << text;
        EXPECT_FLOAT_EQ(label.layout().size, static_cast<float>(size)) << text;
    }
}

TEST_F(LabelTest, ATitleTakesOneFontForAllItsLetters) {
    Fonts& fonts = stage_.fonts();
    const Font* serif = fonts.get("title", "Tower");
    ASSERT_TRUE(serif);
    EXPECT_NE(serif, fonts.get("title_cjk", ""));
    EXPECT_EQ(fonts.get("title", "Tower 塔"), fonts.get("title_cjk", ""));

    host::LogCapture log;
    fonts.add("gone", "NoSuchFont.ttf", 0, "text");
    EXPECT_EQ(fonts.get("gone", "a"), fonts.get("text", ""));
    EXPECT_TRUE(fonts.get("never named", "a"));
    fonts.get("gone", "b"), fonts.get("never named", "b");
    EXPECT_EQ(log.lines.size(), 2);
}

TEST_F(LabelTest, LettersComeBackAfterOthersTookTheirRoom) {
    auto& label = stage_.root().make<Label>("城堡 Castle", TextStyle{"text", 46, white, 2});
    label.setPosition(320, 480);
    const size_t before = picture();
    label.setVisible(false);
    char32_t next = 0x4E00;
    for (int screen = 0; screen < 12; ++screen) {
        std::string text;
        for (int i = 0; i < 100; ++i, ++next) text += chinese(next);
        auto& other = stage_.root().make<Label>(text, TextStyle{"text", 100});
        other.setPosition(320, 480);
        stage_.draw();
        other.remove();
    }
    label.setVisible(true);
    EXPECT_EQ(picture(), before);
}

// As in a chat, every line has new letters, and some that were last seen long ago.
TEST_F(LabelTest, ThousandsOfLettersFitOnAFewPages) {
    const TextStyle style{"text", 60};
    size_t most = 0;
    // 250 lines bring 40 new letters each. Every eighth line past 0x6000 also leaves a label of
    // one letter behind, 17 in all, whose places stay in use while the others come and go.
    for (char32_t next = 0x4E00; next < 0x7500; next += 40) {
        std::string text;
        for (char32_t old = 2000; old > 1600; old -= 50)
            text += chinese(std::max<char32_t>(next - old, 0x4E00));
        for (char32_t i = 0; i < 40; ++i) text += chinese(next + i);
        auto& passing = stage_.root().make<Label>(text, style);
        stage_.draw();
        passing.remove();
        // Later, each page has a letter that stays.
        if (next > 0x6000 && (next - 0x4E00) % 320 == 0) stage_.root().make<Label>(chinese(next), style);
        most = std::max(most, stage_.fonts().glyphs().pageCount());
    }
    EXPECT_LE(most, 9);
}

TEST_F(LabelTest, ItsMemoryGrowsOnlyWithItsText) {
    std::string text;
    for (char32_t i = 0; i < 200; ++i) text += chinese(0x4E00 + i);  // more than one page holds
    // These 2000 letters swap between the first and the last of the 200, so neighbours can lie on
    // different pages. Memory that grew with every change of page would show here.
    for (int i = 0; i < 1000; ++i) text += chinese(0x4E00) + chinese(0x4E00 + 199);
    stage_.root().make<Label>(text, TextStyle{"text", 100});
    // uordblks counts the heap blocks in use, hblkhd the large ones that malloc maps separately;
    // either alone would miss a part.
    const auto taken = [] { return mallinfo2().uordblks + mallinfo2().hblkhd; };
    const size_t before = taken();
    stage_.draw();
    EXPECT_GT(stage_.fonts().glyphs().pageCount(), 1);
    EXPECT_LT(taken() - before, 10'000'000);
}

TEST_F(LabelTest, NamesInAnyWritingAreReadable) {
    const char* missing[] = {"مرحبا", "שלום", "😀", "🥰", "สวัสดี", "𝕶𝖎𝖓𝖌"};
    std::ifstream look("assets/look.txt");
    stage_.theme().read(std::string{std::istreambuf_iterator<char>(look), {}}, "look.txt");
    for (const char* name : missing) {
        const TextLayout& shown = stage_.root().make<Label>(name, TextStyle{"text", 20}).layout();
        for (const Font::Letter& letter : shown.letters) EXPECT_NE(letter.glyph, 0) << name;
    }
    // Written to the left, in a line that runs to the right.
    const TextLayout& mixed = stage_.root().make<Label>("ab שלום cd", TextStyle{"text", 20}).layout();
    // Places count bytes. "ab " takes 3, so the Hebrew word begins at 3, and the last of its four
    // letters of 2 bytes lies at 9. 14 is the end of the text.
    const size_t first = 3, last = 9, behind = 14;
    EXPECT_GT(mixed.xAt(first), mixed.xAt(last));
    EXPECT_GT(mixed.xAt(last), mixed.xAt(2));
    EXPECT_GT(mixed.xAt(behind), mixed.xAt(first));
    for (const size_t place : {size_t{1}, last, behind}) EXPECT_EQ(mixed.placeAt(0, mixed.xAt(place)), place);
}

TEST_F(LabelTest, LooksTheSameHoweverItCame) {
    const auto show = [this](float first) {
        // Each call starts with an empty stage, so it doesn't matter which of the two calls below
        // runs first.
        stage_.root().removeChildren();
        auto& label = stage_.root().make<Label>("Build", TextStyle{"text", 40});
        label.setPosition(320, 480);
        label.setScale(first);
        stage_.step();
        stage_.draw();
        label.setScale(1);
        return picture();
    };
    EXPECT_EQ(show(1.1f), show(1)) << "it was larger for a moment, as in a box that opens";
}

TEST_F(LabelTest, IsDrawnOnceMoreWhenItsScaleRests) {
    auto& label = stage_.root().make<Label>("Castle", TextStyle{"text", 46});
    label.setPosition(320, 480);
    label.setScale(0.8f);
    const size_t expected = picture();
    label.setScale(0.5f);
    // The first drawing shows the new scale; the second follows once it has rested, with letters
    // made for it.
    EXPECT_EQ(rest(), 2);
    for (const float scale : {0.6f, 0.7f, 0.8f}) {
        label.setScale(scale);
        stage_.draw();
    }
    EXPECT_NE(picture(), expected);
    // The loop has drawn the scale 0.8 already, so only the drawing with new letters is left.
    EXPECT_EQ(rest(), 1);
    EXPECT_EQ(picture(), expected);
}

}  // namespace
}  // namespace engine
