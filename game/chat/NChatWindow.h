#pragma once

#include <array>
#include <string>

#include "net/OneAtATime.h"
#include "state/ChatModel.h"
#include "ui/BaseWindow.h"
#include "ui/List.h"

namespace korvalt {

// The chat: the world, the player's alliance, and private lines, with one field to write in. What others say
// leads to their cards, what they share to itself.
class NChatWindow : public BaseWindow {
public:
    NChatWindow();

    // Whom the player writes to in private from now on.
    void chatWith(const ChatPartner& partner);

private:
    void initPage(View page, int tab) override;
    void tabChosen(int tab, int) override;
    ChatChannel channel() const { return static_cast<ChatChannel>(tab()); }
    // Nobody talks in an alliance that he isn't in.
    bool canTalk() const;

    void refresh();
    void showLines();
    void showPartner() const;
    void giveBack();
    void hear(const ChatLine& line);
    void say();
    void tap(const ChatLine& line);

    std::array<List<ChatLine>, std::size(chatChannels)> lines_;
    std::array<int, std::size(chatChannels)> unread_{};
    ChatPartner partner_;
    bool hasSaid_ = false;  // something, since the window is open
    std::string back_;      // what was lost and has come back into the field
    OneAtATime questions_;
};

}  // namespace korvalt
