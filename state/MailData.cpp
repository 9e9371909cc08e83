#include "state/MailData.h"

#include <algorithm>
#include <cstdlib>
#include <set>
#include <utility>

#include "base/Config.h"
#include "base/Dates.h"
#include "base/LocalStore.h"
#include "base/ServerTimeData.h"
#include "base/Timers.h"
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

constexpr const char *takenMark = "taken", *takingMark = "taking", *unansweredMark = "unanswered";

// Milliseconds until new letters are written. The server tells them again if the game ends before.
constexpr double pause = 3000;

const char* nameOf(Mailbox box) { return box == Mailbox::Letters ? "mail" : "report"; }

bool isReward(const pb::PB_Mail& mail) { return mail.type() == pb::PB_Mail::SystemReward; }

std::string textOf(const std::vector<Mail>& mails) {
    pb::SseMail all;
    for (const Mail& mail : mails) *all.add_mail() = *mail;
    Value file = Value::Record();
    if (!mails.empty())
        file.push(Value::Record{{"type", int{ID_SseMail}}, {"response", all.SerializeAsString()}});
    return serialize(file);
}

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
        if (deliveries_.rests()) doubtSending();
    }));
    hold(Transport->on([this](const pb::SseMailUpdate& message) { update(message); }));
    hold(Transport->on([this](const pb::SseRewardMail& message) { takeRewards(message); }));
    hold(Transport->on([this](const pb::SseMailItemTake& answer) { taken(answer.result() == 0); }));
    hold(Transport->on([this](const pb::SseMailSend& answer) { accepted(answer.result() == 0); }));
    watch(Transport->sent, [this](MessageId id) {
        awaitsScout_ |= id == ID_SceDetectBattleGrid || id == ID_SceDetectUserCity;
    });
    watch(Transport->ended, [this] {
        doubtTaking();
        taking_.clear();
    });
    // When no order is under way, nobody will answer what is left in taking_.
    watch(orders.changed, [this] {
        if (taking_.empty() || !orders.rests()) return;
        doubtTaking();
        ask();
    });
    watch(deliveries_.changed, [this] {
        if (!sending_.empty() && deliveries_.rests()) ask();
    });
}

void MailModel::load() {
    if (std::exchange(isLoaded_, true)) return;
    marks_ = readUserFile(markFile);
    const Value sent = readUserFile(sentFile), file = readUserFile(mailFile);
    for (const auto& [number, entry] : file.entries())
        Transport->unserialize(ID_SseMail, entry["response"].text());
    for (const auto& [number, mail] : sent.entries())
        (mail[unansweredMark].truth() ? sending_ : sent_)
            .push_back({++lastSent_, mail["uid"].text(), mail["name"].text(), mail["title"].text(),
                        mail["content"].text(), mail["time"].text()});
    writing_.reset();
    knowsMissed_ = false;
    // If the file was lost, the server sends all its mail again. What the player has deleted stays deleted.
    const bool isLost = file.isNothing() || (mails_.empty() && !file.entries().empty());
    newest_ = isLost ? 0 : std::atoi(LocalStore->getString(ownKey(newestMail)).c_str());
    const Value unanswered = std::exchange(marks_[takingMark], {});
    for (const auto& [id, taking] : unanswered.entries()) taking_.push_back(static_cast<int>(id.number()));
    doubtTaking();
    taking_.clear();
}

void MailModel::ask() {
    Transport->Send(pb::SceRewardMailLoad());
    pb::SceLoadMail request;
    request.set_maxid(newest_);
    asked.ask(request);
}

Mail MailModel::find(int id) const {
    const auto found = mails_.find(id);
    return found == mails_.end() ? nullptr : found->second;
}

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
        if (knowsMissed_) newest_ = std::max(newest_, mail.id());
    }
    if (!mails.empty()) writeSoon();
}

void MailModel::keep(const pb::PB_Mail& mail) {
    drop(mail.id());
    const bool isDeleted = markOf(mail) == Value(false);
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
    box.mails.insert(std::ranges::lower_bound(box.mails, ageOf(kept), std::greater(), ageOf), kept);
    box.unread += !isRead(mail);
}

void MailModel::drop(int id) {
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
    for (const pb::PB_Mail& news : message.mail())
        if (const Mail mail = find(news.id())) arrived.emit(mail);
    if (!awaitsScout_ || message.mail_size() == 0 || message.mail(0).type() != pb::PB_Mail::DetectReport)
        return;
    awaitsScout_ = false;
    if (const Mail report = find(message.mail(0).id())) scouted.emit(report);
}

