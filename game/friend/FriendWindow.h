#pragma once

#include "game/friend/FriendData.h"
#include "ui/BaseWindow.h"
#include "ui/List.h"

namespace korvalt {

// Three pages: the player's own invite code with the friends who have used it, a field for another player's
// code, and one for gift codes.
class FriendWindow : public BaseWindow {
public:
    FriendWindow();

private:
    enum Tab { Own = 1, Invitation, Gift };

    void initPage(View page, int tab) override;
    void tabChosen(int tab, int subTab) override;
    void refresh();
    void showOwn() const;
    void showInvitation() const;
    void showGuest(const ListRow& row, const Guest& guest) const;

    View own_, invitation_, gift_;
    List<Guest> guests_;
    bool wasInvited_;
};

}  // namespace korvalt
