/*
 * Draws the landscape behind the login from up to four animations, one for each depth. A part is
 * changed through put(), which removes the old animation, adds the new one and has place() lay out
 * all parts; a new size does the same layout. Parts that move in play one model once and are then
 * replaced by a standing model.
 */
#include "game/login/Scenery.h"

#include <algorithm>

#include "engine/Action.h"

namespace korvalt {
namespace {

constexpr float treesRise = 200, riseTime = 0.3f;
constexpr float nameBelowTop = 150;
constexpr float painted = 1136;  // the height of the land; on longer screens it grows

}  // namespace

Scenery::Scenery() {
    setAnchor({0, 0});
    setStick(engine::Stick::Both, engine::Stick::Both);
    put(Backdrop, "loginbg");
    put(Castle, "loginmiddle2");
    put(Trees, "loginfront");
}

Animation& Scenery::put(Depth depth, std::string_view model) {
    if (parts_[depth]) parts_[depth]->remove();
    Animation& part =
        add(std::make_unique<Animation>("animation/login/anim_" + std::string(model) + ".xml"), depth);
    parts_[depth] = part;
    place();
    return part;
}

void Scenery::arrive(std::function<void()> arrived) {
    put(Castle, "loginmiddle").playOnce([this] { put(Castle, "loginmiddle2"); });
    // Has to follow put(), because place() sets the trees back to their resting place at 0, 0.
    parts_[Trees]->setPosition(0, -treesRise);
    parts_[Trees]->run(engine::sequence(engine::moveTo(riseTime, {0, 0}), engine::call(std::move(arrived))));
}

void Scenery::showTitle(Title title) {
    if (title == Title::FliesIn)
        put(Name, "title1").playOnce([this] { put(Name, "title2"); });
    else
        put(Name, "title2");
}

void Scenery::setSize(engine::Size size) {
    Widget::setSize(size);
    place();
}

// Each animation has its origin at another corner or edge.
void Scenery::place() {
    const auto [width, height] = size();
    const float grown = std::max(1.f, height / painted);
    // On a screen of 640 by 1420 the land grows by 1.25, and the backdrop begins at x = 320 * (1 -
    // 1.25) = -80, which keeps it centred.
    const engine::Vec2 places[] = {{width / 2 * (1 - grown), height},
                                   {width / 2, height / 2},
                                   {0, 0},
                                   {width / 2, height - nameBelowTop}};
    for (size_t i = 0; i < parts_.size(); ++i) {
        if (!parts_[i]) continue;
        parts_[i]->setPosition(places[i]);
        // Relies on the order of Depth: the backdrop and the castle grow, the trees and the name
        // don't.
        parts_[i]->setScale(i <= Castle ? grown : 1);
    }
}

}  // namespace korvalt
