#pragma once

#include <optional>

#include "game/general/MyGeneralPanel.h"
#include "game/general/RecruitPanel.h"
#include "ui/BaseWindow.h"

namespace korvalt {

// The tavern: finds generals, and shows those that the player has.
class AlehouseWindow : public BaseWindow {
public:
    AlehouseWindow();

    // What the guide points at.
    Widget* getSecondRecruit() const { return find("item2/btnZhaomu"); }
    Widget* closeBtn() const { return find("Button_guanbi"); }

private:
    enum Tab { Recruit = 1, MyGenerals, Explanation };

    void initPage(View page, int tab) override;
    void tabChosen(int tab, int subTab) override;
    bool mayGoBack() override { return tab() != MyGenerals || generals_->closeExilePanel(); }
    void preCloseCallback() override;

    std::optional<RecruitPanel> recruits_;
    std::optional<MyGeneralPanel> generals_;
};

}  // namespace korvalt
