#pragma once

#include <array>
#include <string>

#include "net/OneAtATime.h"
#include "state/ChatModel.h"
#include "ui/BaseWindow.h"
#include "ui/List.h"

namespace korvalt {

// The chat: the world, the player's alliance, and private lines, with one field to write in. A tap on a line
// opens the card of the lord who said it, or what he has shared.
class NChatWindow : public BaseWindow {
public:
    NChatWindow();

    // Whom the player writes to in private from now on.
    void chatWith(const ChatPartner& partner);

private:
    void initPage(View page, int tab) override;
    void tabChosen(int tab, int) override;
    ChatChannel channel() const { return static_cast<ChatChannel>(tab()); }
    // In the alliance's channel only its members can talk.
    bool canTalk() const;

    void refresh();
    void showLines();
    void showPartner() const;
    void giveBack();
    bool isBackUnread() const;
    void type();
    void hear(const ChatLine& line);
    void say();
    void tap(const ChatLine& line);

    std::array<List<ChatLine>, std::size(chatChannels)> lines_;
    std::array<int, std::size(chatChannels)> unread_{};
    ChatPartner partner_;
    bool hasSaid_ = false;  // whether he has sent a line since the window opened
    ChatLine back_;         // the lost line that was put back into the field
    double backSince_ = 0;
    double lastTap_ = 0;   // when he last wanted to send something
    Subscription typing_;  // as long as the player types
    OneAtATime questions_;
};

}  // namespace korvalt
