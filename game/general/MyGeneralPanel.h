#pragma once

#include <memory>

#include "base/Watcher.h"
#include "game/general/ExilePanel.h"
#include "state/General.h"
#include "ui/List.h"

namespace korvalt {

// The player's generals, on a page of the tavern: what each is doing and how good he is. Idle ones can be
// dismissed here.
class MyGeneralPanel : public Watcher {
public:
    explicit MyGeneralPanel(const View& page);

    // Closes the panel in which many are dismissed at once. True when it wasn't open, so that a window knows
    // whether it may close itself.
    bool closeExilePanel();

private:
    void showHead(const View& head);
    void refresh();

    View page_;
    List<General> generals_;
    std::unique_ptr<ExilePanel> exile_;
};

}  // namespace korvalt
