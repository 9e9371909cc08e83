/*
 * Turns the server's chat messages into lines and keeps the latest of each channel. Messages wait
 * in heard_ until a timer runs take(), which draws them under the crash guard, keeps them and then
 * emits the signals. The player's own words leave through say() and send(), and stay in saying_
 * until an answer arrives or the server tells the line back. A login calls reset(), which empties
 * the channels but remembers how far they had been told, so that repeated lines can be told from
 * new ones.
 */
#include "state/ChatModel.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "base/Config.h"
#include "base/Format.h"
#include "base/ServerTimeData.h"
#include "base/Strings.h"
#include "base/Timers.h"
#include "engine/Label.h"
#include "net/Events.h"
#include "net/Transport.h"
#include "state/UnionData.h"

namespace korvalt {
namespace {

// The messages count VIP one higher than players do, so 4 becomes 3 in the line. A system line
// names no channel and so falls into World, the default.
ChatLine lineOf(const pb::SseChat& message) {
    if (message.type() == pb::SseChat::Share) {
        const pb::SseShareNotification& share = message.sharenotification();
        return {.channel = share.sharetype() == pb::SceShareInfo::UnionShare ? ChatChannel::Union
                                                                             : ChatChannel::World,
                .kind = ChatLine::Kind::Share,
                .uid = share.uid(),
                .name = share.name(),
                .isMine = share.uid() == Config->uid(),
                .words = share.notificationtext(),
                .vip = share.vip() - 1,
                .time = share.time(),
                .infoType = share.infotype(),
                .shareId = share.notificationid()};
    }
    if (message.type() == pb::SseChat::System)
        return {.kind = ChatLine::Kind::System,
                .words = message.systemnotification().notificationtext(),
                .time = message.time()};
    // A message with a reader is the player's own private line, told back. It takes the uid of the
    // partner, not of the speaker, so that both sides of a conversation are found under one uid.
    if (message.has_reader())
        return {.channel = ChatChannel::Private,
                .uid = message.reader().uid(),
                .name = message.reader().name(),
                .isMine = true,
                .text = message.text(),
                .vip = message.reader().vip() - 1,
                .time = message.time()};
    // The cast needs the message types and ChatChannel to share their numbers. Share and System,
    // which are no channels, have returned above.
    return {.channel = static_cast<ChatChannel>(message.type()),
            .uid = message.uid(),
            .name = message.name(),
            .isMine = message.uid() == Config->uid(),
            .text = message.text(),
            .words = message.systemnotification().notificationtext(),  // of lords whom the server plays
            .vip = message.vip() - 1,
            .time = message.time()};
}

void draw(const std::string& text) { engine::Label(text, {.font = "sentence"}).prepare(); }

// Whether a line belongs to this channel, and in private to this partner.
bool isBeside(const ChatLine& line, ChatChannel channel, const std::string& partner) {
    return line.channel == channel && (channel != ChatChannel::Private || line.uid == partner);
}

// Takes the line of the player that the server has told out of these. False if it isn't there.
bool takeOut(std::vector<ChatLine>& lines, const ChatLine& told) {
    // The server tells the text as send() wrote it, in plain punctuation, while the line here has
    // what was typed: "Hi！" matches a told "Hi!". One told line takes out one said line, so saying
    // the same twice needs two.
    const auto said = std::ranges::find_if(lines, [&](const ChatLine& line) {
        return isBeside(line, told.channel, told.uid) && plainPunctuation(line.text) == told.text;
    });
    if (said == lines.end()) return false;
    lines.erase(said);
    return true;
}

}  // namespace

std::string nameOf(ChatChannel channel) {
    constexpr const char* names[] = {"KV_Chat_World", "KV_Chat_Union", "KV_Chat_TPrivate"};
    return phrase(names[static_cast<size_t>(channel) - 1]);
}

std::string speakerOf(const ChatLine& line) {
    if (line.kind == ChatLine::Kind::System) return phrase("KV_System");
    if (line.channel == ChatChannel::Private)
        return line.isMine ? phrase("KV_Chat_Me_To", line.name) : phrase("KV_Chat_To_Me", line.name);
    return line.isMine ? phrase("KV_Me") : line.name;
}

std::string wordsOf(const ChatLine& line) {
    if (line.isBroken) return phrase("KV_INVALIDE_CHAR");
    return line.text.empty() ? toldText(line.words) : line.text;
}

ChatStore::ChatStore() {
    watch(entryGameOk, [this] {
        // Has to come before the lord is compared: reset() fills toldBefore_ and toldUntil_ from
        // the old lines, and another lord must not inherit them. For the same lord, saying_
        // survives the login.
        reset();
        if (std::exchange(lord_, Config->prefix()) != Config->prefix()) {
            saying_.clear();
            toldBefore_.clear();
            toldUntil_ = 0;
        }
        guard_.init();
    });
    watch(UnionData->left, [this] {
        of(ChatChannel::Union).clear();
        changed.emit();
    });
    hold(Transport->on([this](const pb::SseChat& message) { hear(message); }));
    hold(Transport->on([this](const pb::SseChatSync& message) {
        for (const pb::SseChat& line : message.chatmsg()) hear(line);
    }));
    watch(orders_.changed, [this] {
        bool isAnyLost = false;
        // Goes through a copy, since a listener of takenBack may call forget() and change saying_
        // meanwhile. Lost lines stay in saying_, where unheard() finds them.
        for (const ChatLine& line : std::vector(saying_)) {
            if (!isLost(line)) continue;
            isAnyLost = true;
            takeBack(line);
        }
        if (isAnyLost) changed.emit();
    });
}

std::vector<ChatLine> ChatStore::linesIn(ChatChannel channel) const {
    const auto& kept = lines_[static_cast<size_t>(channel) - 1];
    std::vector<ChatLine> lines;
    const auto tell = [&](std::int64_t id, const std::string& text) {
        lines.push_back({.id = id, .channel = channel, .kind = ChatLine::Kind::System, .text = text});
    };
    // The tip gives way once the channel is full, so that World never shows more than 49 lines.
    if (channel == ChatChannel::World && kept.size() < most) tell(0, phrase("KV_SYS_TIP"));
    const std::string* partner = nullptr;
    for (const ChatLine& line : kept) {
        // A heading comes wherever the partner changes: lines from A, A, B, A get three of them.
        if (channel == ChatChannel::Private && (!partner || *partner != line.uid))
            // The latest line has the partner's current name.
            tell(-line.id,
                 phrase("KV_Chat_Private",
                        std::ranges::find(kept.rbegin(), kept.rend(), line.uid, &ChatLine::uid)->name));
        partner = &line.uid;
        lines.push_back(line);
    }
    return lines;
}

bool ChatStore::say(ChatChannel channel, const std::string& text, const ChatPartner& to) {
    const ChatLine line{.channel = channel,
                        .uid = to.uid,
                        .name = to.name,
                        .isMine = true,
                        .text = text,
                        .vip = to.vip,
                        .time = static_cast<int>(ServerTimeData->serverNowTimeS()),
                        .chatId = ++sent_};
    // A line that couldn't be sent leaves no trace in saying_ or in the channel.
    if (!send(line)) return false;
    saying_.push_back(line);
    if (channel != ChatChannel::Private) return true;
    take();  // the lines that came before this one
    keep(line);
    // Sends the kept copy, because keep() gives the id to that one and not to `line`.
    arrived.emit(of(channel).back());
    changed.emit();
    return true;
}

bool ChatStore::send(const ChatLine& line) {
    // The chatId is also the key of the order, so that several lines can wait for answers at once
    // and isLost() can ask about each. The callbacks hold a copy of the line, which outlives
    // say().
    const auto order = [&](auto request) {
        request.set_chatid(line.chatId);
        request.set_text(plainPunctuation(line.text));
        return orders_.send(
            request, line.chatId, [this, line] { answered(line, true); },
            [this, line](int) { answered(line, false); });
    };
    if (line.channel == ChatChannel::World) return order(pb::SceChatWorld());
    if (line.channel == ChatChannel::Union) return order(pb::SceChatUnion());
    pb::SceChatPrivate request;
    request.set_uid(line.uid);
    return order(request);
}

void ChatStore::answered(const ChatLine& line, bool granted) {
    // Whatever the answer is, the line is settled and must not be offered by unheard() again.
    forget(line.chatId);
    if (granted && !isLost(line)) return;
    // The line was refused, or it was granted after it had counted as lost.
    takeBack(line);
    // The loss may have removed the private line already. Taking it back first and keeping it anew
    // leaves it there exactly once, at the end. The other channels get theirs when the server
    // tells it.
    if (granted && line.channel == ChatChannel::Private) keep(line);
    changed.emit();
}

std::vector<ChatLine> ChatStore::unheard(ChatChannel channel, const std::string& partner) const {
    std::vector<ChatLine> lines;
    std::ranges::copy_if(saying_, std::back_inserter(lines), [&](const ChatLine& line) {
        return isLost(line) && isBeside(line, channel, partner);
    });
    return lines;
}

void ChatStore::forget(int chatId) {
    std::erase_if(saying_, [chatId](const ChatLine& said) { return said.chatId == chatId; });
}

void ChatStore::hear(const pb::SseChat& message) {
    // The type becomes an index into lines_, so an unknown one such as 9 must stop here.
    if (!pb::SseChat::ChatType_IsValid(message.type())) return;
    heard_.push_back({message.has_uniqid() ? std::to_string(message.uniqid()) : "", lineOf(message)});
    // One timer serves all messages of the step; while taking_ is set, later ones just join
    // heard_.
    if (!taking_) taking_ = setTimeout([this] { take(); }, 0);
}

// Takes all lines of one step together, so that a busy chat is drawn only once in a frame.
void ChatStore::take() {
    // The timer and the list are given up first, so that a message heard during the signals below
    // starts a new round. This also lets say() call take() before the timer fires.
    taking_.reset();
    std::vector<Heard> heard = std::exchange(heard_, {});
    if (heard.empty()) return;
    std::vector<std::string> ids;
    std::vector<const ChatLine*> shown;
    std::array<size_t, std::size(chatChannels)> counts{};
    // Runs from the newest back, so that the count spares the latest lines: of 60 in one channel,
    // the oldest 11 are not drawn.
    for (auto it = heard.rbegin(); it != heard.rend(); ++it) {
        ChatLine& line = it->line;
        // Older lines won't be shown.
        if (++counts[static_cast<size_t>(line.channel) - 1] > most) continue;
        if (guard_.exist(it->uniqId)) {
            line.isBroken = true;
            continue;
        }
        shown.push_back(&line);
        if (!it->uniqId.empty()) ids.push_back(it->uniqId);
    }
    // One render() for the whole step costs two file writes however many lines there are. Lines
    // without an id are drawn as well, but the guard can't remember them.
    guard_.render(ids, [&] {
        for (const ChatLine* line : shown) draw(wordsOf(*line));
    });
    for (Heard& one : heard) {
        one.line.isNews = one.line.time > toldUntil_;
        // A line from the same second as the newest known one may be new. If the player has said it, others
        // have heard it, even if the answer was lost.
        if (one.line.isMine && one.line.time >= toldUntil_ && !takeOut(toldBefore_, one.line))
            takeOut(saying_, one.line);
        keep(one.line);
    }
    // Runs after the loop above, so that a listener that asks for linesIn() finds all lines of the
    // step.
    for (const Heard& one : heard) arrived.emit(one.line);
    changed.emit();
}

// Takes a copy because it sets the id. lastId_ isn't put back by reset(), so ids stay unique
// across logins.
void ChatStore::keep(ChatLine line) {
    auto& lines = of(line.channel);
    line.id = ++lastId_;
    lines.push_back(std::move(line));
    if (lines.size() > most) lines.pop_front();
}

void ChatStore::takeBack(const ChatLine& line) {
    // Lines from the server have chatId 0 and the player's start at 1, so theirs are never hit.
    // Nothing is emitted for a line that wasn't shown, such as one said in World.
    if (std::erase_if(of(line.channel), [&](const ChatLine& said) { return said.chatId == line.chatId; }) > 0)
        takenBack.emit(line);
}

// May run twice in a row, at restoreOriginal() and at the next login: with no lines left, the
// second run keeps toldUntil_ and toldBefore_ as they are.
void ChatStore::reset() {
    for (const auto& lines : lines_) {
        // What the player has just said himself has the time of this device, which may be a second ahead.
        for (const ChatLine& line : lines)
            toldUntil_ = std::max(toldUntil_, line.chatId ? line.time - 1 : line.time);
        std::ranges::copy_if(lines, std::back_inserter(toldBefore_), &ChatLine::isMine);
    }
    // Needs the final toldUntil_, hence after the loop. Lines from that very second stay, as
    // take() still compares them.
    std::erase_if(toldBefore_, [this](const ChatLine& line) { return line.time < toldUntil_; });
    lines_ = {};
    heard_.clear();
    taking_.reset();
    changed.emit();
}

}  // namespace korvalt
