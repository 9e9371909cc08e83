/*
 * Plays through the life of letters: the two that greet a new lord, one that a lord sends to
 * another, and one that has to outlast a restart. The first two tests send requests as the player
 * and read the answers and his state. The last one builds worlds of its own over a temporary
 * folder.
 */
#include "server/rules/Mail.h"

#include <gmock/gmock.h>

#include "host/testing/TestFolders.h"
#include "server/Lists.h"
#include "server/rules/WorldMap.h"
#include "server/testing/RulesTest.h"

namespace korvalt::server {
namespace {

using pb::PB_Mail;

class MailTest : public RulesTest {
protected:
    // The request type is deduced from the setter, so a call names just the setter and the id.
    template <class Request>
    Refusal askAbout(void (Request::*set)(int), int id) {
        Request request;
        (request.*set)(id);
        return ask(request);
    }
};

TEST_F(MailTest, ANewLordFindsWhatHeCanTakeOnce) {
    ASSERT_EQ(player.letter_size(), 2);
    const int item = player.letter(0).id(), reward = player.letter(1).id();
    EXPECT_EQ(player.letter(1).type(), PB_Mail::SystemReward);
    const int gems = player.user().gem();
    // The request is answered without a refusal, but the letter stays while its reward hasn't been
    // taken.
    EXPECT_EQ(askAbout(&pb::SceRewardMailDel::set_mailid, reward), none);
    EXPECT_EQ(player.letter_size(), 2) << "something is still in it";
    for (const int letter : {item, reward}) {
        EXPECT_EQ(askAbout(&pb::SceMailItemTake::set_id, letter), none);
        EXPECT_EQ(askAbout(&pb::SceMailItemTake::set_id, letter), Refusal::Impossible);
    }
    EXPECT_EQ(player.prop().prop_size(), 1);
    EXPECT_EQ(player.user().gem(), gems + 5);
    askAbout(&pb::SceRewardMailDel::set_mailid, reward);
    askAbout(&pb::SceRewardMailDel::set_mailid, item);
    EXPECT_EQ(player.letter_size(), 1);
}

TEST_F(MailTest, LordsWriteToEachOther) {
    Player& other = world.admit("2");
    const auto send = [&](const std::string& reader, const std::string& title) {
        pb::SceMailSend request;
        request.set_reciever(reader);
        request.set_title(title);
        request.set_text("Peace?");
        return ask(request);
    };
    EXPECT_EQ(send("2", "Hello"), none);
    const PB_Mail& letter = *other.letter().rbegin();
    EXPECT_EQ(letter.text().sender(), player.uid());
    EXPECT_EQ(letter.text().text(), "Peace?");
    EXPECT_GT(letter.id(), other.letter(1).id());
    // An empty title, one of 40 characters and a reader who doesn't exist are each refused, and
    // the count below shows that none of them left a letter behind.
    for (const auto& [reader, title] :
         {std::pair("2", ""), {"2", "1234567890123456789012345678901234567890"}, {"nobody", "Hello"}})
        EXPECT_EQ(send(reader, title), Refusal::Impossible);
    EXPECT_EQ(other.letter_size(), 3);
}

// A letter has a file of its own, and one with items stays with the player.
TEST(LettersTest, AreThereAgainAfterARestart) {
    const host::TestFolders folders;
    const std::string players = folders.writable + "/players/";
    // Each world ends with its pass, so the second one can only know the letters from the folder.
    // Its clock starts at 0, which proves that the time of the letter was stored as well.
    for (const bool again : {false, true}) {
        World world(again ? 0 : 1'700'000'000, players);
        Player& player = world.admit("1");
        if (!again)
            world.attempt([&] { write(*world.find("1"), PB_Mail::Text).mutable_text()->set_text("Hi"); });
        EXPECT_EQ(player.letter_size(), 2);
        // The player himself holds two letters, yet three are listed: the text letter is kept
        // apart from him.
        const auto letters = world.letters(player, 0);
        ASSERT_EQ(letters.size(), 3u);
        EXPECT_EQ(letters[2].text().text(), "Hi");
        EXPECT_EQ(letters[2].time(), 1'700'000'000);
        // The second argument is the last id already known, so only the newer letter comes back.
        EXPECT_EQ(world.letters(player, letters[1].id()).size(), 1u);
    }
}

}  // namespace
}  // namespace korvalt::server
