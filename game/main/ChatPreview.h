#pragma once

#include <vector>

#include "base/Observer.h"
#include "state/ChatModel.h"
#include "ui/View.h"

namespace korvalt {

// The newest lines of the chat, above the menu: two short ones, or a long one that takes up both rows.
class ChatPreview {
public:
    // Sets the panel in which the lines are shown from now on.
    void show(View panel);

    void add(const ChatLine& line);
    void clear();
    // The channel of the newest line.
    ChatChannel channel() const { return lines_.empty() ? ChatChannel::World : lines_.back().channel; }
    // Removes the lines of a channel, or one that the player said himself; older ones take their places.
    void forget(ChatChannel channel);
    void forget(const ChatLine& own);

private:
    void write();

    View panel_;
    std::vector<ChatLine> lines_;
    Subscription writing_;
};

}  // namespace korvalt
