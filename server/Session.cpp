/*
 * Handles one client from its login to the end of its connection. A text message says who the
 * player is, SceInit then brings the whole state, and from there on the client is told of
 * differences. They are found by comparing the player's state, which the server owns and others
 * may change too, with told_, a copy of what this client was last told. Chat and letters are
 * tracked by their latest number instead. The server's sessions_ holds the current session of each
 * player, so a new login replaces the old one.
 */
#include "server/Session.h"

#include <algorithm>

#include "base/Strings.h"
#include "host/Log.h"
#include "protocol/session.pb.h"
#include "server/Changes.h"
#include "server/Server.h"
#include "server/Terse.h"
#include "server/rules/Chat.h"
#include "server/rules/Mail.h"

namespace korvalt::server {

namespace {

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;

// The parts of the state that clients are told, in their order.
const std::vector<const FieldDescriptor*>& parts() {
    // Built once, from the single message fields of Player whose type begins with "pb.Sse". Their
    // order is that of the declarations in Player, so moving a field there changes the order in
    // which clients hear of it.
    static const auto parts = [] {
        std::vector<const FieldDescriptor*> parts;
        for (int i = 0; i < Player::descriptor()->field_count(); ++i) {
            const FieldDescriptor* field = Player::descriptor()->field(i);
            if (field->message_type() && !field->is_repeated() &&
                field->message_type()->full_name().starts_with("pb.Sse"))
                parts.push_back(field);
        }
        return parts;
    }();
    return parts;
}

// A part that isn't set gives its empty default, not null.
const Message& partOf(const Player& player, const FieldDescriptor* part) {
    return player.GetReflection()->GetMessage(player, part);
}

bool has(const Player& player, const FieldDescriptor* part) {
    return player.GetReflection()->HasField(player, part);
}

bool same(const Player& a, const Player& b) { return a.SerializeAsString() == b.SerializeAsString(); }

constexpr int passwordExpired = 1, minutesOfKick = 30;
constexpr int latestLines = 49;  // of each channel, for a client that has just logged in

}  // namespace

Session::~Session() {
    // After hangUp() there is no player_, and the entry may already belong to the session that
    // took over. It is erased only if it is still this one.
    const auto self = player_ ? server_.sessions_.find(player_->uid()) : server_.sessions_.end();
    if (self != server_.sessions_.end() && self->second == this) server_.sessions_.erase(self);
}

void Session::hearText(std::string_view text) {
    const std::vector<std::string> words = split(text, ",");  // "a", uid, secret, script version
    const int refuse = server_.network_.mischief.refuse;
    // A connection can log in once. A second attempt is refused, but the player of the first one
    // stays.
    const bool pass = !player_ && words.size() == 4 && words[0] == "a" && refuse == 0 &&
                      server_.accounts_.mayEnter(words[1], words[2]);
    if (pass) {
        // A reference into the map, null for a player without a session. The old session must be
        // hung up before the entry is overwritten.
        Session*& session = server_.sessions_[words[1]];
        if (session) session->hangUp();  // the player has come in by another device
        session = this;
        player_ = &server_.state(words[1]);
        player_->set_store(server_.accounts_.storeOf(words[1]));
        // Letters that come between login and SceInit are later than this one, so they still count
        // as news.
        told_.set_last_letter(player_->last_letter());
    }
    pb::SseAuthState state;
    state.set_pass(pass);
    // With refuse at 205 the type is 205. With a wrong secret it is 1.
    state.set_type(pass ? 0 : refuse > 0 ? refuse : passwordExpired);
    state.set_leftmin(pass ? 0 : minutesOfKick);
    state.set_servertime(server_.clock_.now());
    send(state);
}

void Session::hear(std::uint16_t id, std::string_view payload) {
    const std::unique_ptr<Message> request = makeMessage(id);
    if (!player_ || !request || !request->ParseFromArray(payload.data(), static_cast<int>(payload.size()))) {
        host::warn("server: a message ", id, " that can't be understood, it is dropped");
        return;
    }
    // Brings the state up to date first, so that the request is judged by what is true now.
    server_.tick();
    // These three are handled before any mischief below can swallow or refuse them.
    switch (id) {
        case ID_SceInit:
            return tellAll();
        case ID_SceRequestSync:
            return tellAgain(static_cast<const pb::SceRequestSync&>(*request));
        case ID_SceHeartBeat: {
            pb::SseHeartBeat answer;
            answer.set_now(player_->now());
            return send(answer);
        }
    }
    if (server_.network_.mischief.deaf) return;
    int refuse = server_.network_.mischief.refuse;
    if (refuse == 0 && id == ID_SceChangeName)
        refuse = server_.accounts_.refusalOfName(player_->uid(),
                                                 static_cast<const pb::SceChangeName&>(*request).name());
    const auto answer = refuse > 0 ? server_.world_.refuse(*request, Refusal{refuse})
                                   : server_.world_.answer(*player_, *request);
    server_.accounts_.rename(player_->uid(), player_->user().name());
    const Manner& manner = server_.manner_;
    // Marks parts as told without sending them, where the request itself lets the client work them
    // out. tellChanges() then finds no difference in them.
    for (const FieldDescriptor* part : parts())
        if (manner.terse && goesWithoutSaying(*part->message_type(), *request))
            told_.GetReflection()->MutableMessage(&told_, part)->CopyFrom(partOf(*player_, part));
    // Usually the answer comes first. With stateFirst the changes go ahead of it, and the call
    // below finds only what is new since.
    if (manner.stateFirst) server_.tellChanges();
    if (answer) tellAnswer(*answer, [this](const Message& message) { send(message); });
    server_.tellChanges();
    server_.tick();  // so that work which was just sped up ends at once
}

void Session::hangUp() {
    // Without a player, hear() drops what still arrives.
    player_ = nullptr;
    line_.hangUp();
}

void Session::tellAll() {
    server_.world_.receive(*player_);
    for (const FieldDescriptor* part : parts())
        if (has(*player_, part) && !(server_.manner_.terse && isNothingToSay(partOf(*player_, part))))
            tell(nullptr, partOf(*player_, part));
    // Letters that have come since the client has connected must still be sent.
    const int letter = told_.last_letter();
    // Copying the state also copies its last letter, which would hide letters not sent yet. So the
    // old number is put back.
    told_ = *player_;
    told_.set_last_letter(letter);
    tellLatestChat();
    // Set last, so that no changes are sent before the whole state.
    inGame_ = true;
}

void Session::tellLatestChat() {
    // Lines up to here are covered by the summary, and tellChat() goes on after them.
    lastLine_ = newestLine();
    std::vector<pb::SseChat> lines = linesForNewcomer(*player_);
    std::map<int, int> counts;  // by channel
    pb::SseChatSync latest;
    // Goes from the newest line back, so that the latest are kept: of 60 lines in one channel, the
    // oldest 11 are left out. The result is reversed afterwards, to read from old to new.
    for (auto line = lines.rbegin(); line != lines.rend(); ++line)
        if (++counts[line->type()] <= latestLines) *latest.add_chatmsg() = *line;
    if (latest.chatmsg().empty()) return;
    std::ranges::reverse(*latest.mutable_chatmsg());
    tellAnswer(latest, [this](const Message& message) { send(message); });
}

void Session::tellChat() {
    for (const pb::SseChat& line : linesFor(*player_, lastLine_)) {
        lastLine_ = line.uniqid();
        send(line);
        if (line.type() == pb::SseChat::System) send(line.systemnotification());
    }
}

void Session::tellAgain(const pb::SceRequestSync& request) {
    // The type March, for example, leads to the part SseMarch. A type without such a part is
    // answered with Impossible.
    const std::string kind = "Sse" + pb::SceRequestSync::SyncType_Name(request.type());
    const auto part =
        std::ranges::find(parts(), kind, [](auto* part) { return part->message_type()->name(); });
    pb::SseRequestSync answer;
    answer.set_result(part == parts().end() ? static_cast<int>(Refusal::Impossible) : 0);
    answer.set_type(request.type());
    send(answer);
    if (part != parts().end()) tell(nullptr, partOf(*player_, *part));
}

void Session::tellChanges() {
    if (!inGame_ || !player_) return;
    tellChat();
    // Time alone is no news, so it is made equal before the comparison.
    told_.set_now(player_->now());
    if (same(told_, *player_)) return;
    for (const FieldDescriptor* part : parts())
        if (has(*player_, part)) tell(&partOf(told_, part), partOf(*player_, part));
    bool hasReward = false;
    for (const pb::PB_Mail& letter : server_.world_.letters(*player_, told_.last_letter())) {
        if (letter.type() == pb::PB_Mail::SystemReward) {
            // Reward letters aren't sent one by one. They lead to a single message after the loop.
            hasReward = true;
            continue;
        }
        pb::SseMailUpdate news;
        *news.add_mail() = letter;
        send(news);
    }
    if (hasReward) send(rewardsOf(*player_));  // always all of them
    told_ = *player_;
}

void Session::tell(const Message& news) {
    if (server_.manner_.terse && goesWithoutSaying(*news.GetDescriptor())) return;
    if (inGame_ && player_) send(news);
}

void Session::tell(const Message* before, const Message& after) {
    // The namespace is needed, since the method of the same name would hide the function.
    server::tellChanges(before, after, player_->now(), [this](const Message& message) { send(message); });
}

void Session::send(const Message& message) {
    // Works on a copy, since shorten() alters the message and the original may be part of the
    // player's state.
    const std::unique_ptr<Message> said(message.New());
    said->CopyFrom(message);
    if (server_.manner_.terse) shorten(*said);
    line_.send(korvalt::idOf(*said), said->SerializeAsString());
}

}  // namespace korvalt::server
