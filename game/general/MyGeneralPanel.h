#pragma once

#include <memory>

#include "base/Watcher.h"
#include "game/general/ExilePanel.h"
#include "state/General.h"
#include "ui/List.h"

namespace korvalt {

// The player's generals, on a page of the tavern: what each is doing and worth, and who may leave.
class MyGeneralPanel : public Watcher {
public:
    explicit MyGeneralPanel(const View& page);

    // Ends the dismissal of many. False when it has, so that a window can go back by it.
    bool closeExilePanel();

private:
    void showHead(const View& head);
    void refresh();

    View page_;
    List<General> generals_;
    std::unique_ptr<ExilePanel> exile_;
};

}  // namespace korvalt
