#pragma once

#include "state/UnionHelpData.h"
#include "ui/BaseWindow.h"
#include "ui/List.h"

namespace korvalt {

// Members of an alliance help each other: what the player is at, for which he can ask, and what others ask
// for.
class UnionHelpWindow : public BaseWindow {
public:
    UnionHelpWindow();

private:
    enum Tab { Own = 1, Others };
    using Work = UnionHelpModel::Work;
    using Request = UnionHelpModel::Request;

    void initPage(View page, int tab) override;
    void refresh();
    void showOwn() const;
    void showOthers() const;

    List<Work> works_;
    List<Request> requests_;
};

}  // namespace korvalt
