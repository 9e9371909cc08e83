#include "game/world/GuideLand.h"

#include "base/Config.h"
#include "engine/Stage.h"
#include "state/UserData.h"
#include "ui/View.h"

namespace korvalt {

using engine::Vec2;

GuideLand::GuideLand() {
    setAnchor({0, 0});
    setTouchable(true);
    setStick(engine::Stick::Both, engine::Stick::Both);
    engine::Node& land = add(loadLayout("caodi1"));
    land.setAnchor({0, 0});
    // The layout counts from the top of a screen that is so high.
    constexpr engine::Size drawn{640, 960};
    for (const auto& thing : land.children()) {
        const Vec2 middle = thing->frame().centre();
        things_.push_back(
            {thing.get(), {middle.x / drawn.width, 1 - (land.size().height - middle.y) / drawn.height}});
        thing->setAnchor({0.5f, 0.5f});
    }
    View(getMyCity()).text("name", UserData->name());
    const auto tells = [](Widget& item, GuideTarget target) {
        item.onClick([target] { Config->dispather.send(guideTargetTapped, target); });
    };
    tells(getMyCity(), GuideTarget::OwnCity);
    tells(getOtherCity(), GuideTarget::OtherCity);
    tells(getResourece(), GuideTarget::Farm);
    setSize(engine::stage().size());
}

engine::Widget& GuideLand::item(const char* name) const { return *find<Widget>(name); }

void GuideLand::setSize(engine::Size size) {
    Widget::setSize(size);
    for (const auto& [node, place] : things_) node->setPosition(place.x * size.width, place.y * size.height);
}

}  // namespace korvalt
