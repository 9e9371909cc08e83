#pragma once

#include <functional>

#include "engine/Handle.h"
#include "ui/Animation.h"
#include "ui/View.h"

namespace korvalt {

// The castle on its hill, behind the start-up and the login. It covers the screen.
class Scenery : public Widget {
public:
    Scenery();

    // Has the castle rise, and the trees come up from below; then calls the function.
    void arrive(std::function<void()> arrived);
    // The name of the game above it.
    enum class Title { FliesIn, Stands };
    void showTitle(Title title);

    void setSize(engine::Size size) override;

private:
    enum Depth { Backdrop, Castle, Trees, Name };
    Animation& put(Depth depth, std::string_view model);
    void place();

    std::array<engine::Handle<Animation>, 4> parts_;  // by their depth
};

}  // namespace korvalt
