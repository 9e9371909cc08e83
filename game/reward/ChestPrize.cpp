/*
 * Fills the dialog and starts its sound and burst in the constructor, then closes at a tap or when
 * the timer runs out, whichever comes first.
 */
#include "game/reward/ChestPrize.h"

#include "base/Format.h"
#include "base/Sound.h"
#include "ui/Animation.h"
#include "ui/EffectFactory.h"
#include "ui/Player.h"

namespace korvalt {

ChestPrize::ChestPrize(const Reward& prize)
    : Dialog("UI_Daily_Login_Alert", {.layer = Layer::Top, .motion = Motion::None, .tapCloses = true}) {
    constexpr float timeToRead = 1.8f;  // the burst alone would be over too soon
    const RawItem item = Player->getRawItem(prize.type, prize.index);
    icon("icon", item.icon);
    text("textField", item.name + "  " + rnum(prize.count));
    EffectFactory::zoomIn(get("icon"));
    playEffect("sound/huode.mp3");
    auto& burst = get("denglujiangli_Clone").make<Animation>("animation/anim_missionItem.xml");
    // Stopping the burst doesn't close the dialog; that is left to the timer, so the prize stays
    // readable for 1.8 seconds.
    burst.play("normal", [&burst] { burst.stop(); });
    root().after(timeToRead, [this] { close(); });
}

}  // namespace korvalt
