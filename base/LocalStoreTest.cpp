/*
 * Checks what survives on disk, using real files. A new KeyValueFile stands for the next start of
 * the game, because its constructor reads the files, and writes them again if one of the two was
 * unusable. The tests damage, remove or block files between such starts. Others check that values
 * come back from their text form and that players' files stay apart.
 */
#include "base/LocalStore.h"

#include <gmock/gmock.h>

#include <filesystem>

#include "base/Config.h"
#include "base/Value.h"
#include "base/testing/BaseTest.h"
#include "host/testing/LogCapture.h"

namespace korvalt {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class LocalStoreTest : public BaseTest {};

TEST_F(LocalStoreTest, TheStoreOutlivesTheProcessAndABrokenFile) {
    EXPECT_EQ(LocalStore->getString("gameMusic"), "");
    EXPECT_TRUE(LocalStore->put("gameMusic", "0"));
    // The value isn't valid UTF-8, on which dump() would throw by default. The store has to
    // replace such bytes and still write a file that it can read.
    EXPECT_TRUE(LocalStore->put("name\"城", "\xff\n"));
    EXPECT_EQ(KeyValueFile().getString("gameMusic"), "0");

    // A file without a digest is accepted. The number comes back as its text and false as an empty
    // string, hence "1a".
    ASSERT_TRUE(host::writeFile("shareobjectdata.dat", R"({"number": 1, "off": false, "text": "a"})"));
    KeyValueFile older;
    EXPECT_EQ(older.getString("number") + older.getString("off") + older.getString("text"), "1a");
    ASSERT_TRUE(host::writeFile("shareobjectdata.dat", "[]"));
    EXPECT_EQ(KeyValueFile().getString("number"), "");

    host::LogCapture log;
    // The text breaks off inside a string. The start falls back to the earlier file, which never
    // had an account, and the damaged one is kept under another name.
    ASSERT_TRUE(host::writeFile("shareobjectdata.dat", R"({"account": "hal)"));
    KeyValueFile next;
    EXPECT_EQ(next.getString("account"), "");
    EXPECT_TRUE(next.put("account", "new"));
    EXPECT_THAT(log.lines, ElementsAre(HasSubstr("kept as")));
    EXPECT_THAT(host::readFile("shareobjectdata.dat.unreadable1"), testing::Optional(HasSubstr("hal")));
}

TEST_F(LocalStoreTest, OneDamagedFileCostsNothing) {
    const std::string file = "shareobjectdata.dat";
    // The account is put first, so the later puts carry it into the earlier file as well.
    for (const char* key : {"account", "sound", "music"}) ASSERT_TRUE(LocalStore->put(key, "mine"));
    const std::string sound = *host::readFile(file);
    host::LogCapture log;
    const auto survives = [&](const std::string& damaged) {
        ASSERT_TRUE(host::writeFile(file, damaged));
        EXPECT_EQ(KeyValueFile().getString("account"), "mine") << damaged;
    };
    for (std::size_t place = 0; place < sound.size(); ++place) {
        std::string flipped = sound;
        // Often the result is still valid JSON: "mine" can become "line", which the digest alone
        // gives away.
        flipped[place] ^= 1;
        survives(flipped);
        if (place % 9 == 0) survives(sound.substr(0, place));
    }
    // Each start restores the file that was lost, even if nothing else is written.
    for (const std::string& lost : {file, std::string("shareobjectdata.old"), file}) {
        // If a start didn't restore the missing file, the second turn would remove the last copy.
        ASSERT_TRUE(host::removeFile(lost));
        EXPECT_EQ(KeyValueFile().getString("account"), "mine") << lost;
    }
    KeyValueFile next;
    EXPECT_TRUE(next.put("account", "new"));
    EXPECT_EQ(KeyValueFile().getString("account"), "new");
}

TEST_F(LocalStoreTest, WhatCouldntBeWrittenIsWrittenLater) {
    host::LogCapture log;
    const std::string file = host::writableFolder() + "shareobjectdata.dat";
    std::filesystem::create_directory(file + ".new");  // as impossible to write as on a full disk
    // The second put() brings no new value, yet must fail too: the first one is still unwritten,
    // so the writing is tried again.
    for (int i = 0; i < 2; ++i) EXPECT_FALSE(LocalStore->put("account", "mine"));
    std::filesystem::remove(file + ".new");
    EXPECT_TRUE(LocalStore->put("account", "mine"));
    EXPECT_EQ(KeyValueFile().getString("account"), "mine");

    std::filesystem::remove(file);
    // Unless the folder is moved aside first, it blocks the name that put() has to write to.
    std::filesystem::create_directory(file);  // as unreadable as another user's file
    EXPECT_TRUE(KeyValueFile().put("account", "new"));
    EXPECT_TRUE(std::filesystem::exists(file + ".unreadable1"));
}

TEST(Value, Text) {
    Value value;
    value.push("a");
    value[2]["x"] = 1;
    EXPECT_EQ(serialize(value), "{\n[1]=\"a\",\n[2]={\n[\"x\"]=1,\n},\n}");
    std::string bytes;
    for (int i = 0; i < 256; ++i) bytes += static_cast<char>(i);
    // A digit right after the last byte shows whether an escape ends where it should.
    value["bytes"] = bytes + "1";
    value[-0.25] = true;
    EXPECT_EQ(unserialize(serialize(value)), value);

    // An empty Value marks texts that hold nothing or must be refused. An escape takes up to three
    // decimal digits: \65 is A, and in \0661 the B ends before the 1. \300 is more than a byte
    // holds. Of two equal keys the later one counts.
    const struct {
        const char* text;
        Value value;
    } cases[] = {
        {" 5 ", 5},
        {"{[1]=2}", unserialize("{ [1] = 2 , }")},
        {"{[1]=1,[1]=2}", unserialize("{[1]=2}")},
        {R"("\65\0661\'\t")", "AB1'\t"},
        {"", {}},
        {"  ", {}},
        {"{", {}},
        {"{[1]=2 [2]=3}", {}},
        {"5 5", {}},
        {R"("\300")", {}},
        {R"("\)", {}},
        {"os.exit()", {}},
        {"inf", {}},
    };
    for (const auto& c : cases) EXPECT_EQ(unserialize(c.text), c.value) << c.text;
    std::string deep;
    // So many open tables must give nothing instead of using up the stack.
    for (int i = 0; i < 100'000; ++i) deep += "{[1]=";
    EXPECT_TRUE(unserialize(deep).isNothing());
}

TEST_F(LocalStoreTest, FilesOfAPlayer) {
    // The id becomes the start of a file name, as in "8mailData.txt", so separators, spaces and an
    // empty id are refused.
    for (const char* uid : {"", "..", "a/b", "a b", "é", "1\n"}) EXPECT_FALSE(Config->setUid(uid)) << uid;
    ASSERT_TRUE(Config->setUid("guest-1_A"));
    EXPECT_TRUE(writeUserFile("mailData", Value(5)));
    EXPECT_EQ(readUserFile("mailData").number(), 5);
    ASSERT_TRUE(Config->setUid("8"));
    EXPECT_TRUE(readUserFile("mailData").isNothing());
    host::LogCapture log;
    ASSERT_TRUE(host::writeFile("8mailData.txt", "{[1]="));
    EXPECT_TRUE(readUserFile("mailData").isNothing());
    EXPECT_TRUE(host::fileExists("8mailData.txt.unreadable1"));
}

}  // namespace
}  // namespace korvalt
