#pragma once

#include <array>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "base/Module.h"
#include "base/Value.h"
#include "base/Watcher.h"
#include "host/Worker.h"
#include "net/OneAtATime.h"
#include "net/Question.h"
#include "protocol/mail.pb.h"
#include "protocol/share.pb.h"

namespace korvalt {

// A letter or a report. It stays whole for whoever holds it, also when the player deletes it meanwhile.
using Mail = std::shared_ptr<const pb::PB_Mail>;

enum class Mailbox { Letters, Reports };
Mailbox mailboxOf(const pb::PB_Mail& mail);

// Whether items are left to take.
bool hasItems(const pb::PB_Mail& mail);

// What the player has written himself.
struct SentMail {
    enum class State {
        Sent,      // the server has accepted it
        Draft,     // he is writing it
        Returned,  // it was refused, or is perhaps lost
        Unanswered,
        // Answered, while others that are under way with it are not.
        Granted,
        Refused
    };

    int id = 0;  // while the login lasts
    std::string uid = {}, name = {}, title = {}, content = {}, time = {};
    State state = State::Draft;
};

// The player's mail. The server sends each mail once, and the device keeps it until the player deletes it.
// Only reward mails stay on the server, which sends all of them each time. They have a numbering of their
// own, so their ids are negative here.
class MailModel : public Watcher {
public:
    MailModel();
    ~MailModel();

    // The newest first.
    const std::vector<Mail>& mails(Mailbox box) const { return of(box).mails; }
    // Null when it is gone.
    Mail find(int id) const;
    int unread(Mailbox box) const { return of(box).unread; }
    int unread() const { return unread(Mailbox::Letters) + unread(Mailbox::Reports); }
    bool isRead(const pb::PB_Mail& mail) const { return markOf(mail).truth(); }

    void markRead(int id);
    void remove(int id);
    // Deletes those of them that may go together: all reports, and letters that were read and hold no items.
    void clear(std::vector<Mail> mails);
    bool canClear(const Mail& mail) const;
    // Perhaps a letter to that lord hasn't arrived: the server never answered.
    Signal<const std::string&> uncertain;
    // Asks for the items of a letter; they are taken when the server says so.
    bool take(int id);
    // False while that is under way.
    bool canTake(int id) const;
    // Shows a report to everybody in the world or in the alliance.
    bool share(int id, pb::SceShareInfo::ShareType channel);
    OneAtATime orders;

    // The newest last, and only what the server has accepted.
    std::vector<SentMail> sent() const;
    // False without a connection.
    bool send(SentMail mail);
    void removeSent(int id);
    void clearSent();
    // What he has begun to write to a lord, or has written in vain. It is kept until he sends or empties it.
    void keepDraft(SentMail draft);
    SentMail draftTo(const std::string& uid);

    // Asks for news; the server tells them by itself too.
    void ask();
    Question asked;

    // Something of the above has changed.
    Signal<> changed;
    // New mail has come during the game. Comes after `changed`.
    Signal<const Mail&> arrived;
    // The report of a scout whom the player has sent. Comes after `changed`.
    Signal<const Mail&> scouted;

    void restoreOriginal();

private:
    struct Box {
        std::vector<Mail> mails;
        int unread = 0;
    };
    Box& of(Mailbox box) { return boxes_[static_cast<size_t>(box)]; }
    const Box& of(Mailbox box) const { return boxes_[static_cast<size_t>(box)]; }

    void load();
    void keep(const google::protobuf::RepeatedPtrField<pb::PB_Mail>& mails);
    void keep(const pb::PB_Mail& mail);
    void drop(int id);
    void throwAway(const Mail& mail);
    const Value& markOf(const pb::PB_Mail& mail) const;
    void mark(const pb::PB_Mail& mail, bool read);

    void update(const pb::SseMailUpdate& message);
    void takeRewards(const pb::SseRewardMail& message);
    void answered(int gift, bool granted);
    void settle(const std::vector<int>& gifts);
    std::vector<int> giftsAskedFor() const;
    void answered(SentMail letter, SentMail::State answer);
    void dropDraft(const std::string& uid);
    void doubtLetters();

    void writeSoon();
    void write();
    void writeMarks() const;
    void writeLetters();

    std::map<int, Mail> mails_;
    std::array<Box, 2> boxes_;
    // For each box and mail id: true when read, false when deleted. Also the ids of letters whose items were
    // taken, or were asked for and perhaps taken.
    Value marks_;
    bool isLoaded_ = false;
    int newest_ = 0;                 // the server need not tell the mail with this id again, nor older ones
    bool knowsMissed_ = false;       // the server has sent the mail from before this connection
    std::vector<SentMail> letters_;  // by the player, the newest last
    int lastLetter_ = 0;
    OneAtATime deliveries_;
    bool awaitsScout_ = false;
    Subscription writing_, writingLetters_;
    const std::shared_ptr<host::Worker> disk_ = std::make_shared<host::Worker>();
};

inline constinit Module<MailModel> MailData;

}  // namespace korvalt