void MailModel::takeRewards(const pb::SseRewardMail& message) {
    for (const Mail& mail : std::vector(mails(Mailbox::Letters)))
        if (isReward(*mail)) drop(mail->id());
    for (pb::PB_Mail mail : message.mail()) {
        if (mail.id() < 0) continue;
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
    drop(mail->id());
    mark(*mail, false);
    if (!isReward(*mail)) return;
    pb::SceRewardMailDel request;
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
    return mailboxOf(*mail) == Mailbox::Reports || (isRead(*mail) && !hasItems(*mail));
}

void MailModel::clear(std::vector<Mail> mails) {
    for (const Mail& mail : mails)
        if (const Mail kept = find(mail->id()); kept && canClear(kept)) throwAway(kept);
    writeMarks();
    writeSoon();
    changed.emit();
}

bool MailModel::take(int id) {
    pb::SceMailItemTake request;
    request.set_id(std::abs(id));
    if (!orders.send(request, id)) return false;
    taking_.push_back(id);
    marks_[takingMark][id] = true;  // in case the next login comes before the answer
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

void MailModel::taken(bool granted) {
    if (taking_.empty()) return;
    const int id = taking_.front();
    // The answer may belong to another letter that is under way. And after a refusal, the items may have been
    // taken before, by an order whose answer was lost.
    const bool isSure = granted && std::ranges::count(taking_, id) == std::ssize(taking_);
    if (!isSure) doubtTaking();
    taking_.pop_front();
    if (!isSure) return ask();
    const Mail mail = find(id);
    if (!mail) return;
    marks_[takenMark][id] = true;
    marks_[takingMark][id] = {};
    writeMarks();
    keep(*mail);
    changed.emit();
}

// Makes the next ask() load these letters again, since they say themselves whether their items were taken.
void MailModel::doubtTaking() {
    knowsMissed_ = false;
    for (const int id : taking_)
        if (id > 0) newest_ = std::min(newest_, id - 1);
}

bool MailModel::send(SentMail mail) {
    pb::SceMailSend request;
    request.set_reciever(mail.uid);
    request.set_title(mail.title);
    request.set_text(mail.content);
    mail.id = ++lastSent_;
    if (!deliveries_.send(request, mail.id)) return false;
    mail.time = dateAndTime(ServerTimeData->serverNowTimeS());
    drafts_.erase(draftKey(mail.uid));
    sending_.push_back(std::move(mail));
    writeSent();
    return true;
}

void MailModel::accepted(bool granted) {
    if (sending_.empty()) return;
    accepted_.push_back(granted);
    if (accepted_.size() < sending_.size()) return;
    for (size_t i = 0; i < sending_.size(); ++i) {
        if (accepted_[i])
            sent_.push_back(std::move(sending_[i]));
        else
            giveBack(std::move(sending_[i]));
    }
    sending_.clear();
    accepted_.clear();
    writeSent();
    changed.emit();
}

void MailModel::doubtSending() {
    if (sending_.empty()) return;
    std::set<std::string> lords;
    for (SentMail& mail : std::exchange(sending_, {})) {
        lords.insert(mail.name);
        giveBack(std::move(mail));
    }
    accepted_.clear();
    writeSent();
    for (const std::string& lord : lords) uncertain.emit(lord);
}

std::string MailModel::draftKey(const std::string& uid) { return Config->uid() + "/" + uid; }

void MailModel::keepDraft(const SentMail& draft) {
    if (draft.title.empty() && draft.content.empty())
        drafts_.erase(draftKey(draft.uid));
    else
        drafts_[draftKey(draft.uid)] = draft;
}

void MailModel::giveBack(SentMail mail) { returned_.emplace(draftKey(mail.uid), std::move(mail)); }

SentMail MailModel::draftTo(const std::string& uid) {
    drafts_.merge(returned_);  // to each lord one letter; the others wait until that is sent
    const auto draft = drafts_.find(draftKey(uid));
    return draft == drafts_.end() ? SentMail() : draft->second;
}

void MailModel::removeSent(int id) {
    std::erase_if(sent_, [id](const SentMail& mail) { return mail.id == id; });
    writeSent();
    changed.emit();
}

void MailModel::clearSent() {
    sent_.clear();
    writeSent();
    changed.emit();
}

void MailModel::writeSoon() {
    if (!writing_) writing_ = setTimeout([this] { write(); }, pause);
}

void MailModel::write() {
    writing_.reset();
    std::vector<Mail> kept;
    for (const auto& [id, mail] : mails_)
        if (!isReward(*mail)) kept.push_back(mail);
    disk_->add([kept = std::move(kept), path = userFile(mailFile), key = ownKey(newestMail), newest = newest_,
                model = std::weak_ptr(disk_)] {
        if (!host::writeFile(path, textOf(kept))) return;
        host::post([=] {
            if (!model.expired()) LocalStore->putLater(key, std::to_string(newest));
        });
    });
}

void MailModel::writeMarks() const { writeUserFile(markFile, marks_, host::SafeFrom::Crash); }

void MailModel::writeSent() const {
    Value file = Value::Record();
    for (const auto* mails : {&sent_, &sending_})
        for (const SentMail& mail : *mails)
            file.push(Value::Record{{"uid", mail.uid},
                                    {"name", mail.name},
                                    {"title", mail.title},
                                    {"content", mail.content},
                                    {"time", mail.time},
                                    {unansweredMark, mails == &sending_}});
    writeUserFile(sentFile, file);
}

void MailModel::restoreOriginal() {
    mails_.clear();
    boxes_ = {};
    marks_ = {};
    sent_.clear();
    taking_.clear();
    sending_.clear();
    accepted_.clear();
    newest_ = 0;
    asked.forget();
    isLoaded_ = knowsMissed_ = awaitsScout_ = false;
    writing_.reset();
    disk_->finish();  // the same player may log in again and read these files
}

}  // namespace korvalt
