#pragma once

#include "game/friend/FriendData.h"
#include "ui/BaseWindow.h"
#include "ui/List.h"

namespace korvalt {

// Invites friends and is invited: the own code with those who have come by it, another's code, gift codes.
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
