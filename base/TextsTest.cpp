/*
 * Checks the texts shown to players: phrases and their arguments, switching languages, short forms
 * of amounts and durations, messages told by the server, and the handling of typed names. The
 * fixture writes small text files for English and Chinese before it makes the modules, so the
 * expected strings follow from those few lines.
 */
#include <gmock/gmock.h>

#include <limits>

#include "base/Format.h"
#include "base/Language.h"
#include "base/LocalStore.h"
#include "base/Modules.h"
#include "base/Strings.h"
#include "host/Device.h"
#include "host/testing/LogCapture.h"
#include "host/testing/TestFolders.h"

namespace korvalt {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class TextsTest : public testing::Test {
protected:
    TextsTest() {
        // The blanks in "h " and "m " are the ones that part the words in "01h 02m 05s". This file
        // ends its lines with "\n", the Chinese one with "\r\n", so both are covered.
        EXPECT_TRUE(host::writeFile(
            "locales/en/test.txt",
            "# a note\nKV_Both\tEnglish\nKV_Fight\t{1} attacked {2}({3}), and won.\nKV_Twice\t{1}/{1}\\n{2}\n"
            "KV_H\th \nKV_M\tm \nKV_S\ts\nKV_List.1\ta\nKV_List.2\tb\n"
            "KV_Activity_ChargeLimit_time\t{1}d {2}h {3}m\nstrSurname\tAsh\nstrBoyName\tTom\n"));
        EXPECT_TRUE(host::writeFile("locales/zh-CN/test.txt", "KV_Both\t中文\r\n"));
        makeBaseModules(modules);
    }

