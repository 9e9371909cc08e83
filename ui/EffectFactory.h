#pragma once

#include "engine/Widget.h"

namespace korvalt {

// What draws the player's eye to a widget.
enum class Effect {
    Flash,   // a light runs round a round button: there is something to collect, or news
    Reward,  // the same round a wide one: it gives a reward, or is the next thing to do
    Glow,    // light and flames behind the portrait of a best general
    Arrow,   // points at the widget from its right
    Pulse,   // the widget itself fades half away and back
};

// Effects hang in their widget, end with it, and stand still while nobody sees them. Windows say
//     row.effect("Button_lingqu", Effect::Reward, mission.done);
namespace EffectFactory {

// A widget has each effect only once: if it is there already, it goes on.
void create(Effect effect, engine::Widget& target);
void destroy(Effect effect, engine::Widget& target);

// Has a widget grow from its middle, once, as it appears.
void zoomIn(engine::Widget& target);

}  // namespace EffectFactory
}  // namespace korvalt
