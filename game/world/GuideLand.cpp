#include "game/world/GuideLand.h"

#include "base/Config.h"
#include "engine/Stage.h"
#include "state/UserData.h"
#include "ui/View.h"

namespace korvalt {
namespace {

// Where they stand, as parts of the screen.
struct Item {
    const char* name;
    engine::Vec2 place;
};
constexpr Item items[] = {{"own", {1 / 1.5f, 1 / 2.f}},
                          {"other", {1 / 1.5f, 1 / 1.5f}},
                          {"farm", {1 / 3.f, 1 / 1.5f}},
                          {"quarry", {1 / 1.5f, 1 / 3.5f}}};

}  // namespace

GuideLand::GuideLand() {
    setAnchor({0, 0});
    setTouchable(true);
    setStick(engine::Stick::Both, engine::Stick::Both);
    add(loadLayout("caodi1")).setAnchor({0, 0});
    View(getMyCity()).text("name", UserData->name());
    const auto tells = [](Widget& item, GuideTarget target) {
        item.onClick([target] { Config->dispather.send(guideTargetTapped, target); });
    };
    tells(getMyCity(), GuideTarget::OwnCity);
    tells(getOtherCity(), GuideTarget::OtherCity);
    tells(getResourece(), GuideTarget::Farm);
    for (const Item& item : items) this->item(item.name).setAnchor({0.5f, 0.5f});
    setSize(engine::stage().size());
}

engine::Widget& GuideLand::item(const char* name) const { return *find<Widget>(name); }

void GuideLand::setSize(engine::Size size) {
    Widget::setSize(size);
    for (const auto& [name, place] : items)
        item(name).setPosition(place.x * size.width, place.y * size.height);
}

}  // namespace korvalt