    // Declared before the modules, so it is there before them and goes after them.
    const host::TestFolders folders{"."};  // no packaged texts, only the test's own
    Modules modules;
};

TEST_F(TextsTest, Texts) {
    EXPECT_EQ(phrase("KV_Fight", "Ann", "50%", 3), "Ann attacked 50%(3), and won.");
    // With no third argument, {3} stays as it is.
    EXPECT_EQ(phrase("KV_Fight", "Ann", 2.5), "Ann attacked 2.5({3}), and won.");
    // The file holds a backslash and an n, which become a line break. An argument that looks like
    // a placeholder stays as it is.
    EXPECT_EQ(phrase("KV_Twice", 0.1 + 0.2, "{1}"), "0.3/0.3\n{1}");
    // {2} gives "b", the lone "{" stays, {1} gives "{2}", and {0} and the last "{" are no
    // placeholders.
    EXPECT_EQ(substitute("{2}{{1}{0}{", "{2}", "b"), "b{{2}{0}{") << "arguments are not filled in again";
    EXPECT_THAT(phrases("KV_List"), ElementsAre("a", "b"));
    // One surname and one first name leave the random choice a single result.
    EXPECT_EQ(LanguageManager->getRndRoleName(), "AshTom");
    host::LogCapture log;
    EXPECT_EQ(phrase("KV_Missing"), "KV_Missing");
    EXPECT_THAT(log.lines, ElementsAre(HasSubstr("KV_Missing")));
}

TEST_F(TextsTest, AnotherLanguage) {
    host::device().language = "zh";
    EXPECT_TRUE(Languages().isCnLan()) << "at the first start";
    host::device().language = "";
    LocalStore->put("__language", "");
    int changes = 0;
    const Subscription subscription = LanguageManager->changed.subscribe([&] { ++changes; });
    LanguageManager->changeLang("zh_CN");
    // Both spellings mean the same language, so the second call signals no change.
    LanguageManager->changeLang("zh-CN");
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(phrase("KV_Both"), "中文");
    EXPECT_EQ(phrase("KV_Twice", 1), "1/1\n{2}");  // only in English
    EXPECT_TRUE(LanguageManager->isCnLan());
    // A new object comes up Chinese although the device no longer says "zh", so the choice was
    // kept.
    EXPECT_TRUE(Languages().isCnLan()) << "at the next start";
    host::LogCapture log;
    // Refused with one line in the log, and the texts stay as they were.
    LanguageManager->changeLang("../en");
    EXPECT_EQ(phrase("KV_Both"), "中文");
    EXPECT_EQ(log.lines.size(), 1u);
    LanguageManager->useCustom("KV_Both\tMine\n");
    EXPECT_EQ(phrase("KV_Both"), "Mine");
    EXPECT_FALSE(LanguageManager->getLang());
    LanguageManager->changeLang("zh-CN");
    EXPECT_EQ(phrase("KV_Both"), "中文");
    // A blank surname is left out of the name, and "Tom" still comes from the English file.
    LanguageManager->useCustom("strSurname\t \n");
    EXPECT_EQ(LanguageManager->getRndRoleName(), "Tom");
}

TEST_F(TextsTest, Amounts) {
    const struct {
        double amount;
        const char* text;
    } cases[] = {{0, "0"},           {9999.99, "9999"}, {10000, "10K"},
                 {12345.6, "12.3K"}, {99999, "99.9K"},  {123456, "123K"},
                 {999999, "999K"},   {1000000, "1M"},   {1234567, "1.23M"},
                 {1.5e9, "1.5B"},    {2e12, "2T"},      {1e15 - 1, "999T"},
                 {1e15, "$$$$"},     {-5, "-5"},        {std::numeric_limits<double>::quiet_NaN(), "$$$$"}};
    // Amounts are cut, not rounded, so that nobody seems to have more than they do: 99999 is
    // "99.9K", not "100K". From 10000 on, at most three digits are kept.
    for (const auto& c : cases) EXPECT_EQ(shortNumber(c.amount), c.text) << c.amount;
    // Grouping begins at five digits, so 9999 has no comma.
    EXPECT_EQ(substitute("{1} {2} {3} {4}", 9999, 12345, -123456.0, 1234567),
              "9999 12,345 -123,456 1,234,567");
}

TEST_F(TextsTest, Durations) {
    const struct {
        double seconds;
        const char *text, *withoutZero;
    } cases[] = {{0, "00:00", "00"},          {59.7, "00:59", "59"},          {65, "01:05", "01:05"},
                 {3600, "01:00:00", "01:00"}, {3725, "01:02:05", "01:02:05"}, {360000, "100:00:00", "100:00"},
                 {-5, "00:00", "00"}};
    for (const auto& c : cases) {
        // Fractions are cut, negative times count as 0, and hours run on past a day: 360000 s are
        // 100 hours.
        EXPECT_EQ(durationText(c.seconds), c.text);
        // Without zero, seconds of 00 are dropped after larger units: 3600 gives "01:00", which
        // reads as hours and minutes.
        EXPECT_EQ(durationText(c.seconds, TimeUnits::Colons, false), c.withoutZero);
    }
    EXPECT_EQ(durationText(3725, TimeUnits::Words), "01h 02m 05s");
    EXPECT_EQ(longDurationText(86400 + 3600 + 60 + 1), "1d 1h 1m");
}

// The shape of the server's text record.
struct Record {
    // The tests fill these by position, so the order of text, key and parameters matters.
    std::string text_, dickey_;
    std::vector<Record> param_;
    const std::string& text() const { return text_; }
    const std::string& dickey() const { return dickey_; }
    const std::vector<Record>& param() const { return param_; }
};

TEST_F(TextsTest, TextsOfTheServer) {
    EXPECT_EQ(toldText(Record{"ready", "KV_Fight", {}}), "ready");
    EXPECT_EQ(toldText(Record{}), "");
    // The inner record becomes "5%/5%", a line break and "x", and then fills {2} of the outer one.
    EXPECT_EQ(toldText(Record{"", "KV_Fight", {{"Ann"}, {"", "KV_Twice", {{"5%"}, {"x"}}}}}),
              "Ann attacked 5%/5%\nx({3}), and won.");

    // Each level doubles the text inside it.
    Record bomb{"Ann"};
    // Unlimited, 20 doublings would make 2^20 copies of "Ann", over 3 MB.
    for (int depth = 0; depth < 20; ++depth) bomb = {"", "KV_Twice", {bomb}};
    EXPECT_LT(toldText(bomb).size(), 11'000u);
    const std::string many(9'000, 'x');
    // The unknown key serves as the text itself. A second copy of 9,000 would pass the limit and
    // is left out whole, while the short "!" after it still fits.
    EXPECT_EQ(toldText(Record{"", "{1}{1}{2}", {{many}, {"!"}}}), many + "!") << "a key that nobody knows";
}

TEST(Strings, WhatPlayersType) {
    // Only punctuation changes; wide digits and letters stay wide.
    EXPECT_EQ(plainPunctuation("！！（城，１Ａ）。％～a"), "!!(城,１Ａ).%~a");
    // Blanks inside go too, and so does the wide Chinese one below.
    EXPECT_EQ(trim("  hello wor ld "), "helloworld");
    EXPECT_EQ(trim("　张　三"), "张三");
    const std::pair<const char*, bool> names[] = {{"六个汉字正好", true}, {"六个汉字正好a", false},
                                                  {"twelveletter", true}, {"thirteenlette", false},
                                                  {"三个字sixsix", true}, {"élan", true}};
    // A Chinese character counts as two letters, up to 12 in all: three of them and "sixsix" make
    // 6 + 6.
    for (const auto& [name, valid] : names) EXPECT_EQ(isShortName(name), valid) << name;
    EXPECT_THAT(split("+a++b+", "+"), ElementsAre("", "a", "", "b", ""));
    EXPECT_THAT(split(""), ElementsAre(""));
    EXPECT_THAT(words(" 1  2 "), ElementsAre("1", "2"));
}

}  // namespace
}  // namespace korvalt
