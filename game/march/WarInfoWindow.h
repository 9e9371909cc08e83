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
    // One that comes to him. Its soldiers have no names until he has paid for them.
    explicit WarInfoWindow(const IncomingMarch& march);

    // In place of the last one.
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
    // It has arrived, has come home or is no more.
    void endOrder() const;
};

}  // namespace korvalt
