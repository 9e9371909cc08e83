#pragma once

#include <array>
#include <cstdint>
#include <deque>
#include <string>
#include <vector>

#include "base/Module.h"
#include "base/Watcher.h"
#include "net/OneAtATime.h"
#include "protocol/chat.pb.h"
#include "state/ChatCrashTempHandler.h"

namespace korvalt {

enum class ChatChannel { World = 1, Union, Private };
inline constexpr ChatChannel chatChannels[] = {ChatChannel::World, ChatChannel::Union, ChatChannel::Private};
std::string nameOf(ChatChannel channel);

struct ChatLine {
    enum class Kind { Said, System, Share };

    std::int64_t id = 0;  // no other line has it
    ChatChannel channel = ChatChannel::World;
    Kind kind = Kind::Said;
    // The other player: who says it, or to whom the player has written in private.
    std::string uid = {}, name = {};
    bool isMine = false;
    std::string text = {};
    pb::PB_TemplateText words = {};  // used when `text` is empty; each player reads it in his language
    bool isBroken = false;           // it can't be shown
    bool isNews = true;              // false if it was known before the connection broke
    int vip = 0;                     // as players count it
    int time = 0;
    int infoType = 0, shareId = 0;  // of what is shared
    int chatId = 0;                 // of what the player has just said himself
};

// Who says it: "Ann", "Me", or in private "Ann to me". Lines of the game itself have a name too.
std::string speakerOf(const ChatLine& line);
// What it says, in the player's language.
std::string wordsOf(const ChatLine& line);

// Somebody to write to in private.
struct ChatPartner {
    std::string uid = {}, name = {};
    int vip = 0;
};

// What is said in the world, in the player's alliance and to him alone, while the login lasts.
class ChatStore : public Watcher {
public:
    ChatStore();

    // The oldest first. In private, a line of the game announces each partner.
    std::vector<ChatLine> linesIn(ChatChannel channel) const;

    // False without a connection. A private line is shown at once, others when the server sends them back.
    bool say(ChatChannel channel, const std::string& text, const ChatPartner& to = {});
    // What the player has said there (in private, to that partner) and perhaps nobody has heard, since the
    // answer was lost. The oldest first.
    std::vector<ChatLine> unheard(ChatChannel channel, const std::string& partner) const;
    // He has said such a line again, or something else instead.
    void forget(int chatId);

    // `arrived` is sent once for each new line. `changed` follows once for all lines that came together, and
    // is also sent when lines are removed.
    Signal<const ChatLine&> arrived;
    Signal<> changed;
    // A private line of the player, which was shown already, was refused or lost.
    Signal<const ChatLine&> takenBack;

    void restoreOriginal() { reset(); }  // the same lord may come back to what nobody has heard

    static constexpr size_t most = 49;  // lines of a channel

private:
    struct Heard {
        std::string uniqId;
        ChatLine line;
    };

    void reset();
    void hear(const pb::SseChat& message);
    void take();
    void keep(ChatLine line);
    bool send(const ChatLine& line);
    // Whether a line of the player will get no answer any more.
    bool isLost(const ChatLine& line) const { return orders_.free(line.chatId); }
    void answered(const ChatLine& line, bool granted);
    void takeBack(const ChatLine& line);
    std::deque<ChatLine>& of(ChatChannel channel) { return lines_[static_cast<size_t>(channel) - 1]; }

    std::array<std::deque<ChatLine>, std::size(chatChannels)> lines_;
    std::vector<Heard> heard_;  // in this step
    Subscription taking_;
    ChatCrashTempHandler guard_;
    std::int64_t lastId_ = 0;
    std::string lord_;                  // who has said and heard all this
    int toldUntil_ = 0;                 // the time of the newest line of earlier connections
    std::vector<ChatLine> toldBefore_;  // what the player had said at that time, which is told again
    int sent_ = 0;
    std::vector<ChatLine> saying_;  // lines of the player that nobody has confirmed yet
    OneAtATime orders_;
};

inline constinit Module<ChatStore> ChatModel;

}  // namespace korvalt
