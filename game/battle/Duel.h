#pragma once

#include <functional>

#include "engine/Widget.h"
#include "game/battle/Leader.h"

namespace korvalt {

// How many marks the better of two attributes earns, up to 3; the other one, and equal ones, earn none.
int marksOf(int own, int other);

// The two generals slide in and compare their attributes. The attributes in which a general is better fly up
// to his side of the bar and stay there.
class Duel : public engine::Widget {
public:
    // The marks stay in the given widget, which is as large as the screen. The function is called when the
    // duel has faded out; it may remove the duel.
    Duel(const Leader& left, const Leader& right, engine::Widget& marks, std::function<void()> ended);

private:
    struct Side;
    struct Won;

    void slideIn(const Side& side);
    Won compare(size_t attribute, const Side& side, int own, int other);
    void land(const Won& won, int icon, engine::Widget& marks);

    int won_[2] = {0, 0};  // attributes won on the left and on the right
};

}  // namespace korvalt
