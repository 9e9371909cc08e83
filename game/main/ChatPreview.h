#pragma once

#include <vector>

#include "base/Observer.h"
#include "state/ChatModel.h"
#include "ui/View.h"

namespace korvalt {

// The newest of the chat, above the menu: two lines, or one that needs the room of both.
class ChatPreview {
public:
    // Writes there from now on.
    void show(View panel);

    void add(const ChatLine& line);
    void clear();
    // In which the newest was said.
    ChatChannel channel() const { return lines_.empty() ? ChatChannel::World : lines_.back().channel; }
    // Then the newest of the others show again.
    void forget(ChatChannel channel);
    void forget(const ChatLine& own);

private:
    void write();

    View panel_;
    std::vector<ChatLine> lines_;
    Subscription writing_;
};

}  // namespace korvalt
