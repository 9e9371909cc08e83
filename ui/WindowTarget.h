#pragma once

#include <string>

namespace korvalt {

// What a window is asked to show. Whoever opens it names what he knows: {.tab = 2}, {.building = id}. A
// window that is about something takes this in its constructor; the tabs are chosen for it.
struct WindowTarget {
    // Counted from 1; 0 leaves it to the window.
    int tab = 0, subTab = 0;

    // What it is about.
    int building = 0;         // the id of a building, a field or a plot
    std::string player = {};  // a uid
    std::string name = {};    // that player's, for letters to him
    int letter = 0;           // the id of a mail
    int general = 0;          // the id of one of the player's generals
    int place = 0;            // where that general wears a piece of equipment
    int equipment = 0;        // the id of one of its pieces

    // The same without the tabs: this tells two windows of a class from each other.
    WindowTarget subject() const {
        WindowTarget subject = *this;
        subject.tab = subject.subTab = 0;
        return subject;
    }
    bool operator==(const WindowTarget&) const = default;
};

}  // namespace korvalt
