/*
 * Plays chat between lords in a test world and checks who can read which line, which texts are
 * refused, how many lines are kept and when neighbours answer. Lines go out as clients' requests
 * through `ask` and are read back with `linesFor`, so a lord's own private lines are missing from
 * what he hears. Answers of neighbours turn up only after `pass` has let time go by.
 */
#include "server/rules/Chat.h"

#include <gmock/gmock.h>

#include "server/rules/Alliances.h"
#include "server/rules/WorldMap.h"
#include "server/testing/RulesTest.h"

namespace korvalt::server {
namespace {

using testing::ElementsAre;

class ChatTest : public RulesTest {
protected:
    Refusal say(Player& speaker, const std::string& text) {
        pb::SceChatWorld request;
        request.set_text(text);
        return ask(speaker, request);
    }
    Refusal whisper(Player& speaker, const std::string& uid, const std::string& text) {
        pb::SceChatPrivate request;
        request.set_uid(uid);
        request.set_text(text);
        return ask(speaker, request);
    }
    // With 0 for `after`, this gives the texts of all lines that `linesFor` lets the player see,
    // in its order.
    static std::vector<std::string> heard(const Player& player, std::int64_t after = 0) {
        std::vector<std::string> texts;
        for (const pb::SseChat& line : linesFor(player, after)) texts.push_back(line.text());
        return texts;
    }
};

TEST_F(ChatTest, LinesReachWhomTheyConcern) {
    Player &friendly = world.admit("2", 1, "Ann"), &stranger = world.admit("3", 1, "Bob"),
           &far = world.admit("4", 2, "Cid");
    EXPECT_EQ(say(player, "Hello, all"), none);
    EXPECT_EQ(whisper(player, "2", "Hello, Ann"), none);
    EXPECT_EQ(say(friendly, "Welcome"), none);
    EXPECT_THAT(heard(player), ElementsAre("Hello, all", "Welcome"));
    EXPECT_THAT(heard(friendly), ElementsAre("Hello, all", "Hello, Ann", "Welcome"));
    EXPECT_THAT(heard(stranger), ElementsAre("Hello, all", "Welcome"));
    EXPECT_THAT(heard(far), ElementsAre());

    const std::string tooLong(121, 'x');
    // An empty text, mere blanks, a line break and 121 characters are refused for a world line and
    // a private one alike.
    for (const std::string& text : {std::string(), std::string("  "), std::string("a\nb"), tooLong}) {
        EXPECT_EQ(say(player, text), Refusal::Impossible);
        EXPECT_EQ(whisper(player, "2", text), Refusal::Impossible);
    }
    // These are his own uid, a lord of region 2, and a uid that nobody has.
    for (const char* uid : {"1", "4", "nobody"})
        EXPECT_EQ(whisper(player, uid, "Hello"), Refusal::Impossible);
}

TEST_F(ChatTest, AlliesTalkAmongThemselves) {
    Player &ally = world.admit("2", 1, "Ann"), &stranger = world.admit("3", 1, "Bob");
    pb::SceChatUnion line;
    line.set_text("To the walls!");
    EXPECT_EQ(ask(line), Refusal::Impossible) << "he has no allies";
    world.attempt([&] {
        found(*server::world().find("1"), "Oak");
        letIn(changeAllianceOf(player), "2");
        // Ann is the second member, so the search along y = 200 stops at the first city whose
        // owner makes it three.
        for (int x = 0; changeAllianceOf(player).member_size() < 3; ++x)
            if (const std::string uid = world.land(1).at(x, 200).uid(); !uid.empty())
                letIn(changeAllianceOf(player), uid);
    });
    EXPECT_EQ(ask(line), none);
    EXPECT_THAT(heard(ally), ElementsAre("To the walls!"));
    EXPECT_THAT(heard(stranger), ElementsAre());
    pass(30);
    EXPECT_EQ(heard(player).size(), 2u) << "a neighbour answers";
    // Who leaves the alliance loses its old lines too, not just those to come.
    EXPECT_EQ(ask(ally, pb::SceUnionQuit()), none);
    EXPECT_THAT(heard(ally), ElementsAre());
}

TEST_F(ChatTest, KeepsTheLatestAndGivesNoNumberTwice) {
    Player& other = world.admit("2");
    std::int64_t last = 0;
    // Nine lines, 0, 7 and so on up to 56, are the other lord's. That leaves 51 for the player, of
    // which 49 are still kept at the end.
    for (int i = 0; i < 60; ++i) {
        say(i % 7 == 0 ? other : player, std::to_string(i));
        EXPECT_GT(newestLine(), last);
        last = newestLine();
    }
    EXPECT_EQ(player.said_size(), 49);
    EXPECT_EQ(heard(player).back(), "59");
    EXPECT_THAT(heard(player, last - 1), ElementsAre("59"));
}

TEST_F(ChatTest, NeighboursAnswerWhoWritesToThem) {
    std::string uid;
    // Any neighbour will do; the loop ends with the last one that it meets.
    for (const Land::Tile& tile : look(1, {0, 0, 60, 60}))
        if (homeOfNeighbour(tile.uid())) uid = tile.uid();
    ASSERT_EQ(whisper(player, uid, "Hello"), none);
    whisper(player, uid, "Are you there?");
    pass(60);
    ASSERT_EQ(linesFor(player, 0).size(), 1u) << "he doesn't repeat himself";
    EXPECT_EQ(linesFor(player, 0)[0].uid(), uid);
}

}  // namespace
}  // namespace korvalt::server
