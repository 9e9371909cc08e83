// What the client ships with, read as the game reads it. tools/tables/check.py looks closer at the tables.
#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <set>

#include "base/DBCManager.h"
#include "base/GameData.h"
#include "base/IconsConfig.h"
#include "base/Language.h"
#include "base/Strings.h"
#include "base/testing/BaseTest.h"
#include "host/testing/LogCapture.h"

namespace korvalt {
namespace {

using testing::IsEmpty;

class ShippedFilesTest : public BaseTest {};

// Loads each table once and expects an empty log, then looks at a few rows.
TEST_F(ShippedFilesTest, EveryTableLoads) {
    host::LogCapture log;
    DBCManager->loadAll();
    EXPECT_THAT(log.lines, IsEmpty());
    EXPECT_EQ(DBCManager->getAll("Castle").back().integer("Level"), 30);
    EXPECT_TRUE(DBCManager->get("Soilder", 10001).has("Name"));
    // The column holds the key of a text, so phrase() has to return something other than what
    // stands in the table.
    EXPECT_NE(phrase(DBCManager->get("Soilder", 10001).text("Name")),
              DBCManager->get("Soilder", 10001).text("Name"));
    EXPECT_FALSE(DBCManager->getAll("world").empty());
}

// The keys in the code and in the layouts, and those that either language has.
std::vector<std::string> usedKeys() {
    std::vector<std::string> keys;
    // The paths are relative, so the test has to run in the folder that holds these. One that
    // doesn't exist is passed over.
    for (const char* folder : {"base", "ui", "net", "state", "game", "app", "assets/ui", "texts"}) {
        if (!std::filesystem::exists(folder)) continue;
        for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
            const std::string name = file.path().filename();
            // Tests are left out, so that keys made up for them needn't have a text.
            if (name.ends_with("Test.cpp") || !(name.ends_with(".cpp") || name.ends_with(".h") ||
                                                name.ends_with(".layout") || name.ends_with(".tsv")))
                continue;
            std::ifstream stream(file.path());
            for (std::string line; std::getline(stream, line);) {
                // Leaves out empty lines and those that are only a comment. A comment behind code
                // is still read, and a key in it counts as used.
                if (words(line).empty() || words(line)[0].starts_with("//")) continue;
                // Cutting at quotes and brackets too turns phrase("KV_x") into phrase and KV_x. A
                // word with ERROR_ counts only if it ends with a digit, so ERROR_7 is taken and
                // ERROR_CODE is not.
                for (const std::string& word : words(line, " \t\"=(),;{}"))
                    // One that ends with "_" is only the beginning of keys.
                    if (word.starts_with("KV_") ? !word.ends_with('_')
                                                : word.starts_with("ERROR_") && std::isdigit(word.back()))
                        keys.push_back(word);
            }
        }
    }
    return keys;
}

TEST_F(ShippedFilesTest, EveryTextIsThereInBothLanguages) {
    for (const char* language : {"en", "zh-CN"}) {
        // Filled from the same files as the set of keys below. This one answers whether a key has
        // a text, while the sorted set finds repeated keys and those that go on with a number.
        Texts all;
        const std::string folder = std::string("locales/") + language + "/";
        std::set<std::string> keys, twice, missing;  // of two texts for one key, nobody sees the first
        for (const std::string& file : host::listFolder(folder)) {
            const std::string texts = *host::readFile(folder + file);
            all.add(texts);
            // The key ends at the first tab. Without a tab, find() returns npos and substr() the
            // whole line, which equals the line and so isn't taken for an entry.
            for (const std::string& line : split(texts, "\n"))
                if (const std::string key = line.substr(0, line.find('\t')); key != line)
                    if (!keys.insert(key).second) twice.insert(key);
        }
        EXPECT_THAT(twice, IsEmpty()) << folder;
        // For keys that the code completes with a number. With "KV_day" the search begins at
        // "KV_day0" and may find "KV_day3". What it finds is never the bare key, which sorts
        // before that, so there is a character behind the key to look at.
        const auto endsWithNumber = [&](const std::string& key) {
            const auto next = keys.lower_bound(key + "0");
            return next != keys.end() && next->starts_with(key) && next->at(key.size()) <= '9';
        };
        // A key is there if it has a text itself, if it has one with ".1" behind it, or if a
        // number follows it directly.
        for (const std::string& key : usedKeys())
            if (!all.find(key) && !all.find(key + ".1") && !endsWithNumber(key)) missing.insert(key);
        EXPECT_THAT(missing, IsEmpty()) << "add them to a file in texts/";
    }
}

TEST_F(ShippedFilesTest, NamesOfferedToNewLordsFit) {
    for (const char* language : {"en", "zh-CN"}) {
        LanguageManager->changeLang(language);
        // The names are drawn at random, so one pass can't prove that all of them fit. Of the 200
        // draws in each language, half are made with 0 and half with 1.
        for (int i = 0; i < 200; ++i) {
            const std::string name = LanguageManager->getRndRoleName(i % 2);
            EXPECT_TRUE(!name.empty() && isShortName(name)) << name;
        }
    }
}

// Collects the names of the pictures first, and then looks for the drawing that belongs to each.
TEST_F(ShippedFilesTest, EveryFixedIconIsDrawn) {
    using namespace IconsConfig;
    std::vector<std::string> pictures;
    for (const Size size : {Size::Large, Size::Small}) {
        // Runs over the values 0 to 13, which have no gaps. A type added behind GeneralExp is
        // checked only if this limit moves along.
        for (int type = 0; type <= static_cast<int>(RewardType::GeneralExp); ++type)
            pictures.push_back(reward(static_cast<RewardType>(type), size));
        for (const char* name : {"food", "wood", "stone", "iron", "gold"})
            pictures.push_back(resource(name, size));
        for (const char* type : {"Castle", "MFactory", "Barrack", "Barrack2", "Union", "Forge", "Academy",
                                 "Depot", "Depot2", "Depot3", "Farm", "Sawmill", "Quarry", "Mine"})
            pictures.push_back(building(type, size));
        for (const int level : {1, 100}) pictures.push_back(rankBadge(rankOfLevel(level), size));
    }
    for (int state = 0; state <= 14; ++state) pictures.push_back(generalState(state));
    for (const char* quality : {"C", "B", "A", "S", "SS", "?"})
        for (const QualityArt art : {QualityArt::Glow, QualityArt::Plate, QualityArt::Badge})
            pictures.push_back(generalQuality(quality, art));
    for (const std::string& picture : pictures) {
        // An empty name means that there is no picture, which is not a failure here.
        if (picture.empty()) continue;
        // Swaps the ending, so "a.png" is looked for as "a.svg". Four characters are cut whatever
        // they are, so the ending must be a dot and three letters.
        const std::string drawing = picture.substr(0, picture.size() - 4) + ".svg";
        EXPECT_TRUE(std::filesystem::exists("assets/" + drawing) ||
                    std::filesystem::exists("assets/ui/recruit0.sheet/" + drawing))
            << picture;
    }
}

}  // namespace
}  // namespace korvalt
