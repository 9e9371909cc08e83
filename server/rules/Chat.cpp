/*
 * Carries what lords say to their region, to their allies or to one of them. No channel has a list
 * of its own: say stores a line with its speaker, and linesFor collects from the players of a
 * region what mayRead allows and sorts it by number. The "to" of a line decides who reads it:
 * empty for everyone, otherwise an alliance's id or a player's uid. Neighbours answer later:
 * promiseReply puts an entry on their reply list, and answer turns it into a line when its time
 * has come.
 */
#include "server/rules/Chat.h"

#include <algorithm>

#include "base/Strings.h"
#include "server/Chance.h"
#include "server/Lists.h"
#include "server/World.h"
#include "server/rules/Alliances.h"
#include "server/rules/Friends.h"
#include "server/rules/Neighbours.h"

namespace korvalt::server {

namespace {

using pb::SseChat;

constexpr int linesKept = 49;            // of each player, as many as a client shows of a channel
constexpr std::size_t longest = 30 * 4;  // characters of up to 4 bytes
constexpr int secondsToAnswer = 20;

// What neighbours answer when a player writes to them: keys of texts that the client knows.
constexpr const char* answers[] = {"KV_Neighbour_Wall", "KV_Neighbour_Farms", "KV_Neighbour_Glad",
                                   "KV_Neighbour_Giant"};
// What neighbours say to their allies. It must make sense even if nobody has said anything before.
constexpr const char* smallTalk[] = {"KV_Neighbour_Harvest", "KV_Neighbour_Giant", "KV_Neighbour_Night",
                                     "KV_Neighbour_Bridge"};

// The length counts bytes, at most 120: thirty characters of 4 bytes, or 120 plain letters. Text
// of nothing but blanks is refused, while accepted text is stored untrimmed.
void check(const std::string& text) {
    require(isShowable(text) && !trim(text).empty() && text.size() <= longest, Refusal::Impossible);
}

void sayToAll(Player& player, const pb::SceChatWorld& request) {
    check(request.text());
    say(player, SseChat::World).mutable_line()->set_text(request.text());
}

void promiseReply(Player& neighbour, const std::string& to) {
    // One promise at a time: while a reply is waiting, further messages to this neighbour add
    // none.
    if (neighbour.reply_size() > 0) return;
    Player::Reply& reply = *neighbour.add_reply();
    reply.set_id(newId(neighbour));
    reply.set_time(world().now() + secondsToAnswer);
    reply.set_uid(to);
}

void sayToAllies(Player& player, const pb::SceChatUnion& request) {
    check(request.text());
    const Alliance* alliance = allianceOf(player.uid());
    require(alliance, Refusal::Impossible);
    say(player, SseChat::Union, alliance->id()).mutable_line()->set_text(request.text());
    // The first neighbour in the member list speaks for all of them; the return keeps the others
    // silent.
    for (const Alliance::Member& member : alliance->member())
        if (homeOfNeighbour(member.uid())) return speakUp(member.uid());
}

void sayToOne(Player& player, const pb::SceChatPrivate& request) {
    check(request.text());
    Player* reader = world().find(request.uid());
    // linesFor skips speakers of other regions, so a line to a reader elsewhere would never reach
    // him.
    require(reader && reader != &player && reader->region() == player.region(), Refusal::Impossible);
    say(player, SseChat::Private, reader->uid()).mutable_line()->set_text(request.text());
    if (homeOfNeighbour(reader->uid())) promiseReply(*reader, player.uid());
}

// Fills a line with a text that each player reads in his own language.
pb::PB_TemplateText& wordsOf(Player::Said& said, const std::string& key) {
    auto& words = *said.mutable_line()->mutable_systemnotification()->mutable_notificationtext();
    words.set_dickey(key);
    return words;
}

// The small talk that the alliance hasn't heard for the longest time.
std::string newsFor(const Alliance& alliance) {
    // Gives the highest number among the lines with this key that present members still keep, or 0
    // if there is none.
    const auto lastSaid = [&](const std::string& key) {
        std::int64_t last = 0;
        for (const Alliance::Member& member : alliance.member()) {
            const Player* speaker = world().known(member.uid());
            if (!speaker) continue;
            for (const Player::Said& said : speaker->said())
                if (said.to() == alliance.id() &&
                    said.line().systemnotification().notificationtext().dickey() == key)
                    last = std::max(last, said.line().uniqid());
        }
        return last;
    };
    // Among equals the first in the list wins. With Harvest at 40, Giant at 12 and the other two
    // at 0, the choice is Night.
    return *std::ranges::min_element(smallTalk, {}, lastSaid);
}

void answer(Player& neighbour, const Player::Reply& reply) {
    // An empty uid, as speakUp passes it, means a word to the allies; otherwise it names the
    // player who wrote.
    if (!reply.uid().empty()) {
        const Player* reader = world().known(reply.uid());
        if (!reader) return;
        Player::Said& said = say(neighbour, SseChat::Private, reply.uid());
        // A reader who hasn't used an invite code yet is offered this neighbour's; others get one
        // of the usual answers.
        if (reader->used_invite_code().empty())
            wordsOf(said, "KV_Neighbour_Invites").add_param()->set_text(inviteCodeOf(neighbour.uid()));
        else
            wordsOf(said, pick(neighbour, answers));
    } else if (const Alliance* alliance = allianceOf(neighbour.uid())) {
        // Chosen before say is called, since say may drop the neighbour's oldest line, which
        // newsFor still has to count.
        const std::string news = newsFor(*alliance);
        wordsOf(say(neighbour, SseChat::Union, alliance->id()), news);
    }
}

// A share with the alliance is for the same readers, whatever the type of its line.
bool isForAllies(const SseChat& line) {
    return line.type() == SseChat::Union ||
           line.sharenotification().sharetype() == pb::SceShareInfo::UnionShare;
}

// Asks whom a line is addressed to, not who wrote it. A private line is therefore withheld from
// its own speaker, and linesForNewcomer has to add it.
bool mayRead(const Player& reader, const Player::Said& said) {
    if (isForAllies(said.line())) return said.to() == reader.alliance().selfunion().id();
    return said.to().empty() || said.to() == reader.uid();
}

void describe(Player&, const pb::SceLoadUserInfo& request, pb::SseLoadUserInfo& answer) {
    const Player* lord = world().find(request.uid());
    require(lord, Refusal::Gone);
    answer.set_uid(lord->uid());
    answer.set_name(lord->user().name());
    if (const Alliance* alliance = allianceOf(lord->uid())) answer.set_union_(alliance->name());
    answer.set_vip(lord->vip().level());
    answer.set_level(lord->user().level());
    answer.set_power(lord->user().power());
}

// If nobody has said anything yet, two neighbours do, so that a new player finds others talking.
void breakSilence(Player& player) {
    if (player.init().guidecomplete()) return;
    for (const SseChat& line : linesFor(player, 0))
        if (line.type() == SseChat::World) return;
    std::string first;
    for (const char* words : {"KV_Neighbour_Sheep", "KV_Neighbour_Roses"}) {
        // In the first round first is empty and shuts nobody out; in the second it excludes the
        // neighbour who has just spoken.
        const std::string uid =
            nearestNeighbour(player, [&](const Land::Tile& city) { return city.uid() != first; });
        if (uid.empty()) return;
        wordsOf(say(*world().find(uid), SseChat::World), words);
        first = uid;
    }
}

}  // namespace

// What lords say to all others of their region, to their allies, or to one of them. Neighbours answer when
// somebody writes to them.
const Feature feature([](Rules& rules) {
    rules.welcome(breakSilence);
    rules.on(sayToAll);
    rules.on(sayToAllies);
    rules.on(sayToOne);
    rules.on(describe);
    rules.finish([](Player& player) { return player.mutable_reply(); }, answer);
});

Player::Said& say(Player& player, SseChat::ChatType type, const std::string& to) {
    auto& said = *player.mutable_said();
    const std::int64_t number = newestLine() + 1;
    // Makes room for one more: of 49 lines the oldest goes, of 60 the oldest 12, and the new one
    // brings the list back to 49. Callers fill in the returned entry at once, since a later call
    // for the same player may delete it.
    if (said.size() >= linesKept) said.DeleteSubrange(0, said.size() - linesKept + 1);
    Player::Said& entry = *said.Add();
    entry.set_to(to);
    SseChat& line = *entry.mutable_line();
    line.set_type(type);
    line.set_uid(player.uid());
    line.set_name(player.user().name());
    line.set_vip(player.vip().level());
    line.set_time(player.now());
    line.set_uniqid(number);
    return entry;
}

void speakUp(const std::string& neighbour) { promiseReply(*world().find(neighbour), ""); }

void proclaim(Player& player, const std::string& key, const std::string& what) {
    auto& notice = *say(player, SseChat::System).mutable_line()->mutable_systemnotification();
    notice.set_type(pb::SseSystemNotification::Notification);
    notice.mutable_notificationtext()->set_dickey(key);
    // The name goes in as plain text, but what is a key, so that readers see it in their own
    // language.
    notice.mutable_notificationtext()->add_param()->set_text(player.user().name());
    notice.mutable_notificationtext()->add_param()->set_dickey(what);
}

// Numbers start at 1, so 0 as after asks for all the lines that the player may read.
std::vector<SseChat> linesFor(const Player& player, std::int64_t after) {
    std::vector<SseChat> lines;
    for (const auto& [uid, speaker] : world().players()) {
        if (speaker.region() != player.region()) continue;
        for (const Player::Said& said : speaker.said())
            if (said.line().uniqid() > after && mayRead(player, said)) lines.push_back(said.line());
    }
    // The lines were gathered speaker by speaker, so their numbers are still out of order.
    std::ranges::sort(lines, {}, &SseChat::uniqid);
    return lines;
}

std::vector<SseChat> linesForNewcomer(const Player& player) {
    std::vector<SseChat> lines = linesFor(player, 0);
    for (const Player::Said& said : player.said()) {
        const Player* partner = world().known(said.to());
        if (said.line().type() != SseChat::Private || !partner) continue;
        // The reader is added to the copy in the result; the line kept with the speaker stays
        // without one.
        SseChat::Reader& reader = *lines.emplace_back(said.line()).mutable_reader();
        reader.set_uid(partner->uid());
        reader.set_name(partner->user().name());
        reader.set_vip(partner->vip().level());
    }
    std::ranges::sort(lines, {}, &SseChat::uniqid);
    return lines;
}

// The speaker of the newest line still has it, so that no number comes twice.
std::int64_t newestLine() {
    std::int64_t newest = 0;
    // New lines go to the end with a higher number, so the last of each speaker is his newest.
    // Players of all regions count, as they share one numbering. With no lines at all, 0 lets the
    // first one get number 1.
    for (const auto& [uid, speaker] : world().players())
        if (!speaker.said().empty()) newest = std::max(newest, speaker.said().rbegin()->line().uniqid());
    return newest;
}

// Applies the same tests of region and reader as linesFor, so knowing a number isn't enough to get
// a line. Lines that have been dropped and lines meant for others both end in Forgotten.
const Player::Said& lineFor(const Player& player, std::int64_t number) {
    for (const auto& [uid, speaker] : world().players())
        for (const Player::Said& said : speaker.said())
            if (said.line().uniqid() == number && speaker.region() == player.region() &&
                mayRead(player, said))
                return said;
    throw Refusal::Forgotten;
}

}  // namespace korvalt::server
