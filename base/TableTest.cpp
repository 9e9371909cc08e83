/*
 * Checks how table texts become rows and cells, how reward types map to names, and how the manager
 * copes with broken files. Most tables are written in a short form that file() expands, and
 * contents() flattens a table to one string, so that order, duplicates and missing rows all show
 * in one comparison.
 */
#include "base/Table.h"

#include <gmock/gmock.h>

#include <stdexcept>

#include "base/DBCManager.h"
#include "base/RewardType.h"
#include "host/testing/LogCapture.h"
#include "host/testing/TestFolders.h"

namespace korvalt {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// '/' stands for a TAB and '|' for the end of a row.
std::string file(std::string_view short_) {
    std::string text;
    // An empty row is written "||", which becomes two row ends in succession.
    for (const char c : short_) text += c == '/' ? "\t" : c == '|' ? "\r\n" : std::string(1, c);
    return text;
}

// Needs the columns Id and Name; a short row gives an empty name, as in "1= ".
std::string contents(const Table& table) {
    std::string all;
    for (const Row row : table) all += row.text("Id") + "=" + row.text("Name") + " ";
    return all;
}

// Data begins in row 4, after types, names and descriptions. In "by key" the third row is empty,
// so the table ends before its data.
TEST(Table, Rows) {
    const struct {
        const char *name, *text, *rows;
    } cases[] = {
        {"plain", "INT/STRING|Id/Name|note/note|1/one|2/two|", "1=one 2=two "},
        {"by key", "INT/STRING|Id/Name||10/ten|9/nine|", ""},
        {"in the order of the keys", "INT/STRING|Id/Name|-|10/ten|9/nine|", "9=nine 10=ten "},
        {"the last of one key counts", "INT/STRING|Id/Name|-|1/old|2/two|1/new|", "1=new 2=two "},
        {"the end is the first empty row", "INT/STRING|Id/Name|-|1/one||2/two|", "1=one "},
        {"a row needs its end", "INT/STRING|Id/Name|-|1/one|2/two", "1=one "},
        {"comments stand first", "STRING/STRING|Id/Name|-|# a| #b/c|x/y|#z/data|", "#z=data x=y "},
        {"nothing but comments", "INT/STRING|Id/Name|-|# a|", ""},
        {"a short row", "INT/STRING|Id/Name|-|1|", "1= "},
        {"line feeds alone", "INT/STRING\nId/Name\n-\n1/one\n", ""},
        {"empty", "", ""},
    };
    for (const auto& c : cases) EXPECT_EQ(contents(Table(file(c.text))), c.rows) << c.name;
}

TEST(Table, Cells) {
    // Row 7 has blanks around its Share, an empty Name and an "x" where Cost wants a number. Row 8
    // covers an exponent and a leading plus.
    const Table table(file("INT/FLOAT/STRING/INT|Id/Share/Name/Cost|-|7/ -0.5 //x|8/1e3/5/+2.9|"));
    const Row row = table.find(7);
    EXPECT_EQ(row.number("Share"), -0.5);
    EXPECT_FALSE(row.has("Cost"));  // a missing number isn't 0
    EXPECT_EQ(row.number("Cost", 3), 3);
    EXPECT_FALSE(row.has("Missing"));
    // "+2.9" loses its plus and then its fraction.
    EXPECT_EQ(table.find(8).integer("Cost"), 2);
    EXPECT_EQ(table.find(8).number("Share"), 1000);
    // The key 7 exists, but a table of numbers isn't searched by text. The table of texts below
    // refuses a number in the same way.
    EXPECT_FALSE(table.find("7"));
    EXPECT_FALSE(table.find(9));
    EXPECT_EQ(table.find(9).text("Name"), "");

    const Table world(file("STRING/STRING|Id/Name|-|10001/tree|"));
    EXPECT_EQ(world.find("10001").text("Name"), "tree");
    EXPECT_FALSE(world.find(10001));
}

TEST(Table, ScrambledFilesAreTheSame) {
    // 0xFF raised by 17 wraps to 0x10, so this also covers the wrap on the way back.
    std::string scrambled = file("INT/STRING|Id/Name|-|1/\xff|");
    for (char& c : scrambled) c += 17;
    EXPECT_EQ(contents(Table("encrypt" + scrambled)), "1=\xff ");
}

// The server's numbers and the tables' names mean the same things.
TEST(RewardType, Names) {
    const std::pair<int, const char*> cases[] = {{-1, "Invalid"}, {0, "Invalid"},        {6, "Energy"},
                                                 {8, "Spirit"},   {11, "RandEquipment"}, {12, "StarStone"},
                                                 {13, "Invalid"}};
    // Checks both directions: a number gives its name, and the name gives the same type as the
    // number. Numbers without a type share "Invalid".
    for (const auto& [wireType, name] : cases) {
        EXPECT_EQ(rewardTypeName(rewardType(wireType)), name) << wireType;
        EXPECT_EQ(rewardType(wireType), rewardType(name)) << wireType;
    }
}

TEST(DBCManager, ABrokenTableCostsOnlyItself) {
    const host::TestFolders folders;
    Modules modules;
    modules.make(DBCManager);
    ASSERT_TRUE(host::writeFile("good.txt", file("INT/STRING|Id/Name|-|1/one|")));
    ASSERT_TRUE(host::writeFile("key.txt", file("INT/STRING|Id/Name|-|1/new|x/two|")));
    ASSERT_TRUE(host::writeFile("tab.txt", file("INT/STRING|Id/Name|-|1/new/|")));
    host::LogCapture log;
    // The good file goes first, so that the two failed loads under the same name could spoil it if
    // a failure replaced the table.
    EXPECT_TRUE(DBCManager->load("A", "good.txt"));
    EXPECT_FALSE(DBCManager->load("A", "key.txt"));
    EXPECT_FALSE(DBCManager->load("A", "tab.txt"));
    EXPECT_FALSE(DBCManager->load("B", "missing.txt"));
    // Rows count from 1 with the three heading rows included: in key.txt the key "x" is in row 5,
    // in tab.txt the TAB at the end makes a third cell in row 4.
    EXPECT_THAT(log.lines,
                ElementsAre(HasSubstr("key.txt, row 5: its key"), HasSubstr("tab.txt, row 4: more cells"),
                            HasSubstr("missing.txt, the file is missing")));
    EXPECT_EQ(DBCManager->get("A", 1).text("Name"), "one");
    EXPECT_FALSE(DBCManager->get("B", 1));
}

}  // namespace
}  // namespace korvalt
