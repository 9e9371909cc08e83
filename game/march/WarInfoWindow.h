#pragma once

#include <functional>
#include <string>

#include "state/BattleData.h"
#include "ui/BaseWindow.h"

namespace korvalt {

// An army on its way: what it is doing, who leads it, and its soldiers.
//     WarInfoWindow::show(march);
class WarInfoWindow : public BaseWindow {
public:
    // One of the player's own, or of an ally who helps him.
    explicit WarInfoWindow(const March& march);
    // One that is coming to him. Its soldiers are unknown until he has paid to learn of them.
    explicit WarInfoWindow(const IncomingMarch& march);

    // Closes the window of another army first.
    template <class AnyMarch>
    static void show(const AnyMarch& march) {
        DialogManager->close<WarInfoWindow>();
        open<WarInfoWindow>(march);
    }

private:
    WarInfoWindow();
    void follow(const March& march) const;
    // What it is doing, and for how long.
    void followOrder(std::function<std::string()> order, std::int64_t reach) const;
    // The army has arrived, has come home or no longer exists.
    void endOrder() const;
};

}  // namespace korvalt
