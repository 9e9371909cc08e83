/*
 * Plays logins against MailData with a test server: messages go in through server.send(), and the
 * client's last request is read from server.said. What the player has is kept in two ways, in
 * files that are written after a delay and in marks that outlive a new start at once, and many
 * checks ask what is left after enter(). Answers about items and sent letters carry a result but
 * no id, so the tests also count orders against answers. Whether untilWritten() comes before
 * enter() decides what the next start can find.
 */
#include "state/MailData.h"

#include <gmock/gmock.h>

#include "base/Config.h"
#include "base/LocalStore.h"
#include "host/Files.h"
#include "net/Events.h"
#include "protocol/session.pb.h"
#include "protocol/world.pb.h"
#include "state/testing/StateTest.h"

namespace korvalt {
namespace {

using testing::ElementsAre;
using Type = pb::PB_Mail;

// Without a time the id serves as one, so a higher id is also the newer mail. mail(5,
// Type::BattleReport, 9) has the time 9 instead.
pb::PB_Mail mail(int id, pb::PB_Mail::Type type = pb::PB_Mail::Text, int time = 0) {
    pb::PB_Mail mail;
    mail.set_id(id);
    mail.set_type(type);
    mail.set_time(time > 0 ? time : id);
    return mail;
}

pb::PB_Mail gift(int id, pb::PB_Mail::Type type = pb::PB_Mail::SystemText) {
    pb::PB_Mail gift = mail(id, type);
    gift.mutable_systemtext()->add_item()->set_num(5);
    gift.mutable_systemtext()->set_take(false);
    return gift;
}

template <class Message>
Message with(const std::vector<pb::PB_Mail>& mails) {
    Message message;
    for (const auto& mail : mails) *message.add_mail() = mail;
    return message;
}

class MailDataTest : public StateTest {
protected:
    // The uid comes first, because the names of the stored data begin with it, as in 8mailId and
    // 8mailData.txt.
    MailDataTest() {
        Config->setUid("8");
        enter();
    }

