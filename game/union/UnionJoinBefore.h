#pragma once

#include <optional>

#include "game/union/UnionCreatePanel.h"
#include "game/union/UnionListPanel.h"
#include "game/union/UnionSearchPanel.h"
#include "ui/BaseWindow.h"

namespace korvalt {

// All alliances, for a lord who isn't in one: he can apply to one, or found his own.
class UnionJoinBefore : public BaseWindow {
public:
    UnionJoinBefore();

private:
    enum Tab { All = 1, Search, Create };

    void initPage(View page, int tab) override;
    void tabChosen(int tab, int subTab) override;

    std::optional<UnionListPanel> all_;
    std::optional<UnionSearchPanel> search_;
    std::optional<UnionCreatePanel> create_;
};

}  // namespace korvalt
