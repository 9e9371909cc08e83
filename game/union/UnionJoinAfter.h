/*
 * Declares the window with four tabs for the player's own alliance.
 */
#pragma once

#include <optional>

#include "game/union/UnionCityPanel.h"
#include "game/union/UnionInfoPanel.h"
#include "game/union/UnionMemberPanel.h"
#include "game/union/UnionNewsPanel.h"
#include "ui/BaseWindow.h"

namespace korvalt {

// The alliance that the player belongs to.
class UnionJoinAfter : public BaseWindow {
public:
    UnionJoinAfter();

private:
    // Tabs count from 1, in the order of the titles given to BaseWindow.
    enum Tab { Information = 1, Members, City, News };

    void initPage(View page, int tab) override;
    void tabChosen(int tab, int subTab) override;

    // Each panel stays empty until initPage() has built its page.
    std::optional<UnionInfoPanel> info_;
    std::optional<UnionMemberPanel> members_;
    std::optional<UnionCityPanel> city_;
    std::optional<UnionNewsPanel> news_;
};

}  // namespace korvalt
