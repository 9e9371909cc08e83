/*
 * Checks the scouting and gathering reports on every screen of allScreens(). Each test feeds a
 * mail in protobuf text format through the fake server, opens the report by its id, compares a
 * picture with its words, and then looks at single widgets or taps buttons. The scouting tests
 * also follow the attack and delete buttons to their effects in other windows and in the mailbox.
 */
#include "game/mail/ReportWindow.h"

#include <google/protobuf/text_format.h>

#include "game/march/Army2War.h"
#include "game/testing/LordTest.h"

namespace korvalt {
namespace {

// A fragment to append to a report. Its last squad has index 0 and num 0, an empty place that the
// page has to show as "Nobody".
constexpr const char* army = R"(soilder { index: 10003 num: 320 } soilder { index: 30002 num: 1250 }
    soilder { index: 0 num: 0 } generalTypeId: 20006 generalNameId: 20006 generalLevel: 34
    general { equipment { index: 1 cfgId: 30001 level: 4 } })";

class ReportWindowTest : public OnAllScreens<LordTest> {
protected:
    ReportWindowTest() : OnAllScreens("report") {}

    template <class Window>
    Window& show(const std::string& type, const std::string& report, const std::string& name,
                 const std::string& words) {
        // The mail has to arrive before the window opens, because the window looks it up by id and
        // closes itself if there is none. Each report uses id 5, so a test that shows several
        // replaces the mail.
        pb::SseMailUpdate news;
        EXPECT_TRUE(google::protobuf::TextFormat::ParseFromString(
            "mail { id: 5 type: " + type + " time: 1700000000 " + report + " }", &news));
        server.send(news);
        auto& window = open<Window>({.letter = 5});
        picture(name, words);
        return window;
    }
    DetectReportWindow& scout(const std::string& seen, const std::string& name, const std::string& words) {
        return show<DetectReportWindow>("DetectReport", "detectReport { " + seen + " }", name, words);
    }
};

INSTANTIATE_TEST_SUITE_P(Screens, ReportWindowTest, allScreens(), screenName);

TEST_P(ReportWindowTest, ScoutsTellWhoDefends) {
    const std::string city = R"(uid: "7" name: "Wilhelmina" level: 45 x: 120 y: 7 helpDefendNum: 2
        resource { type: FOOD num: 1250000 } resource { type: GOLD num: 980 } resource { type: IRON num: 77000 })";
    // The amounts check the short form too: 1250000 becomes 1.25M and 77000 becomes 77K, while 980
    // stays as it is.
    const auto& defended = scout(
        city + army, "city",
        "Wilhelmina, level 45, at (120, 7) Allied armies that help to defend it: 2 What lies "
        "unprotected food_small 1.25M gold_small 980 "
        "iron_small 77K … Hubert Lane Level 34 … zb_30001 +4 … each squad holds 470 and more bing_10003 "
        "Crossbowman 320 yuandunqibing Shield Rider 1250 xunzejundui_wu Nobody");
    EXPECT_EQ(defended.textOf("bing_2/Label_shuliang"), "1250");
    EXPECT_TRUE(defended.get("bing_3/Label_wu").visible());

    // The attack goes where the scout was, if the lord still lives there and has no shield by now.
    const auto attack = [&](const char* lord) {
        pilot.wait(1.2f);
        pilot.tap("TextButton_jingong");
        // Answers the question that the attack button sends to the server before the raid.
        tell<pb::SseBattleGrid>(lord);
        pilot.wait(0.5f);
        return DialogManager->find<Army2War>();
    };
    // An empty answer names no lord at the tile, so the player gets a message instead of the
    // window for choosing an army.
    EXPECT_FALSE(attack(""));
    EXPECT_TRUE(AlertMsg->openBox("KV_Relocate_Yet"));
    pilot.tap("queding");
    // From here on army is the window and hides the text constant of the same name.
    const Army2War* army = attack("userName: 'Wilhelmina'");
    ASSERT_TRUE(army);
    EXPECT_EQ(army->target().place.tile, (Tile{120, 7}));
    EXPECT_EQ(army->target().place.uid, "7");
    DialogManager->closeAll(true);
    pilot.wait(0.5f);

    // Without generalTypeId and resType this is a city that nobody defends: Panel_4 with the words
    // stays and Panel_3 is removed. The missing helpDefendNum reads as 0.
    const auto& empty = scout(R"(uid: "7" name: "Wilhelmina" level: 45 resource { type: GOLD num: 980 })",
                              "no_army", "No army defends this city.");
    EXPECT_EQ(empty.textOf("resourceInfo"), phrase("KV_REPORT_HELPERS", 0));
    EXPECT_TRUE(empty.get("Panel_4").visible());
    EXPECT_FALSE(empty.find("Panel_3"));
}

TEST_P(ReportWindowTest, ResourcePointsHaveGuardsUntilSomebodyHoldsThem) {
    // The uid "0" and the missing name make the point free, so the soldiers must come from the
    // table row 1020 and not from the report.
    const std::string point =
        R"(uid: "0" x: 12 y: 8 resType: 1020 generalTypeId: 20006 generalNameId: 20006)";
    const auto& free = scout(point, "point",
                             "Farm, level 20, at (12, 8) … Food: 9144 an hour … Swordsman 42 bing_10002 "
                             "Longbowman 42 yuandunqibing");
    EXPECT_NE(free.textOf("bing_1/Label_shuliang"), "");

    // The scout was paid for, so deleting his report needs a confirmation.
    pilot.tap("TextButton_shanchu");
    pilot.wait(0.5f);
    // The first tap only asks. After the confirmation the mail goes, and its removal closes the
    // window.
    EXPECT_TRUE(MailData->find(5));
    pilot.tap("queding");
    pilot.wait(0.5f);
    EXPECT_FALSE(DialogManager->find<DetectReportWindow>());
    EXPECT_FALSE(MailData->find(5));
}

TEST_P(ReportWindowTest, GatherersTellWhatTheyBringAndNothingThatTheServerDidntTell) {
    const std::string load = "resource { type: WOOD num: 84000 } " + std::string(army);
    // Each report tells less than the one before: the type of the point, then only its load, then
    // nothing but the tile. The expected place shrinks from name and level to name to bare
    // coordinates.
    const std::tuple<std::string, std::string, const char*> reports[] = {
        {"resType: 1020 " + load, phrase("KV_REPORT_PLACE", phrase("KV_FarmName"), 20, 12, 8), "gathered"},
        {load, phrase("KV_REPORT_PLACE.named", phrase("KV_Sawmill"), 12, 8), "gathered_somewhere"},
        {"", phrase("KV_Coordinate", 12, 8), "gathered_untold"},
    };
    for (const auto& [report, place, name] : reports) {
        DialogManager->closeAll(true);
        const auto& window =
            show<ResourceReportWindow>("BackCityReport", "backCityReport { x: 12 y: 8 " + report + " }", name,
                                       report.empty() ? "…" : "wood_small 84K");
        EXPECT_EQ(window.textOf("caijiTxt"), place);
        // The empty report names no general, so the panel of the army is removed and its card with
        // it.
        EXPECT_EQ(window.find("card") != nullptr, !report.empty());
    }
}

}  // namespace
}  // namespace korvalt