    // As after the game was started anew.
    void enter() {
        // The models forget what they hold in memory, so what a test finds afterwards was stored
        // or is sent again.
        modules.restoreOriginal();
        stage.step();
        Config->dispather.send(stateComing);
    }
    void untilWritten() {
        for (float gone = 0; gone < 3.1f; gone += 1 / 60.f) stage.step();
    }
    static std::vector<int> ids(Mailbox box) {
        std::vector<int> ids;
        for (const Mail& mail : MailData->mails(box)) ids.push_back(mail->id());
        return ids;
    }
};

TEST_F(MailDataTest, KeepsWhatTheServerTellsOnce) {
    EXPECT_EQ(server.said, "maxId: 0");
    std::string bytes;
    // The bytes 0 to 127 include zero, line breaks, quotes and the backslash, which the file must
    // give back unchanged. Each is also valid UTF-8 by itself.
    for (int c = 0; c < 128; ++c) bytes += static_cast<char>(c);
    auto written = mail(3);
    written.mutable_text()->set_text(bytes);
    server.send(with<pb::SseMail>({mail(1), mail(2, Type::DetectReport), written}));
    // Mail 3 comes a second time and must count once: the letters 3, -3 and 1 and the reports 5, 4
    // and 2 make the 6 unread.
    server.send(
        with<pb::SseMailUpdate>({mail(5, Type::BattleReport, 9), mail(4, Type::BackCityReport), written}));
    server.send(with<pb::SseRewardMail>({mail(3, Type::SystemReward, 2)}));
    EXPECT_THAT(ids(Mailbox::Letters), ElementsAre(3, -3, 1)) << "rewards have a numbering of their own";
    EXPECT_THAT(ids(Mailbox::Reports), ElementsAre(5, 4, 2));
    EXPECT_EQ(MailData->unread(), 6);
    // The stored id must not run ahead of the file. If the game ended between the two, the next
    // request would skip mails that the device had lost.
    EXPECT_EQ(LocalStore->getString("8mailId"), "") << "before the file is written";
    untilWritten();

    // No untilWritten() follows, so these changes must be stored at once. After the start 4 stays
    // deleted and 3 stays read, which leaves 5, 2 and 1 unread. The reward is missing until the
    // server sends it again.
    MailData->markRead(3);
    MailData->markRead(-3);
    MailData->remove(4);
    enter();
    EXPECT_EQ(server.said, "maxId: 5");
    EXPECT_THAT(ids(Mailbox::Letters), ElementsAre(3, 1));
    EXPECT_THAT(ids(Mailbox::Reports), ElementsAre(5, 2));
    EXPECT_EQ(MailData->unread(), 3);
    EXPECT_EQ(MailData->find(3)->text().text(), bytes);
    server.send(with<pb::SseRewardMail>({mail(91, Type::SystemReward), mail(3, Type::SystemReward)}));
    EXPECT_THAT(ids(Mailbox::Letters), ElementsAre(-91, -3, 3, 1));
    EXPECT_EQ(MailData->unread(), 4);
}

TEST_F(MailDataTest, AsksAgainForWhatWasLost) {
    // One comes before the server has told what the player has missed.
    server.send(with<pb::SseMailUpdate>({mail(9)}));
    untilWritten();
    enter();
    // Mail 9 is known already, but a request from 9 would skip 1 to 3, so it must still start at
    // 0.
    EXPECT_EQ(server.said, "maxId: 0");
    const auto all = with<pb::SseMail>({mail(1), mail(2), gift(3), mail(9)});
    server.send(all);
    MailData->remove(1);
    untilWritten();
    enter();

    // A file cut off in the middle counts as lost, so the client asks from 0 again. Letter 1 comes
    // back with the others but stays deleted, since its mark doesn't depend on this file.
    ASSERT_TRUE(host::writeFile("8mailData.txt", "{[1]="));
    enter();
    EXPECT_EQ(server.said, "maxId: 0");
    server.send(all);
    EXPECT_THAT(ids(Mailbox::Letters), ElementsAre(9, 3, 2));

    // An emptied mailbox isn't taken for a lost one, and clear() keeps unread letters and items.
    MailData->markRead(2);
    // The argument is the model's own list, but clear() takes it by value, so deleting doesn't
    // disturb the list it works through.
    MailData->clear(MailData->mails(Mailbox::Letters));
    EXPECT_THAT(ids(Mailbox::Letters), ElementsAre(9, 3));
    MailData->markRead(9);
    MailData->clear(MailData->mails(Mailbox::Letters));
    EXPECT_THAT(ids(Mailbox::Letters), ElementsAre(3));
    MailData->remove(3);
    untilWritten();
    enter();
    EXPECT_EQ(server.said, "maxId: 9");
    EXPECT_EQ(MailData->unread(), 0);
}

TEST_F(MailDataTest, ItemsAreTakenWhenTheServerSaysSo) {
    server.send(with<pb::SseMail>({gift(1), gift(2)}));
    server.send(with<pb::SseRewardMail>({gift(3, Type::SystemReward)}));
    untilWritten();
    const auto left = [] {
        std::string left;
        for (const int id : {1, 2, -3}) left += hasItems(*MailData->find(id)) ? "x" : "-";
        return left;
    };
    // The message doesn't say which mail it means. The step afterwards lets the client act on the
    // result before the next check.
    const auto answer = [this](int result) {
        pb::SseMailItemTake answer;
        answer.set_result(result);
        server.send(answer);
        stage.step();
    };
    EXPECT_TRUE(MailData->take(1));
    EXPECT_FALSE(MailData->take(1));
    EXPECT_EQ(left(), "xxx");
    answer(0);
    EXPECT_EQ(left(), "-xx");
    MailData->take(2);
    // After a refusal the client asks from one below the letter, 2 - 1 = 1, so that the server
    // tells letter 2 again.
    answer(200);
    EXPECT_EQ(server.said, "maxId: 1") << "the device may not know that they were taken";
    server.send(with<pb::SseMail>({gift(1), gift(2)}));
    EXPECT_EQ(left(), "-xx") << "though the server tells the first letter as it was";

    // One answer never comes, and the other doesn't say which letter it means.
    MailData->take(2);
    MailData->take(-3);
    // One answer for two orders proves neither, so both mails keep their items and the client asks
    // anew.
    answer(0);
    EXPECT_EQ(left(), "-xx");
    EXPECT_EQ(server.said, "maxId: 1");
    auto emptied = gift(3, Type::SystemReward);
    emptied.mutable_systemtext()->set_take(true);
    server.send(with<pb::SseRewardMail>({emptied}));
    server.send(with<pb::SseMail>({gift(2)}));
    EXPECT_EQ(left(), "-x-");
    server.send(with<pb::SseRewardMail>({gift(3, Type::SystemReward)}));
    EXPECT_EQ(left(), "-x-") << "what the server has said once stays true";

    // The reward has nothing left to take, so clear() deletes it.
    MailData->markRead(2);
    MailData->markRead(-3);
    // Letter 2 stays for its items, and 1 because it is unread. The server hears of the deleted
    // reward under its own number, 3 instead of -3.
    MailData->clear(MailData->mails(Mailbox::Letters));
    EXPECT_EQ(server.said, "mailId: 3");
    EXPECT_THAT(ids(Mailbox::Letters), ElementsAre(2, 1));
    // The line breaks before an answer comes. That doubt must outlive both the new connection and
    // the new start, so each asks from below letter 2.
    MailData->take(2);
    server.close();
    Transport->Connect("localhost", "1", "a");
    Config->dispather.send(stateComing);
    server.open();
    EXPECT_EQ(server.said, "maxId: 1") << "the answer was lost";
    enter();
    EXPECT_EQ(server.said, "maxId: 1") << "nor did it come before the next start";
    EXPECT_FALSE(hasItems(*MailData->find(1))) << "though the file of letters wasn't written since";

    for (int i = 0; i < 2; ++i) server.send(with<pb::SseMail>({gift(1), gift(2), gift(4), gift(5)}));
    for (const int id : {4, 5}) MailData->take(id);
    for (int i = 0; i < 2; ++i) answer(0);
    server.send(with<pb::SseMail>({gift(4), gift(5)}));
    for (const int id : {4, 5}) EXPECT_FALSE(hasItems(*MailData->find(id))) << "each had its answer";

    // The first of these isn't heard, so that each takes the answer of the next. The last one is ordered just
    // when the client asks how things stand.
    const auto letters = with<pb::SseMail>({gift(6), gift(7), gift(8)});
    server.send(letters);
    for (const int id : {6, 7}) MailData->take(id);
    // This goes without the step that answer() adds, so the order for 8 still falls into the same
    // frame.
    server.send(pb::SseMailItemTake());
    MailData->take(8);
    answer(0);
    server.send(letters);
    for (const int id : {6, 7}) EXPECT_TRUE(hasItems(*MailData->find(id))) << "not sure yet";
}

TEST_F(MailDataTest, RemembersWhatWasAcceptedOfTheLettersSent) {
    const auto answer = [this](int result) {
        pb::SseMailSend answer;
        answer.set_result(result);
        server.send(answer);
    };
    const auto titles = [] {
        std::string titles;
        for (const SentMail& mail : MailData->sent()) titles += mail.title + mail.name + " ";
        return titles;
    };
    const auto send = [](const std::string& title, const std::string& lord) {
        return MailData->send({.uid = lord, .name = lord, .title = title, .content = "x"});
    };
    EXPECT_TRUE(send("a", "Ann"));
    EXPECT_EQ(titles(), "");
    answer(0);
    EXPECT_EQ(titles(), "aAnn ");
    // Three letters are under way together, and the answers count in the order of sending: b is
    // accepted, c refused, d accepted.
    for (const char* title : {"b", "c", "d"}) send(title, "Ann");
    for (const int result : {0, 200, 0}) answer(result);
    EXPECT_EQ(titles(), "aAnn bAnn dAnn ") << "a slow line loses nothing";
    MailData->removeSent(MailData->sent().front().id);

    std::vector<std::string> uncertain;
    const auto watching =
        MailData->uncertain.subscribe([&](const std::string& lord) { uncertain.push_back(lord); });
    send("e", "Ann");
    send("f", "Bob");
    answer(0);
    // More than 16 seconds pass with one answer for two letters. It may belong to either, so
    // neither letter enters the list.
    for (float gone = 0; gone < 16; gone += 1 / 60.f) stage.step();
    server.send(pb::SseHeartBeat());
    stage.step();
    server.send(pb::SseMail());
    EXPECT_THAT(uncertain, ElementsAre("Ann", "Bob")) << "one of them had no answer";
    EXPECT_EQ(titles(), "bAnn dAnn ");

    send("g", "Cid");
    server.close();
    EXPECT_FALSE(send("h", "Ann"));
    Transport->Connect("localhost", "1", "a");
    Config->dispather.send(stateComing);
    server.open();
    server.send(pb::SseMail());
    EXPECT_THAT(uncertain, ElementsAre("Ann", "Bob", "Cid"));

    MailData->keepDraft({.uid = "Dan", .name = "Dan", .title = "i"});
    send("i", "Dan");
    EXPECT_EQ(MailData->draftTo("Dan").title, "") << "it is under way";
    // A second text is begun while the first is under way. The newer, j, is shown first, and i
    // returns once j is emptied.
    MailData->keepDraft({.uid = "Dan", .name = "Dan", .title = "j"});
    Transport->Connect("localhost", "1", "a");
    enter();
    EXPECT_EQ(titles(), "bAnn dAnn ");
    server.open();
    server.send(pb::SseMail());
    EXPECT_THAT(uncertain, ElementsAre("Ann", "Bob", "Cid", "Dan")) << "also after another start";
    EXPECT_EQ(MailData->draftTo("Dan").title, "j");
    MailData->keepDraft({.uid = "Dan"});
    EXPECT_EQ(MailData->draftTo("Dan").title, "i") << "no word is lost";
    EXPECT_EQ(MailData->sent()[0].time.size(), std::string("2014/10/01 10:30:00").size());
}

TEST_F(MailDataTest, KeepsWhatThePlayerWritesUntilItIsSent) {
    // The reset comes before the new uid and again in enter(), so the last lord's data are out of
    // memory when the next one's are read.
    const auto goOnAs = [this](const char* lord) {
        modules.restoreOriginal();
        Config->setUid(lord);
        Transport->Connect("localhost", "1", "a");
        enter();
        server.open();
        server.send(pb::SseMail());
    };
    const auto drafts = [] {
        std::string drafts;
        for (const char* lord : {"Ann", "Bob", "Cid"}) drafts += MailData->draftTo(lord).title + " ";
        return drafts;
    };
    // The unanswered letter has to come back as a draft, while the other counts as sent.
    ASSERT_TRUE(host::writeFile("8mailSendData.txt",
                                "{[1]={[\"uid\"]=\"Ann\",[\"title\"]=\"lost\",[\"unanswered\"]=true,},"
                                "[2]={[\"uid\"]=\"Ann\",[\"title\"]=\"sent\",[\"unanswered\"]=false,},}"))
        << "as earlier versions have written it";
    goOnAs("8");
    MailData->send({.uid = "Bob", .title = "refused"});
    pb::SseMailSend refusal;
    refusal.set_result(200);
    server.send(refusal);
    // The device may end the game at any moment.
    const auto isWritten = [](const std::string& words) {
        return host::readFile("8mailSendData.txt").value_or("").find(words) != std::string::npos;
    };
    MailData->keepDraft({.uid = "Cid", .title = "begun"});
    untilWritten();
    EXPECT_TRUE(isWritten("begun"));
    MailData->keepDraft({.uid = "Cid", .title = "changed"});
    // No time passes before the check, so going to the background has to write at once.
    stage.backgrounded().emit(true);
    EXPECT_TRUE(isWritten("changed"));
    MailData->clearSent();
    for (int login = 0; login < 2; ++login) {
        EXPECT_EQ(drafts(), "lost refused changed ");
        goOnAs("9");
        EXPECT_EQ(drafts(), "   ") << "another lord";
        goOnAs("8");
    }
    MailData->keepDraft({.uid = "Cid"});
    MailData->send(MailData->draftTo("Ann"));
    server.send(pb::SseMailSend());
    goOnAs("8");
    EXPECT_EQ(drafts(), " refused  ");
    EXPECT_EQ(MailData->sent().size(), 1);
}

TEST_F(MailDataTest, TellsWhenTheScoutIsBack) {
    std::vector<int> reports;
    const auto watching =
        MailData->scouted.subscribe([&](const Mail& mail) { reports.push_back(mail->id()); });
    const auto scout = mail(2, Type::DetectReport);
    server.send(with<pb::SseMailUpdate>({mail(1, Type::DetectReport)}));
    // The model notices this order as it goes out. Report 1 came too early, and the battle report
    // and the empty update don't end the wait. Report 2 does, so 4 isn't told either.
    Transport->Send(pb::SceDetectUserCity());
    server.send(with<pb::SseMailUpdate>({mail(3, Type::BattleReport)}));
    server.send(with<pb::SseMailUpdate>({}));
    server.send(with<pb::SseMailUpdate>({scout}));
    server.send(with<pb::SseMailUpdate>({mail(4, Type::DetectReport)}));
    EXPECT_THAT(reports, ElementsAre(2));
    EXPECT_FALSE(MailData->find(2)->has_systemtext()) << "only gifts can be taken";
}

}  // namespace
}  // namespace korvalt
