/*
 * Checks through the `Player` handle that rewards are described properly and that money is
 * compared correctly with prices. The fixture `StateTest` supplies the tables, and `server.send()`
 * delivers messages to the models as if they came from the server. One test compares a few records
 * exactly, and another goes through the whole tables. The latter looks for pictures under the
 * relative path "assets/", so it depends on the working directory.
 */
#include "state/PlayerAnswers.h"

#include <filesystem>

#include "host/testing/LogCapture.h"
#include "protocol/player.pb.h"
#include "state/testing/StateTest.h"

namespace korvalt {
namespace {

using PlayerAnswersTest = StateTest;

// A resource must be found by its name in either case and by its number, where "5" is gold. Gems
// must look the same whether they come as a resource or as a reward of their own.
TEST_F(PlayerAnswersTest, EveryRewardHasItsRecord) {
    struct {
        RewardType type;
        const char *index, *name, *icon, *smallIcon;
    } const cases[] = {
        {RewardType::Resource, "food", "Food", "icon/res/food.png", "icon/res/food_small.png"},
        {RewardType::Resource, "FOOD", "Food", "icon/res/food.png", "icon/res/food_small.png"},
        {RewardType::Resource, "5", "Gold", "icon/res/gold.png", "icon/res/gold_small.png"},
        {RewardType::Resource, "gem", "Gems", "icon/res/gem.png", "icon/res/gem_small.png"},
        {RewardType::Gem, "", "Gems", "icon/res/gem.png", "icon/res/gem_small.png"},
        {RewardType::Prop, "14001", "Travel Bread", "icon/prop0/tilidan.png", "icon/prop1/tilidan.png"},
        {RewardType::RandEquipment, "3", "Purple Gear", "icon/tubiao_zhuangbei/Equipment_normal_icon_zi.png",
         "icon/tubiao_zhuangbei/Equipment_normal_icon_zi.png"},
    };
    for (const auto& row : cases) {
        const RawItem item = Player->getRawItem(row.type, row.index);
        EXPECT_EQ(item.type, row.type);
        EXPECT_EQ(item.name, row.name) << row.index;
        EXPECT_EQ(item.icon, row.icon);
        EXPECT_EQ(item.smallIcon, row.smallIcon);
    }
}

TEST_F(PlayerAnswersTest, NothingThatCanBeWonIsBlank) {
    const auto check = [](const RawItem& item) {
        EXPECT_FALSE(item.name.empty());
        for (std::string icon : {item.icon, item.smallIcon}) {
            // Items name their pictures ".png", but the files looked for are ".svg". The four
            // characters replaced are the old ending; without a dot, `replace` throws, which fails
            // the test as well.
            icon.replace(icon.rfind('.'), 4, ".svg");
            EXPECT_TRUE(std::filesystem::exists("assets/" + icon)) << item.name << ": " << icon;
        }
    };
    host::LogCapture log;
    // Goes through the enum by number, with index 1. The three types left out need the id of a
    // row, and 1 isn't one among the props, as the end of this test shows; their tables are read
    // row by row below.
    for (int type = 1; type <= static_cast<int>(RewardType::GeneralExp); ++type)
        if (const auto kind = static_cast<RewardType>(type);
            kind != RewardType::Prop && kind != RewardType::Soilder && kind != RewardType::Equipment)
            check(Player->getRawItem(kind, 1));
    for (const auto& [table, type] : {std::pair{"Prop", RewardType::Prop},
                                      {"Soilder", RewardType::Soilder},
                                      {"Equipment", RewardType::Equipment}})
        for (const Row row : DBCManager->getAll(table)) check(Player->getRawItem(type, row.integer("Id")));
    // `front()` is evaluated only if the expectation fails, so it isn't called on an empty list.
    EXPECT_TRUE(log.lines.empty()) << log.lines.front();
    // An unknown id must give an empty name and exactly one line in the log.
    EXPECT_TRUE(Player->getRawItem(RewardType::Prop, 1).name.empty());
    EXPECT_EQ(log.lines.size(), 1u);
}

TEST_F(PlayerAnswersTest, PaysWithGoldOrGems) {
    pb::SseUserData lord;
    lord.set_gem(50);
    server.send(lord);
    pb::SseResource resources;
    resources.add_res()->set_type(pb::SseResource::GOLD);
    // More than 32 bits can hold, so the test also shows that amounts aren't cut on their way. No
    // capacity is set, and a base at or above the capacity stays as it is.
    resources.mutable_res(0)->set_base(3'000'000'000);
    server.send(resources);
    EXPECT_TRUE(Player->hasEnoughMoney(Currency::Gem, 50));
    EXPECT_FALSE(Player->hasEnoughMoney(Currency::Gem, 51));
    EXPECT_TRUE(Player->hasEnoughMoney(Currency::Gold, 3e9));
    EXPECT_FALSE(Player->hasEnoughMoney(Currency::Gold, 3e9 + 1));
}

}  // namespace
}  // namespace korvalt
