/*
 * Loads a drawn layout and keeps its things at the same share of the screen, whatever the size.
 * The constructor notes these shares first and then calls setSize(), which places everything by
 * them.
 */
#include "game/world/GuideLand.h"

#include <string>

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
    paper_ = &add(loadLayout("caodi1"));
    paper_->setAnchor({0, 0});
    // The size of the screen for which the layout was drawn. It counts from the top.
    constexpr engine::Size drawn{640, 960};
    // The drawing is measured from its top edge. In a paper 1136 high, a middle at y 1040 lies 96
    // below the top, which gives 1 - 96 / 960 = 0.9, or y 864 on a screen 960 high. The anchor
    // goes to the centre because that middle is what setSize() positions.
    for (const auto& thing : paper_->children()) {
        const Vec2 middle = thing->frame().centre();
        things_.push_back(
            {thing.get(), {middle.x / drawn.width, 1 - (paper_->size().height - middle.y) / drawn.height}});
        thing->setAnchor({0.5f, 0.5f});
    }
    const View own(getMyCity());
    own.text("name", UserData->name());
    own.text("level", std::to_string(UserData->level()));
    const auto tells = [](Widget& item, GuideTarget target) {
        item.onClick([target] { Config->dispather.send(guideTargetTapped, target); });
    };
    tells(getMyCity(), GuideTarget::OwnCity);
    tells(getOtherCity(), GuideTarget::OtherCity);
    tells(getFarm(), GuideTarget::Farm);
    setSize(engine::stage().size());
}

engine::Widget& GuideLand::item(const char* name) const { return *find<Widget>(name); }

void GuideLand::setSize(engine::Size size) {
    Widget::setSize(size);
    paper_->setSize(size);
    for (const auto& [node, place] : things_) node->setPosition(place.x * size.width, place.y * size.height);
}

}  // namespace korvalt
