#pragma once

#include <cstdint>
#include <vector>

#include "ui/Animation.h"
#include "ui/View.h"

namespace korvalt {

// The tower during a run: the guards of its floors, the army on its way up, and its fights. All of it follows
// from the server's last message and from its clock.
class BloodWarAnimation {
public:
    // Gets the panel "pataPanel" of the tower's window, which owns this animation.
    explicit BloodWarAnimation(const View& panel);

    // Shows the run's new state.
    void refresh();

private:
    struct Floor {
        int number = 0;
        engine::Vec2 place;  // of its marker, in the tower
        View marker, road;   // the road leads to the next floor
        engine::Handle<Animation> guard;
    };

    void build(int lowest);
    // As many as can be seen.
    void addStoreys();
    void addStorey();
    void addFloor(const View& storey, int slot);
    const Floor* floor(int number) const;
    // The height of all storeys that have been built.
    float height() const;
    Animation& figure(const char* action, engine::Vec2 place);

    void showGuards();
    void showBuffs(double gone);
    void scroll();
    void step();
    void walk(double gone);
    void fight(double gone);

    const View panel_, tower_;
    std::vector<Floor> floors_;
    int lowest_ = 0, storeys_ = 0;
    float foot_ = 0;      // where the lowest storey stands
    float scrolled_ = 0;  // how far the tower has moved down
    engine::Handle<Animation> walker_, fight_;
    View fightPanel_;
};

}  // namespace korvalt
