#pragma once

#include <cstdint>
#include <vector>

#include "ui/Animation.h"
#include "ui/View.h"

namespace korvalt {

// The tower as the run goes: who guards the floors, the army on its way up, and its fights. All of it follows
// from what the server has told last, and from its clock.
class BloodWarAnimation {
public:
    // In the panel "pataPanel" of the tower's window, which owns it.
    explicit BloodWarAnimation(const View& panel);

    // The run has gone on.
    void refresh();

private:
    struct Floor {
        int number = 0;
        engine::Vec2 place;  // of its marker, in the tower
        View marker, road;   // the road leads to the next floor
        engine::Handle<Animation> guard;
    };

    void build(int lowest);
    void addStorey();
    void addFloor(const View& storey, int slot);
    const Floor* floor(int number) const;
    // Of what has been built.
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
    float foot_ = 0;      // where the lowest one stands
    float scrolled_ = 0;  // how far the tower has sunk
    engine::Handle<Animation> walker_, fight_;
    View fightPanel_;
};

}  // namespace korvalt
