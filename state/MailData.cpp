/*
 * Keeps the player's mails and his own letters in memory and on disk. When the state comes, `load`
 * reads the files and `ask` requests what is newer than `newest_`; each mail from either side goes
 * through `keep`, which heeds the marks for read, deleted and taken. Gifts and letters pass
 * through orders whose answers name nobody, so they stay in doubt until a whole group is answered
 * or the server's mail has been asked for again. Mails are written after a pause, marks at once.
 */
#include "state/MailData.h"

#include <algorithm>
#include <cstdlib>
#include <iterator>
#include <set>
#include <utility>

#include "base/Config.h"
#include "base/Dates.h"
#include "base/LocalStore.h"
#include "base/ServerTimeData.h"
#include "base/Timers.h"
#include "engine/Stage.h"
#include "host/Files.h"
#include "host/MainThread.h"
#include "net/Events.h"
#include "net/Transport.h"
#include "protocol/MessageIds.h"

namespace korvalt {
namespace {

// The names of the player's files, and the key under which the store keeps the id of the newest mail in them.
constexpr const char *mailFile = "mailData", *markFile = "mailStatusData", *sentFile = "mailSendData";
constexpr const char* newestMail = "mailId";

// The marks of gifts. One that was asked for has `true` as its mark, then its answer, until all are clear.
constexpr const char *takenMark = "taken", *takingMark = "taking";
constexpr const char *grantedMark = "granted", *refusedMark = "refused";

// How the player's letters are marked, by their state.
using State = SentMail::State;
// In the order of `State`, because the index is converted to a state and back: "draft" at index 1
// is `State::Draft`.
constexpr const char* stateMarks[] = {"sent", "draft", "returned", "unanswered", "granted", "refused"};

State stateOf(const Value& letter) {
    const auto mark =
        std::ranges::find_if(stateMarks, [&](const char* each) { return letter[each].truth(); });
    // A letter without any mark counts as sent.
    return mark == std::end(stateMarks) ? State::Sent : State(mark - stateMarks);
}

// Granted and refused ones are included: they have an answer, but while others lack theirs it
// isn't sure whose it was.
bool isUnderWay(const SentMail& letter) { return letter.state >= State::Unanswered; }

// Milliseconds until new mail is written, which the server tells again if the game ends before; and until
// what the player types is.
constexpr double pause = 3000, pauseOfDrafts = 1000;

const char* nameOf(Mailbox box) { return box == Mailbox::Letters ? "mail" : "report"; }

bool isReward(const pb::PB_Mail& mail) { return mail.type() == pb::PB_Mail::SystemReward; }

// Packs all mails as one message of the server, so that `load` can pass them through the same
// handler as those that arrive. Without mails the record is empty, which `load` can tell from a
// file that is missing.
std::string textOf(const std::vector<Mail>& mails) {
    pb::SseMail all;
    for (const Mail& mail : mails) *all.add_mail() = *mail;
    Value file = Value::Record();
    if (!mails.empty())
        file.push(Value::Record{{"type", int{ID_SseMail}}, {"response", all.SerializeAsString()}});
    return serialize(file);
}

// Rewards have negative ids, so the size alone decides between mails of the same time.
std::pair<int, int> ageOf(const Mail& mail) { return {mail->time(), std::abs(mail->id())}; }

}  // namespace

Mailbox mailboxOf(const pb::PB_Mail& mail) {
    const bool isReport = mail.type() == pb::PB_Mail::BattleReport ||
                          mail.type() == pb::PB_Mail::DetectReport ||
                          mail.type() == pb::PB_Mail::BackCityReport;
    return isReport ? Mailbox::Reports : Mailbox::Letters;
}

bool hasItems(const pb::PB_Mail& mail) {
    return mail.systemtext().item_size() > 0 && !mail.systemtext().take();
}

MailModel::MailModel() {
    watch(stateComing, [this] {
        load();
        ask();
    });
    hold(Transport->on([this](const pb::SseMail& message) {
        knowsMissed_ = true;
        keep(message.mail());
        changed.emit();
    }));
    hold(Transport->on([this](const pb::SseMailUpdate& message) { update(message); }));
    hold(Transport->on([this](const pb::SseRewardMail& message) { takeRewards(message); }));
    // Remembers that the player has sent scouts, so that `update` can tell their report from
    // others.
    watch(Transport->sent, [this](MessageId id) {
        awaitsScout_ |= id == ID_SceDetectBattleGrid || id == ID_SceDetectUserCity;
    });
    // A gift that is still marked but has no order under way was answered or lost, so the server
    // is asked how it stands.
    watch(orders.changed, [this] {
        if (std::ranges::any_of(giftsAskedFor(), [this](int gift) { return orders.free(gift); })) ask();
    });
    watch(deliveries_.changed, [this] {
        if (deliveries_.rests() && std::ranges::any_of(letters_, isUnderWay)) ask();
    });
    // The timer may not fire once the game is in the background, so what was typed is written now.
    watch(engine::stage().backgrounded(), [this] {
        if (writingLetters_) writeLetters();
    });
}

MailModel::~MailModel() {
    if (writingLetters_) writeLetters();
}

void MailModel::load() {
    if (std::exchange(isLoaded_, true)) return;
    // The marks come first, as `keep` needs them for every mail that is read from the file.
    marks_ = readUserFile(markFile);
    const Value sent = readUserFile(sentFile), file = readUserFile(mailFile);
    for (const auto& [number, entry] : file.entries())
        Transport->unserialize(ID_SseMail, entry["response"].text());
    for (const auto& [number, mail] : sent.entries())
        letters_.push_back({++lastLetter_, mail["uid"].text(), mail["name"].text(), mail["title"].text(),
                            mail["content"].text(), mail["time"].text(), stateOf(mail)});
    // Reading the file ran the handler for new mail, which planned a needless write and set
    // `knowsMissed_`. Both are undone, since the server hasn't yet told what came in the meantime.
    writing_.reset();
    knowsMissed_ = false;
    // If the file was lost, the server sends all its mail again. What the player has deleted stays deleted.
    const bool isLost = file.isNothing() || (mails_.empty() && !file.entries().empty());
    newest_ = isLost ? 0 : std::atoi(LocalStore->getString(ownKey(newestMail)).c_str());
}

void MailModel::ask() {
    Transport->Send(pb::SceRewardMailLoad());
    // Letters say themselves whether their items were taken, so doubtful ones are loaded again.
    const std::vector<int> gifts = giftsAskedFor();
    // With 50 as the newest and gift 42 in doubt, 41 is sent as known, so mail 42 comes again with
    // the rest. Rewards, with negative ids, are loaded by the request above.
    int known = newest_;
    for (const int gift : gifts)
        if (gift > 0) known = std::min(known, gift - 1);
    pb::SceLoadMail request;
    request.set_maxid(known);
    asked.ask(request, [=, this] {
        // Settles before the marks are cleared, as it needs them to see which were granted. Gifts
        // with a new order under way keep theirs.
        settle(gifts);
        for (const int gift : gifts)
            if (orders.free(gift)) marks_[takingMark][gift] = {};
        if (deliveries_.rests()) doubtLetters();
    });
}

Mail MailModel::find(int id) const {
    const auto found = mails_.find(id);
    return found == mails_.end() ? nullptr : found->second;
}

// True means read, false deleted, and nothing that the mail is new.
const Value& MailModel::markOf(const pb::PB_Mail& mail) const {
    return marks_[nameOf(mailboxOf(mail))][mail.id()];
}

void MailModel::mark(const pb::PB_Mail& mail, bool read) {
    marks_[nameOf(mailboxOf(mail))][mail.id()] = read;
}

void MailModel::keep(const google::protobuf::RepeatedPtrField<pb::PB_Mail>& mails) {
    for (const pb::PB_Mail& mail : mails) {
        if (mail.id() < 0) continue;  // the server has no such ids; here they are for rewards
        keep(mail);
        // An update may bring mail 60 before the server has told 51 to 59. Raising `newest_` then
        // would mean that these are never asked for, so it waits for the full answer.
        if (knowsMissed_) newest_ = std::max(newest_, mail.id());
    }
    if (!mails.empty()) writeSoon();
}

void MailModel::keep(const pb::PB_Mail& mail) {
    // The older copy goes first, so that a mail told twice is neither listed nor counted twice.
    drop(mail.id());
    const bool isDeleted = markOf(mail) == Value(false);
    // A mail without a type thus only removes the one with its id.
    if (isDeleted || !mail.has_type()) return;
    const auto kept = std::make_shared<pb::PB_Mail>(mail);
    if (mail.systemtext().item_size() > 0) {
        // The server may tell a gift again as it first was.
        Value& taken = marks_[takenMark][mail.id()];
        if (mail.systemtext().take()) taken = true;
        if (taken.truth()) kept->mutable_systemtext()->set_take(true);
    }
    mails_[mail.id()] = kept;
    Box& box = of(mailboxOf(mail));
    // Newest first; of two with the same time, the greater id comes first.
    box.mails.insert(std::ranges::lower_bound(box.mails, ageOf(kept), std::greater(), ageOf), kept);
    box.unread += !isRead(mail);
}

void MailModel::drop(int id) {
    // Holds the mail itself, since erasing it from the box and the map may release the other
    // references.
    const Mail mail = find(id);
    if (!mail) return;
    Box& box = of(mailboxOf(*mail));
    std::erase(box.mails, mail);
    box.unread -= !isRead(*mail);
    mails_.erase(id);
}

void MailModel::update(const pb::SseMailUpdate& message) {
    keep(message.mail());
    changed.emit();
    // Told after all are kept and counted. Those that the player has deleted aren't found and so
    // aren't announced.
    for (const pb::PB_Mail& news : message.mail())
        if (const Mail mail = find(news.id())) arrived.emit(mail);
    if (!awaitsScout_ || message.mail_size() == 0 || message.mail(0).type() != pb::PB_Mail::DetectReport)
        return;
    // Cleared before the listeners hear of it, so that one scouting leads to one report.
    awaitsScout_ = false;
    if (const Mail report = find(message.mail(0).id())) scouted.emit(report);
}

void MailModel::takeRewards(const pb::SseRewardMail& message) {
    // The message replaces all rewards. The loop walks a copy, because `drop` takes mails out of
    // the box.
    for (const Mail& mail : std::vector(mails(Mailbox::Letters)))
        if (isReward(*mail)) drop(mail->id());
    for (pb::PB_Mail mail : message.mail()) {
        if (mail.id() < 0) continue;
        // Rewards are numbered apart from mails. Reward 7 becomes -7 and can't displace mail 7.
        mail.set_id(-mail.id());
        keep(mail);
    }
    changed.emit();
}

void MailModel::markRead(int id) {
    const Mail mail = find(id);
    if (!mail || isRead(*mail)) return;
    --of(mailboxOf(*mail)).unread;
    mark(*mail, true);
    writeMarks();
    changed.emit();
}

void MailModel::throwAway(const Mail& mail) {
    // Dropped before it is marked, as the count of unread mails is corrected by the mark it had
    // until now.
    drop(mail->id());
    mark(*mail, false);
    if (!isReward(*mail)) return;
    pb::SceRewardMailDel request;
    // Back to the number by which the server knows the reward.
    request.set_mailid(-mail->id());
    Transport->Send(request);
}

void MailModel::remove(int id) {
    const Mail mail = find(id);
    if (!mail) return;
    throwAway(mail);
    writeMarks();
    writeSoon();
    changed.emit();
}

bool MailModel::canClear(const Mail& mail) const {
    // Reports can go unread, but letters only once read and with no items left to take.
    return mailboxOf(*mail) == Mailbox::Reports || (isRead(*mail) && !hasItems(*mail));
}

// The list is a copy and each mail is looked up again: by now it may be gone, or be kept in
// another form than when it was chosen.
void MailModel::clear(std::vector<Mail> mails) {
    for (const Mail& mail : mails)
        if (const Mail kept = find(mail->id()); kept && canClear(kept)) throwAway(kept);
    writeMarks();
    writeSoon();
    changed.emit();
}

bool MailModel::canTake(int id) const {
    // A granted gift may still wait for the answers of others; it must not be asked for a second
    // time.
    return orders.free(id) && marks_[takingMark][id] != Value(grantedMark);
}

bool MailModel::take(int id) {
    if (!canTake(id)) return false;
    pb::SceMailItemTake request;
    request.set_id(std::abs(id));
    const auto answer = [this, id](bool granted) { return [=, this](auto...) { answered(id, granted); }; };
    // `orders` tells at once that one more is under way.
    const Value before = std::exchange(marks_[takingMark][id], true);
    if (!orders.send(request, id, answer(true), answer(false))) {
        // Nothing was sent, so an earlier answer or doubt stands as before.
        marks_[takingMark][id] = before;
        return false;
    }
    // Written at once, so that a gift whose answer never comes is still in doubt after a restart.
    writeMarks();
    return true;
}

bool MailModel::share(int id, pb::SceShareInfo::ShareType channel) {
    pb::SceShareInfo request;
    request.set_infotype(pb::SceShareInfo::Battle);
    request.set_sharetype(channel);
    request.set_battlemailid(id);
    return orders.send(request, id);
}

void MailModel::answered(int gift, bool granted) {
    marks_[takingMark][gift] = granted ? grantedMark : refusedMark;
    settle(giftsAskedFor());
    writeMarks();
    changed.emit();
}

// Answers don't say which gift or letter they mean, and one may get lost. So of those that are under way
// together, none is sure until each has its answer.
void MailModel::settle(const std::vector<int>& gifts) {
    Value& taking = marks_[takingMark];
    // With gifts 4 and 9 under way, a grant for 4 settles nothing while 9 is still `true`. Once 9
    // is refused, 4 counts as taken, and 9 keeps its mark until the mail is loaded again.
    if (std::ranges::any_of(gifts, [&](int gift) { return taking[gift].truth(); })) return;
    for (const int gift : gifts) {
        if (taking[gift] != Value(grantedMark)) continue;  // a refused one may have been taken before
        taking[gift] = {};
        marks_[takenMark][gift] = true;
        // Keeps it anew, which makes a copy that shows the items as taken.
        if (const Mail mail = find(gift)) keep(*mail);
    }
}

std::vector<int> MailModel::giftsAskedFor() const {
    std::vector<int> gifts;
    for (const auto& [id, answer] : marks_[takingMark].entries())
        if (!answer.isNothing()) gifts.push_back(static_cast<int>(id.number()));
    return gifts;
}

bool MailModel::send(SentMail letter) {
    pb::SceMailSend request;
    request.set_reciever(letter.uid);
    request.set_title(letter.title);
    request.set_text(letter.content);
    letter.id = ++lastLetter_;
    letter.time = dateAndTime(ServerTimeData->serverNowTimeS());
    letter.state = State::Unanswered;
    // Each callback holds its own copy of the letter, so id, time and state have to be set before.
    const auto answer = [&](State answer) { return [=, this](auto...) { answered(letter, answer); }; };
    if (!deliveries_.send(request, letter.id, answer(State::Granted), answer(State::Refused))) return false;
    // Only after the order has gone; if it can't be sent, the draft stays.
    dropDraft(letter.uid);
    letters_.push_back(std::move(letter));
    writeLetters();
    return true;
}

void MailModel::answered(SentMail letter, State answer) {
    // If it had counted as lost, it leaves the drafts.
    std::erase_if(letters_, [&](const SentMail& each) { return each.id == letter.id; });
    letter.state = answer;
    letters_.push_back(std::move(letter));
    // Results wait until no letter lacks an answer. Then the granted ones become sent and the
    // refused ones return.
    if (std::ranges::count(letters_, State::Unanswered, &SentMail::state) > 0) return;
    for (SentMail& each : letters_)
        if (isUnderWay(each)) each.state = each.state == State::Granted ? State::Sent : State::Returned;
    writeLetters();
    changed.emit();
}

// Nobody will answer the letters that are under way.
void MailModel::doubtLetters() {
    // A set, so that each lord is named once however many letters he was sent.
    std::set<std::string> lords;
    for (SentMail& letter : letters_) {
        if (!isUnderWay(letter)) continue;
        // Returned and not sent, so that `draftTo` offers the text again.
        letter.state = State::Returned;
        lords.insert(letter.name);
    }
    if (lords.empty()) return;
    writeLetters();
    for (const std::string& lord : lords) uncertain.emit(lord);
}

std::vector<SentMail> MailModel::sent() const {
    std::vector<SentMail> sent;
    std::ranges::copy_if(letters_, std::back_inserter(sent),
                         [](const SentMail& letter) { return letter.state == State::Sent; });
    return sent;
}

void MailModel::removeSent(int id) {
    std::erase_if(letters_, [id](const SentMail& letter) { return letter.id == id; });
    writeLetters();
    changed.emit();
}

void MailModel::clearSent() {
    std::erase_if(letters_, [](const SentMail& letter) { return letter.state == State::Sent; });
    writeLetters();
    changed.emit();
}

void MailModel::keepDraft(SentMail draft) {
    dropDraft(draft.uid);
    // Emptying both fields deletes the draft.
    if (!draft.title.empty() || !draft.content.empty()) {
        draft.id = ++lastLetter_;
        letters_.push_back(std::move(draft));
    }
    // A running timer isn't started anew, so steady typing can't put off the write.
    if (!writingLetters_) writingLetters_ = setTimeout([this] { writeLetters(); }, pauseOfDrafts);
}

void MailModel::dropDraft(const std::string& uid) {
    std::erase_if(letters_,
                  [&](const SentMail& letter) { return letter.state == State::Draft && letter.uid == uid; });
}

SentMail MailModel::draftTo(const std::string& uid) {
    // There is one draft to each lord. What has returned waits until that is sent.
    for (const State state : {State::Draft, State::Returned})
        for (SentMail& letter : letters_)
            if (letter.state == state && letter.uid == uid) {
                // From now on it is the draft, so that `dropDraft` finds it when it is sent or
                // changed.
                letter.state = State::Draft;
                return letter;
            }
    return {};
}

void MailModel::writeSoon() {
    if (!writing_) writing_ = setTimeout([this] { write(); }, pause);
}

void MailModel::write() {
    writing_.reset();
    std::vector<Mail> kept;
    // Rewards are left out, since `ask` loads them afresh.
    for (const auto& [id, mail] : mails_)
        if (!isReward(*mail)) kept.push_back(mail);
    disk_->add([kept = std::move(kept), path = userFile(mailFile), key = ownKey(newestMail), newest = newest_,
                model = std::weak_ptr(disk_)] {
        if (!host::writeFile(path, textOf(kept))) return;
        // The id is stored only after the file was written. If writing fails, the old id stays and
        // the server sends the missing mails again; the other way round they would be lost.
        host::post([=] {
            if (!model.expired()) LocalStore->putLater(key, std::to_string(newest));
        });
    });
}

void MailModel::writeMarks() const { writeUserFile(markFile, marks_, host::SafeFrom::Crash); }

void MailModel::writeLetters() {
    // Also cancels a write that is still planned, as this one covers it.
    writingLetters_.reset();
    Value file = Value::Record();
    for (const SentMail& letter : letters_)
        file.push(Value::Record{{"uid", letter.uid},
                                {"name", letter.name},
                                {"title", letter.title},
                                {"content", letter.content},
                                {"time", letter.time},
                                {stateMarks[static_cast<size_t>(letter.state)], true}});
    writeUserFile(sentFile, file);
}

void MailModel::restoreOriginal() {
    // Must come before the letters are cleared, or the last typing would be lost.
    if (writingLetters_) writeLetters();
    mails_.clear();
    boxes_ = {};
    marks_ = {};
    letters_.clear();
    newest_ = 0;
    asked.forget();
    isLoaded_ = knowsMissed_ = awaitsScout_ = false;
    // Mails not yet written can go: the stored id is no newer than the file, so the next `load`
    // leads to their being asked for again.
    writing_.reset();
    disk_->finish();  // the same player may log in again and read these files
}

}  // namespace korvalt
