#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "base/Watcher.h"
#include "engine/Handle.h"
#include "net/SelfUpdate.h"
#include "ui/View.h"

namespace korvalt {

// The first thing that players see: the logo, then the castle, below which a bar shows the progress of the
// update. It stays on the screen as long as this object exists.
class Startup : Watcher {
public:
    // The function is called when the game's files are up to date.
    explicit Startup(std::function<void()> ready);
    ~Startup();

    bool hasNewFiles() const { return update_.hasNewFiles(); }
    const std::optional<std::vector<ServerCountry>>& regions() const { return update_.regions(); }

private:
    void showLogo();
    void showCastle();
    void update();
    void updated(SelfUpdate::End end);

    std::function<void()> ready_;
    SelfUpdate update_;
    engine::Handle<Widget> screen_;
};

}  // namespace korvalt
