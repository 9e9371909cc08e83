#pragma once

#include <string>
#include <vector>

#include "base/Observer.h"
#include "ui/View.h"

namespace korvalt {

struct PreviewLine {
    std::string sender;  // "" for the game itself
    std::string text;
};

// The newest of the chat, above the menu: two lines, or one that needs the room of both.
class ChatPreview {
public:
    // Writes there from now on.
    void show(View panel);

    void add(PreviewLine line);
    void clear();

private:
    void write();

    View panel_;
    std::vector<PreviewLine> lines_;
    Subscription writing_;
};

}  // namespace korvalt
